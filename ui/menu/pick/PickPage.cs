using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// Hero selection, strategy time and the showcase before a match. The page runs no rules: it shows the view of a rules client, local
/// or remote, sends it the player's commands, and hands the finished setup on.
/// </summary>
public sealed class PickPage : MenuPage
{
    private const float StageDistance = 1.8f;
    private const float LongestWaitForSetup = 15;
    private const float BackSize = 76;

    /// <summary>A server opens the page when it likes. For so many seconds a click on it was still meant for what had been there.</summary>
    private const float Startled = 0.5f;

    private readonly PickTopBar top;
    private readonly UiRect back;
    private readonly UiRect left;
    private readonly PickGrid grid;
    private readonly PickHeroPanel heroPanel;
    private readonly StrategyShop shop;
    private readonly BoughtItems bought;
    private readonly TeamShowcase showcase;
    private Visit visit = new(rules: null);

    internal PickPage(MenuUi menu) : base(menu, "Pick", hasTopBar: false)
    {
        top = new PickTopBar(Root);
        back = At(RingButton(Root, "Back", BackSize, "ico_back", ClickBack), Anchor.TL, 114, 66, BackSize, BackSize);
        left = MobileUi.Rect(Root, "Left");
        grid = new PickGrid(left, menu.Heroes, ClickCard);
        shop = new StrategyShop(left, item => ClickAndSend(new RulesCommand(RulesCommandType.PreBuy, item)));
        heroPanel = new PickHeroPanel(Root, menu.Stage, LockIn, PickAtRandom);
        bought = new BoughtItems(heroPanel.Root, index => ClickAndSend(new RulesCommand(RulesCommandType.PreSell, I: index)));
        showcase = new TeamShowcase(Root);
        WhenResized(Root, Fit);
    }

    public override bool HasStage => true;

    /// <summary>The client of a server's selection, for the next visit.</summary>
    internal IRulesClient? PendingRules { get; set; }

    private bool CanLockIn => !visit.Locked && !visit.Pending && visit.Selected is not null && !IsTaken(visit.Selected);

    public override void Enter(bool animate)
    {
        Stop(leave: false);
        var side = PlayChoices.Side == Team.None ? (Team)Dice.Range((int)Team.Radiant, (int)Team.Dire + 1) : PlayChoices.Side;
        var rules = PendingRules ?? new LocalRulesClient(Menu.Heroes, side, PlayChoices.Difficulty);
        rules.Feedback += OnFeedback;
        PendingRules = null;
        visit = new Visit(rules);

        top.Reset(side);
        grid.ShowTaken(_ => false);
        ShowParts(GameState.HeroSelection);
        Select(Menu.Choices.Hero);
        FrameHero();
        MenuMusic.Play(MenuMusic.HeroSelect);
        visit.Announcer.Begin();
    }

    public override void Leave(MenuUi.Page next)
    {
        Stop(leave: true);
        MenuMusic.Play(MenuMusic.Main);
    }

    /// <summary>A pick is final, unless the others are still being waited for or the server is gone.</summary>
    public override void Back()
    {
        if (!(visit.Locked || visit.Pending) || visit.Rules?.LostReason is not null || visit.Rules?.View?.State == GameState.WaitForPlayers)
            Menu.Go(MenuUi.Page.Home, remember: false);
    }

    public override void Tick()
    {
        if (visit.Rules is not { } rules)
            return;

        if (rules.View?.State == GameState.WaitForMap && rules.TryFinish(out var setup))
            HandOver(setup);
        else if (rules.LostReason is { } reason)
            Abort(reason);
        else if (visit.WaitedForSetup > LongestWaitForSetup)
            Abort("Сервер не начал матч");
        else if (rules.View is { } view)
            Follow(view);
    }

    private void Follow(RulesView view)
    {
        top.ShowClock(view.StateLeft);
        if (view.State != visit.ShownPhase?.State)
            EnterPhase(view);
        if ((view.State, view.Pick) != visit.ShownPhase)
            top.ShowPhase(view, visit.Locked);
        visit.ShownPhase = (view.State, view.Pick);

        if (view.Version != visit.ShownVersion)
            Apply(view);
        visit.Announcer.Follow(view, visit.Locked);
        shop.Tick();
        if (view.State == GameState.WaitForMap)
            visit.WaitedForSetup += Time.UnscaledDelta;
    }

    private void EnterPhase(RulesView view)
    {
        ShowParts(view.State);
        if (view.State >= GameState.TeamShowcase && view.State != GameState.WaitForPlayers)
        {
            showcase.Show(view, visit.Rules!.Me);
            Menu.Stage.SetVisible(false);
        }

        Apply(view);
    }

    private void ShowParts(GameState state)
    {
        bool choosing = state is GameState.None or GameState.HeroSelection or GameState.WaitForPlayers;
        bool buying = state == GameState.StrategyTime;
        grid.Root.SetActive(choosing);
        shop.Root.SetActive(buying);
        bought.Root.SetActive(buying);
        heroPanel.Root.SetActive(choosing || buying);
        heroPanel.ShowChoosing(choosing, offersRandom: !visit.Locked && Menu.Heroes.Count > 1);
        back.SetActive(choosing && (!visit.Locked || state == GameState.WaitForPlayers));
        showcase.Root.SetActive(!choosing && !buying);
    }

    private void Apply(RulesView view)
    {
        visit.ShownVersion = view.Version;
        string? own = view.Players.Find(row => row.Id == visit.Rules!.Me).Hero;
        if (own is not null && !visit.Locked)
            Confirm(own, view);

        top.ShowPlayers(view, visit.Rules!.Me);
        top.ShowOwnHero(visit.Selected, visit.Locked);
        grid.ShowTaken(hero => hero != own && IsTaken(hero));
        heroPanel.AllowLockIn(CanLockIn);
        shop.ShowGold(view.Gold);
        bought.Show(view.Bought);
    }

    private bool IsTaken(string hero) =>
        visit.Rules?.View is { Mode: not MatchMode.Mid1v1 } view && view.Players.Exists(row => row.Hero == hero);

    private void Select(string hero)
    {
        if (visit.Locked || hero == visit.Selected)
            return;

        visit.Selected = hero;
        grid.ShowSelected(hero);
        heroPanel.Show(hero);
        heroPanel.AllowLockIn(CanLockIn);
        top.ShowOwnHero(hero, locked: false);
        Menu.ShowHero(hero);
    }

    private void Confirm(string hero, RulesView view)
    {
        Select(hero);
        visit.Pending = false;
        visit.Locked = true;
        ShowParts(view.State);
        top.ShowPhase(view, visit.Locked);
        PickAnnouncer.Confirm(GameData.Hero(hero));
    }

    private void LockIn()
    {
        if (CanLockIn)
            Request(new RulesCommand(RulesCommandType.PickHero, visit.Selected));
    }

    private void PickAtRandom()
    {
        if (visit.Locked || visit.Pending)
            return;

        MenuAudio.Ui(MenuAudio.Click);
        Request(new RulesCommand(RulesCommandType.RandomHero));
    }

    private void Request(RulesCommand pick)
    {
        if (Time.Now - visit.Since < Startled)
            return;

        visit.Pending = true;
        heroPanel.AllowLockIn(false);
        visit.Rules?.Send(pick);
    }

    private void OnFeedback(RulesCommand command, CommandResult result)
    {
        if (result == CommandResult.Ok)
            return;

        if (command.Type is RulesCommandType.PreBuy or RulesCommandType.PreSell)
        {
            shop.ShowRefusal(command, result);
            return;
        }

        visit.Pending = false;
        heroPanel.AllowLockIn(CanLockIn);
    }

    private void ClickCard(string hero)
    {
        MenuAudio.Ui(MenuAudio.HeroCard);
        Select(hero);
    }

    private void ClickBack()
    {
        MenuAudio.Ui(MenuAudio.Click);
        Menu.Back();
    }

    private void ClickAndSend(RulesCommand command)
    {
        MenuAudio.Ui(MenuAudio.Click);
        visit.Rules?.Send(command);
    }

    private void HandOver(MatchSetup setup)
    {
        setup.Hero ??= visit.Selected;
        Stop(leave: false);
        Menu.Play(setup);
    }

    private void Abort(string reason)
    {
        Log.Warning($"[Net] Стадии прерваны: {reason}");
        Menu.Go(MenuUi.Page.Home, remember: false);

        // In another mode the play button would start a match against bots instead of leading back.
        string wayBack = PlayChoices.Mode == MenuUi.HomeMode.Online ? "Играть" : "Позвать друга";
        Menu.Home.PlayButton.ShowSearch(on: false, $"{reason} — нажми «{wayBack}»");
    }

    private void Stop(bool leave)
    {
        if (leave)
            visit.Rules?.Leave();
        visit.Rules?.Dispose();
        visit = new Visit(rules: null);
    }

    // On a narrow screen margins and hero give way first, so that the cards stay readable.
    private void Fit()
    {
        float room = Maths.InverseLerp(MenuUi.NarrowestWidth, W, Root.Width);
        float margin = Maths.Lerp(30, 72, room);
        float heroWidth = Maths.Lerp(BoughtItems.Width, 900, room);
        Fill(left, margin, 200, heroWidth + margin + 30, 40);
        Upright(heroPanel.Root, Anchor.MR, heroWidth, -margin, top: 180, bottom: 40);
        if (Menu.Current == MenuUi.Page.Pick)
            FrameHero();
    }

    private void FrameHero() => Menu.FrameHero(Root.Width / 2 + heroPanel.Root.AreaIn(Root).Center.X, StageDistance, snap: true);

    /// <summary>What one visit to the page has come to; the next begins with a new one.</summary>
    private sealed class Visit(IRulesClient? rules)
    {
        public readonly IRulesClient? Rules = rules;
        public readonly PickAnnouncer Announcer = new();
        public readonly float Since = Time.Now;
        public (GameState State, HeroPickState Pick)? ShownPhase;
        public int ShownVersion = -1;
        public float WaitedForSetup;
        public string? Selected;
        public bool Pending;
        public bool Locked;
    }
}
