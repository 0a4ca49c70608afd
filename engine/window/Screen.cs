namespace Kelvo.Engine;

/// <summary>
/// The picture that the player sees, in pixels from its lower left corner. Without a window it has whatever size was last set.
/// </summary>
public static class Screen
{
    public const float DefaultDpi = 96;

    public static event Action? Resized;

    public static int Width { get; private set; } = 1920;

    public static int Height { get; private set; } = 1080;

    public static Vector2 Size => new(Width, Height);

    /// <summary>The part that no notch or rounded corner hides.</summary>
    public static Rect SafeArea => GameHost.Current?.Window.SafeArea ?? new Rect(0, 0, Width, Height);

    public static float Dpi => DefaultDpi * (GameHost.Current?.Window.DisplayScale ?? 1);

    public static bool HasFocus { get; private set; } = true;

    /// <summary>The mode of the display that the window is on; null without a window.</summary>
    public static DisplayMode? CurrentMode => GameHost.Current?.Window.CurrentMode;

    /// <summary>Frames per second that the main loop does not exceed; 0 for no limit.</summary>
    public static int TargetFrameRate { get; set; }

    public static bool VerticalSync { get; set; } = true;

    public static bool Fullscreen { get; set; }

    /// <summary>Keeps the screen saver away.</summary>
    public static bool KeepAwake { get; set; }

    /// <summary>Called by the window; without one, by whoever wants another size.</summary>
    public static void SetSize(int width, int height)
    {
        if (width > 0 && height > 0 && (width, height) != (Width, Height))
        {
            Width = width;
            Height = height;
            Guard.Raise(Resized, "[Screen] Resized");
        }
    }

    internal static void SetFocus(bool focused)
    {
        HasFocus = focused;
    }
}
