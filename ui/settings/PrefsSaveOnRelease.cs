namespace Kelvo.Ui;

/// <summary>Writes the settings to disk when a control is let go, so that a dragged value is stored once.</summary>
public sealed class PrefsSaveOnRelease : Component, IPointerUp
{
    public void OnPointerUp(PointerEvent pointer) => Settings.Save();
}
