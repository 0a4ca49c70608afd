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

    internal OnlineMenu(MenuUi menu)
    {
        this.menu = menu;
        search = new MatchSearch(menu);
    }

    /// <summary>The name or the avatar may be different now.</summary>
    public event Action? AccountChanged;

    /// <summary>Whether the address of an online service is set.</summary>
    public static bool HasService => OnlineService.Url != OnlineService.DefaultUrl;

    /// <summary>The nickname as last known, else the name of the last network game; empty without either.</summary>
    public static string AccountName => Settings.GetString(AccountNameKey, Settings.GetString(NetSession.NameKey));

    /// <summary>The hero whose icon stands for the player; empty when none is chosen.</summary>
    public static string AccountAvatar => Settings.GetString(AccountAvatarKey);

    /// <summary>The name to join a server with.</summary>
    public static string NetName => Nickname.OrNobody(Settings.GetString(NetSession.NameKey, Device.Name));

    /// <summary>Whether a match is being searched for. No other can be started meanwhile.</summary>
    public bool Searching => search.Running;

    /// <summary>The name and the avatar that stand for the player, also without an account.</summary>
    public (string Name, string Avatar) Identity =>
        (Nickname.OrNobody(AccountName), AccountAvatar is { Length: > 0 } avatar ? avatar : menu.Choices.Hero);

    public void PlayPressed()
    {
        if (!Searching && friendPanel is not { Busy: true })
            search.Begin();
    }

    public void CancelSearch() => search.Cancel();

    /// <param name="byCode">Opens on joining a room rather than on creating one; null keeps the tab that was shown last.</param>
    public void OpenFriend(bool? byCode = null)
    {
        if (!Searching)
            (friendPanel ??= new FriendPanel(menu)).Open(byCode);
    }

    /// <param name="first">The account has no nickname yet, and the panel stays until it has.</param>
    public void OpenAccount(bool first = false) => (accountPanel ??= new AccountPanel(menu, RaiseAccountChanged)).Open(first);

    public void OpenOwnServer()
    {
        menu.Go(MenuUi.Page.Online);
        ((OnlinePage)menu.PageOf(MenuUi.Page.Online)).ShowOwnServer(true);
    }

    /// <summary>What to say while the ticket that the service gave is being used.</summary>
    internal static string JoiningText(OnlineService.Result seat, string usually = "Подключение к комнате…") =>
        seat.Rejoin ? "Возвращаемся в матч…" : usually;

    /// <summary>Null unless the server has refused the session or lost it.</summary>
    internal static string? FailureOf(NetSession? session) => session?.Client.State is NetClientState.Rejected or NetClientState.Lost
        ? session.Client.RejectText ?? OnlineService.NoConnection
        : null;

    /// <summary>Asks the service who this device is. When it does not answer, nothing happens.</summary>
    internal IEnumerator AccountCheck() => OnlineService.GetMe((me, _) =>
    {
        if (me is null)
            return;

        Settings.SetString(AccountNameKey, me.Name ?? "");
        Settings.Save();
        menu.Home.FillHomeChrome();
        if (!me.NameSet)
            OpenAccount(first: true);
    });

    internal void Tick()
    {
        search.Tick();
        friendPanel?.Tick();
    }

    /// <summary>Follows a server that has left its lobby: to the pick, or into its running match. False while it has not.</summary>
    internal bool FollowIntoMatch(NetSession session)
    {
        if (session.Rules is not null)
        {
            menu.OpenPick(new NetRulesClient(session));
        }
        else if (session.Start is not null && session != handedOver)
        {
            handedOver = session;
            using var rules = new NetRulesClient(session);
            if (rules.TryFinish(out var setup))
                menu.Play(setup);
        }
        return session.Rules is not null || session.Start is not null;
    }

    private void RaiseAccountChanged()
    {
        menu.Home.FillHomeChrome();
        AccountChanged?.Invoke();
    }
}
