namespace Kelvo.Ui;

/// <summary>Keeps presses and drags on its element from reaching the parents.</summary>
internal sealed class HudEventSink : Component, IPointerDown, IPointerDrag
{
    public void OnPointerDown(PointerEvent pointer)
    {
    }

    public void OnDrag(PointerEvent pointer)
    {
    }
}
