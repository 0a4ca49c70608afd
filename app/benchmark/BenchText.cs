/*
 * Turns a BenchRecording into Russian text: Report gives the full, line by line account, and
 * Summary a single line with the main figures. Both read the recording when called, and also ask
 * for the present state of device, screen, quality and memory, so they belong right after the last
 * sample, before any of that changes. Figures that the machine did not tell appear as a dash, as
 * words for no data, or not at all.
 */
namespace Marvessa;

/// <summary>Words a recording of the benchmark.</summary>
internal sealed class BenchText(BenchRecording frames, bool unattended)
{
    private const string Unknown = "—";
    private const int HitchesListed = 8;

    private static readonly string[] ThermalNames = ["норма", "лёгкий", "умеренный", "сильный", "критический", "аварийный", "отключение"];

    private Samples FrameMs => frames.FrameMs;

    /// <summary>
    /// The lower bound keeps the division finite when the recording has not yet taken any time.
    /// </summary>
    private double Fps => FrameMs.Count / Math.Max(0.001, frames.Seconds);

    public string Report()
    {
        string?[] lines =
        [
            $"Замер {DateTime.Now:yyyy-MM-dd HH:mm} | {Device.Model} | {Device.OperatingSystem}",
            $"CPU {Device.Processor}, ядер {Device.ProcessorCount}, {Device.ProcessorMegahertz} МГц | ОЗУ {Device.MemoryMegabytes} МБ"
                + $" | GPU {Gpu.Name} ({Gpu.ApiName}, {Gpu.MemoryMegabytes} МБ)",
            SetupLine(),
            FrameLine(),
            SlowFramesLine(),
            $"— CPU главного потока: {Ms(frames.MainMs)}; поток рендера: {Ms(frames.RenderMs)}; GPU: {Ms(frames.GpuMs)}",
            SharesLine(),
            $"— мусор: {PerFrame(frames.Garbage) / 1024:0.0} КБ/кадр, сборок мусора за замер: {frames.Collections}",
            $"— отрисовка (на кадр): батчей {PerFrame(frames.Draws):0}, SetPass {PerFrame(frames.ProgramSwitches):0}, "
                + $"вызовов {PerFrame(frames.Draws):0}, треугольников {PerFrame(frames.Triangles) / 1000:0}k",
            $"— память: система {Device.ResidentBytes >> 20} МБ, программа всего {GC.GetTotalMemory(false) >> 20} МБ, графика {Unknown}"
                + BenchReport.AvailMemory(),
            HeatLine(),
        ];
        // OfType skips null, which is how HeatLine leaves its line out. The last line ends with a
        // line break too.
        return string.Concat(lines.OfType<string>().Select(line => line + '\n'));
    }

    public string Summary() =>
        $"{Fps:0} к/с, кадр p95 {FrameMs.Pct(0.95):0.0} мс, CPU {Mean(frames.MainMs)} мс, GPU {Mean(frames.GpuMs)} мс "
        + $"({Device.Model}, {KelvoQuality.Current})";

    private static string Ms(Samples samples) =>
        samples.Count == 0 ? "нет данных" : $"{samples.Avg:0.0} мс (p95 {samples.Pct(0.95):0.0})";

    private static string Mean(Samples samples) => samples.Count == 0 ? Unknown : $"{samples.Avg:0.0}";

    /// <summary>
    /// A status beyond the table takes its last name: 9 becomes index 6. A negative one means that
    /// the device gave no answer.
    /// </summary>
    private static string ThermalName(int status) => status < 0 ? Unknown : ThermalNames[Math.Min(status, ThermalNames.Length - 1)];

    /// <summary>
    /// NaN fails this comparison as well, so an unknown headroom gives the dash just like 0.
    /// </summary>
    private static string Headroom(float headroom) => headroom > 0 ? $"{headroom:0.00}" : Unknown;

    private double PerFrame(long sum) => sum / (double)Math.Max(1, FrameMs.Count);

    private string SetupLine() =>
        $"экран {Screen.Width}×{Screen.Height} {Screen.CurrentMode?.RefreshRate ?? 0:0} Гц, "
        + $"рендер {KelvoQuality.CurrentRenderScale * 100:0}%"
        + $" | качество {KelvoQuality.Current} | цель {Screen.TargetFrameRate} к/с | сеть: петля Wi-Fi"
        + $" | матч {BenchReport.Clock(frames.MatchSeconds)} | версия {AppInfo.Version}{(unattended ? " | Game Loop" : "")}";

    private string FrameLine() =>
        $"— кадр ({FrameMs.Count} кадров за {frames.Seconds:0} с): {Fps:0.0} к/с; время кадра: сред. {FrameMs.Avg:0.0} мс, "
        + $"медиана {FrameMs.Pct(0.5):0.0}, p90 {FrameMs.Pct(0.9):0.0}, p95 {FrameMs.Pct(0.95):0.0}, p99 {FrameMs.Pct(0.99):0.0}, "
        + $"макс {FrameMs.Pct(1):0}";

    private string SlowFramesLine()
    {
        // The additional share is worded only for a target above the usual refresh rate. For a
        // target of 120 the limit is 1000 / 120 = 8.3 ms.
        int target = Screen.TargetFrameRate;
        double targetMs = 1000.0 / target;
        string belowTarget = target > DisplayRefresh.UsualHz
            ? $"дольше {targetMs:0.0} мс (ниже цели {target} к/с): {FrameMs.Over(targetMs):0}% кадров, "
            : "";
        // Names just the first eight hitches, in the order they happened, to keep the line short;
        // the count in the text below covers the whole list.
        string hitches = string.Join(", ", frames.Hitches.Take(HitchesListed).Select(hitch => $"{hitch.At:0.0} с — {hitch.Ms:0} мс"));
        return $"  {belowTarget}дольше 16,7 мс (ниже 60 к/с): {FrameMs.Over(16.7):0}% кадров, дольше 33,3 мс: {FrameMs.Over(33.3):0}%, "
            + $"рывков > {BenchRecording.HitchMs} мс: {frames.Hitches.Count}{(hitches.Length > 0 ? $" ({hitches})" : "")}";
    }

    private string SharesLine()
    {
        // MainMs stays empty if the host never gave a time above 0, and then the whole frame time
        // stands in for it.
        double all = (frames.MainMs.Count > 0 ? frames.MainMs : FrameMs).Avg;
        // The remainder of the main thread: with 10 ms in all, 4 for the simulation and 2 for
        // particles, 4 are left. The averages can come from different numbers of frames, so the
        // difference is kept from falling below 0.
        double rest = Math.Max(0, all - frames.SimMs.Avg - frames.FxMs.Avg);
        return $"  из главного потока: сервер (симуляция ботов; в онлайне её считает VPS) {frames.SimMs.Avg:0.0} мс, "
            + $"частицы {frames.FxMs.Avg:0.0} мс, остальной клиент {rest:0.0} мс";
    }

    private string? HeatLine()
    {
        var before = frames.HeatBefore;
        var now = BenchRecording.Heat;
        // The line is dropped only if both statuses and the present headroom are unknown; a single
        // known one of these keeps it, with dashes for the rest.
        if (before.Status < 0 && now.Status < 0 && float.IsNaN(now.Headroom))
            return null;

        return $"— нагрев: {ThermalName(before.Status)} → {ThermalName(now.Status)}; запас до троттлинга "
            + $"{Headroom(before.Headroom)} → {Headroom(now.Headroom)} (1,0 — процессор сильно сбрасывает частоты)";
    }
}
