using System.Collections;

namespace Kelvo.Ui;

/// <summary>The menu's ways online. The other pages reach search, lobbies and account through here only.</summary>
public sealed class OnlineMenu
{
    public const string AccountNameKey = "kelvo.account.name";
    public const string AccountAvatarKey = "kelvo.account.avatar";

    private readonly MenuUi menu;
    private readonly MatchSearch search;
    private FriendPanel? friendPanel;
    private AccountPanel? accountPanel;
    private NetSession? handedOver;
    private bool needsNickname;

    internal OnlineMenu(MenuUi menu)
    {
        this.menu = menu;
        search = new MatchSearch(menu);
    }

    /// <summary>The name or the avatar may be different now.</summary>
    public event Action? AccountChanged;

    /// <summary>Whether the address of an online service is set.</summary>
    public static bool HasService => OnlineService.Url is not ("" or OnlineService.DefaultUrl);

    /// <summary>The service could not store a nickname, and is asked again when the game is next started.</summary>
    public static bool NicknamePutOff { get; set; }

    /// <summary>The nickname as last known, else the name of the last network game; empty without either.</summary>
    public static string AccountName =>
        HasService && Settings.Has(AccountNameKey) ? Settings.GetString(AccountNameKey) : Settings.GetString(NetSession.NameKey);

    /// <summary>The hero whose icon stands for the player; empty when none is chosen.</summary>
    public static string AccountAvatar => Settings.GetString(AccountAvatarKey);

    /// <summary>The name to join a server with.</summary>
    public static string NetName => Nickname.OrNobody(Settings.GetString(NetSession.NameKey, Device.Name));

    /// <summary>Whether a match is being searched for. No other can be started meanwhile.</summary>
    public bool Searching => search.Running;

    /// <summary>Whether others are being waited for, in a search or in a lobby. A match that is started now would end that.</summary>
    public bool Waiting => Searching || NetSession.Instance is { Connected: true };

    /// <summary>The name and the avatar that stand for the player, also without an account.</summary>
    public (string Name, string Avatar) Identity =>
        (Nickname.OrNobody(AccountName), AccountAvatar is { Length: > 0 } avatar ? avatar : menu.Choices.Hero);

    private bool Joining => Searching || friendPanel is { Busy: true };

    public void PlayPressed()
    {
        if (!HasService)
        {
            OpenOwnServer();
        }
        else if (!Searching)
        {
            CallOffLobby();
            search.Begin();
        }
    }

    public void CancelSearch() => search.Cancel();

    /// <param name="byCode">Opens on joining a room rather than on creating one; null keeps the tab that was shown last.</param>
    public void OpenFriend(bool? byCode = null)
    {
        if (!HasService)
            OpenOwnServer();
        else if (!Searching)
            (friendPanel ??= new FriendPanel(menu)).Open(byCode);
    }

    /// <param name="first">The account has no nickname yet, and the panel stays until it has.</param>
    public void OpenAccount(bool first = false) => (accountPanel ??= new AccountPanel(menu, RaiseAccountChanged)).Open(first);

    public void OpenOwnServer()
    {
        menu.Go(MenuUi.Page.Online);
        menu.OnlinePage.ShowOwnServer(true);
    }

    /// <summary>What to say while the ticket that the service gave is being used.</summary>
    internal static string JoiningText(OnlineService.Result seat, string usually = "Подключение к комнате…") =>
        seat.Rejoin ? "Возвращаемся в матч…" : usually;

    /// <summary>Null unless the server has refused the session or lost it.</summary>
    internal static string? FailureOf(NetSession? session) => session?.Client.State is NetClientState.Rejected or NetClientState.Lost
        ? session.Client.RejectText ?? OnlineService.NoConnection
        : null;

    /// <summary>Whether the server has gone on from its lobby, to the pick or into the match.</summary>
    internal static bool HasStarted(NetSession session) => session.Rules is not null || session.Start is not null;

    /// <summary>Asks the service who this device is. When it does not answer, nothing happens.</summary>
    internal IEnumerator AccountCheck() => OnlineService.GetMe((me, _) =>
    {
        if (me is null)
            return;

        Settings.SetString(AccountNameKey, me.Name ?? "");
        Settings.Save();
        menu.Home.FillHomeChrome();
        needsNickname = !me.NameSet && !NicknamePutOff;
    });

    internal void Tick()
    {
        search.Tick();
        friendPanel?.Tick();
        if (Joining)
            return;

        if (menu.Current == MenuUi.Page.Home)
            AskForNickname();
        else if (menu.Current != MenuUi.Page.Pick && NetSession.Instance is { Connected: true } session && HasStarted(session))
            Follow(session);
    }

    /// <summary>Something else is being started: a lobby that was asked for is no longer wanted.</summary>
    internal void CallOffLobby() => friendPanel?.CallOff();

    /// <summary>Who has only looked away from a lobby comes back to that.</summary>
    internal void GoHome()
    {
        bool inLobby = menu.Current is MenuUi.Page.Online or MenuUi.Page.Friend;
        if (!inLobby && !Joining && NetSession.Instance is { LobbyVersion: > 0 } session)
            menu.Go(SessionPage.Of(session));
        else
            menu.Go(MenuUi.Page.Home);
    }

    /// <summary>A lobby lasts while the player looks at settings and heroes; who goes home leaves it.</summary>
    internal void LeaveLobby()
    {
        if (!Joining)
            NetSession.Instance?.Leave();
    }

    /// <summary>To the pick, or into the running match.</summary>
    internal void Follow(NetSession session)
    {
        if (session.Rules is not null)
        {
            menu.OpenPick(new NetRulesClient(session));
        }
        else if (session != handedOver)
        {
            handedOver = session;
            menu.Play(NetRulesClient.SetupOf(session.Start!));
        }
    }

    private void AskForNickname()
    {
        if (needsNickname)
            OpenAccount(first: true);
        needsNickname = false;
    }

    private void RaiseAccountChanged()
    {
        menu.Home.FillHomeChrome();
        AccountChanged?.Invoke();
    }
}
