using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>
/// Under the X window system another program can destroy our window. SDL does not tell, and X's library would end the process at the
/// next request that fails.
/// </summary>
internal static unsafe partial class XWatch
{
    private const string Library = "libX11.so.6";
    private const int DestroyNotify = 17;

    private static nuint watched;
    private static bool reported;

    /// <summary>From now on the loss of the window counts as its closing, that of the connection as <see cref="GameHost.Lost"/>.</summary>
    public static void Begin(SDL_Window* window)
    {
        watched = (nuint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        SDL_SetX11EventHook(&Arrived, 0);
        XSetErrorHandler(&RequestFailed);
        XSetIOErrorHandler(&ConnectionLost);
    }

    [LibraryImport(Library)]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, ErrorEvent*, int> handler);

    [LibraryImport(Library)]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Arrived(nint userData, nint happened)
    {
        if (*(DestroyEvent*)happened is { Type: DestroyNotify } destroyed && destroyed.Window == watched)
        {
            var quit = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_QUIT };
            SDL_PushEvent(&quit);
        }

        return true;
    }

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
        Log.Warning("[Window] Связь с X-сервером потеряна.");
        GameHost.Current?.ReportLoss();
        return 0;
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct DestroyEvent(int Type, nuint Serial, int IsSent, nint Display, nuint Receiver, nuint Window);

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct ErrorEvent(
        int Type, nint Display, nuint Resource, nuint Serial, byte Code, byte Request, byte MinorRequest);
}
