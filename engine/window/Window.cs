using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>Neither a window nor an offscreen picture can be had on this machine.</summary>
public sealed class NoGraphicsException(string message) : Exception(message);

/// <summary>The system's window with its OpenGL context, or an invisible one when there is no display.</summary>
internal sealed unsafe partial class Window : IDisposable
{
    private const string OffscreenDriver = "offscreen";
    private const string XDriver = "x11";
    private const string WindowsDriver = "windows";
    private const int MinimumWidth = 320;
    private const int MinimumHeight = 180;

    /// <summary>The system tells its real height only once the window is shown.</summary>
    private const int TitleBarHeight = 40;

    private SDL_Window* handle;
    private SDL_GLContextState* context;
    private (bool? VerticalSync, bool Fullscreen, bool? KeepAwake, bool WantsText) applied;

    public Window(HostOptions options)
    {
        // The offscreen driver needs EGL, which Windows and macOS don't have; there a hidden window takes its place.
        bool opened = options.Offscreen
            ? TryOpen(options, OffscreenDriver) || TryOpen(options, null)
            : TryOpen(options, null) || TryOpen(options, OffscreenDriver);
        if (!opened)
            throw new NoGraphicsException($"OpenGL 3.3 is not available: {Failure}");

        Gpu.Attach(GL.GetApi(name => SDL_GL_GetProcAddress(name)));
        Screen.SetFocus(true);
        if (!IsOffscreen && SDL_GetCurrentVideoDriver() == XDriver)
            XWatch.Begin(handle);
        if (!IsOffscreen && SDL_GetCurrentVideoDriver() == WindowsDriver)
            SessionWatch.Begin(handle);

        if (IsOffscreen)
        {
            Screen.SetSize(options.Width, options.Height);
        }
        else
        {
            SDL_SetWindowMinimumSize(handle, MinimumWidth, MinimumHeight);
            PublishSize();
        }
    }

    public bool IsOffscreen { get; private set; }

    /// <summary>Nothing of the window can be seen, so drawing would be wasted.</summary>
    public bool IsHidden => !IsOffscreen && (SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0;

    public bool CloseRequested { get; private set; }

    public float DisplayScale => SDL_GetWindowDisplayScale(handle) is > 0 and var scale ? scale : 1;

    public DisplayMode? CurrentMode
    {
        get
        {
            var mode = IsOffscreen ? null : SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(handle));
            return mode is null ? null : Describe(*mode);
        }
    }

    public Rect? SafeArea
    {
        get
        {
            SDL_Rect area;
            return !IsOffscreen && SDL_GetWindowSafeArea(handle, &area)
                ? Rect.FromMinMax(ToPixels(area.x, area.y + area.h), ToPixels(area.x + area.w, area.y))
                : null;
        }
    }

    private string Failure { get; set; } = "";

    public static string ReadClipboard() => SDL_GetClipboardText() ?? "";

    public static bool WriteClipboard(string text) => SDL_SetClipboardText(text);

    /// <summary>Passes on what the game has changed in <see cref="Screen"/> and <see cref="Input"/>.</summary>
    public void ApplySettings()
    {
        var wanted = (Screen.VerticalSync, Screen.Fullscreen, Screen.KeepAwake, Input.WantsText);
        if (IsOffscreen || applied == wanted)
            return;

        SDL_GL_SetSwapInterval(wanted.VerticalSync ? 1 : 0);
        _ = wanted.KeepAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        _ = wanted.WantsText ? SDL_StartTextInput(handle) : SDL_StopTextInput(handle);
        if (applied.Fullscreen != wanted.Fullscreen)
            SDL_SetWindowFullscreen(handle, wanted.Fullscreen);

        applied = wanted;
    }

    public void SetIcon(Picture icon)
    {
        fixed (Color32* pixels = icon.Pixels)
        {
            var surface =
                SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PIXELFORMAT_RGBA32, (nint)pixels, icon.Width * sizeof(Color32));
            SDL_FlipSurface(surface, SDL_FlipMode.SDL_FLIP_VERTICAL);
            SDL_SetWindowIcon(handle, surface);
            SDL_DestroySurface(surface);
        }
    }

    public void Present()
    {
        // A swap waits for a software rasteriser too; otherwise whole frames would pile up in memory.
        if (!IsOffscreen)
            SDL_GL_SwapWindow(handle);
        else if (Gpu.IsSoftware)
            Gpu.Finish();
        else
            Gpu.Api.Flush();
    }

    public void Dispose()
    {
        Gpu.Detach();
        Close();
    }

    private static DisplayMode Describe(SDL_DisplayMode mode) => new(mode.w, mode.h, mode.refresh_rate);

    /// <summary>Shrinks a size, keeping its shape, until it fits between the display's bars.</summary>
    private static (int Width, int Height) FitToDisplay(int width, int height)
    {
        SDL_Rect usable;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &usable) || (width <= usable.w && height <= usable.h))
            return (width, height);

        float scale = MathF.Min(usable.w / (float)width, (usable.h - TitleBarHeight) / (float)height);
        return ((int)(width * scale), (int)(height * scale));
    }

    private static void RequestContext()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 0);
    }

    /// <summary>Null leaves the choice of the video driver to the system and the environment.</summary>
    private bool TryOpen(HostOptions options, string? driver)
    {
        if (driver is not null)
            SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, driver, SDL_HintPriority.SDL_HINT_OVERRIDE);
        else
            SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);

        // The mouse and a pen, which counts as the mouse, must not be reported as a finger too.
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");

        // Nor must a resting finger count as a button of the mouse that is down.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        if (SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            const SDL_WindowFlags Flags =
                SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
            RequestContext();
            IsOffscreen = options.Offscreen || SDL_GetCurrentVideoDriver() == OffscreenDriver;

            // Offscreen frames go into a target of their own, and the driver would keep two more pictures of the window's size.
            var (width, height) = IsOffscreen ? (1, 1) : FitToDisplay(options.Width, options.Height);
            handle = SDL_CreateWindow(options.Title, width, height, IsOffscreen ? Flags | SDL_WindowFlags.SDL_WINDOW_HIDDEN : Flags);
            context = handle is null ? null : SDL_GL_CreateContext(handle);
        }

        if (context is null)
        {
            Failure = SDL_GetError() ?? "";
            Close();
        }

        return context is not null;
    }

    private void Close()
    {
        if (context is not null)
            SDL_GL_DestroyContext(context);

        if (handle is not null)
            SDL_DestroyWindow(handle);

        context = null;
        handle = null;
        SDL_Quit();
    }

    private void PublishSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(handle, &width, &height);
        Screen.SetSize(width, height);
    }

    /// <summary>From the window's own coordinates, which run downward and need not be pixels.</summary>
    private Vector2 ToPixels(float x, float y)
    {
        float density = SDL_GetWindowPixelDensity(handle);
        return new Vector2(x * density, Screen.Height - y * density);
    }
}
