namespace Kelvo.Ui;

/// <summary>Hands every left click or tap on the large map to its panel.</summary>
internal sealed class MapTap(MobileMapPanel panel) : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            panel.Ping(pointer.Position);
    }
}
