using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>
/// What the player does in this frame. The mouse speaks touch: each held button is a finger with a negative id. The window and scripts
/// feed it the same way, through <see cref="Post"/>.
/// </summary>
public static class Input
{
    public const int LeftMouse = -1;
    public const int RightMouse = -2;

    private const int EveryPointer = int.MinValue;

    private static readonly List<InputEvent> waiting = [];
    private static readonly List<InputEvent> current = [];
    private static readonly List<Touch> held = [];
    private static readonly HashSet<Key> heldKeys = [];

    private static string clipboardWithoutWindow = "";

    /// <summary>
    /// All events of this frame in the order they happened. A mouse that moves with no button held reports as the left one.
    /// </summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(current);

    /// <summary>The fingers and mouse buttons that are down, oldest first.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(held);

    /// <summary>Whether the latest pointer was a real finger rather than the mouse.</summary>
    public static bool UsesTouch { get; private set; }

    /// <summary>Notches turned in this frame; positive is away from the player and zooms in.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Set while a text field has the caret: the system then composes text and shows its keyboard.</summary>
    public static bool WantsText { get; set; }

    public static bool Shift => KeyHeld(Key.LeftShift) || KeyHeld(Key.RightShift);

    /// <summary>Control, or the command key that takes its place on some keyboards.</summary>
    public static bool Control =>
        KeyHeld(Key.LeftControl) || KeyHeld(Key.RightControl) || KeyHeld(Key.LeftCommand) || KeyHeld(Key.RightCommand);

    public static string Clipboard => GameHost.Current is null ? clipboardWithoutWindow : Window.ReadClipboard();

    /// <summary>False when the system refused.</summary>
    public static bool SetClipboard(string text)
    {
        clipboardWithoutWindow = text;
        return GameHost.Current is null || Window.WriteClipboard(text);
    }

    /// <summary>Hides this frame's turn of the wheel from everybody who asks later.</summary>
    public static void ConsumeWheel() => Wheel = 0;

    public static bool KeyHeld(Key key) => heldKeys.Contains(key);

    /// <summary>Pressed in this frame; with <paramref name="repeats"/> also each time the held key repeats.</summary>
    public static bool KeyDown(Key key, bool repeats = false) => HappenedTo(key, InputKind.KeyDown, repeats);

    public static bool IsDown(int pointerId) => IndexOfTouch(pointerId) >= 0;

    /// <summary>Queues an event for the next frame.</summary>
    public static void Post(in InputEvent happened) => waiting.Add(happened);

    public static void PostPointer(InputKind kind, Vector2 position, int pointerId = LeftMouse) =>
        Post(new InputEvent(kind) { PointerId = pointerId, Position = position });

    public static void PostClick(Vector2 position, int pointerId = LeftMouse)
    {
        PostPointer(InputKind.PointerDown, position, pointerId);
        PostPointer(InputKind.PointerUp, position, pointerId);
    }

    /// <summary>Queues a press and its release.</summary>
    public static void PostKey(Key key)
    {
        Post(new InputEvent(InputKind.KeyDown) { Key = key });
        Post(new InputEvent(InputKind.KeyUp) { Key = key });
    }

    public static void PostText(string text) => Post(new InputEvent(InputKind.Text) { Text = text });

    public static void PostWheel(float notches, Vector2 position) =>
        Post(new InputEvent(InputKind.Wheel) { Wheel = notches, Position = position });

    /// <summary>
    /// Makes the queued events those of the frame. <see cref="GameHost"/> calls it; a test without a host does so itself.
    /// </summary>
    public static void BeginFrame()
    {
        current.Clear();
        Wheel = 0;
        foreach (ref var touch in CollectionsMarshal.AsSpan(held))
            touch = touch with { Delta = Vector2.Zero };

        foreach (var happened in waiting)
            Apply(happened);

        waiting.Clear();
    }

    /// <summary>Queues the end of everything that is held, for when its release will not be heard.</summary>
    public static void ReleaseAll() => Post(new InputEvent(InputKind.PointerCancel) { PointerId = EveryPointer });

    private static void Apply(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.PointerCancel when happened.PointerId == EveryPointer:
                ApplyReleaseAll();
                return;
            case InputKind.PointerUp or InputKind.PointerCancel when !IsDown(happened.PointerId):
                return;
            case InputKind.Wheel:
                Wheel += happened.Wheel;
                break;
            case InputKind.KeyDown:
                heldKeys.Add(happened.Key);
                break;
            case InputKind.KeyUp:
                heldKeys.Remove(happened.Key);
                break;
            case InputKind.Text:
                break;
            default:
                ApplyPointer(happened);
                break;
        }

        current.Add(happened);
    }

    private static void ApplyPointer(in InputEvent happened)
    {
        int index = IndexOfTouch(happened.PointerId);
        UsesTouch = happened.PointerId >= 0;
        if (happened.Kind is InputKind.PointerUp or InputKind.PointerCancel)
        {
            held.RemoveAt(index);
        }
        else if (index >= 0)
        {
            var before = held[index];
            held[index] = new Touch(before.Id, happened.Position, before.Delta + happened.Position - before.Position);
        }
        else if (happened.Kind == InputKind.PointerDown)
        {
            held.Add(new Touch(happened.PointerId, happened.Position, Vector2.Zero));
        }
    }

    private static void ApplyReleaseAll()
    {
        foreach (var touch in held.ToArray())
            Apply(new InputEvent(InputKind.PointerCancel) { PointerId = touch.Id, Position = touch.Position });

        foreach (var key in heldKeys.ToArray())
            Apply(new InputEvent(InputKind.KeyUp) { Key = key });
    }

    private static bool HappenedTo(Key key, InputKind kind, bool repeats)
    {
        foreach (ref readonly var happened in Events)
        {
            if (happened.Kind == kind && happened.Key == key && (repeats || !happened.IsRepeat))
                return true;
        }

        return false;
    }

    private static int IndexOfTouch(int pointerId)
    {
        for (int i = 0; i < held.Count; i++)
        {
            if (held[i].Id == pointerId)
                return i;
        }

        return -1;
    }
}
