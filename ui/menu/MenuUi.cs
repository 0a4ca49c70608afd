using System.Collections;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The main menu's shell: which page is shown, the way back, and what all pages share. Each page is a <see cref="MenuPage"/> that is
/// built when it is first asked for.
/// </summary>
public sealed class MenuUi : UiComponent
{
    /// <summary>The height of the top bar.</summary>
    public const float Bar = 104;

    /// <summary>The pages need this much width; in a narrower window the canvas grows taller instead.</summary>
    public const float NarrowestWidth = 1920;

    private const int SortOrder = 10;
    private const float BackButtonSize = 76;

    /// <summary>After the intro, and slowly enough to go unnoticed.</summary>
    private const float CardsDelay = 2.5f;
    private const float CardPause = 0.1f;

    private static bool introShown;

    private readonly Action<MatchSetup>? play;
    private readonly Dictionary<Page, MenuPage> built = [];
    private readonly Stack<Page> history = [];
    private readonly List<MenuDialog> dialogs = [];
    private MenuTopBar topBar = null!;
    private UiRect backButton = null!;
    private QuitDialog? quit;

    private MenuUi(IReadOnlyList<string> heroes, Action<MatchSetup>? play)
    {
        this.play = play;
        Heroes = heroes;
        Choices = new PlayChoices(heroes);
    }

    public enum Page
    {
        Home,
        Heroes,
        Hero,
        Settings,
        Pick,
        PostGame,
        Online,
        Friend,
        Profile,
    }

    public enum HomeMode
    {
        Online,
        Bots,
        Custom,
        Sandbox,
    }

    /// <summary>Why the last match ended early. The next menu shows it on the play button, once.</summary>
    public static string? PendingError { get; set; }

    /// <summary>The playable heroes.</summary>
    public IReadOnlyList<string> Heroes { get; }

    public PlayChoices Choices { get; }

    public MenuStage Stage { get; private set; } = null!;

    public MenuBackground Background { get; private set; } = null!;

    public SlidePanels Slides { get; private set; } = null!;

    public OnlineMenu Online { get; private set; } = null!;

    /// <summary>The safe area of the screen.</summary>
    public UiRect Root { get; private set; } = null!;

    /// <summary>The part of <see cref="Root"/> below the top bar.</summary>
    public UiRect Pages { get; private set; } = null!;

    public Page Current { get; private set; }

    public HomePage Home => field ??= new HomePage(this);

    public OnlinePage OnlinePage => field ??= new OnlinePage(this);

    public MenuTip Tip => field ??= new MenuTip(Root);

    public bool QuitOpen => quit is { IsOpen: true };

    private PickPage PickPage => field ??= new PickPage(this);

    private PostGamePage PostGamePage => field ??= new PostGamePage(this);

    public static MenuUi Create(IReadOnlyList<string> heroes, Action<MatchSetup>? play)
    {
        var canvas = Canvas.Create("Menu", SortOrder, new Vector2(NarrowestWidth, H));
        var menu = canvas.Object.Add(new MenuUi(heroes, play));
        menu.Build();
        return menu;
    }

    public MenuPage PageOf(Page page)
    {
        if (built.TryGetValue(page, out var known))
            return known;

        return built[page] = page switch
        {
            Page.Home => Home,
            Page.Heroes => new HeroGalleryPage(this),
            Page.Hero => new HeroPage(this),
            Page.Settings => new SettingsPage(this),
            Page.Pick => PickPage,
            Page.PostGame => PostGamePage,
            Page.Online => OnlinePage,
            Page.Friend => new FriendPage(this),
            Page.Profile => new ProfilePage(this),
            _ => throw new ArgumentOutOfRangeException(nameof(page)),
        };
    }

    /// <summary>Shows a page; with <paramref name="remember"/>, <see cref="Back"/> returns to the one that is left.</summary>
    public void Go(Page page, bool remember = true, bool animate = true)
    {
        var previous = Current;
        if (remember && previous != page && previous != Page.Pick)
            history.Push(previous);
        // From a lobby one goes back home, whatever was looked at meanwhile.
        if (page == Page.Home || (page is Page.Online or Page.Friend && NetSession.Instance is not null))
            history.Clear();

        Current = page;
        Slides.ClosePlay();
        if (previous != page)
        {
            var left = PageOf(previous);
            bool fades = animate && page != Page.Pick && previous != Page.Pick;
            left.Leave(page);
            if (page == Page.Home)
                Online.LeaveLobby();
            left.Hide(fades);
            if (fades && !left.HasStage)
                Stage.AppearAfter(MenuPage.FadedSeconds);
        }

        var shown = PageOf(page);
        shown.Show(animate);
        topBar.ShowBarFor(page, shown.HasTopBar, animate);
        At(backButton, Anchor.TL, 114, shown.BackButtonY, BackButtonSize, BackButtonSize).SetActive(shown.HasBackButton);
        Background.ApplyBackground(page, Choices.Hero, animate);
        Stage.SetVisible(shown.HasStage);
        shown.Enter(animate && previous != page);
    }

    /// <summary>Closes what lies on top, or else leaves the page.</summary>
    public void Back()
    {
        if (dialogs.FindLast(static dialog => dialog.IsOpen) is { } top)
            top.Back();
        else if (Slides.IsOpen)
            Slides.ClosePlay();
        else
            PageOf(Current).Back();
    }

    /// <summary>Returns to the page that was shown before this one.</summary>
    public void GoToPrevious() => Go(history.TryPop(out var previous) ? previous : Page.Home, remember: false);

    public void OpenQuit() => (quit ??= new QuitDialog(this)).Open();

    public void OpenHero(string npc)
    {
        Choices.Hero = npc;
        Go(Page.Hero);
    }

    /// <param name="matchIndex">The match's place in the history; 0 is the latest.</param>
    /// <param name="animate">Whether the page fades in.</param>
    public void OpenPostGame(int matchIndex, bool animate = true)
    {
        PostGamePage.MatchIndex = matchIndex;
        Go(Page.PostGame, remember: true, animate);
    }

    /// <summary>Runs a hero selection: that of a server, or without one a local one against bots.</summary>
    public void OpenPick(IRulesClient? rules = null)
    {
        if (rules is null)
            Online.CallOffLobby();
        PickPage.PendingRules = rules;
        Go(Page.Pick, remember: rules is null);
    }

    /// <summary>Puts a hero on the pedestal; unless forced, one that stands there already is left as it is.</summary>
    public void ShowHero(string npc, bool force = false)
    {
        Stage.UsePedestal();
        if (force || Stage.Npc != npc)
            Stage.Show(npc);
    }

    /// <summary>Has the stage's hero stand at a distance from the canvas's left edge, as large in any window as in the design.</summary>
    public void FrameHero(float x, float distance, bool snap = false) =>
        Stage.SetFraming(2 * x / Rect.Width - 1, distance * Rect.Height / H, snap);

    /// <summary>Leaves the menu for a match.</summary>
    public void Play(MatchSetup setup)
    {
        Online.CallOffLobby();
        play?.Invoke(setup);
    }

    public void PlaySandbox() => Play(new MatchSetup { Mode = MatchMode.Demo, Hero = Choices.Hero, Team = Team.Radiant });

    internal void PutOnTop(MenuDialog dialog)
    {
        dialogs.Remove(dialog);
        dialogs.Add(dialog);
        dialog.Root.MoveToFront();
    }

    protected override void OnFrame()
    {
        if (Input.KeyDown(Key.Escape))
            Back();
        Online.Tick();
        Home.PlayButton.Tick();
        PageOf(Current).Tick();
    }

    protected override void OnDestroy()
    {
        Screen.Resized -= FitScreen;
        MenuPictures.UnloadAll();
    }

    private void Build()
    {
        Stage = MenuStage.Create();
        Background = new MenuBackground(Stage.Cam);
        Root = Fill(MobileUi.Rect(Rect, "Safe"));
        FitScreen();
        Screen.Resized += FitScreen;

        Pages = Fill(MobileUi.Rect(Root, "Pages"), top: Bar);
        Slides = new SlidePanels(this);
        Online = new OnlineMenu(this);
        topBar = new MenuTopBar(this);
        backButton = MenuWidgets.RingButton(Root, "Back", BackButtonSize, "ico_back", Back);
        backButton.Get<Button>()!.Once = true;

        Go(Page.Home, remember: false, animate: false);
        if (!introShown)
            MenuIntro.Play(this);
        introShown = true;

        if (PendingError is { Length: > 0 } error)
            Home.PlayButton.ShowSearch(on: false, error);
        PendingError = null;
        if (MatchLog.TakePostGameRequest())
            OpenPostGame(0, animate: false);
        if (KelvoCrashReport.Pending)
            new CrashNotice(this).Open();
        if (BenchReport.PendingText is { } report)
            new BenchNotice(this, BenchReport.PendingSummary ?? "", report).Open();
        BenchReport.Dismiss();
        if (JsonFile.SetAside.Count > 0)
            new SetAsideNotice(this, JsonFile.SetAside).Open();
        JsonFile.SetAside.Clear();
        Routines.Start(this, Online.AccountCheck());
        Routines.Start(this, PaintCards());
    }

    // The gallery and the pick show all cards at once. Painted only then, they would hold up the page for a second.
    private IEnumerator PaintCards()
    {
        yield return new WaitRealSeconds(CardsDelay);
        foreach (string hero in Heroes)
        {
            HeroWidgets.CardArt(hero);
            yield return new WaitRealSeconds(CardPause);
        }
    }

    private void FitScreen()
    {
        Object.Get<Canvas>()!.Match = Screen.Width * H >= Screen.Height * NarrowestWidth ? CanvasMatch.Height : CanvasMatch.Width;
        var safe = Screen.SafeArea;
        Root.SetAnchors(safe.Min / Screen.Size, safe.Max / Screen.Size);
    }
}
