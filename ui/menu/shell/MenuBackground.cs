using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;
using Page = Kelvo.Ui.MenuUi.Page;

namespace Kelvo.Ui;

/// <summary>What lies behind the stage's hero: a picture for each page, or the scene of the last match, sharp or blurred.</summary>
public sealed class MenuBackground
{
    private const float PlaneDistance = 100;
    private const float ShadeSeconds = 0.35f;
    private const float SettleSeconds = 1.2f;
    private const float ListDarkening = 0.62f;
    private const float PickDarkening = 0.7f;
    private const float HeroDimming = 0.6f;
    private const float TopFadeHeight = 252;

    private static readonly Color Bare = new(0.05f, 0.06f, 0.07f);
    private static readonly Color Shade = new(0.02f, 0.03f, 0.04f);
    private static readonly Vector2 GlowAnchor = new(0.7f, 1.4f);

    private readonly UiRect root;
    private readonly TextureImage picture;
    private readonly TextureImage vignette;
    private readonly Image glow;
    private readonly Image topFade;
    private readonly Image shade;
    private readonly Image dim;

    internal MenuBackground(Camera camera)
    {
        var canvas = RootCanvas("MenuBackground", sortOrder: 0);
        canvas.Camera = camera;
        canvas.PlaneDistance = PlaneDistance;
        root = canvas.Rect;

        picture = Picture(root, "Bg");
        LastMatch = new LastMatchBackground(root);
        vignette = Picture(root, "Vignette");
        Fill(vignette.Rect);
        glow = Img(root, "Glow", "glow", Color.Hex(0x4f3612, 0.4f));
        Center(glow.Rect, 2567, 2484).SetAnchor(GlowAnchor);
        topFade = Gradient(root, "TopFade", Color.Black, Color.Clear);
        TopStrip(topFade.Rect, 0, TopFadeHeight);
        shade = Img(root, "Shade", "white", A(Shade, 0));
        Fill(shade.Rect);
        dim = Img(root, "Dim", "m_dim", A(Color.White, HeroDimming));
        Fill(dim.Rect);
        root.Resized += FitPicture;
    }

    public LastMatchBackground LastMatch { get; }

    private static Texture? Dashboard => MenuPictures.Named("dashboard_background");

    public void Darken(float share, bool animate = true) =>
        MenuTween.Tint(shade, A(Shade, share), animate ? ShadeSeconds : 0, Curve.EaseIn);

    /// <summary>Lets the picture sink back from a little too large.</summary>
    public void Settle(Curve curve)
    {
        picture.Rect.SetScale(1.04f);
        MenuTween.Scale(picture.Rect, 1, SettleSeconds, curve);
    }

    internal void ApplyBackground(Page page, string hero, bool animate)
    {
        bool hasScene = LastMatchBackground.HasLastMatchScene && page != Page.Hero;
        LastMatch.Show(hasScene ? SceneLookOf(page) : LastMatchBackground.Look.Hidden, animate);
        glow.SetActive(!hasScene);
        topFade.SetActive(!hasScene);
        dim.SetActive(page == Page.Hero);

        if (page == Page.Hero)
        {
            SetBackground(MenuPictures.PlaceOf(hero) ?? Dashboard, 0, withVignette: false, animate);
        }
        else if (page == Page.Pick)
        {
            SetBackground(Dashboard, PickDarkening, withVignette: true, animate);
        }
        else if (hasScene)
        {
            SetBackground(null, 0, withVignette: false, animate);
            picture.Color = Color.Black;
        }
        else
        {
            SetBackground(Dashboard, page == Page.Home ? 0 : ListDarkening, withVignette: true, animate);
        }
    }

    private static LastMatchBackground.Look SceneLookOf(Page page) => page switch
    {
        Page.Home => LastMatchBackground.Look.Sharp,
        Page.Pick => LastMatchBackground.Look.Hidden,
        _ => LastMatchBackground.Look.Blurred,
    };

    private void SetBackground(Texture? texture, float darken, bool withVignette, bool animate)
    {
        picture.Texture = texture;
        picture.Color = texture is null ? Bare : Color.White;
        FitPicture();
        Darken(darken, animate);
        vignette.Texture = withVignette ? MenuPictures.Named("dashboard_vignette") : null;
        vignette.SetActive(vignette.Texture is not null);
    }

    // Pictures keep their shape in any window; what does not fit is cut off on both sides.
    private void FitPicture()
    {
        var size = picture.Texture is { } texture ? Covering(new Vector2(texture.Width, texture.Height), root.Size) : root.Size;
        Center(picture.Rect, size.X, size.Y);
    }
}
