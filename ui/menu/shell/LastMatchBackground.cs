using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The painted scene in which the hero of the last match stands at home, and its blurred form behind the other pages.</summary>
public sealed class LastMatchBackground
{
    private const string FilterShader = "Kelvo/LumaroUI";
    private const float CrossFadeSeconds = 0.2f;
    private const float FromBlackSeconds = 0.5f;
    private const float RecededSaturation = 0.25f;
    private const float RecededWash = 2 / 3f;

    // The stage's camera is set for a picture of just this size.
    private static readonly Vector2 SceneSize = new(2600, 1080);
    private static readonly Color Wash = Color.Hex(0x657b7b);

    private readonly TextureImage scene;
    private readonly TextureImage blur;
    private readonly TextureImage vignette;
    private readonly Image tint;
    private readonly Image fromBlack;
    private Material? filter;
    private Look? shown;

    internal LastMatchBackground(UiRect parent)
    {
        blur = Picture(parent, "LastMatchSceneBlur");
        WhenResized(parent, () => FillWidth(blur.Rect, parent));
        scene = Picture(parent, "LastMatchScene");
        Center(scene.Rect, SceneSize.X, SceneSize.Y);

        // Stretched sideways, the ring on the ground stays under the hero.
        WhenResized(parent, () => scene.Rect.SetLength(0, Math.Max(SceneSize.X, parent.Width)));
        vignette = Picture(parent, "BGVignette");
        Fill(vignette.Rect, -200, -40, -200, -40);
        tint = Gradient(parent, "BGVignetteTint", Hex("#1e3245dd"), Hex("#041931ee"));
        Fill(tint.Rect);
        fromBlack = Img(parent, "BackgroundFadeOverlay", "white", Color.Clear);
        Fill(fromBlack.Rect);
    }

    internal enum Look
    {
        Hidden,
        Blurred,
        Sharp,
    }

    public static bool HasLastMatchScene => LastGame.Find() is not null && MenuStage.CanShowScene;

    /// <summary>Moves the scene aside with the stage's hero, and lets it pale by a share from 0 to 1.</summary>
    internal void Recede(float pan, float share)
    {
        scene.Rect.Position = new Vector2(pan, 0);
        filter ??= new Material(FilterShader);
        filter.SetFloat("_Saturation", Maths.Lerp(1, RecededSaturation, share));
        filter.SetColor("_Wash", A(Wash, share * RecededWash));
        scene.Material = share > 0 ? filter : null;
    }

    internal void Show(Look look, bool animate)
    {
        if (look == shown)
            return;

        if (look != Look.Hidden)
        {
            scene.Texture = MenuPictures.Named("lastmatch_radiant");
            blur.Texture = MenuPictures.Named("lastmatch_radiant_blur");
            vignette.Texture = MenuPictures.Named("chest_vignette");
        }

        float seconds = animate ? CrossFadeSeconds : 0;
        FadeTo(scene, look == Look.Sharp ? 1 : 0, seconds);
        FadeTo(blur, look == Look.Hidden ? 0 : 0.4f, seconds);
        FadeTo(vignette, look switch { Look.Sharp => 1, Look.Blurred => 0.6f, _ => 0 }, seconds);
        FadeTo(tint, look == Look.Blurred ? 1 : 0, seconds);
        if (animate && look == Look.Sharp && shown != Look.Blurred)
        {
            fromBlack.Color = Color.Black;
            MenuTween.Tint(fromBlack, Color.Clear, FromBlackSeconds, Curve.Ease);
        }

        shown = look;
    }

    private static void FillWidth(UiRect picture, UiRect parent)
    {
        var size = Covering(SceneSize, parent.Size);
        Center(picture, size.X, size.Y);
    }

    private static void FadeTo(Graphic layer, float alpha, float seconds) =>
        MenuTween.Tint(layer, A(Color.White, alpha), seconds, Curve.Ease);
}
