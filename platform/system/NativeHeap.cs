using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>The C library's heap, from which the graphics driver and the runtime's compiler allocate.</summary>
public static class NativeHeap
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;
    private const int KeptBytes = 256 << 20;
    private const int LargestPooledBlock = 32 << 20;

    private delegate int SetOption(int option, int value);

    private delegate int Trim(nuint keptBytes);
    private const float SecondsBetweenReturns = 30;

    private static float lastReturn;

    /// <summary>
    /// A software rasteriser allocates room for a frame's triangles and frees it afterwards. Handing that memory back to the system
    /// and touching it anew took half of a crowded frame. Only the GNU C library can be told to keep it.
    /// </summary>
    public static void KeepFreedMemory()
    {
        if (!TryFind("mallopt", out nint address))
            return;

        var setOption = Marshal.GetDelegateForFunctionPointer<SetOption>(address);
        if (setOption(MapThreshold, LargestPooledBlock) == 0 || setOption(TrimThreshold, KeptBytes) == 0)
            Log.Warning("The C library refused to keep freed memory; drawing in software will be slower.");
    }

    /// <summary>Hands the pages that are free right now back to the system. After loading they are a third of the heap.</summary>
    public static void ReturnFreeMemory()
    {
        lastReturn = Time.Unscaled;
        if (TryFind("malloc_trim", out nint address))
            Marshal.GetDelegateForFunctionPointer<Trim>(address)(keptBytes: 0);
    }

    /// <summary>The counterweight to <see cref="KeepFreedMemory"/>, which also keeps what the compilers needed only once.</summary>
    public static void ReturnFreeMemoryNowAndThen()
    {
        if (Time.Unscaled - lastReturn >= SecondsBetweenReturns)
            ReturnFreeMemory();
    }

    private static bool TryFind(string function, out nint address)
    {
        address = 0;
        return OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out address);
    }
}
