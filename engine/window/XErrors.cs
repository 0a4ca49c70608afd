using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>
/// Left to itself, the X window system's library ends the process at the first request that fails, such as showing a frame in a window
/// that another program has just destroyed.
/// </summary>
internal static unsafe partial class XErrors
{
    private const string Library = "libX11.so.6";

    private static bool reported;

    /// <summary>From now on a failed request is survived, and a lost connection, which cannot be, loses no settings.</summary>
    public static void Catch()
    {
        XSetErrorHandler(&RequestFailed);
        XSetIOErrorHandler(&ConnectionLost);
    }

    [LibraryImport(Library)]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, ErrorEvent*, int> handler);

    [LibraryImport(Library)]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int RequestFailed(nint display, ErrorEvent* error)
    {
        if (!reported)
            Log.Warning($"[Window] X-сервер отклонил запрос {error->Request}.{error->MinorRequest}: ошибка {error->Code}");
        reported = true;
        return 0;
    }

    // The library ends the process with code 1 when this returns.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int ConnectionLost(nint display)
    {
        Log.Error("[Window] Связь с X-сервером потеряна.");
        Settings.Save();
        return 0;
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct ErrorEvent(
        int Type, nint Display, nuint Resource, nuint Serial, byte Code, byte Request, byte MinorRequest);
}
