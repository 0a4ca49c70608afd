namespace Kelvo.Server;

/// <summary>The dedicated server as a process: no window, one room, one match, and sleep between the frames.</summary>
public static class ServerProgram
{
    /// <summary>Two frames to a step, so that pauses and the lobby are answered soon.</summary>
    private const double FrameMs = 1000.0 / (2 * SimTime.Rate);

    /// <summary>A step that is due within this time gets the next frame.</summary>
    private const double StepHorizonMs = 1.5 * FrameMs;

    /// <returns>The exit code.</returns>
    public static int Run(string[] arguments)
    {
        using var signals = new QuitSignals();
        using var watchdog = new ServerWatchdog();
        try
        {
            ServerBootstrap.Create(ServerOptions.Parse(arguments));
            for (double previous = Clock.Milliseconds; !AppInfo.QuitRequested;)
            {
                double start = Clock.Milliseconds;
                watchdog.Beat();
                FrameLoop.Run((float)((start - previous) / 1000));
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

    /// <summary>Waking just when a step is due spaces the snapshots evenly.</summary>
    private static double NextFrameMs()
    {
        double untilStep = (SimTime.Dt - (GameWorld.Instance?.SinceLastStep ?? 0)) * 1000;
        return untilStep < StepHorizonMs ? untilStep : FrameMs;
    }
}
