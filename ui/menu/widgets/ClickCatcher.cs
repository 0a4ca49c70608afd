namespace Kelvo.Ui;

/// <summary>Keeps clicks on a panel from reaching the veil that it lies on.</summary>
public sealed class ClickCatcher : UiComponent, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer)
    {
    }
}
