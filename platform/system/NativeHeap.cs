using System.Runtime.InteropServices;

namespace Kelvo.Platform;

/// <summary>The C library's heap, from which the graphics driver and the runtime's compiler allocate.</summary>
public static class NativeHeap
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;
    private const int KeptBytes = 256 << 20;
    private const int LargestPooledBlock = 32 << 20;
    private const float SecondsBetweenReturns = 30;

    private static readonly Trim? TrimHeap = Find<Trim>("malloc_trim");
    private static float lastReturn;

    private delegate int SetOption(int option, int value);

    private delegate int Trim(nuint keptBytes);

    /// <summary>
    /// A software rasteriser allocates room for a frame's triangles and frees it afterwards. Handing that memory back to the system
    /// and touching it anew took half of a crowded frame. Only the GNU C library can be told to keep it.
    /// </summary>
    public static void KeepFreedMemory()
    {
        if (Find<SetOption>("mallopt") is not { } setOption)
            return;

        if (setOption(MapThreshold, LargestPooledBlock) == 0 || setOption(TrimThreshold, KeptBytes) == 0)
            Log.Warning("The C library refused to keep freed memory; drawing in software will be slower.");
    }

    /// <summary>Hands the pages that are free right now back to the system. After loading they are a third of the heap.</summary>
    public static void ReturnFreeMemory()
    {
        lastReturn = Time.Unscaled;
        TrimHeap?.Invoke(keptBytes: 0);
    }

    /// <summary>The counterweight to <see cref="KeepFreedMemory"/>, which also keeps what the compilers needed only once.</summary>
    public static void ReturnFreeMemoryNowAndThen()
    {
        if (Time.Unscaled - lastReturn >= SecondsBetweenReturns)
            ReturnFreeMemory();
    }

    private static T? Find<T>(string function) where T : Delegate =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out nint address)
            ? Marshal.GetDelegateForFunctionPointer<T>(address)
            : null;
}
