using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The interface of a match. It turns touches into commands and redraws itself from the client's mirrors; it never changes the
/// game itself. This file is the shell: what is built and refreshed in which order, and which panel is open.
/// </summary>
public sealed partial class MobileHud : UiComponent
{
    private const int SortOrder = 10;
    private const float MatchHeightAspect = 2.1566668f;

    private static readonly Dictionary<string, Sprite?> portraits = [];

    private Canvas canvas = null!;
    private MobileDeathCard death = null!;
    private MobileShop shop = null!;
    private MobileHeroPanel heroPanel = null!;
    private MobileMapPanel mapPanel = null!;
    private MobileScorePanel scorePanel = null!;
    private MobileSettingsPanel settingsPanel = null!;
    private MobileUpgradePicker? upgradePicker;
    private MobilePanel? open;
    private (int Width, int Height, Rect Safe) shownScreen;

    /// <summary>The way out of the match; set by whoever starts it.</summary>
    public static Action? OnReturnToMenu { get; set; }

    public HeroMirror Hero { get; private init; } = null!;

    public KelvoCameraRig Rig { get; private init; } = null!;

    /// <summary>The safe area, parent of everything else.</summary>
    public UiRect Root { get; private set; } = null!;

    /// <summary>All controls, bars and buttons; the HUD's alpha applies to these alone.</summary>
    public UiRect Controls { get; private set; } = null!;

    /// <summary>Parent of the panels.</summary>
    public UiRect Overlays { get; private set; } = null!;

    public bool PanelOpen => Exists(open) && open.Object.ActiveSelf;

    public static MobileHud Create(HeroMirror hero, KelvoCameraRig rig)
    {
        var canvas = RootCanvas("MobileHUD", SortOrder);
        var hud = canvas.Object.Add(new MobileHud { canvas = canvas, Hero = hero, Rig = rig });
        hud.Build();
        HudIcons.Preload();
        PrepareKillLines();
        return hud;
    }

    public static string HeroName(string? npc) => string.IsNullOrEmpty(npc) ? "" : GameData.Localize(npc, npc);

    public static Sprite? HeroPortrait(string? npc) =>
        Cached(portraits, npc, static npc => Resources.Load<Sprite>("HeroPortraits/" + npc) ?? HeroIcon(npc));

    /// <summary>White for the player's own hero, else the colour of an ally or an enemy.</summary>
    public static Color PlayerColor(ClientEntity entity) => RelationColor(entity.Id, entity.Team);

    public static ReadOnlySpan<char> ClockText(float time) =>
        time < 0f ? Draft.Of($"-{MinutesAndSeconds(Maths.Ceil(-time))}") : MinutesAndSeconds(Maths.Floor(time));

    /// <summary>Shows a panel in place of the one that is open.</summary>
    public void Open(MobilePanel panel)
    {
        if (open != panel)
            open?.SetActive(false);
        open = panel;
        MobileTooltip.Hide();
        panel.SetActive(true);
        panel.Refresh();
    }

    public void Close(MobilePanel panel)
    {
        panel.SetActive(false);
        if (open == panel)
            open = null;
        MobileTooltip.Hide();
    }

    public void OpenShop() => Open(shop);

    public void OpenUpgradePicker(bool scepter)
    {
        upgradePicker ??= MobileUpgradePicker.Build(this, Overlays);
        upgradePicker.SetMode(scepter);
        Open(upgradePicker);
    }

    /// <summary>Opens a panel by name; an unknown name does nothing.</summary>
    public void OpenScreen(string name)
    {
        MobilePanel? panel = name switch
        {
            "shop" => shop,
            "hero" => heroPanel,
            "map" => mapPanel,
            "score" => scorePanel,
            "settings" => settingsPanel,
            _ => null,
        };
        if (panel is not null)
            Open(panel);
        else if (name is "scepter" or "shard")
            OpenUpgradePicker(name == "scepter");
    }

    public void SetHudAlpha(float alpha) => Controls.Object.GetOrAdd<OpacityGroup>().Alpha = alpha;

    protected override void OnFrame()
    {
        // The match is over.
        if (!Controls.ActiveSelf)
            return;

        RefreshBuildingMarkers();
        SendJoystickDirection();
        if (Hero.VisibleVersion != arcVersion)
            BuildAbilityArc();
        if (!Hero.IsAlive)
            CancelArmed();
        if (Input.KeyDown(Key.Escape))
            GoBack();

        RefreshPendingAim();
        UpdateTop();
        UpdateGlyph();
        UpdateDock();
        death.Tick();
        UpdateTopStack();
        UpdateLook();
    }

    protected override void OnLateFrame()
    {
        WatchScreen();
        if (fitDirty)
            FitActions();
        overhead.Follow(Hero, ClientWorld.Me, Rig.Cam, heroTrail);
    }

    protected override void OnDestroy()
    {
        GameClient.Feedback -= OnFeedback;
        GameClient.MatchEvent -= OnGameEvent;
        Hero.Items.Changed -= OnInventoryChanged;
        Aim.Object.Destroy();
    }

    private static Color RelationColor(int entity, Team team) =>
        entity != 0 && entity == ClientWorld.LocalHero ? Color.White : team == ClientWorld.LocalTeam ? Radiant : Dire;

    // The order of building is the order of drawing.
    private void Build()
    {
        Root = MobileUi.Rect(Rect, "Safe");
        Layout = new HudLayout(Root);
        WatchScreen();
        Aim = HudAimIndicator.Create();
        BuildTouchArea();

        Controls = Fill(MobileUi.Rect(Root, "Hud"));
        overhead = HudOverhead.Build(Controls);
        BuildJoystick();
        BuildMinimap();
        BuildCommsRow();
        BuildTopBar();
        BuildTopRight();
        BuildDock();
        BuildActions();
        BuildLook();
        BuildCancelZone();

        death = MobileDeathCard.Build(this, Root);
        Overlays = Fill(MobileUi.Rect(Root, "Overlays"));
        shop = MobileShop.Build(this, Overlays);
        heroPanel = MobileHeroPanel.Build(this, Overlays);
        mapPanel = MobileMapPanel.Build(this, Overlays);
        scorePanel = MobileScorePanel.Build(this, Overlays);
        settingsPanel = MobileSettingsPanel.Build(this, Overlays);

        // Above the panels, because what is refused in the shop must be told while the shop is open.
        toasts = HudToasts.Build(Root);
        MobileTooltip.Build(Root);

        Hero.Items.Changed += OnInventoryChanged;
        GameClient.Feedback += OnFeedback;
        GameClient.MatchEvent += OnGameEvent;
        RegisterLayout();
        settingsPanel.ApplySaved();
        OnInventoryChanged();
        madstone.Refresh();
    }

    private void OnInventoryChanged()
    {
        RefreshQuickBuy();
        RefreshQuickItems();
    }

    private void GoBack()
    {
        if (PanelOpen)
            Close(open!);
        itemMenu?.Hide();
        CancelArmed();
    }

    private void WatchScreen()
    {
        if (!Change(ref shownScreen, (Screen.Width, Screen.Height, Screen.SafeArea)))
            return;

        var size = new Vector2(Screen.Width, Screen.Height);
        canvas.Match = size.X / size.Y >= MatchHeightAspect ? CanvasMatch.Height : CanvasMatch.Width;
        Root.SetAnchors(Screen.SafeArea.Min / size, Screen.SafeArea.Max / size).SetOffsets(Vector2.Zero, Vector2.Zero);
        Layout.ApplyAll();
        fitDirty = true;
    }
}
