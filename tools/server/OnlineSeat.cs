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
        Until(() => session.IsHost && Scenes.Find<MenuUi>() is not null, "the lobby");
        session.SendLobby(LobbyCmdKind.Start);
        Until(() => session.Rules is not null, "the pick");
        Scenes.Find<MenuUi>()!.OpenPick(new NetRulesClient(session));
        session.SendRules(new RulesCommand(RulesCommandType.PickHero, hero));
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
