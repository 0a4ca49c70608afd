using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The red ring that shows while a control aims; letting go over it calls the aim off.</summary>
internal sealed class HudCancelZone
{
    private const float Size = 150f;
    private const float ScaleUnderFinger = 1.12f;

    public HudCancelZone(UiRect parent)
    {
        Rect = Ring(parent, "AimCancel", Size, "ico_cancel", rim: "rim_red");
        Caption(Rect, GameData.Localize("KELVO_UI_Cancel", "ОТМЕНА"), Size, CancelInk);
        Rect.Get<Image>()!.RaycastTarget = false;
        Hide();
    }

    public UiRect Rect { get; }

    /// <summary>Returns whether the finger is over the zone.</summary>
    public bool Show(Vector2 finger)
    {
        Rect.SetActive(true);
        bool over = Rect.Contains(finger);
        Rect.SetScale(over ? ScaleUnderFinger : 1f);
        return over;
    }

    public void Hide() => Rect.SetActive(false);
}
