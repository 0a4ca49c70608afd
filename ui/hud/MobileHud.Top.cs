using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The upper frame: minimap corner, top bar, gold and shop, and what stacks up under the bar.
public sealed partial class MobileHud
{
    private const string KdaSep = "  <color=#d6ba804d>|</color>  ";
    private const float CommsY = 516f;
    private const float StackTop = 104f;
    private const float StackGap = 10f;
    private const float ToastTop = 112f;
    private const float CourierHighTop = 96f;

    private HudOverhead overhead = null!;
    private HudMinimap minimap = null!;
    private HudPingMarks minimapPings = null!;
    private HudTopBar topBar = null!;
    private HudCourier courier = null!;
    private Label goldText = null!;
    private Label kda = null!;
    private string[] kdaTags = [];
    private Image glyphIcon = null!;
    private Label glyphCd = null!;
    private HudLongPressTip glyphTip = null!;
    private int shownGold = -1;
    private int shownGlyph = -1;
    private (int Kills, int Deaths, int Assists, int LastHits, int Denies) shownKda = (-1, 0, 0, 0, 0);
    private bool courierHigh;

    public void ShowGameOver(Team winner)
    {
        if (Root.Find("GameOver") is not null)
            return;

        GoBack();
        Controls.SetActive(false);
        death.SetActive(false);
        toasts.Rect.SetActive(false);
        GameOverScreen.Show(Root, winner, Hero);
    }

    /// <summary>Moves the opened courier panel under the top bar when it would cover an action button.</summary>
    internal void PlaceCourierPanel()
    {
        courierHigh = false;
        if (Layout.Get("courier.panel") is not { Changed: false } element)
            return;

        Layout.Apply(element);
        var panel = courier.PanelRect.AreaIn(Root);
        courierHigh = ActionButtons().Any(button => button.AreaIn(Root).Overlaps(Inflate(panel, 6f)));
        if (courierHigh)
            courier.PanelRect.Position += new Vector2(Root.Area.Center.X - panel.Center.X, Root.Area.YMax - CourierHighTop - panel.YMax);
    }

    private static string[] KdaTags()
    {
        string[] letters = GameData.Localize("KELVO_HUD_QuickStats_KDA", "У / С / П").Split('/', StringSplitOptions.TrimEntries);
        string creeps = GameData.Localize("KELVO_HUD_QuickStats_CS", "ДК / НО").Replace(" ", "");
        string[] tags = letters.Length == 3 ? [.. letters, creeps] : ["У", "С", "П", creeps];
        return Array.ConvertAll(tags, tag => $"<size=17><color=#8e98a3> {tag}</color></size>");
    }

    private void BuildMinimap()
    {
        var frame = At(Panel(Controls, "Minimap", raycast: true).Rect, Anchor.TL, 261, 205, SizeMinimap, SizeMinimap);
        var map = Img(frame, "Map", HudMinimap.MapSprite, MinimapTint, raycast: true);
        Fill(map.Rect, 6, 6, 6, 6).Batched();
        minimapPings = HudPingMarks.Attach(map.Rect, 26);
        minimap = HudMinimap.Create(
            this, map, new MinimapStyle(PerUnit: 0.0375f, MinIcon: 12, Tower: 12, Creep: 8, HeroRing: 40, HeroIcon: 30));
        minimap.OnPick = point => Armed is not null && FireArmed(point);
        minimap.OnRelease = Rig.Recenter;

        // Beside the map: every corner of it has something to show.
        var expand = Pos(Panel(frame, "Expand", "pill_dark", raycast: true).Rect, SizeMinimap + 6, 0, 52, 52);
        Disc(expand, "I", "ico_expand", 32);
        OnClick(expand, () => Open(mapPanel));
        HudLongPressTip.Add(expand, "Большая карта");
    }

    private void BuildCommsRow()
    {
        HudZoomControl.Build(this, Controls, 386, CommsY);

        var score = At(Panel(Controls, "Kda", "pill", raycast: true).Rect, Anchor.TL, 261, 428, 370, 50);
        HudLongPressTip.Add(score, "Убийства, смерти, помощь; добитые и не отданные крипы");
        kda = Overprint(score, "T", 24, Ink, shadow: false);
        kda.BestFit(16, 24);
        Fill(kda.Rect, 12, 0, 12, 0);
        kdaTags = KdaTags();

        RoundButton(Controls, "Ping", SizeComms, "ico_ping", () => Open(mapPanel), GameData.Localize("kelvo_pingwheel_regular", "Сигнал"))
            .PlaceAt(Anchor.TL, 122, CommsY);
        var glyph = RoundButton(Controls, "Glyph", SizeComms, "ico_glyph", static () => GameClient.Send(GameCommand.Glyph()), "");
        glyphIcon = glyph.PlaceAt(Anchor.TL, 254, CommsY).Find("Icon")!.Get<Image>()!;
        glyphCd = Overprint(glyph, "Cd", 30, Ink);
        glyphTip = glyph.Get<HudLongPressTip>()!;
    }

    private void BuildTopBar()
    {
        var bar = At(Panel(Controls, "TopBar", raycast: true).Rect, Anchor.TC, W / 2, 48, 1300, 76).Batched();
        OnClick(bar, () => Open(scorePanel));
        HudLongPressTip.Add(bar, "Таблица счёта");
        topBar = new HudTopBar(bar);
    }

    private void BuildTopRight()
    {
        var gold = At(Panel(Controls, "Gold", "pill").Rect, Anchor.TR, 2008, 86, 220, 62).Batched(clickable: false);
        Pos(Img(gold, "Coin", "coin").Rect, 16, 13, 36, 36);
        goldText = Overprint(gold, "T", 40, Ink, TextAlign.MiddleLeft, shadow: false);
        Pos(goldText.Rect, 62, 0, 150, 62);

        RoundButton(Controls, "Shop", 150, "ico_shop", OpenShop, GameData.Localize("KELVO_HUDShop", "ЛАВКА"), "rim_gold")
            .PlaceAt(Anchor.TR, 2213, 101);
        BuildQuickBuy();
        string settings = GameData.Localize("KELVO_HUD_Settings", "Настройки");
        RoundButton(Controls, "Menu", SizeCorner, "ico_gear", () => Open(settingsPanel), settings).PlaceAt(Anchor.TR, 2242, 388);
        courier = HudCourier.Build(this, Controls, 2114, 388);
    }

    private void UpdateTop()
    {
        topBar.Show(GameClient.MatchTime);
        if (Change(ref shownGold, Hero.Gold))
        {
            goldText.Print(Draft.Number(Hero.Gold));
            RefreshQuickBuy();
        }

        if (Change(ref shownKda, (Hero.Kills, Hero.Deaths, Hero.Assists, Hero.LastHits, Hero.Denies)))
        {
            kda.Print($"{Hero.Kills}{kdaTags[0]}{KdaSep}{Hero.Deaths}{kdaTags[1]}{KdaSep}{Hero.Assists}{kdaTags[2]}{KdaSep}"
                + $"{Hero.LastHits}/{Hero.Denies}{kdaTags[3]}");
        }
    }

    private void UpdateGlyph()
    {
        if (!Change(ref shownGlyph, Maths.Ceil(Hero.GlyphCooldown)))
            return;

        glyphCd.Text = Countdown(shownGlyph);
        glyphIcon.Color = Color.White.WithAlpha(shownGlyph > 0 ? 0.25f : 1f);
        glyphTip.Text = GameData.Localize("KELVO_ActivateGlyph", "Укрепить постройки");
        string cooling = GameData.Localize("KELVO_HUD_GlyphCooldown", "Перезарядка: {s:cooldown_time}");
        if (shownGlyph > 0)
            glyphTip.Text += "\n" + cooling.Replace("{s:cooldown_time}", $"{ClockText(shownGlyph)}");
    }

    // Courier panel, death card, look chip and toasts each take the next free place under the top bar.
    private void UpdateTopStack()
    {
        float top = courierHigh && courier.PanelRect.ActiveSelf ? CourierHighTop + courier.PanelRect.Height + StackGap : StackTop;
        death.SetTop(top);
        if (death.BlockHeight > 0f)
            top += death.BlockHeight + StackGap;

        if (lookChip.ActiveSelf)
        {
            lookChip.Position = new Vector2(0f, -top - LookH / 2);
            top += LookH + StackGap;
        }
        toasts.SetTop(MathF.Max(top, ToastTop));
    }
}
