using static Kelvo.Ui.FormWidgets;
using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Network play by hand: a name, a room from the service or a server of one's own, and then that server's open lobby.</summary>
public sealed class OnlinePage : SessionPage
{
    private const float LeftMargin = 220;
    private const float RightMargin = 100;
    private const float Margin = 40;
    private const float LeftEnd = 0.62f;
    private const float RightStart = 0.66f;
    private const int CodeLimit = RoomCode.MaxLength;

    private readonly UiRect connectBox;
    private readonly TextField name;
    private readonly Button quick;
    private readonly Label ownLink;
    private readonly UiRect ownBox;
    private readonly TextField address;
    private readonly TextField code;
    private readonly Button connect;
    private readonly OpenLobby lobby;
    private Routine? quickRun;
    private (NetSession? Session, NetClientState State) shown;

    internal OnlinePage(MenuUi menu) : base(menu, "Online", statusSize: 26)
    {
        var area = Fill(MobileUi.Rect(Root, "Area"), LeftMargin, Margin, RightMargin, Margin);
        string title = Caps("KELVO_PlayNetwork", "Сетевая игра");
        Span(Txt(area, "Title", title, 40, Gold2, TextAlign.MiddleLeft, Heading, shadow: true).Rect, 0, 1, 0, 70);
        BottomBand(Status.Rect, Margin, 44, LeftMargin, RightMargin);

        connectBox = Span(MobileUi.Rect(area, "Connect"), 0, 1, 100, 540);
        name = Titled("Имя", Field(connectBox, "Name", Nickname.Nobody, OnlineMenu.NetName, PlayerName.MaxChars), 0, LeftEnd);
        quick = GreenButton(connectBox, "Quick", "ИГРАТЬ ОНЛАЙН", 40, OnlinePlay);
        Span(quick.Rect, RightStart, 1, 26, 100);

        ownBox = Span(MobileUi.Rect(connectBox, "Own"), 0, 1, 220, 320);
        address = Titled("Адрес сервера", Field(ownBox, "Address", "IP:порт", Settings.GetString(NetSession.HostKey)), 0, LeftEnd);
        code = Titled("Код комнаты", Field(ownBox, "Code", "ABCD", Settings.GetString(NetSession.CodeKey), CodeLimit), RightStart, 1);
        code.Filter = TextField.LatinAndDigits;
        connect = PillButton(ownBox, "Join", "ПОДКЛЮЧИТЬСЯ", 30, OnlineConnect);
        Span(connect.Rect, RightStart, 1, 146, FieldHeight);

        ownLink = Txt(connectBox, "OwnLink", "", 26, Gold2, TextAlign.MiddleLeft, Bold);
        ownLink.RaycastTarget = true;
        OnClick(Span(ownLink.Rect, 0, LeftEnd, 150, 56), () => ShowOwnServer(!ownBox.ActiveSelf)).Once = true;
        ShowOwnServer(false);

        lobby = new OpenLobby(Span(MobileUi.Rect(area, "Lobby"), 0, 1, 90, 780));
    }

    public override bool HasBackButton => true;

    private bool Requesting => quickRun is { IsRunning: true };

    public void ShowOwnServer(bool on)
    {
        ownBox.SetActive(on);
        ownLink.Text = on ? "СВОЙ СЕРВЕР ▾" : "СВОЙ СЕРВЕР ▸";
    }

    public override void Enter(bool animate)
    {
        base.Enter(animate);
        name.SetQuietly(OnlineMenu.NetName);
        quick.SetActive(OnlineMenu.HasService);
    }

    public override void Leave(MenuUi.Page next)
    {
        if (Requesting)
            Say("", Muted);
        quickRun?.Stop();
    }

    public override void Tick()
    {
        var session = NetSession.Instance;
        var state = session?.Client.State ?? NetClientState.Idle;
        connectBox.SetActive(state != NetClientState.Connected);
        lobby.SetVisible(state == NetClientState.Connected);
        connect.Interactable = state != NetClientState.Connecting && !Requesting;
        if (quick.Interactable != connect.Interactable)
            SetGreen(quick, connect.Interactable);

        if (shown != (session, state) && !Requesting)
            ShowState(session);
        shown = (session, state);
        if (session is { Connected: true })
            Follow(session);
    }

    protected override void Draw(NetSession session)
    {
        lobby.Show(session);
        Say(session.IsHost ? "Вы хозяин комнаты. Пустые места займут боты." : "Ждём, когда хозяин нажмёт «Начать».", Muted);
    }

    private static TextField Titled(string title, TextField field, float from, float to)
    {
        Span(GroupTitle(field.Rect.Parent!, title).Rect, from, to, 0, 32);
        Span(field.Rect, from, to, 40, FieldHeight);
        return field;
    }

    private void ShowState(NetSession? session)
    {
        Redraw();
        if (OnlineMenu.FailureOf(session) is { } failure)
            Say(failure, Danger);
        else if (session is null)
            Say("", Muted);
        else
            Say(session.Connected ? $"Сервер {session.Host}:{session.Port}" : $"Подключение к {session.Host}:{session.Port}…", Muted);
    }

    private string StoreName()
    {
        string chosen = Nickname.OrNobody(name.Text);
        Settings.SetString(NetSession.NameKey, chosen);
        Settings.Save();
        return chosen;
    }

    private void OnlinePlay()
    {
        if (Requesting)
            return;

        string player = StoreName();
        Menu.Online.CallOffLobby();
        NetSession.Instance?.Leave();
        shown = default;
        quickRun = Routines.Start(Menu, OnlineService.Play(player, text => Say(text, Muted), seat =>
        {
            Say(seat.Error ?? OnlineMenu.JoiningText(seat), seat.Error is null ? Muted : Danger);
            if (seat.Error is null)
                NetSession.JoinTicket(seat.Host, seat.Port, seat.Ticket, player);
        }));
    }

    private void OnlineConnect()
    {
        string host = address.Text.Trim();
        if (host == "")
        {
            Say("Введите адрес сервера", Danger);
            return;
        }

        string room = code.Text.Trim().ToUpperInvariant();
        Settings.SetString(NetSession.HostKey, host);
        Settings.SetString(NetSession.CodeKey, room);
        Menu.Online.CallOffLobby();
        NetSession.Join(host, room, StoreName());
    }
}
