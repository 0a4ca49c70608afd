namespace Kelvo.Engine;

// An event goes to the element that was hit or else to its nearest ancestor that handles it, and there to every handler.

/// <summary>Hears a press.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>
/// Hears the end of a press that began on it, wherever the pointer is by then, and when a drag of a parent takes it over.
/// </summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Hears a press and release that both happened on it.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Hears a pressed pointer leave it and all its children, or lift.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Hears every movement of a press that began on it, once past the drag threshold.</summary>
public interface IPointerDrag
{
    void OnDrag(PointerEvent pointer);

    void OnDragEnd(PointerEvent pointer)
    {
    }
}

/// <summary>Hears the mouse wheel; a notch away from the user is positive.</summary>
public interface IPointerWheel
{
    void OnWheel(float notches);
}

/// <summary>Says what a press on it is meant for, where that changes while the element stays.</summary>
public interface IPointerSubject
{
    object? Subject { get; }

    /// <summary>Whether people click here on and on, as on the ground to walk.</summary>
    bool TakesManyClicks => false;
}
