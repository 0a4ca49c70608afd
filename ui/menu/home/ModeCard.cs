using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One way to play in the mode chooser: a place, its hero, and a few words.</summary>
internal sealed class ModeCard
{
    private const float ArtInset = 6;
    private const float TextMargin = 32;
    private const float ControlsHeight = 150;
    private const float FadeSeconds = 0.34f;

    /// <summary>Where a place has its motif, as a share of its width.</summary>
    private const float MotifCentre = 0.547f;

    private static readonly Color Shade = new(0.02f, 0.025f, 0.03f);

    private readonly OpacityGroup group;
    private readonly TextureImage art;
    private readonly UiRect frame;
    private readonly UiRect check;

    public ModeCard(UiRect parent, MenuUi.HomeMode mode, bool hasControls, Action clicked)
    {
        var about = PlayMode.Of(mode);
        Root = Panel(parent, mode.ToString(), "panel_solid", raycast: true).Rect;
        OnClick(Root, clicked);
        group = Root.Add<OpacityGroup>();

        art = Picture(Root, "Art", MenuPictures.PlaceOf(about.ArtHero));
        Fill(art.Rect, ArtInset, ArtInset, ArtInset, ArtInset).Resized += CropArt;
        art.SetActive(art.Texture is not null);
        Fill(Gradient(Root, "Shade", A(Shade, 0), A(Shade, 0.95f)).Rect, ArtInset, 140, ArtInset, ArtInset);
        var hero = Pin(Img(Root, "Hero", HeroIcon(about.ArtHero)).Rect, Anchor.TC, 200, 200, 0, -60);
        Fill(Img(hero, "Rim", "m_frame_hi").Rect, -4, -4, -4, -4);

        float raise = hasControls ? ControlsHeight : 0;
        var title = Fitted(Txt(Root, "Title", about.Title, 48, Ink, TextAlign.LowerLeft, Heading, shadow: true), 28);
        BottomStrip(title.Rect, 150 + raise, 64, TextMargin);
        var description = Fitted(Txt(Root, "Desc", about.Description, 24, DescriptionInk, TextAlign.UpperLeft, Regular), 18);
        BottomStrip(description.Rect, 46 + raise, 100, TextMargin);

        frame = Fill(Img(Root, "Frame", "m_frame_hi").Rect);
        check = Pin(Img(Root, "Check", "circle", Gold2).Rect, Anchor.TR, 52, 52, -22, -22);
        Center(Img(check, "V", "circle", Color.Hex(0x14110b)).Rect, 20, 20);
    }

    public UiRect Root { get; }

    public void SetChecked(bool on)
    {
        frame.SetActive(on);
        check.SetActive(on);
    }

    public void FadeIn(float delay)
    {
        group.Alpha = 0;
        MenuTween.Fade(group, 1, FadeSeconds, Curve.EaseOut, delay);
    }

    private void CropArt()
    {
        if (art.Texture is not { } place)
            return;

        float share = Math.Min(art.Rect.Width / art.Rect.Height * place.Height / place.Width, 2 * (1 - MotifCentre));
        art.UvRect = new Rect(MotifCentre - share / 2, 0, share, 1);
    }
}
