using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Client;

/// <summary>Runs the hero selection in this process, for the player and nine bots.</summary>
public sealed class LocalRulesClient : IRulesClient, IRulesLink
{
    private const int TeamSize = 5;

    private readonly Team side;
    private readonly int difficulty;
    private readonly SceneObject host;

    public LocalRulesClient(IEnumerable<string> heroPool, Team side, int difficulty)
    {
        this.side = side;
        this.difficulty = difficulty;
        GameRules.Begin(heroPool, GameWorld.FixedSeed != 0 ? GameWorld.FixedSeed : Clock.TickCount);
        Me = GameRules.AddPlayer(side, bot: false, this).Id;
        var enemy = side.Other();
        for (int seat = 1; seat < 2 * TeamSize; seat++)
            GameRules.AddPlayer(seat < TeamSize ? side : enemy, bot: true);
        host = new SceneObject("GameRules").Add<GameRulesHost>().Object;
    }

    public event Action<RulesCommand, CommandResult>? Feedback;

    public RulesView? View { get; private set; }

    public int Me { get; }

    public void Send(RulesCommand command) => GameRules.Submit(Me, command);

    public void Leave() => GameRules.Abort();

    public bool TryFinish([NotNullWhen(true)] out MatchSetup? setup)
    {
        var me = GameRules.Find(Me);
        setup = View?.State != GameState.WaitForMap ? null : new MatchSetup
        {
            Mode = MatchMode.BotsSolo,
            BotDifficulty = difficulty,
            Team = side,
            Hero = me?.Hero,
            Lineup = GameRules.Lineup(),
            PreBuy = [.. View.Bought],
            GoldPenalty = me?.Penalty + me?.SellLoss ?? 0,
            Randomed = me?.Randomed ?? false,
        };
        return setup is not null;
    }

    public void Dispose()
    {
        Feedback = null;
        host.Destroy();
    }

    void IRulesLink.Receive(RulesView view) => View = view;

    void IRulesLink.Feedback(RulesCommand command, CommandResult result) => Feedback?.Invoke(command, result);
}
