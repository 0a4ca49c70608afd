namespace Kelvo.Tools;

/// <summary>The game of this process, taken through lobby and pick into a match on a server of its own.</summary>
public sealed class OnlineSeat : IDisposable
{
    private const string Code = "ABCD";
    private const double Patience = 120;
    private const int FrameMilliseconds = 15;

    private readonly ServerProcess server;
    private readonly Action frame;

    /// <param name="folder">For the server's files.</param>
    /// <param name="frame">Runs one frame of the game.</param>
    public OnlineSeat(string folder, Action frame)
    {
        this.frame = frame;
        server = new ServerProcess(folder, staged: true, "-kelvocode", Code);
    }

    public MobileHud Enter(string hero)
    {
        AppFlow.Boot(new LaunchOptions());
        var session = NetSession.Join($"127.0.0.1:{server.WaitFor().Port}", Code, "Игрок");
        Until(() => session.IsHost, "the lobby");
        session.SendLobby(LobbyCmdKind.Start);
        using var rules = new NetRulesClient(session);
        Until(() => rules.View?.State == GameState.HeroSelection, "the pick");
        rules.Send(new RulesCommand(RulesCommandType.PickHero, hero));
        MatchSetup? setup = null;
        Until(() => rules.TryFinish(out setup), "the end of the pick");
        AppFlow.StartMatch(setup!);
        Until(() => GameBootstrap.Instance?.Hud is not null && !LoadingScreen.Visible, "the match");
        return GameBootstrap.Instance!.Hud!;
    }

    /// <summary>Runs frames at about their real pace until the condition holds.</summary>
    /// <exception cref="TimeoutException">It never did.</exception>
    public void Until(Func<bool> condition, string what)
    {
        for (double end = Clock.Seconds + Patience; !condition(); Thread.Sleep(FrameMilliseconds))
        {
            if (Clock.Seconds > end)
                throw new TimeoutException($"Waited in vain for {what}.");
            frame();
        }
    }

    public void Dispose() => server.Dispose();
}
