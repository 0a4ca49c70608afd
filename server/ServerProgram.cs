namespace Kelvo.Server;

/// <summary>The dedicated server as a process: no window, one room, one match, and sleep between the frames.</summary>
public static class ServerProgram
{
    private const int FloodPollMs = 2;

    /// <returns>The exit code.</returns>
    public static int Run(string[] arguments)
    {
        using var signals = new QuitSignals();
        using var watchdog = new ServerWatchdog();
        using var fineSleep = new FineSleep();
        var memory = new ServerMemory();
        try
        {
            var bootstrap = ServerBootstrap.Create(ServerOptions.Parse(arguments));
            bootstrap.Lobby?.PhaseChanged += memory.OnPhaseChanged;
            for (double previous = Clock.Milliseconds; !AppInfo.QuitRequested;)
            {
                double start = Clock.Milliseconds;
                watchdog.Beat();
                FrameLoop.Run((float)((start - previous) / 1000));
                memory.CollectWhenDue();
                previous = start;
                Rest(bootstrap.Server, until: start + NextFrameMs());
            }

            bootstrap.Lobby?.EndDecided();
        }
        finally
        {
            Scenes.Clear(includeKept: true);
        }
        return AppInfo.ExitCode;
    }

    /// <summary>Sleeps, but in a flood keeps reading: the socket's buffer would not hold the players' datagrams among so many.</summary>
    private static void Rest(NetServer server, double until)
    {
        while (server.Flooded && until - Clock.Milliseconds > FloodPollMs)
        {
            Thread.Sleep(FloodPollMs);
            server.Listen();
        }

        Thread.Sleep(Math.Max(1, (int)Math.Ceiling(until - Clock.Milliseconds)));
    }

    /// <summary>One frame to a step, just when it is due: the snapshots leave evenly, and no command could act sooner.</summary>
    private static double NextFrameMs() => (SimTime.Dt - (GameWorld.Instance?.SinceLastStep ?? 0)) * 1000;
}
