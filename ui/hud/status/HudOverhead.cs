using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The bar over the player's own hero: level, health, mana, and the progress of a channel with the time it has left.</summary>
internal sealed class HudOverhead
{
    private const float OverheadScale = 1.15f;

    /// <summary>Taller than the other bars, this one would lie on the hero's head in their place.</summary>
    private static readonly Vector2 ClearOfHead = new(0, 10);

    // Over the heroes as they are drawn over the effects, or the own one would hold its weapon before its health.
    private const int SceneQueue = RenderQueue.Transparent + 11;
    private const float PlaneDistance = 2;

    private const string TeleportMark = "{s:teleport_channel_time}";
    private const string ChannelMark = "{s:seconds_left}";

    private readonly UiRect bar;
    private readonly Label level;
    private readonly Image health;
    private readonly Image mana;
    private readonly BarTrail trail;
    private readonly UiRect channelBar;
    private readonly Image channelFill;
    private readonly Label channelText;
    private string? shownChannel;
    private float channelT0;
    private float channelP0;
    private int channelTenths;

    private HudOverhead(UiRect layer)
    {
        bar = Center(MobileUi.Rect(layer, "Bar"), 200, 36);
        bar.SetScale(OverheadScale);
        level = Overprint(Pos(Panel(bar, "Level", "panel_solid").Rect, 0, 0, 36, 36), "T", 22, Gold2, shadow: false);

        var back = Pos(Img(bar, "Bg", "bar_bg", BarBack).Rect, 40, 6, 160, 24);
        health = BarFill(back, "Hp", "bar_hp");
        Fill(health.Rect, 2, 2, 2, 8);
        trail = new BarTrail(health, withTicks: true);
        mana = BarFill(back, "Mp", "bar_mp");
        Fill(mana.Rect, 2, 17, 2, 2);

        channelBar = Pos(Img(bar, "Channel", "bar_bg", BarBack).Rect, 40, -12, 160, 14);
        channelFill = BarFill(channelBar, "Fill", "bar_gold");
        Fill(channelFill.Rect, 2, 2, 2, 2);
        channelText = Overprint(channelBar, "T", 20, Ink);
        Center(channelText.Rect, 320, 28, 0, 22);
    }

    /// <summary>The bar hangs in the camera's scene, under the rest of the HUD.</summary>
    public static HudOverhead Build(UiRect parent, Camera camera)
    {
        var layer = Fill(MobileUi.Rect(parent, "Overhead")).Batched(clickable: false);
        var canvas = layer.Get<Canvas>()!;
        canvas.OverrideSorting = true;
        canvas.Camera = camera;
        canvas.PlaneDistance = PlaneDistance;
        canvas.Queue = SceneQueue;
        return new HudOverhead(layer);
    }

    public void Follow(HeroMirror hero, ClientEntity? body, Camera camera, in HealthTrail state)
    {
        var screen = body is null ? default : camera.WorldToScreenPoint(KelvoHealthBars.AnchorOf(body, camera));
        bar.SetActive(screen.Z > 0f && hero.IsAlive);
        if (!bar.ActiveSelf)
            return;

        bar.Position = bar.Parent!.ScreenToLocal(new Vector2(screen.X, screen.Y)) + ClearOfHead;
        level.Text = Digits(hero.Level);
        health.FillAmount = Share(hero.Health, hero.MaxHealth);
        trail.Set(state, hero.Health, hero.MaxHealth);
        mana.FillAmount = Share(hero.Mana, hero.MaxMana);
        ShowChannel(hero.Channel, hero.ChannelProgress);
    }

    private void ShowChannel(string? channel, float progress)
    {
        bool restarted = progress < channelFill.FillAmount - 0.02f;
        if (channel != shownChannel || restarted)
        {
            shownChannel = channel;
            channelT0 = GameClient.MatchTime;
            channelP0 = progress;
            channelTenths = int.MaxValue;
            channelText.Text = "";
        }

        channelBar.SetActive(channel is not null);
        channelFill.FillAmount = progress;
        if (channel is not (null or "WisdomShrine" or "LotusPool"))
            UpdateChannelTime(progress);
    }

    // Snapshots carry only the progress, so the time left is estimated from its rate. What is shown only ever counts down.
    private void UpdateChannelTime(float progress)
    {
        float elapsed = GameClient.MatchTime - channelT0;
        if (elapsed < 0.1f || progress - channelP0 < 0.05f)
            return;

        int tenths = Math.Max(0, Maths.Ceil((1f - progress) * elapsed / (progress - channelP0) * 10f));
        if (tenths >= channelTenths)
            return;

        channelTenths = tenths;
        var seconds = Draft.Of($"{tenths / 10f:0.0}");
        channelText.Print(shownChannel == ItemNames.TpScroll
            ? Draft.Filled(GameData.Localize("KELVO_HUD_TeleportTime", $"{TeleportMark} сек."), TeleportMark, seconds)
            : Draft.Filled(GameData.Localize("KELVO_Hud_ChannelBar", $"Применяется {ChannelMark}"), ChannelMark, seconds));
    }
}
