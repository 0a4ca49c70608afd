using static Kelvo.Ui.FormWidgets;
using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A private lobby: friends choose their seats and say that they are ready, and the host starts. There are no bots.</summary>
public sealed class FriendPage : SessionPage
{
    private const int PerSide = LobbySeating.PerSide;
    private const float Left = 76;
    private const float Foot = 46;
    private const float SeatsTop = 218;
    private const float SeatHeight = 84;
    private const float SeatPitch = 98;
    private const float HalfGap = 22;
    private const float MessageSeconds = 3;

    private readonly Label modeChip;
    private readonly Label readyChip;
    private readonly Label description;
    private readonly Label radiantCount;
    private readonly Label direCount;
    private readonly List<FriendSeat> seats = [];
    private readonly LobbyCards cards;
    private readonly CaptionedButton start;
    private float? messageUntil;

    internal FriendPage(MenuUi menu) : base(menu, "Friend", statusSize: 23)
    {
        var head = Pos(MobileUi.Rect(Root, "Head"), Left, 28, 1600, 64);
        Line(head, spacing: 18);
        Txt(head, "Title", "ЗАКРЫТОЕ ЛОББИ", 56, Gold2, TextAlign.MiddleLeft, Heading, shadow: true).Wrap = false;
        modeChip = Chip(head, "ModeChip", on: true);
        readyChip = Chip(head, "ReadyChip", on: false);

        var area = Fill(MobileUi.Rect(Root, "Area"), left: Left, right: 770);
        description = Plain(Txt(area, "Desc", "", 25, HintInk, TextAlign.UpperLeft, Regular, shadow: true));
        Span(description.Rect, 0, 1, 118, 36);
        radiantCount = BuildSide(area, Team.Radiant);
        direCount = BuildSide(area, Team.Dire);
        cards = new LobbyCards(Root, Confirm);

        Pin(PillButton(Root, "Leave", "ВЫЙТИ", 28, () => menu.Go(MenuUi.Page.Home, remember: false)).Rect, Anchor.BL, 280, 88, Left, Foot);
        BottomBand(Status.Rect, Foot, 88, left: 390, right: 720);
        start = new CaptionedButton(Root, "Start", "", FriendStart);
        Pin(start.Rect, Anchor.BR, LobbyCards.Width, 132, -LobbyCards.Margin, Foot);
    }

    public override void Tick()
    {
        if (Time.Unscaled >= messageUntil)
        {
            messageUntil = null;
            Redraw();
        }

        var session = NetSession.Instance;
        if (session is { Connected: true })
            Follow(session);
        else if (messageUntil is null)
            ShowUnconnected(session is null ? OnlineService.NoConnection : OnlineMenu.FailureOf(session));
    }

    protected override void Draw(NetSession session)
    {
        var seating = LobbySeating.Of(session.Lobby);
        var mode = seating.Mode;
        modeChip.Text = mode.Name;
        readyChip.Text = $"Готовы: {LobbySeating.CountReady(session.Lobby)} / {seating.Radiant + seating.Dire}";
        description.Text = mode.Description;
        radiantCount.Text = $"{seating.Radiant} из {PerSide}";
        direCount.Text = $"{seating.Dire} из {PerSide}";
        seats.ForEach(seat => seat.Show(session));
        cards.Show(session.Lobby, mode);
        if (session.IsHost)
            ShowStart(LobbySeating.WhyNoStart(session.Lobby));
        else
            ShowReady(OwnMember(session).Ready);
        if (messageUntil is null)
            Say(session.IsHost ? "Вы хозяин лобби" : "Начинает хозяин лобби, когда все готовы", Muted);
    }

    private static Label Chip(UiRect line, string name, bool on)
    {
        var face = Prefer(Panel(line, name, on ? "m_chip_on" : "pill").Rect, height: 46);
        Line(face, padding: new Insets(Left: 22, Right: 22, Top: 8, Bottom: 8), align: TextAlign.MiddleCenter);
        var text = Txt(face, "T", "", 21, on ? Gold2 : Ink, font: Semi);
        text.Wrap = false;
        return text;
    }

    private static void FriendStart()
    {
        if (NetSession.Instance is { IsHost: true } session)
            session.SendLobby(LobbyCmdKind.Start);
        else
            ToggleReady();
    }

    /// <returns>The label that counts the side's players.</returns>
    private Label BuildSide(UiRect area, Team team)
    {
        var half = MobileUi.Rect(area, $"{team}");
        EqualColumn(half, team == Team.Radiant ? 0 : 1, count: 2, 2 * HalfGap);
        Span(TeamTitle(half, team).Rect, 0, 1, 166, 52);
        var count = Txt(half, "N", "", 20, Muted, TextAlign.MiddleRight, Semi);
        Span(count.Rect, 0, 1, 166, 52);
        for (int row = 0; row < PerSide; row++)
        {
            seats.Add(new FriendSeat(half, slot: seats.Count));
            Span(seats[^1].Rect, 0, 1, SeatsTop + SeatPitch * row, SeatHeight);
        }
        return count;
    }

    private void ShowStart(string? whyNot)
    {
        start.Title.Text = Caps("KELVO_LobbyStartGame", "Начать игру");
        start.Show(enabled: whyNot is null, whyNot);
        start.Dull(false);
    }

    private void ShowReady(bool ready)
    {
        start.Title.Text = ready ? "✓ ВЫ ГОТОВЫ" : "ГОТОВ";
        start.Show(enabled: true, ready ? "Начнёт хозяин · нажмите, чтобы отменить" : null);
        start.Dull(ready);
    }

    private void ShowUnconnected(string? failure)
    {
        Say(failure ?? "Подключение…", failure is null ? Muted : Danger);
        start.Show(enabled: false);
    }

    private void Confirm(string message)
    {
        Say(message, Gold2);
        messageUntil = Time.Unscaled + MessageSeconds;
    }
}
