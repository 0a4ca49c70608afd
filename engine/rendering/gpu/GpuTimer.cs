using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>
/// How long the graphics card works on a frame. It is measured only while somebody reads it, and known a few frames late.
/// </summary>
public static class GpuTimer
{
    private const int FramesInFlight = 4;
    private const float SecondsOfInterest = 1;

    private static readonly GpuHandle[] queries = [.. Enumerable.Range(0, FramesInFlight).Select(_ => new GpuHandle(GpuObjectKind.Query))];
    private static float readAt = float.NegativeInfinity;
    private static double milliseconds;
    private static int turn;
    private static bool running;

    /// <summary>0 until the first frame is known.</summary>
    public static double Milliseconds
    {
        get
        {
            readAt = Time.Unscaled;
            return milliseconds;
        }
    }

    internal static void Begin()
    {
        running = Time.Unscaled - readAt < SecondsOfInterest;
        if (!running)
            return;

        turn = (turn + 1) % FramesInFlight;
        var query = queries[turn];
        if (!query.Create() && Gpu.Api.GetQueryObject(query.Id, QueryObjectParameterName.ResultAvailable) != 0)
        {
            Gpu.Api.GetQueryObject(query.Id, QueryObjectParameterName.Result, out ulong nanoseconds);
            milliseconds = nanoseconds / 1e6;
        }

        Gpu.Api.BeginQuery(QueryTarget.TimeElapsed, query.Id);
    }

    internal static void End()
    {
        if (running)
            Gpu.Api.EndQuery(QueryTarget.TimeElapsed);
    }
}
