using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>
/// What SDL leaves undone under the X window system. Another program can destroy our window: SDL does not tell, and X's library would
/// end the process at the next request that fails. And a click that the window manager held back for a moment would count twice.
/// </summary>
internal static unsafe partial class XWatch
{
    private const string Library = "libX11.so.6";
    private const int DestroyNotify = 17;
    private const int GenericNotify = 35;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    private static nuint watched;
    private static bool reported;

    /// <summary>When a mouse itself last reported a press and a release, by the X server's clock.</summary>
    private static (nuint Press, nuint Release) heard;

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

        return *(GenericEvent*)happened is not { Type: GenericNotify, Kind: ButtonPress or ButtonRelease } input
            || !IsEcho(*(ButtonEvent*)input.Data);
    }

    /// <summary>
    /// Each press and release is reported for the mouse itself, and again for the pointer that it moves. SDL leaves out a second report
    /// that follows at once, but a window manager may hold that of the press back until the button is up.
    /// </summary>
    private static bool IsEcho(in ButtonEvent button)
    {
        ref nuint last = ref button.Kind == ButtonPress ? ref heard.Press : ref heard.Release;
        if (button.Device != button.Mouse)
            return button.Time <= last;

        last = button.Time;
        return false;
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
    private readonly record struct GenericEvent(
        int Type, nuint Serial, int IsSent, nint Display, int Extension, int Kind, uint Cookie, nint Data);

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct ButtonEvent(
        int Type, nuint Serial, int IsSent, nint Display, int Extension, int Kind, nuint Time, int Device, int Mouse);

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct ErrorEvent(
        int Type, nint Display, nuint Resource, nuint Serial, byte Code, byte Request, byte MinorRequest);
}
