/*
 * Builds one hidden panel and reuses it for every element it is attached to. Attach gives the
 * element a hold handler with its own texts; holding calls Show, which fills, sizes, places and
 * fades in the panel, and Hide switches it off.
 */
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The one panel that explains an element of the menu for as long as that is held.</summary>
public sealed class MenuTip
{
    private const float WidestTip = 560;
    private const float Padding = 22;
    private const float Gap = 16;
    private const float SideMargin = 40;
    private const float BottomMargin = 20;
    private const float FadeSeconds = 0.12f;

    private readonly UiRect panel;
    private readonly OpacityGroup group;
    private readonly Label title;
    private readonly Label body;

    internal MenuTip(UiRect root)
    {
        // The height of 0 is only a start; the size fitter below takes it from the texts.
        panel = Pos(Panel(root, "HeroTip", "panel_solid").Rect, 0, 0, WidestTip, 0);
        Column(panel, spacing: 6, new Insets(Padding, Padding, 14, 16));
        panel.Add<SizeFitter>().FitHeight = true;
        group = panel.Add<OpacityGroup>();
        title = Txt(panel, "Title", "", 26, Ink, TextAlign.UpperLeft);
        body = Txt(panel, "Body", "", 21, MenuWidgets.DescriptionInk, TextAlign.UpperLeft, Regular);
        Hide();
    }

    /// <summary>Makes a graphic show this tip while it is held. Without a title there is none.</summary>
    public void Attach(Graphic target, string tipTitle, string tipBody = "")
    {
        if (tipTitle.Length == 0)
            return;

        // Without this a purely decorative graphic would receive no touches and could not be held.
        target.RaycastTarget = true;
        target.Object.Add(new HoldTip { Show = () => Show(target.Rect, tipTitle, tipBody), Hide = Hide, EndsOnExit = true });
    }

    private void Hide() => panel.SetActive(false);

    private void Show(UiRect anchor, string tipTitle, string tipBody)
    {
        panel.SetActive(true);
        panel.MoveToFront();
        title.Text = tipTitle;
        body.Text = tipBody;
        body.SetActive(tipBody.Length > 0);
        // Sized before placing, since the width decides how the text wraps and so the height used
        // below. A tip with only a title shrinks to it, up to the widest.
        panel.SetLength(0, tipBody.Length > 0 ? WidestTip : Math.Min(WidestTip, title.PreferredWidth + 2 * Padding + 1));

        var room = panel.Parent!.Size;
        var held = anchor.AreaIn(panel.Parent);
        // The held area is measured from the parent's centre, this from its left edge.
        float left = Maths.Clamp(held.Center.X + (room.X - panel.Width) / 2, SideMargin, room.X - panel.Width - SideMargin);
        float top = room.Y / 2 - held.Min.Y + Gap;
        // Below the element by default, above it if that would cross the bottom margin. In a room
        // 1000 high, an element from -400 to -340 puts a tip 100 high at 916, which ends past 980,
        // so it moves to 724.
        if (top + panel.Height > room.Y - BottomMargin)
            top = room.Y / 2 - held.Max.Y - panel.Height - Gap;
        panel.Position = new Vector2(left, -top);
        group.Alpha = 0;
        MenuTween.Fade(group, 1, FadeSeconds, Curve.EaseOut);
    }
}
