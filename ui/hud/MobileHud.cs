using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The interface of a match. It turns touches into commands and redraws itself from the client's mirrors; it never changes the
/// game itself. This class is only the shell: what is built and refreshed in which order, and which panel is open.
/// </summary>
public sealed class MobileHud : UiComponent
{
    private const int SortOrder = 10;

    private readonly Canvas canvas;
    private readonly HudOverhead overhead;
    private readonly HudSteering steering;
    private readonly HudZoomControl zoom;
    private readonly HudKda kda;
    private readonly HudTauntButton taunt;
    private readonly HudGlyphButton glyph;
    private readonly HudCampHints campHints;
    private readonly HudTopBar topBar;
    private readonly HudShopCorner shopCorner;
    private readonly HudPauseButton? pause;
    private readonly HudDock dock;
    private readonly HudActionFit fit;
    private readonly HudSquad squad;
    private readonly HudLookChip look;
    private readonly HudToasts toasts;
    private readonly NetBanner? netBanner;
    private readonly HudTopStack topStack;
    private readonly MobileShop shop;
    private readonly MobileHeroPanel heroPanel;
    private readonly MobileScorePanel scorePanel;
    private readonly MobileSettingsPanel settingsPanel;
    private MobileUpgradePicker? upgradePicker;
    private MobileNeutralPicker? neutralPicker;
    private HudItemMenu? itemMenu;
    private HudLayoutEditor? layoutEditor;
    private MobilePanel? open;
    private (int Width, int Height, Rect Safe) shownScreen;

    // The order of building is the order of drawing.
    private MobileHud(HeroMirror hero, KelvoCameraRig rig)
    {
        Hero = hero;
        Rig = rig;
        canvas = RootCanvas("MobileHUD", SortOrder);
        canvas.Object.Add(this);
        Root = MobileUi.Rect(Rect, "Safe");
        Layout = new HudLayout(Root);
        FitScreen();

        AimSpace = new HudAimSpace(rig);
        Aiming = new HudAiming(rig, AimSpace);
        Casting = new HudCasting(this);
        Orders = new HudOrders(this);
        Feed = new HudFeed(this);
        BuildingMarkers = new BuildingMarkers(hero);
        HudTouchArea.Build(Root, new HudGroundOrders(this));

        Controls = Fill(MobileUi.Rect(Root, "Hud"));
        overhead = HudOverhead.Build(Controls, rig.Cam);
        steering = new HudSteering(this);
        Minimap = new HudMinimapFrame(this);
        BossTimers = new HudBossTimers(this);
        zoom = new HudZoomControl(this);
        kda = new HudKda(this);
        CommsRow.BuildPing(this);
        ChatWheel = HudChatWheel.Build(this);
        ChatFeed = new HudChatFeed(Controls);
        taunt = new HudTauntButton(this);
        glyph = new HudGlyphButton(this);
        campHints = new HudCampHints(this);
        topBar = new HudTopBar(this);
        shopCorner = new HudShopCorner(this);
        QuickBuy = new HudQuickBuy(this);
        CornerRow.BuildMenu(this);
        Courier = new HudCourier(this);
        pause = NetSession.Instance is null ? null : new HudPauseButton(this);
        dock = new HudDock(this);
        Actions = new HudActionCluster(this);
        fit = new HudActionFit(this, Actions, dock.Rect);
        squad = new HudSquad(this);
        look = new HudLookChip(this);
        CancelZone = new HudCancelZone(Controls);

        DeathCard = MobileDeathCard.Build(this, Root);
        if (NetSession.Instance is not null)
            netBanner = new NetBanner(Root, static () => OnReturnToMenu?.Invoke());
        Overlays = Fill(MobileUi.Rect(Root, "Overlays"));
        shop = MobileShop.Build(this, Overlays);
        heroPanel = MobileHeroPanel.Build(this, Overlays);
        MapPanel = MobileMapPanel.Build(this, Overlays);
        scorePanel = MobileScorePanel.Build(this, Overlays);
        settingsPanel = MobileSettingsPanel.Build(this, Overlays);
        MobileDemoPanel.Build(this);

        // Above the panels, because what is refused in the shop must be told while the shop is open.
        toasts = HudToasts.Build(Root);
        topStack = new HudTopStack(Courier, DeathCard, look, netBanner, squad, toasts);
        MobileTooltip.Build(Root);

        Hero.Items.Changed += QuickBuy.Refresh;
        GameClient.Feedback += Feed.OnFeedback;
        GameClient.MatchEvent += Feed.OnGameEvent;
        settingsPanel.ApplySaved();
        Show();
    }

    /// <summary>The way out of the match; set by whoever starts it.</summary>
    public static Action? OnReturnToMenu { get; set; }

    public HeroMirror Hero { get; }

    public KelvoCameraRig Rig { get; }

    /// <summary>The safe area, parent of everything else.</summary>
    public UiRect Root { get; }

    /// <summary>All controls, bars and buttons; the HUD's alpha applies to these alone.</summary>
    public UiRect Controls { get; }

    /// <summary>Parent of the panels.</summary>
    public UiRect Overlays { get; }

    public HudLayout Layout { get; }

    public bool PanelOpen => Exists(open) && open.Object.ActiveSelf;

    public bool EditingLayout => layoutEditor is { IsOpen: true };

    /// <summary>Whether pushing the stick or letting go of the small map brings the camera back to the hero.</summary>
    public bool CameraFollows { get; set; } = true;

    public HudJoystick Joystick => steering.Joystick;

    public HudAimIndicator Aim => Aiming.Indicator;

    public IReadOnlyList<HudAbilityButton> AbilityButtons => Actions.AbilityButtons;

    public ControlTarget Control => Orders.Control;

    public bool CanOrder => Orders.CanOrder;

    public Vector3 HeroPos => AimSpace.HeroPos;

    public string? QuickItem
    {
        get => QuickBuy.Plan.QuickItem;
        set => QuickBuy.PinItem(value);
    }

    /// <summary>Screen pixels for one unit of the canvas.</summary>
    internal float CanvasScale => canvas.ScaleFactor;

    internal HudAimSpace AimSpace { get; }

    internal HudAiming Aiming { get; }

    internal HudCasting Casting { get; }

    internal HudOrders Orders { get; }

    internal HudFeed Feed { get; }

    internal BuildingMarkers BuildingMarkers { get; }

    internal RuneSightings RuneSightings { get; } = new();

    internal HudMinimapFrame Minimap { get; }

    internal HudBossTimers BossTimers { get; }

    internal HudChatWheel ChatWheel { get; }

    internal HudChatFeed ChatFeed { get; }

    internal HudQuickBuy QuickBuy { get; }

    internal HudCourier Courier { get; }

    internal HudActionCluster Actions { get; }

    internal HudCancelZone CancelZone { get; }

    internal MobileDeathCard DeathCard { get; }

    internal MobileMapPanel MapPanel { get; }

    public static MobileHud Create(HeroMirror hero, KelvoCameraRig rig)
    {
        var hud = new MobileHud(hero, rig);
        HudIcons.Preload();
        return hud;
    }

    public static string HeroName(string? npc) => KelvoText.HeroName(npc);

    public static Sprite? HeroPortrait(string? npc) => MobileUi.HeroPortrait(npc);

    public static ReadOnlySpan<char> ClockText(float time) => KelvoText.ClockText(time);

    public static Color PlayerColor(ClientEntity entity) => ChatText.RelationColor(entity.Id, entity.Team);

    public static List<string> Recommended(HeroDef? hero) => QuickBuyPlan.Recommended(hero);

    public void SendOrder(GameCommand order) => Orders.Send(order);

    public void Toast(ReadOnlySpan<char> text, Sprite? icon = null) => toasts.Show(text, icon);

    /// <summary>Says why something cannot be done.</summary>
    public void Refuse(string reason) => toasts.Refuse(reason);

    /// <summary>A piece of the HUD or of its dock, by name or path; for tools and tests.</summary>
    public UiRect? Part(string name) => Controls.Find(name) ?? dock.Rect.Find(name);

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

    public void OpenShopAt(ItemDef item)
    {
        OpenShop();
        shop.Select(item);
    }

    public void OpenUpgradePicker(bool scepter)
    {
        upgradePicker ??= MobileUpgradePicker.Build(this, Overlays);
        upgradePicker.SetMode(scepter);
        Open(upgradePicker);
    }

    public void OpenNeutralPicker() => Open(neutralPicker ??= MobileNeutralPicker.Build(this, Overlays));

    /// <summary>Opens a panel by name; an unknown name does nothing.</summary>
    public void OpenScreen(string name)
    {
        MobilePanel? panel = name switch
        {
            "shop" => shop,
            "hero" => heroPanel,
            "map" => MapPanel,
            "score" => scorePanel,
            "settings" => settingsPanel,
            _ => null,
        };
        if (panel is not null)
            Open(panel);
        else if (name is "scepter" or "shard")
            OpenUpgradePicker(name == "scepter");
    }

    public void OpenLayoutEditor()
    {
        GoBack();
        layoutEditor ??= HudLayoutEditor.Build(Root, Layout, PlaceAgain);
        layoutEditor.Open();
    }

    public void ShowGameOver(Team winner)
    {
        if (!Controls.ActiveSelf)
            return;

        GoBack();
        if (EditingLayout)
            layoutEditor!.Done();
        Controls.SetActive(false);
        DeathCard.SetActive(false);
        toasts.SetActive(false);
        netBanner?.Hide();
        StopListening();
        GameOverScreen.Show(Root, winner, Hero.Team);
    }

    /// <summary>How large the player wants joystick and action buttons; the cluster grows only as far as the screen allows.</summary>
    public void SetScale(float scale)
    {
        var joystick = Layout.Get(HudJoystick.LayoutKey)!;
        Layout.Place(joystick, joystick.Home, scale);
        fit.ButtonScale = scale;
    }

    public void SetHudAlpha(float alpha) => Controls.Object.GetOrAdd<OpacityGroup>().Alpha = alpha;

    internal void OpenTeleport()
    {
        Open(MapPanel);
        MapPanel.StartTeleport();
    }

    internal void OpenItemMenu(ItemMirror item, UiRect anchor)
    {
        if (Hero.IsAlive && IsActiveAndEnabled)
            (itemMenu ??= HudItemMenu.Build(Root, Hero)).Show(item, anchor);
    }

    protected override void OnFrame()
    {
        // Only the end of the match hides the controls.
        if (!Controls.ActiveSelf)
            return;

        if (Input.KeyDown(Key.Escape) && EditingLayout)
            layoutEditor!.Done();
        else if (Input.KeyDown(Key.Escape))
            GoBack();
        if (!Hero.IsAlive)
            Casting.CancelArmed();
        steering.SendDirection();
        Show();
    }

    protected override void OnLateFrame()
    {
        if (FitScreen())
            PlaceAgain();
        fit.FitIfDirty();
        campHints.Follow();
        overhead.Follow(Hero, ClientWorld.Me, Rig.Cam, dock.Trail);
    }

    protected override void OnDestroy()
    {
        StopListening();
        Hero.Items.Changed -= QuickBuy.Refresh;
        Aim.Object.Destroy();
        campHints.Destroy();
    }

    private void Show()
    {
        BuildingMarkers.Refresh();
        squad.Show();
        if (Actions.Show())
            fit.MarkDirty();
        Aiming.RefreshPendingAim(AbilityButtons);
        topBar.Show(GameClient.MatchTime);
        shopCorner.Show(Hero.Gold);
        QuickBuy.Show();
        Courier.Show();
        kda.Show(Hero);
        glyph.Show(Hero.GlyphCooldown);
        taunt.Show();
        ChatFeed.Show();
        dock.Show(Hero);
        DeathCard.Tick();
        look.Show();
        zoom.Show();
        pause?.Show();
        netBanner?.Show();
        BossTimers.Show();
        topStack.Arrange(sheetOpen: PanelOpen && open is not MobileDemoPanel);
    }

    private void StopListening()
    {
        GameClient.Feedback -= Feed.OnFeedback;
        GameClient.MatchEvent -= Feed.OnGameEvent;
    }

    private void GoBack()
    {
        if (PanelOpen)
            Close(open!);
        itemMenu?.Hide();
        Casting.CancelArmed();
    }

    private void PlaceAgain()
    {
        Layout.ApplyAll();
        fit.MarkDirty();
        fit.FitIfDirty();
    }

    /// <summary>True when the screen or its safe area has changed.</summary>
    private bool FitScreen()
    {
        if (!Change(ref shownScreen, (Screen.Width, Screen.Height, Screen.SafeArea)))
            return false;

        var size = new Vector2(Screen.Width, Screen.Height);
        canvas.Match = MatchFor(size.X, size.Y);
        Root.SetAnchors(Screen.SafeArea.Min / size, Screen.SafeArea.Max / size).SetOffsets(Vector2.Zero, Vector2.Zero);
        return true;
    }
}
