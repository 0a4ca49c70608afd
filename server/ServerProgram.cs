namespace Kelvo.Server;

/// <summary>The dedicated server as a process: no window, one room, one match, and sleep between the frames.</summary>
public static class ServerProgram
{
    /// <returns>The exit code.</returns>
    public static int Run(string[] arguments)
    {
        using var signals = new QuitSignals();
        using var watchdog = new ServerWatchdog();
        var memory = new ServerMemory();
        try
        {
            ServerBootstrap.Create(ServerOptions.Parse(arguments)).Lobby?.PhaseChanged += memory.OnPhaseChanged;
            for (double previous = Clock.Milliseconds; !AppInfo.QuitRequested;)
            {
                double start = Clock.Milliseconds;
                watchdog.Beat();
                FrameLoop.Run((float)((start - previous) / 1000));
                memory.CollectWhenDue();
                previous = start;
                Thread.Sleep(Math.Max(1, (int)Math.Ceiling(start + NextFrameMs() - Clock.Milliseconds)));
            }
        }
        finally
        {
            Scenes.Clear(includeKept: true);
        }
        return AppInfo.ExitCode;
    }

    /// <summary>One frame to a step, just when it is due: the snapshots leave evenly, and no command could act sooner.</summary>
    private static double NextFrameMs() => (SimTime.Dt - (GameWorld.Instance?.SinceLastStep ?? 0)) * 1000;
}
