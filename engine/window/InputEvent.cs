namespace Kelvo.Engine;

public enum InputKind
{
    PointerDown,
    PointerMove,
    PointerUp,

    /// <summary>The pointer is gone without being lifted, for example with the window's focus. No click follows.</summary>
    PointerCancel,
    Wheel,
    KeyDown,
    KeyUp,
    Text,
}

/// <summary>Something the player did. Only the members that belong to its kind are set.</summary>
public readonly record struct InputEvent(InputKind Kind)
{
    /// <summary>A finger's number from 0, or one of the mouse ids of <see cref="Input"/>.</summary>
    public int PointerId { get; init; }

    /// <summary>Pixels from the lower left corner.</summary>
    public Vector2 Position { get; init; }

    /// <summary>Notches; positive is away from the player.</summary>
    public float Wheel { get; init; }

    public Key Key { get; init; }

    /// <summary>The key was already down and repeats.</summary>
    public bool IsRepeat { get; init; }

    public string? Text { get; init; }
}

/// <summary>A finger on the screen, or a held mouse button.</summary>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta);
