using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Panels that slide in from the right over a scrim, while the page and the stage move aside. One is open at a time.</summary>
public sealed class SlidePanels
{
    public const float PlayWidth = 930;

    private const float SlideSeconds = 0.4f;
    private const float RecedeSeconds = 0.45f;
    private const float Pan = -120;

    private static readonly Vector2 Away = Vector2.UnitX * (PlayWidth + 40);

    private readonly MenuUi menu;
    private readonly Image scrim;
    private UiRect? open;
    private float receded;

    internal SlidePanels(MenuUi menu)
    {
        this.menu = menu;
        scrim = Img(menu.Root, "PlayScrim", "white", Color.Clear, raycast: true);
        OnClick(MenuWidgets.Overhang(scrim.Rect), ClosePlay).TintsWhenPressed = false;
        scrim.SetActive(false);
    }

    public bool IsOpen => open is not null;

    /// <summary>An empty, hidden panel that waits off the screen.</summary>
    public UiRect CreatePanel(string name)
    {
        var ground = MenuWidgets.Gradient(menu.Root, name, Color.Hex(0x1d2024), Color.Black);
        ground.RaycastTarget = true;
        var panel = ground.Rect;
        Upright(panel, Anchor.MR, PlayWidth, Away.X);
        panel.Object.SiblingIndex = scrim.Object.SiblingIndex + 1;
        panel.SetActive(false);
        return panel;
    }

    public void OpenSlide(UiRect panel)
    {
        if (IsOpen)
            return;

        open = panel;
        panel.SetActive(true);
        scrim.SetActive(true);
        scrim.RaycastTarget = true;
        MenuTween.Move(panel, Vector2.Zero, SlideSeconds, Curve.EaseInOut);
        MenuTween.Tint(scrim, A(Color.Black, 2 / 3f), SlideSeconds, Curve.Ease);
        MenuTween.Float(menu, 0, receded, 1, Recede, RecedeSeconds, Curve.EaseIn);
        menu.Home.PlayButton.SetVisible(false);
    }

    public void ClosePlay()
    {
        if (open is not { } panel)
            return;

        open = null;
        scrim.RaycastTarget = false;
        MenuTween.Move(panel, Away, SlideSeconds, Curve.EaseInOut, done: () => panel.SetActive(false));
        MenuTween.Tint(scrim, Color.Clear, SlideSeconds, Curve.Ease, done: () => scrim.SetActive(false));
        MenuTween.Float(menu, 0, receded, 0, Recede, RecedeSeconds, Curve.EaseIn);
        menu.Home.PlayButton.SetVisible(true);
    }

    private void Recede(float share)
    {
        receded = share;
        menu.Pages.Position = menu.Pages.Position with { X = Pan * share };
        menu.Stage.SetPan(Pan * share);
        menu.Background.LastMatch.Recede(Pan * share, share);
    }
}
