namespace Kelvo.Ui;

/// <summary>A button that the ring solver places, with the key of its element in the layout.</summary>
internal sealed record RingPlace(string Key, UiRect Rect)
{
    public HudRingSolver.Button Button { get; } = new(Rect.Width);
}
