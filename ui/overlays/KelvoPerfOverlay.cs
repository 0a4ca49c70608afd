/*
 * Records each frame's duration in a ring buffer and sums timings until half a second has passed,
 * then writes one text with the means and starts the sums anew. The ring outlives these periods,
 * so the worst-frame figure looks back up to ten seconds. Show creates or destroys the single
 * instance.
 */
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A box with frame rate, frame times, draws and memory. It stays across scenes.</summary>
public sealed class KelvoPerfOverlay : UiComponent
{
    public const string SettingKey = "kelvo.ui.perf";

    private const float Period = 0.5f;
    private const float Window = 10;
    /// <summary>
    /// Above about 205 frames a second the ring holds less than the ten-second window.
    /// </summary>
    private const int History = 2048;
    private const int SortOrder = 32000;
    private const float Left = 1542;
    private const float Width = 346;
    private const string Unknown = "—";

    private static KelvoPerfOverlay? instance;

    private readonly float[] frames = new float[History];
    /// <summary>
    /// Scratch space for WorstPercent, kept so that sorting needs no new array and leaves the
    /// ring's order intact.
    /// </summary>
    private readonly float[] sorted = new float[History];
    private DiagnosticsBox box = null!;
    private int frameCount;
    private int frameHead;
    private Totals totals;
    private long allocatedBefore;

    public static void Show(bool on)
    {
        // Nothing to do if the overlay is already in the wanted state; this also guarantees an
        // instance for the destroy branch.
        if (on == Exists(instance))
            return;
        if (on)
            instance = RootCanvas("PerfOverlay", SortOrder).Rect.Add<KelvoPerfOverlay>();
        else
            instance!.Object.Destroy();
    }

    protected override void OnCreate()
    {
        Object.KeepAcrossScenes();
        box = new DiagnosticsBox(Rect, Left, Width);
        allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    }

    protected override void OnFrame()
    {
        frames[frameHead] = Time.UnscaledDelta;
        frameHead = (frameHead + 1) % History;
        frameCount = Math.Min(History, frameCount + 1);
        var host = GameHost.Current;
        // Without a host its timings add 0, and a sum of 0 is shown as a dash.
        totals = new Totals(
            totals.Frames + 1, totals.Seconds + Time.UnscaledDelta,
            totals.UpdateMs + (host?.UpdateMilliseconds ?? 0), totals.RenderMs + (host?.RenderMilliseconds ?? 0),
            totals.GpuMs + GpuTimer.Milliseconds);
        if (totals.Seconds < Period)
            return;
        WriteText();
        totals = default;
        // Read after the text is written, so that the garbage of building it is not charged to the
        // next period.
        allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    }

    private void WriteText()
    {
        // Kilobytes per frame, counting only what this thread allocated.
        float garbage = (GC.GetAllocatedBytesForCurrentThread() - allocatedBefore) / totals.Frames / 1024f;
        // Time over frames, so the rate shown is the true mean: 30 frames in 0.5 s give 60.
        float average = totals.Seconds / totals.Frames;
        int target = Math.Max(60, Screen.TargetFrameRate);
        float scale = RenderSettings.RenderScale;
        string text = $"{1 / average:0}/{target} FPS  {average * 1000:0.0} мс  (1% худших {WorstPercent() * 1000:0.0})\n"
            + $"CPU {Mean(totals.UpdateMs)}  рендер {Mean(totals.RenderMs)}  GPU {Mean(totals.GpuMs)} мс\n"
            + $"вызовы {RenderStats.Draws}  SetPass {RenderStats.ProgramSwitches}  треуг. {RenderStats.Triangles / 1000}k\n"
            + $"ОЗУ {Device.ResidentBytes >> 20} МБ  мусор {garbage:0.0} КБ/кадр\n"
            + $"{(int)(scale * Screen.Width)}×{(int)(scale * Screen.Height)} ({scale * 100:0}%)  {KelvoQuality.Current}";
        box.Show(text, ColorOf(1 / average, target));
    }

    private static Color ColorOf(float rate, int target)
    {
        if (rate >= 0.95f * target)
            return Ink;

        // This limit is fixed, unlike the one above: at a target of 120, ink starts at 114 and
        // gold covers 57 up to there.
        return rate >= 57 ? Gold : Danger;
    }

    private string Mean(double milliseconds) => milliseconds > 0 ? (milliseconds / totals.Frames).ToString("0.0") : Unknown;

    /// <summary>The duration that one frame in a hundred reached during the last seconds.</summary>
    private float WorstPercent()
    {
        int count = 0;
        // Walks back from the newest frame until the window is full or the recorded frames run
        // out. Adding History keeps the index from going negative: with the head at 0 the newest
        // frame is at 2047.
        for (float seconds = 0f; count < frameCount && seconds < Window; count++)
            seconds += sorted[count] = frames[(frameHead - 1 - count + History) % History];
        Array.Sort(sorted, 0, count);
        // Of 600 frames this takes index 594, the sixth slowest. With a single frame it is index
        // 0; the count is at least 1 because OnFrame stores a frame before writing.
        return sorted[(int)(0.99f * count)];
    }

    /// <summary>Sums since the text was last written.</summary>
    private readonly record struct Totals(int Frames, float Seconds, double UpdateMs, double RenderMs, double GpuMs);
}
