namespace Kelvo.Ui;

/// <summary>A movable button that the ring solver places.</summary>
internal sealed record RingPlace(HudLayout.Element Element)
{
    public UiRect Rect { get; } = Element.Rect!;

    public HudRingSolver.Button Button { get; } = new(Element.Rect!.Width);
}
