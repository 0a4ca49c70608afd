using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The ten seats of a selection round its clock. The player has the first seat of their side.</summary>
internal sealed class PickTopBar
{
    public const float Height = 150;

    private const int TeamSize = 5;
    private const float SlotStep = PickSlot.Width + 10;
    private const float RowWidth = 1952;
    private const float ClockX = 826;
    private const float ClockWidth = 300;
    private const float DireX = 1162;
    private const float RoomForBackButton = 340;

    private readonly PickSlot[] slots = new PickSlot[2 * TeamSize];
    private readonly Label clock;
    private readonly Label phase;
    private PickSlot own;

    public PickTopBar(UiRect page)
    {
        var bar = TopStrip(Panel(page, "Top", "m_topbar").Rect, 0, Height);
        var row = Center(MobileUi.Rect(bar, "Teams"), RowWidth, Height);
        for (int seat = 0; seat < TeamSize; seat++)
        {
            slots[seat] = new PickSlot(row, SlotStep * seat, Radiant);
            slots[TeamSize + seat] = new PickSlot(row, DireX + SlotStep * seat, Dire);
        }

        own = slots[0];
        var middle = Pos(MobileUi.Rect(row, "Clock"), ClockX, 0, ClockWidth, Height);
        clock = Txt(middle, "Time", "", 62, Ink, font: Heading, shadow: true);
        OwnCanvas(Pos(clock.Rect, 0, 26, ClockWidth, 68));
        phase = Txt(middle, "Label", "", 19, Gold2);
        phase.Wrap = false;
        Pos(phase.Rect, 0, 96, ClockWidth, 26);
        MenuWidgets.WhenResized(bar, () => row.SetScale(Math.Min(1, (bar.Width - RoomForBackButton) / RowWidth)));
    }

    private static string SelectionTitle => Caps("KELVO_Hero_Selection_Intro_Header", "ВЫБОР ГЕРОЯ");

    public void Reset(Team side)
    {
        foreach (var slot in slots)
            slot.Show(hero: null, caption: "");
        own = slots[FirstSeatOf(side)];
        phase.Text = SelectionTitle;
        clock.Color = Ink;
        clock.Text = "";
    }

    public void ShowClock(float seconds) => clock.Print(MinutesAndSeconds(Math.Max(0, Maths.Ceil(seconds))));

    public void ShowPhase(RulesView view, bool locked)
    {
        phase.Text = view switch
        {
            { State: GameState.TeamShowcase or GameState.WaitForMap } => Caps("KELVO_GameState_TeamShowcase", "экран соперников"),
            { State: GameState.StrategyTime } => Caps("KELVO_Hero_Selection_StrategyTime", "Стадия планирования"),
            { State: GameState.WaitForPlayers } => "ЖДЁМ ИГРОКОВ",
            { Pick: HeroPickState.SelectPenalty } => Caps("KELVO_Hero_Selection_PenaltyTime", "Штрафное время"),
            _ => SelectionTitle,
        };
        clock.Color = !locked && view is { State: GameState.HeroSelection, Pick: HeroPickState.SelectPenalty } ? Danger : Ink;
    }

    public void ShowOwnHero(string? hero, bool locked) => own.ShowOwn(hero, locked);

    /// <summary>Shows everybody but the player, whose seat may move to the other side.</summary>
    public void ShowPlayers(RulesView view, int me)
    {
        if (view.Team is Team.Radiant or Team.Dire)
            own = slots[FirstSeatOf(view.Team)];

        foreach (int first in (int[])[0, TeamSize])
        {
            Queue<RulesRow> others = new(view.Players.Where(row => row.Id != me && FirstSeatOf(row.Team) == first));
            foreach (var slot in slots.Skip(first).Take(TeamSize).Where(slot => slot != own))
            {
                if (others.TryDequeue(out var row))
                    slot.Show(row.Hero, CaptionOf(row));
                else if (view.State == GameState.WaitForPlayers)
                    slot.Show(hero: null, "Ищем…");
                else
                    slot.Hide();
            }
        }
    }

    private static int FirstSeatOf(Team team) => team == Team.Dire ? TeamSize : 0;

    private static string CaptionOf(RulesRow row) => row switch
    {
        { Hero: { } hero } => KelvoText.HeroName(hero),
        { Picked: true } => "Выбрал",
        _ => MenuTexts.SeatName(row),
    };
}
