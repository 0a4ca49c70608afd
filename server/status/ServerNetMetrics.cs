namespace Kelvo.Server;

/// <summary>How long the server's steps and frames take and how evenly they come, in milliseconds. Main thread only.</summary>
public static class ServerNetMetrics
{
    private const int Samples = 1024;

    private static double? stepStart;
    private static double? publishStart;
    private static double? pendingPublishEnd;

    public static LatencyWindow StepMs { get; } = new(Samples);

    public static LatencyWindow StepGapMs { get; } = new(Samples);

    public static LatencyWindow PublishMs { get; } = new(Samples);

    /// <summary>From a command's arrival to its step.</summary>
    public static LatencyWindow CmdWaitMs { get; } = new(Samples);

    /// <summary>From the end of a step until the library is told to send.</summary>
    public static LatencyWindow SendLagMs { get; } = new(Samples);

    public static LatencyWindow FrameMs { get; } = new(Samples);

    public static LatencyWindow FrameGapMs { get; } = new(Samples);

    public static void StepBegin()
    {
        AddTimeSince(stepStart, StepGapMs);
        stepStart = Clock.Milliseconds;
    }

    public static void PublishBegin() => publishStart = Clock.Milliseconds;

    public static void StepEnd()
    {
        AddTimeSince(publishStart, PublishMs);
        publishStart = null;
        AddTimeSince(stepStart, StepMs);
        pendingPublishEnd = Clock.Milliseconds;
    }

    public static void Sent()
    {
        AddTimeSince(pendingPublishEnd, SendLagMs);
        pendingPublishEnd = null;
    }

    private static void AddTimeSince(double? start, LatencyWindow window)
    {
        if (start is not null)
            window.Add(Clock.Milliseconds - start.Value);
    }
}
