/*
 * Plays one fight twice in a row on the same host, first for a minute and then for the measured
 * frames, and prints figures from the two lists. Play has the fight step its simulation outside
 * the measured span, then reads the thread's clock and allocation counter around the host's step.
 * FrameShares listens meanwhile and splits the frame among its parts. The printing methods work on
 * finished lists, so they cost no measured frame.
 */
namespace Kelvo.Bench;

/// <summary>
/// The client's frame while ten heroes fight: views, animation, fog, effects, bars and the HUD, without the simulation's step.
/// </summary>
internal sealed class FrameBenchmark : Benchmark
{
    /// <summary>
    /// 60 frames a second for 60 seconds.
    /// </summary>
    private const int FirstMinute = 3600;

    public override string Name => "frame";

    public override string Summary =>
        "a client frame in a ten-hero fight (budget: 1.2 ms, 250 draws, no garbage); --quality, --seed, --frames, "
        + "--worst N names the N costliest parts and frames";

    public override void Run(CommandLine options)
    {
        // Has to precede the host, since a driver that has already started would not see the new
        // environment variables.
        Linux.SkipRasterising();
        using var host = new GameHost(new HostOptions(1920, 1080, Offscreen: true));
        var fight = new Fight(host, options.Number("seed", 1), options.Choice("quality", KelvoQualityLevel.High));
        var first = Play(host, fight, FirstMinute);
        var frames = Play(host, fight, options.Number("frames", 1800));

        PrintTimes("first minute", first.Select(frame => frame.Milliseconds));
        PrintTimes("frame", frames.Select(frame => frame.Milliseconds));
        // For 1800 frames this is entry 900 of the sorted times, the upper of the two middle ones.
        Figure("of which the HUD, median", frames.Select(frame => frame.Hud).Order().ElementAt(frames.Count / 2), "ms");
        Figure("draws, mean", frames.Average(frame => frame.Draws), "");
        Figure("draws, most", frames.Max(frame => frame.Draws), "");
        PrintGarbage("first minute", first);
        PrintGarbage("frame", frames);
        PrintWorstParts(frames, options.Number("worst", 0));
        PrintWorstFrames([.. first, .. frames], options.Number("worst", 0));
    }

    private static List<Frame> Play(GameHost host, Fight fight, int count)
    {
        using var shares = new FrameShares();
        List<Frame> frames = new(count);
        for (int i = 0; i < count; i++)
        {
            fight.Advance();
            double started = Linux.ThreadMilliseconds;
            long allocated = GC.GetAllocatedBytesForCurrentThread();
            host.Step();
            double milliseconds = Linux.ThreadMilliseconds - started;
            long garbage = GC.GetAllocatedBytesForCurrentThread() - allocated;
            // Comes after both readings, because the copy that EndFrame makes of its dictionary
            // would otherwise count as the frame's garbage.
            var parts = shares.EndFrame();
            frames.Add(new Frame(milliseconds, garbage, RenderStats.Draws, parts));
        }

        return frames;
    }

    private static void PrintTimes(string name, IEnumerable<double> milliseconds)
    {
        var times = milliseconds.Order().ToList();
        Figure($"{name}, mean", times.Average(), "ms");
        // Out of 1800 sorted times this takes entry 1782, which leaves 17 longer ones.
        Figure($"{name}, 99th percentile", times[times.Count * 99 / 100], "ms");
        Figure($"{name}, longest", times[^1], "ms");
    }

    private static void PrintGarbage(string name, List<Frame> frames)
    {
        Figure($"{name}, garbage in all", frames.Sum(frame => frame.Garbage), "bytes");
        Figure($"{name}, frames with garbage", frames.Count(frame => frame.Garbage > 0), $"of {frames.Count}");
    }

    private static void PrintWorstParts(List<Frame> frames, int count)
    {
        // Parts that share a name are summed over the whole run. Dividing by the number of frames
        // below gives a mean, so a part that takes 18 ms in one frame out of 1800 shows as 0.01
        // ms.
        var parts = frames.SelectMany(frame => frame.Parts)
            .AggregateBy(part => part.Key.Name, default(Cost), (sum, part) => sum + part.Value);
        foreach (var (name, cost) in parts.OrderByDescending(part => part.Value.Milliseconds).Take(count))
            Figure($"time of {name}", cost.Milliseconds / frames.Count, "ms");
        foreach (var (name, cost) in parts.Where(part => part.Value.Bytes > 0).OrderByDescending(part => part.Value.Bytes).Take(count))
            Figure($"garbage of {name}", cost.Bytes / (double)frames.Count, "bytes");
    }

    private static void PrintWorstFrames(List<Frame> frames, int count)
    {
        // The number is the place in the joined list: 3600 is the first frame after the first
        // minute.
        foreach (var (number, frame) in frames.Index().OrderByDescending(entry => entry.Item.Milliseconds).Take(count))
        {
            var (part, cost) = frame.Parts.MaxBy(entry => entry.Value.Milliseconds);
            Figure($"frame {number}, mostly {part.Name} with {cost.Bytes} bytes", frame.Milliseconds, "ms");
        }
    }

    /// <summary>
    /// On Linux the total comes from the thread's processor clock but the parts from the ordinary
    /// clock, so the sum of the parts can exceed it.
    /// </summary>
    private sealed record Frame(double Milliseconds, long Garbage, int Draws, Dictionary<FramePart, Cost> Parts)
    {
        /// <summary>The HUD's own components, and laying out, batching and drawing its canvases.</summary>
        public double Hud =>
            Parts.Where(part => part.Key.Owner is { } owner && IsInterface(owner)).Sum(part => part.Value.Milliseconds);

        private static bool IsInterface(Type part) =>
            part.Assembly == typeof(MobileHud).Assembly || part.IsAssignableTo(typeof(UiComponent))
            || part == typeof(EventSystem) || part == typeof(Canvases);
    }
}
