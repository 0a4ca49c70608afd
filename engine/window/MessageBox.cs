using SDL;

namespace Kelvo.Engine;

/// <summary>The system's own dialog, which needs no OpenGL.</summary>
public static unsafe class MessageBox
{
    /// <summary>Waits until it is closed. Without a display nothing happens.</summary>
    public static void ShowError(string text) =>
        SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, AppInfo.Name, text, null);
}
