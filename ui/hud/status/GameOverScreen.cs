using System.Collections;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Covers the HUD when a main building has fallen: who won, and the way back to the menu.</summary>
internal sealed class GameOverScreen : UiComponent
{
    private const float FadeInTime = 0.8f;
    private const float TitleTime = 5.1f;
    private const float TitleLanding = 0.1f;
    private const float ButtonFadeTime = 0.5f;
    private const float FadeDownTime = 0.5f;
    private const float RadiantLastGlow = 1f / 15f;
    private const float ButtonY = 888f;
    private const int BevelWidth = 8;
    private const int BevelHeight = 32;

    private static readonly Vector2 ButtonSize = new(420f, 88f);

    private bool radiantWon;
    private TextureImage backdrop = null!;
    private Label farGlow = null!;
    private Label title = null!;
    private OpacityGroup button = null!;

    /// <summary>A soft dark ellipse.</summary>
    private static Texture VictoryBackdrop => field ??= HudTextures.Make("VictoryBackdrop", 128, 80, static (u, v) =>
    {
        float radial = 1f - new Vector2(u - 0.5f, v - 0.5f).Length() / 0.8f;
        float edge = MathF.Min(MathF.Min(u, 1f - u), MathF.Min(v, 1f - v));
        return Color.Black.WithAlpha(radial * Maths.SmoothStep(0f, 1f, edge / 0.18f));
    });

    private static Sprite BevelSprite => field ??= new(HudTextures.Make("ButtonBevel", BevelWidth, BevelHeight, BevelAt), new Insets(2));

    public static void Show(UiRect root, Team winner, Team ownTeam)
    {
        var end = Fill(Img(root, "GameOver", "white", Color.Clear, raycast: true).Rect).Batched();
        var screen = end.Object.Add(new GameOverScreen { radiantWon = winner != Team.Dire });
        screen.BuildTitle();
        screen.BuildButton();
        KelvoSound.PlayUi(winner == ownTeam ? "victory" : "defeat");
        Routines.Start(screen, screen.GameEndShow());
    }

    private static Color BevelAt(float u, float v) => ((int)(u * BevelWidth), (int)(v * BevelHeight)) switch
    {
        (_, 0) => Lumaro.BevelEdgeBottom,
        (_, BevelHeight - 1) => Lumaro.BevelEdgeTop,
        (BevelWidth - 1, _) => Lumaro.BevelEdgeRight,
        (0, _) => Lumaro.BevelEdgeLeft,
        _ => Color.Lerp(Lumaro.BevelBottom, Lumaro.BevelTop, v),
    };

    private void BuildTitle()
    {
        backdrop = At(MobileUi.Rect(Rect, "VictoryBackground"), Anchor.TC, W / 2, 200, 1500, 480)
            .Object.Add(new TextureImage { Texture = VictoryBackdrop });
        string text = radiantWon
            ? GameData.Localize("kelvo_game_end_victory_title_radiant", "Победа сил Света")
            : GameData.Localize("kelvo_game_end_victory_title_dire", "Победа сил Тьмы");
        var place = At(MobileUi.Rect(Rect, "Victory"), Anchor.TC, W / 2, 200, 1800, 160);
        farGlow = HudWidgets.Overprint(place, "VictoryGlow", 90, Color.Clear, font: Heading, shadow: false);
        title = HudWidgets.Overprint(place, "VictoryLabel", 90, radiantWon ? Color.White : Color.Black, font: Heading, shadow: false);
        farGlow.Text = text;
        title.Text = text;
    }

    private void BuildButton()
    {
        var face = Img(Rect, "ContinueButton", BevelSprite, radiantWon ? Lumaro.EndWashRadiant : Lumaro.EndWashDire, raycast: true);
        face.BorderDivisor = 0.5f;
        At(face.Rect, Anchor.BC, W / 2, ButtonY, ButtonSize.X, ButtonSize.Y);
        HudWidgets.Overprint(face.Rect, "T", 34, Color.White).Text = Caps("KELVO_Continue", "Продолжить");
        button = face.Object.Add(new OpacityGroup { Alpha = 0f, Interactable = false });
        OnClick(face.Rect, () => Routines.Start(this, GameEndFadeDown()));
    }

    private IEnumerator GameEndShow()
    {
        for (float time = 0f; time < TitleTime + ButtonFadeTime; time += Time.UnscaledDelta)
        {
            Animate(time);
            yield return null;
        }
        Animate(TitleTime + ButtonFadeTime);
    }

    // The title drops in large, lands a little too small and settles, while the winning side's glow flares.
    private void Animate(float time)
    {
        float alpha = MathF.Pow(Maths.Clamp01(time / FadeInTime), 2f);
        backdrop.Color = Color.White.WithAlpha(alpha);
        backdrop.Rect.SetScale(0.2f + 0.8f * alpha);

        float progress = time / TitleTime;
        float settled = (progress - TitleLanding) / (1f - TitleLanding);
        float lastGlow = radiantWon ? RadiantLastGlow : 1f;
        (float scale, float strength) = progress < TitleLanding
            ? (Maths.SmoothStep(1.8f, 0.92f, progress / TitleLanding), Maths.SmoothStep(0.6f, 1f, progress / TitleLanding))
            : (Maths.SmoothStep(0.92f, 1f, settled), Maths.SmoothStep(1f, lastGlow, settled));
        var glow = radiantWon ? Lumaro.EndGlowRadiant : Lumaro.EndGlowDire;
        title.Rect.Parent!.SetScale(scale);
        title.Color = title.Color.WithAlpha(alpha);
        title.Outline = new TextBacking(glow.WithAlpha(alpha * strength * 0.85f), Vector2.Zero, 3f);
        farGlow.Outline = new TextBacking(glow.WithAlpha(alpha * strength * 0.35f), Vector2.Zero, 6f);

        button.Alpha = Maths.SmoothStep(0f, 1f, (time - TitleTime) / ButtonFadeTime);
        button.Interactable = time > TitleTime;
    }

    private IEnumerator GameEndFadeDown()
    {
        var fade = Img(Rect, "Fade", "white", Color.Clear, raycast: true);
        Fill(fade.Rect);
        for (float time = 0f; time < FadeDownTime; time += Time.UnscaledDelta)
        {
            fade.Color = Color.Black.WithAlpha(MathF.Pow(time / FadeDownTime, 2f));
            yield return null;
        }
        fade.Color = Color.Black;
        MobileHud.OnReturnToMenu?.Invoke();
    }
}
