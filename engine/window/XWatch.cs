using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>
/// What SDL leaves undone under the X window system. Another program can destroy our window: SDL does not tell, and X's library would
/// end the process at the next request that fails. And some clicks would count twice, others not at all.
/// </summary>
internal static unsafe partial class XWatch
{
    private const string Library = "libX11.so.6";
    private const int DestroyNotify = 17;
    private const int GenericNotify = 35;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    /// <summary>The next ones are the wheel's, which SDL hears only from the mouse itself.</summary>
    private const int LastButton = 3;

    /// <summary>The mark of a click that the X server makes of a touch.</summary>
    private const int Emulated = 1 << 16;

    private static nuint watched;
    private static bool reported;

    /// <summary>The device number of the pointer that all mice move.</summary>
    private static int pointer;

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

    [LibraryImport(Library)]
    private static partial int XGetPointerMapping(nint display, byte* numbers, int count);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Arrived(nint userData, nint happened)
    {
        if (*(DestroyEvent*)happened is { Type: DestroyNotify } destroyed && destroyed.Window == watched)
        {
            var quit = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_QUIT };
            SDL_PushEvent(&quit);
        }

        if (*(GenericEvent*)happened is { Type: GenericNotify, Kind: ButtonPress })
            CountOnce((GenericEvent*)happened);

        return true;
    }

    /// <summary>
    /// Each press is reported for the mouse itself, and again for the pointer that it moves. A window manager may hold the pointer's report
    /// back until the button is up, and SDL would take it for another click. So of a mouse's presses only the pointer's report counts.
    /// </summary>
    private static void CountOnce(GenericEvent* press)
    {
        var button = (ButtonEvent*)press->Data;
        if (button->Device != button->Mouse)
        {
            pointer = button->Device;
            return;
        }

        if (button->Number > LastButton)
            return;

        // A mouse counts its buttons from the left; for SDL a left-handed player may have swapped them.
        byte* numbers = stackalloc byte[LastButton];
        _ = XGetPointerMapping(press->Display, numbers, LastButton);
        int number = numbers[button->Number - 1];
        bool isDown = ((uint)SDL_GetMouseState(null, null) & (1u << (number - 1))) != 0;
        if (isDown)
        {
            // It was let go over another window, and SDL would leave out the pointer's press. So this is the release that SDL has missed.
            press->Kind = ButtonRelease;
            button->Device = pointer;
            button->Number = number;
        }
        else
        {
            // SDL ignores a mouse's press with this mark, but not a pen's, for which it ignores the pointer's report.
            button->Flags |= Emulated;
        }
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
    private record struct GenericEvent(
        int Type, nuint Serial, int IsSent, nint Display, int Extension, int Kind, uint Cookie, nint Data);

    [StructLayout(LayoutKind.Sequential)]
    private record struct ButtonEvent(
        int Type, nuint Serial, int IsSent, nint Display, int Extension, int Kind, nuint Time, int Device, int Mouse, int Number,
        nuint Root, nuint Window, nuint Child, double RootX, double RootY, double X, double Y, int Flags);

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct ErrorEvent(
        int Type, nint Display, nuint Resource, nuint Serial, byte Code, byte Request, byte MinorRequest);
}
