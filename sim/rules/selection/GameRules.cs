namespace Kelvo.Sim;

/// <summary>
/// Takes the players from waiting through hero selection, strategy time and the showcase to the match, on a clock of its own.
/// </summary>
[SurvivesWorld]
public static partial class GameRules
{
    public const float ApSelectTime = 75;
    public const float PenaltyTime = 30;
    public const float StrategyTime = 30;
    public const float ShowcaseTime = 16;
    public const int StartingGold = 600;

    private static readonly List<(int Player, RulesCommand Command)> queue = [];
    private static int tick;
    private static int version;
    private static float accumulator;

    public static MatchMode Mode { get; set; } = MatchMode.AllPick;

    public static GameState State { get; set; }

    public static HeroPickState Pick { get; set; }

    /// <summary>The <see cref="Clock"/> at which the current state or pick phase ends.</summary>
    public static float StateEnd { get; set; }

    public static float SelectionStart { get; set; }

    public static float Clock => tick * SimTime.Dt;

    public static bool Active => Choosing || State is GameState.StrategyTime or GameState.TeamShowcase;

    public static bool Choosing => State is GameState.HeroSelection or GameState.WaitForPlayers;

    public static bool WaitOver => State == GameState.WaitForPlayers && Clock >= StateEnd;

    /// <summary>Both players of a duel may pick the same hero.</summary>
    public static bool Duplicates => Mode == MatchMode.Mid1v1;

    /// <summary>Starts hero selection, after waiting that many seconds for players if asked to.</summary>
    public static void Begin(IEnumerable<string> heroPool, int seed, MatchMode mode = MatchMode.AllPick, float wait = 0)
    {
        Abort();
        Mode = mode == MatchMode.Mid1v1 ? mode : MatchMode.AllPick;
        pool = [.. heroPool];
        tick = 0;
        lastPlayerId = 0;
        accumulator = 0;
        SimRandom.Seed(seed);
        if (wait > 0)
            EnterSelection(GameState.WaitForPlayers, wait);
        else
            EnterSelection(GameState.HeroSelection, ApSelectTime);
    }

    public static void EndWait()
    {
        if (State == GameState.WaitForPlayers)
            EnterSelection(GameState.HeroSelection, ApSelectTime);
    }

    public static void Abort()
    {
        Players.Clear();
        queue.Clear();
        taken.Clear();
        State = GameState.None;
        Pick = HeroPickState.None;
    }

    public static void MatchStarted() => Enter(GameState.PreGame, 0);

    /// <summary>Queues a command for the next step.</summary>
    public static void Submit(int playerId, RulesCommand command) => queue.Add((playerId, command));

    /// <summary>Steps for the seconds that have passed; a backlog beyond one frame's worth of steps is dropped.</summary>
    public static void Advance(float seconds)
    {
        if (!Active)
            return;

        accumulator += seconds;
        for (int steps = 0; steps < GameWorld.MaxStepsPerFrame && accumulator >= SimTime.Dt; steps++)
        {
            accumulator -= SimTime.Dt;
            Step();
        }

        if (accumulator >= SimTime.Dt)
            accumulator = 0;
    }

    public static void Step()
    {
        if (!Active)
            return;

        tick++;
        Process();
        switch (State)
        {
            case GameState.HeroSelection:
                ThinkSelection();
                break;
            case GameState.StrategyTime when Clock > StateEnd:
                Enter(GameState.TeamShowcase, ShowcaseTime);
                break;
            case GameState.TeamShowcase when Clock >= StateEnd:
                Enter(GameState.WaitForMap, 0);
                break;
        }

        Publish();
    }

    private static void Enter(GameState state, float duration)
    {
        State = state;
        Pick = HeroPickState.None;
        StateEnd = Clock + duration;
        version++;
    }

    private static void EnterSelection(GameState state, float duration)
    {
        Enter(state, duration);
        Pick = HeroPickState.ApSelect;
        SelectionStart = Clock;
    }

    private static void Process()
    {
        using var batch = RentedList<(int Player, RulesCommand Command)>.CopyOf(queue);
        queue.Clear();
        foreach (var (id, command) in batch)
        {
            if (Find(id) is { } player)
            {
                var result = Execute(player, command);
                player.Link?.Feedback(command, result);
            }
        }
    }

    private static CommandResult Execute(Player player, RulesCommand command) => command.Type switch
    {
        RulesCommandType.PickHero or RulesCommandType.RandomHero when !Choosing || player.Hero is not null => CommandResult.NotYet,
        RulesCommandType.PickHero => TakeNamed(player, command.S),
        RulesCommandType.RandomHero => TakeRandom(player),
        RulesCommandType.PreBuy => PreBuy(player, ItemDef.Get(command.S)),
        RulesCommandType.PreSell => PreSell(player, command.I),
        RulesCommandType.Wear when player.Hero is not null && CosmeticsDef.Valid(player.Hero, command.I) => Wear(player, command.I),
        _ => CommandResult.Failed,
    };

    private static CommandResult Wear(Player player, int look)
    {
        player.Look = look;
        return CommandResult.Ok;
    }

    private static void Publish()
    {
        // By index: a link may leave or abort the rules when it sees the view.
        for (int i = 0; i < Players.Count; i++)
            Players[i].Link?.Receive(ViewOf(Players[i]));
    }

    private static RulesView ViewOf(Player viewer)
    {
        var view = viewer.View;
        view.State = State;
        view.Pick = Pick;
        view.StateLeft = Math.Max(0, StateEnd - Clock);
        view.Player = viewer.Id;
        view.Team = viewer.Team;
        view.Gold = GoldOf(viewer);
        view.Randomed = viewer.Randomed;
        view.Mode = Mode;
        if (view.Version != version)
        {
            view.Version = version;
            FillLists(view, viewer);
        }

        return view;
    }

    private static void FillLists(RulesView view, Player viewer)
    {
        view.Players.Clear();
        foreach (var player in Players)
        {
            bool hidden = Duplicates && player.Team != viewer.Team && viewer.Hero is null;
            view.Players.Add(
                new RulesRow(player.Id, player.Team, player.Bot, hidden ? null : player.Hero, player.Hero is not null, player.Name));
        }

        view.Bought.Clear();
        view.Bought.AddRange(viewer.PreBuy.Select(bought => bought.Item));
    }
}
