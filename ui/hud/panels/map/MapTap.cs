namespace Kelvo.Ui;

/// <summary>Hands every click on the large map to its panel.</summary>
internal sealed class MapTap(MobileMapPanel panel) : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer) => panel.Ping(pointer.Position);
}
