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
    private const float LastGlow = 0.4f;
    private const float ButtonY = 888f;
    private const float TitleY = 200f;
    private const float RaysSize = 2000f;
    private const float RayTurn = 3f;
    private const int Rays = 14;
    private const int SunburstSize = 512;

    private static readonly Vector2 PlateSize = new(1180f, 176f);
    private static readonly Vector2 ButtonSize = new(420f, 88f);

    private bool won;
    private Image shade = null!;
    private OpacityGroup banner = null!;
    private UiRect? rays;
    private Label farGlow = null!;
    private Label title = null!;
    private OpacityGroup button = null!;

    /// <summary>A fan of cut strips that fades outwards.</summary>
    private static Texture Sunburst => field ??= HudTextures.Make("Sunburst", SunburstSize, SunburstSize, static (u, v) =>
    {
        var fromCentre = new Vector2(u - 0.5f, v - 0.5f) * 2f;
        float radius = fromCentre.Length();
        float turn = MathF.Atan2(fromCentre.Y, fromCentre.X) / MathF.Tau * Rays;

        // How many texels the strip's edge is away; negative beside the strip. It smooths the edge, because the picture is enlarged.
        float inside = 0.25f - MathF.Abs(turn - MathF.Floor(turn) - 0.5f);
        float texels = inside / Rays * MathF.Tau * radius * SunburstSize / 2;
        return Color.White.WithAlpha(Maths.Lerp(0.35f, 1f, texels + 0.5f) * MathF.Max(0f, 1f - radius));
    });

    public static void Show(UiRect root, Team winner, Team ownTeam)
    {
        bool won = winner == ownTeam;
        var end = Img(root, "GameOver", "white", Color.Clear, raycast: true);
        var screen = Fill(end.Rect).Batched().Object.Add(new GameOverScreen { won = won, shade = end });
        screen.BuildBanner();
        screen.BuildTitle(winner);
        screen.BuildButton();
        KelvoSound.PlayUi(won ? "victory" : "defeat");
        Routines.Start(screen, screen.GameEndShow());
    }

    protected override void OnFrame() => rays?.Angle = Time.Unscaled * RayTurn;

    private void BuildBanner()
    {
        banner = At(MobileUi.Rect(Rect, "VictoryBackground"), Anchor.TC, W / 2, TitleY, PlateSize.X, PlateSize.Y).Add<OpacityGroup>();
        if (won)
        {
            rays = Center(MobileUi.Rect(banner.Rect, "Rays"), RaysSize, RaysSize);
            rays.Object.Add(new TextureImage { Texture = Sunburst, Color = Lumaro.WonInk });
        }

        Fill(Panel(banner.Rect, "Plate", "panel_solid").Rect);
        Fill(Img(banner.Rect, "Frame", "m_frame_hi", won ? Color.White : Lumaro.LostInk).Rect, 12, 12, 12, 12);
    }

    private void BuildTitle(Team winner)
    {
        string text = winner == Team.Dire
            ? GameData.Localize("kelvo_game_end_victory_title_dire", "Победа сил Тьмы")
            : GameData.Localize("kelvo_game_end_victory_title_radiant", "Победа сил Света");
        var place = At(MobileUi.Rect(Rect, "Victory"), Anchor.TC, W / 2, TitleY, 1800, 160);
        farGlow = HudWidgets.Overprint(place, "VictoryGlow", 90, Color.Clear, font: Heading, shadow: false);
        title = HudWidgets.Overprint(place, "VictoryLabel", 90, won ? Lumaro.WonInk : Lumaro.LostInk, font: Heading, shadow: false);
        farGlow.Text = text;
        title.Text = text;
    }

    private void BuildButton()
    {
        var face = Panel(Rect, "ContinueButton", won ? "m_play" : "btn_ghost", raycast: true).Rect;
        At(face, Anchor.BC, W / 2, ButtonY, ButtonSize.X, ButtonSize.Y);
        HudWidgets.Overprint(face, "T", 34, Ink).Text = Caps("KELVO_Continue", "Продолжить");
        button = face.Object.Add(new OpacityGroup { Alpha = 0f, Interactable = false });
        MenuPress.On(OnClick(face, () => Routines.Start(this, GameEndFadeDown())));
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

    // The title drops in large, lands a little too small and settles, while its glow flares.
    private void Animate(float time)
    {
        float alpha = MathF.Pow(Maths.Clamp01(time / FadeInTime), 2f);
        shade.Color = won ? Color.Clear : Lumaro.LostShade.WithAlpha(Lumaro.LostShade.A * alpha);
        banner.Alpha = alpha;
        banner.Rect.SetScale(0.2f + 0.8f * alpha);

        float progress = time / TitleTime;
        float settled = (progress - TitleLanding) / (1f - TitleLanding);
        (float scale, float strength) = progress < TitleLanding
            ? (Maths.SmoothStep(1.8f, 0.92f, progress / TitleLanding), Maths.SmoothStep(0.6f, 1f, progress / TitleLanding))
            : (Maths.SmoothStep(0.92f, 1f, settled), Maths.SmoothStep(1f, LastGlow, settled));
        var glow = won ? Lumaro.WonGlow : Lumaro.LostGlow;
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
