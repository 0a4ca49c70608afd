using static Kelvo.Ui.FormWidgets;
using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The lobby of an open room: ten seats, of which bots take the empty ones, and the host's controls.</summary>
internal sealed class OpenLobby
{
    private const int PerSide = LobbySeating.PerSide;
    private const float LeftEnd = 0.48f;
    private const float RightStart = 0.52f;
    private const float SeatsTop = 50;
    private const float SeatPitch = 80;
    private const float ControlsTop = 498;
    private const int Easiest = 1;
    private const float FadeSeconds = 0.5f;

    private static readonly Color BotInk = Color.Hex(0x8a8a8a);
    private static readonly Color OwnInk = Color.Hex(0xf5d76e);

    private readonly UiRect root;
    private readonly OpacityGroup group;
    private readonly Label[] seats;
    private readonly Label difficultyTitle;
    private readonly SegmentControl difficulty;
    private readonly Button ready;
    private readonly Button start;

    public OpenLobby(UiRect root)
    {
        this.root = root;
        group = root.Add<OpacityGroup>();
        Span(TeamTitle(root, Team.Radiant).Rect, 0, LeftEnd, 0, 40);
        Span(TeamTitle(root, Team.Dire).Rect, RightStart, 1, 0, 40);
        seats = [.. Enumerable.Range(0, 2 * PerSide).Select(BuildSeat)];

        difficultyTitle = GroupTitle(root, L("KELVO_Lobby_BotDifficulty", "Сложность ботов"));
        Span(difficultyTitle.Rect, 0, LeftEnd, ControlsTop - 38, 32);
        string[] levels = [.. Enumerable.Range(Easiest, 3).Select(MenuTexts.DifficultyName)];
        difficulty = new SegmentControl(root, "Difficulty", levels, 0, index => Send(LobbyCmdKind.SetDifficulty, Easiest + index), 22);
        Span(difficulty.Root, 0, LeftEnd, ControlsTop, FieldHeight);

        ready = PillButton(root, "Ready", "ГОТОВ", 30, SessionPage.ToggleReady);
        Span(ready.Rect, RightStart, 0.75f, ControlsTop, FieldHeight);
        Span(PillButton(root, "Leave", "ВЫЙТИ", 30, static () => NetSession.Instance?.Leave()).Rect, 0.77f, 1, ControlsTop, FieldHeight);
        start = GreenButton(root, "Start", "НАЧАТЬ", 40, static () => Send(LobbyCmdKind.Start));
        Span(start.Rect, RightStart, 1, 604, 100);
        root.SetActive(false);
    }

    /// <summary>It opens when the server answers. Who still clicks on the button to join must not take the seat in its place.</summary>
    public void SetVisible(bool on)
    {
        if (on && !root.ActiveSelf)
        {
            group.Alpha = 0;
            group.Interactable = false;
            MenuTween.Fade(group, 1, FadeSeconds, Curve.EaseInOut, done: () => group.Interactable = true);
        }
        root.SetActive(on);
    }

    public void Show(NetSession session)
    {
        foreach (var seat in seats)
        {
            seat.Text = "Бот";
            seat.Color = BotInk;
        }

        foreach (var member in session.Lobby.Members.Where(member => member.Slot < seats.Length))
        {
            string star = member.Member == session.Lobby.HostMember ? "★ " : "";
            seats[member.Slot].Text = star + member.Name + (member.Ready ? "  ✓" : "") + (member.Connected ? "" : "  (нет связи)");
            seats[member.Slot].Color = member.Member == session.MemberId ? OwnInk : Ink;
        }

        TitleOf(ready).Text = SessionPage.OwnMember(session).Ready ? "НЕ ГОТОВ" : "ГОТОВ";
        start.SetActive(session.IsHost);
        difficultyTitle.SetActive(session.IsHost);
        difficulty.Root.SetActive(session.IsHost);
        difficulty.Show(session.Lobby.Difficulty - Easiest, animate: false);
    }

    private static void Send(LobbyCmdKind kind, int argument = 0) => NetSession.Instance?.SendLobby(kind, argument);

    private Label BuildSeat(int slot)
    {
        var face = Panel(root, $"Slot{slot}", "m_seg", raycast: true).Rect;
        (float from, float to) = slot < PerSide ? (0, LeftEnd) : (RightStart, 1f);
        OnClick(Span(face, from, to, SeatsTop + slot % PerSide * SeatPitch, 68), () => Send(LobbyCmdKind.SetSlot, slot));
        var label = Plain(Txt(face, "T", "", 24, Ink, TextAlign.MiddleLeft, Semi));
        Fill(label.Rect, left: 24, right: 24);
        return label;
    }
}
