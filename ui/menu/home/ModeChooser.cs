using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;
using HomeMode = Kelvo.Ui.MenuUi.HomeMode;

namespace Kelvo.Ui;

/// <summary>The four ways to play side by side. The one that is confirmed is what the play button starts from then on.</summary>
internal sealed class ModeChooser : MenuDialog
{
    private const float CardGap = 28;
    private const float CardDelay = 0.05f;
    private const float ControlMargin = 24;
    private const float FootHeight = 104;
    private const float ControlBottom = 28;
    private const float ControlHeight = 72;

    private static readonly float[] Weights = [1.25f, 1, 1, 1];
    private static readonly Team[] Sides = [Team.Radiant, Team.Dire, Team.None];

    private readonly List<ModeCard> cards = [];
    private readonly Action changed;
    private HomeMode picked;

    /// <param name="menu">The shell.</param>
    /// <param name="changed">Hears that the mode or the bots' difficulty is another now.</param>
    public ModeChooser(MenuUi menu, Action changed) : base(menu, "Modes", new Color(0.03f, 0.035f, 0.04f, 0.94f))
    {
        this.changed = changed;
        var area = Fill(MobileUi.Rect(Root, "Area"), 512, 240, 440, 240);
        Pos(Txt(area, "Title", "РЕЖИМ", 64, Ink, TextAlign.MiddleLeft, Heading).Rect, 0, 0, 600, 90);
        Pin(RingButton(area, "Close", CloseSize, "ico_close", Close), Anchor.TR, CloseSize, CloseSize);

        var row = Fill(MobileUi.Rect(area, "Cards"), top: 120, bottom: 140);
        float before = 0;
        foreach (var mode in Enum.GetValues<HomeMode>())
        {
            var card = new ModeCard(row, mode, hasControls: mode is HomeMode.Bots or HomeMode.Custom, () => PickMode(mode));
            Share(card.Root, before / Weights.Sum(), (before + Weights[(int)mode]) / Weights.Sum(), CardGap);
            before += Weights[(int)mode];
            cards.Add(card);
        }

        AddBotOptions(cards[(int)HomeMode.Bots].Root);
        AddRoomButtons(cards[(int)HomeMode.Custom].Root);
        Pin(GreenButton(area, "Pick", "ВЫБРАТЬ", 36, Confirm).Rect, Anchor.BR, 520, FootHeight);
        var hint = Txt(area, "Hint", "Выбор запомнится. На главной — одна кнопка «Играть».", 24, Muted, TextAlign.MiddleLeft, Regular);
        Pin(hint.Rect, Anchor.BL, 1100, FootHeight);
    }

    public override void Open()
    {
        base.Open();
        PickMode(PlayChoices.Mode);
        foreach (var (index, card) in cards.Index())
            card.FadeIn(CardDelay * index);
    }

    private void PickMode(HomeMode mode)
    {
        picked = mode;
        foreach (var (index, card) in cards.Index())
            card.SetChecked(index == (int)mode);
    }

    private void Confirm()
    {
        PlayChoices.Mode = picked;
        Settings.Save();
        changed();
        Close();
    }

    private void AddBotOptions(UiRect card)
    {
        const int Easiest = PlayChoices.EasiestDifficulty;
        string[] levels = [.. Enumerable.Range(Easiest, PlayChoices.HardestDifficulty - Easiest + 1).Select(MenuTexts.DifficultyName)];
        var difficulty = Seg(card, "Difficulty", levels, PlayChoices.Difficulty - Easiest, PickLevel, 20);
        BottomStrip(difficulty, ControlBottom + ControlHeight + 12, ControlHeight, ControlMargin);
        string[] sides = ["Свет", "Тьма", "Любая"];
        var side = Seg(card, "Team", sides, Array.IndexOf(Sides, PlayChoices.Side), PickSide, 20);
        BottomStrip(side, ControlBottom, ControlHeight, ControlMargin);

        void PickSide(int index)
        {
            PlayChoices.Side = Sides[index];
            PickMode(HomeMode.Bots);
        }

        void PickLevel(int index)
        {
            PlayChoices.Difficulty = Easiest + index;
            PickMode(HomeMode.Bots);
            changed();
        }
    }

    private void AddRoomButtons(UiRect card)
    {
        var row = BottomStrip(MobileUi.Rect(card, "Room"), ControlBottom, 76, ControlMargin);
        Share(PillButton(row, "Create", "СОЗДАТЬ", 24, () => OpenRoom(byCode: false)).Rect, 0, 0.5f, gap: 12);
        Share(PillButton(row, "Join", "ПО КОДУ", 24, () => OpenRoom(byCode: true)).Rect, 0.5f, 1, gap: 12);
    }

    private void OpenRoom(bool byCode)
    {
        PickMode(HomeMode.Custom);
        Close();
        Menu.Online.OpenFriend(byCode);
    }
}
