using System.Diagnostics.CodeAnalysis;
using Page = Kelvo.Ui.MenuUi.Page;

namespace Kelvo.Ui.Tests;

public sealed class PickPageTests : MenuTest
{
    [Fact]
    public void What_is_picked_bought_and_sold_is_what_the_match_starts_with()
    {
        PlayChoices.Side = Team.Dire;
        OpenMenu();
        Tap("Play");
        Tap("Grid/" + Axe);
        Tap("Hero/Pick");
        PressEscape();
        Assert.Equal(Page.Pick, Menu.Current);

        RunUntil(() => Menu.Root.Find("Pick/Left/Strategy")!.ActiveSelf);
        var stacking = ItemDef.Get(ItemNames.Mango)!;
        for (int copy = 0; copy < 3; copy++)
            Tap("Shop/" + stacking.Name);
        Tap("Bought/Slot0");
        Assert.Equal($"{2 * Math.Max(1, stacking.InitialCharges)}", TextOf("Slot0/C"));
        var dearest = Shown<UiRect>(Find("Shop")).Where(tile => tile.Name.StartsWith(ItemDef.Prefix))
            .MaxBy(tile => ItemDef.Get(tile.Name)!.Cost);
        Tap("Shop/" + dearest!.Name);
        Assert.Equal("Недостаточно золота", TextOf("Strategy/Error"));

        RunUntil(() => Started.Count > 0);
        var setup = Assert.Single(Started);
        Assert.Equal((Axe, Team.Dire, 10), (setup.Hero, setup.Team, setup.Lineup!.Count));
        Assert.Equal([stacking.Name, stacking.Name], setup.PreBuy);
    }

    [Fact]
    public void A_double_click_on_the_play_button_locks_no_hero_in()
    {
        OpenMenu();
        var point = new Vector2(0.8f, 0.1f) * Screen.Size;
        Assert.True(Find("Play").ScreenArea.Contains(point));
        Input.PostClick(point);
        Run(0.2f);
        Input.PostClick(point);
        Run(0.6f);
        Assert.True(Find("Hero/Pick").ScreenArea.Contains(point) && Find("Hero/Pick").Get<Button>()!.Interactable);

        Tap("Hero/Pick");
        Assert.False(Menu.Root.Find("Pick/Hero/Pick")!.ActiveSelf);
    }

    [Fact]
    public void A_hero_that_another_player_holds_cannot_be_locked_in_and_a_refusal_frees_the_button()
    {
        var rules = Join(
            new RulesRow(1, Team.Radiant, false, Lina, true, "Соперница"),
            new RulesRow(2, Team.Dire, false, null, true, "Друг"));
        var button = Find("Hero/Pick").Get<Button>()!;
        Assert.Equal(
            [KelvoText.HeroName(Lina), "Вы", "Выбрал"],
            Shown<UiRect>(Find("Teams")).Where(slot => slot.Name == "Slot").Select(slot => slot.Find("Name")!.Get<Label>()!.Text));
        Tap("Grid/" + Lina);
        Assert.False(button.Interactable);

        Tap("Grid/" + Axe);
        Tap("Hero/Pick");
        Tap("Hero/Pick");
        rules.Refuse(Assert.Single(rules.Sent));
        Assert.True(button.Interactable);
    }

    [Theory]
    [InlineData("Комната закрыта", GameState.HeroSelection, MenuUi.HomeMode.Online, "Комната закрыта — нажми «Играть»")]
    [InlineData(null, GameState.WaitForMap, MenuUi.HomeMode.Bots, "Сервер не начал матч — нажми «Позвать друга»")]
    public void A_selection_that_cannot_go_on_returns_home_with_the_reason_and_the_way_back(
        string? lost, GameState state, MenuUi.HomeMode mode, string shown)
    {
        PlayChoices.Mode = mode;
        var rules = Join();
        rules.LostReason = lost;
        rules.View.State = state;
        RunUntil(() => Menu.Current == Page.Home);

        Assert.Equal((shown, true), (Menu.Home.PlayButton.Status.Text, rules.HasLeft));
    }

    [Fact]
    public void Who_has_locked_in_can_still_leave_while_others_are_awaited()
    {
        var rules = Join();
        rules.View.Players[^1] = new RulesRow(rules.Me, Team.Dire, false, Axe, true, "Я");
        rules.View.State = GameState.WaitForPlayers;
        Run(0.5f);

        Tap("Pick/Back");

        Assert.Equal(Page.Home, Menu.Current);
    }

    [Theory]
    [InlineData(2, 0.1f, 0)]
    [InlineData(1, 1f, 0)]
    [InlineData(7, 0.1f, 1)]
    public void A_click_that_was_under_way_when_the_server_opened_the_selection_locks_no_hero_in(int frames, float length, int picks)
    {
        var rules = new RemoteRules();
        rules.View.Players.Add(new RulesRow(rules.Me, Team.Dire, false, null, false, "Я"));
        OpenMenu();
        Menu.OpenPick(rules);
        for (int frame = 0; frame < frames; frame++)
            FrameLoop.Run(length);

        Input.PostClick(Reach.PointOn(Find("Hero/Pick")));
        Run(0.1f);

        Assert.Equal(picks, rules.Sent.Count(command => command.Type == RulesCommandType.PickHero));
    }

    private static void RunUntil(Func<bool> condition)
    {
        for (int seconds = 0; seconds < 200 && !condition(); seconds++)
            Run(1);
        Assert.True(condition());
    }

    private RemoteRules Join(params RulesRow[] others)
    {
        var rules = new RemoteRules();
        rules.View.Players.AddRange([.. others, new RulesRow(rules.Me, Team.Dire, false, null, false, "Я")]);
        OpenMenu();
        Menu.OpenPick(rules);
        Run(0.5f);
        return rules;
    }

    /// <summary>A server that never answers by itself.</summary>
    private sealed class RemoteRules : IRulesClient
    {
        public event Action<RulesCommand, CommandResult>? Feedback;

        public RulesView View { get; } = new() { State = GameState.HeroSelection, Team = Team.Dire, Mode = MatchMode.AllPick };

        public int Me => 7;

        public string? LostReason { get; set; }

        public bool HasLeft { get; private set; }

        public List<RulesCommand> Sent { get; } = [];

        public void Refuse(RulesCommand command) => Feedback!(command, CommandResult.Failed);

        public void Send(RulesCommand command) => Sent.Add(command);

        public void Leave() => HasLeft = true;

        public bool TryFinish([NotNullWhen(true)] out MatchSetup? setup)
        {
            setup = null;
            return false;
        }

        public void Dispose() => Feedback = null;
    }
}
