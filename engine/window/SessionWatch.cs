using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>Hears that the user's Windows session ends. SDL does not tell, and Windows ends the process right after saying so.</summary>
internal static unsafe partial class SessionWatch
{
    private const string Library = "user32.dll";
    private const int WindowProcedure = -4;
    private const uint EndSession = 0x16;

    private static nint procedure;

    public static void Begin(SDL_Window* window)
    {
        nint handle = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        procedure = SetWindowLongPtrW(handle, WindowProcedure, &Arrived);
    }

    [LibraryImport(Library)]
    private static partial nint SetWindowLongPtrW(nint window, int index, delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint> value);

    [LibraryImport(Library)]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint first, nint second);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Arrived(nint window, uint message, nint first, nint second)
    {
        bool ends = message == EndSession && first != 0;
        if (ends)
            GameHost.Current?.ReportLoss();
        return CallWindowProcW(procedure, window, message, first, second);
    }
}
