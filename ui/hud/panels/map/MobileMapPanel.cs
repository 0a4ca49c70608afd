using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The large map. A tap on it pings, or teleports the hero there while the teleport mode is on.</summary>
public sealed class MobileMapPanel : MobilePanel
{
    public const int WarningPing = 2;

    private const string SelectPoint = "Выберите точку на карте";
    private const float SideLength = 1036;
    private const float Margin = 22;
    private const float LabelHeight = 26;
    private const float PingWidth = 544;
    private const float PingHeight = 96;
    private const float PingGap = 14;

    /// <summary>Indexed by the kind that the ping command carries.</summary>
    private static readonly (string Name, string Key, string Fallback, Color Color)[] Pings =
    [
        ("attack", "kelvo_pingwheel_attack", "Атакуем", Danger),
        ("retreat", "kelvo_pingwheel_retreat", "Осторожно", Gold),
        ("danger", "kelvo_pingwheel_warning", "Внимание", PingCaution),
        ("ward", "KELVO_Chat_Ping_Msg_FriendlyWard", "Нам нужен обзор", Radiant),
    ];

    private readonly List<Image> pingButtons = [];
    private HudMinimap map = null!;
    private HudPingMarks marks = null!;
    private Button tpButton = null!;
    private Image tpIcon = null!;
    private int ping;
    private bool tpMode;
    private (bool Mode, bool Usable, bool Cooling, ItemDef? Def)? shownTp;

    protected override int RefreshEveryFrames => 20;

    private ItemMirror? Tp => hud.Hero.Items.Tp;

    public static MobileMapPanel Build(MobileHud hud, UiRect parent)
    {
        var panel = Create<MobileMapPanel>(hud, parent, "Map");
        panel.BuildMap();
        panel.BuildSide();
        return panel;
    }

    public static Color PingColor(int kind) => Pings[Math.Clamp(kind, 0, Pings.Length - 1)].Color;

    public static string PingText(int kind)
    {
        var (_, key, fallback, _) = Pings[Math.Clamp(kind, 0, Pings.Length - 1)];
        return Localize(key, fallback);
    }

    /// <summary>A ping that arrives while the panel is closed leaves no mark on it.</summary>
    public void ShowPing(Vector3 world, int kind)
    {
        if (IsActiveAndEnabled)
            marks.Show(world, PingColor(kind));
    }

    /// <summary>The next tap on the map picks where to teleport.</summary>
    public void StartTeleport()
    {
        tpMode = true;
        Refresh();
    }

    public void Ping(Vector2 screen)
    {
        var point = map.ToWorld(screen);
        if (!tpMode)
        {
            GameClient.Send(GameCommand.Ping(ping, point));
            return;
        }

        // A root or a cast that is just running passes. Until then the answer says what is in the way, and the point can be picked again.
        GameClient.Send(GameCommand.Teleport(point));
        if (Tp is not { CanUse: true })
            return;
        tpMode = false;
        hud.Close(this);
    }

    public override void Refresh()
    {
        bool usable = Tp is { CanUse: true };
        bool cooling = !usable && Tp is { CooldownLeft: > 0 };
        var def = Tp?.Def ?? ItemDef.Get(ItemNames.TpScroll);
        tpMode &= Tp is { CooldownLeft: <= 0 };
        for (int kind = 0; kind < pingButtons.Count; kind++)
            pingButtons[kind].Sprite = S(kind == ping && !tpMode ? "card_gold" : "card");
        if (!Change(ref shownTp, (tpMode, usable, cooling, def)))
            return;
        string resting = cooling ? Localize("kelvo_hud_error_item_in_cooldown", "Перезарядка...") : def?.LocalizedName ?? "";
        SetCapsule(tpButton, tpMode ? SelectPoint : resting, usable || tpMode, gold: tpMode);
        tpIcon.Sprite = def?.IconSprite;
        tpIcon.Enabled = tpIcon.Sprite is not null;
        tpIcon.Color = usable ? Color.White : IconDim;
    }

    /// <summary>Whoever closes the map has called the teleport off: when it is opened again, a tap is a ping.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        tpMode = false;
    }

    /// <summary>Square on every screen, so that the map is never stretched.</summary>
    private void BuildMap()
    {
        var frame = Center(Panel(Rect, "MapFrame", "panel_solid", raycast: true).Rect, SideLength, SideLength, -582);
        var picture = Img(frame, "Map", HudMinimap.MapSprite, raycast: true);
        Fill(picture.Rect, 10, 10, 10, 10);
        map = HudMinimap.Create(
            hud, picture, new MinimapStyle(PerUnit: 0.06875f, MinIcon: 20, Tower: 22, Creep: 12, HeroRing: 58, HeroIcon: 48));
        map.ControlsCamera = false;
        picture.Object.Add(new MapTap(this));
        marks = HudPingMarks.Attach(picture.Rect, 40);
    }

    private void BuildSide()
    {
        var side = Center(Panel(Rect, "Side", "panel_solid", raycast: true).Rect, 1146, SideLength, 553);
        var title =
            Txt(side, "Title", Caps("KELVO_Custom_Game_Map_Label", "Карта"), 40, Gold2, TextAlign.MiddleLeft, Heading, shadow: true);
        Pos(title.Rect, Margin, Margin, 600, SizeCorner);
        Pin(CloseButton(side), Anchor.TR, SizeCorner, SizeCorner, -Margin, -Margin);
        TopStrip(SectionLabel(side, "PingLabel", "ПИНГ").Rect, 126, LabelHeight, Margin);
        for (int kind = 0; kind < Pings.Length; kind++)
            BuildPingCard(side, kind);
        TopStrip(SectionLabel(side, "LegendLabel", "Обозначения").Rect, 420, LabelHeight, Margin);
        TopStrip(MapLegend.Build(side), 458, 224, Margin);

        BottomStrip(SectionLabel(side, "TpLabel", "ТЕЛЕПОРТ").Rect, 136, LabelHeight, Margin);
        tpButton = Capsule(side, "Tp", "", gold: false, 28);
        BottomStrip(tpButton.Rect, Margin, 96, Margin);
        tpIcon = Img(tpButton.Rect, "Icon");
        Pin(tpIcon.Rect, Anchor.ML, 88, 64, 18);
        tpButton.Once = true;
        tpButton.Clicked += () =>
        {
            tpMode = !tpMode;
            Refresh();
        };
    }

    private void BuildPingCard(UiRect side, int kind)
    {
        var card = Panel(side, Pings[kind].Name, "card", raycast: true);
        var (row, column) = Math.DivRem(kind, 2);
        Pos(card.Rect, Margin + (PingWidth + PingGap) * column, 173 + (PingHeight + PingGap) * row, PingWidth, PingHeight);
        Pos(Img(card.Rect, "Dot", "circle", Pings[kind].Color).Rect, 20, 28, 40, 40);
        string text = KelvoText.Html(PingText(kind)).Replace("(%s1)", "").Trim();
        Pos(Txt(card.Rect, "L", text, 26, Ink, TextAlign.MiddleLeft, Semi).Rect, 76, 0, 450, PingHeight);
        OnClick(card.Rect, () =>
        {
            ping = kind;
            tpMode = false;
            Refresh();
        });
        pingButtons.Add(card);
    }
}
