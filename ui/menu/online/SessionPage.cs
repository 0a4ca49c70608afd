using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A page that shows a server's lobby.</summary>
public abstract class SessionPage : MenuPage
{
    private int? shownLobby;

    protected SessionPage(MenuUi menu, string name, float statusSize) : base(menu, name)
    {
        Status = Fitted(Txt(Root, "Status", "", statusSize, Muted, TextAlign.MiddleLeft, Semi, shadow: true), statusSize * 0.75f);
        Status.Rich = false;
    }

    /// <summary>The page places it.</summary>
    protected Label Status { get; }

    public override void Enter(bool animate) => Redraw();

    public override void Back()
    {
        NetSession.Instance?.Leave();
        base.Back();
    }

    /// <summary>The page that shows the session's lobby.</summary>
    internal static MenuUi.Page Of(NetSession session) => session.Lobby.Private ? MenuUi.Page.Friend : MenuUi.Page.Online;

    /// <summary>The player's own entry; a blank one while the lobby has not told of it.</summary>
    internal static LobbyMember OwnMember(NetSession session) => session.Lobby.Members.Find(member => member.Member == session.MemberId);

    internal static void ToggleReady()
    {
        if (NetSession.Instance is { } session)
            session.SendLobby(LobbyCmdKind.SetReady, OwnMember(session).Ready ? 0 : 1);
    }

    protected abstract void Draw(NetSession session);

    /// <summary>The lobby is drawn again even if it has not changed.</summary>
    protected void Redraw() => shownLobby = null;

    protected void Say(string text, Color color)
    {
        Status.Text = text;
        Status.Color = color;
    }

    /// <summary>Goes to the page of the session's lobby, or draws it when that is here.</summary>
    protected void Follow(NetSession session)
    {
        var page = Of(session);
        if (session.LobbyVersion > 0 && page != Menu.Current)
        {
            Menu.Go(page);
        }
        else if (session.LobbyVersion != shownLobby)
        {
            shownLobby = session.LobbyVersion;
            Draw(session);
        }
    }
}
