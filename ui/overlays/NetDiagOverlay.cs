using System.Text;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A box with the state of the connection. It stays across scenes, and during an online match it also writes a file.</summary>
public sealed class NetDiagOverlay : UiComponent
{
    public const string SettingKey = "kelvo.net.diag";

    private const float Period = 0.25f;
    private const float ExportPeriod = 1;
    private const int DiagPingMs = 250;
    private const int UsualPingMs = 1000;
    private const int SortOrder = 32001;
    private const float Left = 670;
    private const float Width = 866;

    private static NetDiagOverlay? instance;

    private readonly LatencyWindow frameMs = new(600);
    private readonly StringBuilder text = new(1024);
    private DiagnosticsBox box = null!;
    private NetDiagExport? export;
    private float sinceText;
    private float sinceExport;
    private int framesSinceText;
    private long allocatedBefore;

    public static void Show(bool on)
    {
        NetClient.PingIntervalMs = on ? DiagPingMs : UsualPingMs;
        if (on == Exists(instance))
            return;
        if (on)
            instance = RootCanvas(nameof(NetDiagOverlay), SortOrder).Rect.Add<NetDiagOverlay>();
        else
            instance!.Object.Destroy();
    }

    public static string Ms(double value) => double.IsFinite(value) && value >= 0 ? value.ToString("0") : "—";

    protected override void OnCreate()
    {
        Object.KeepAcrossScenes();
        box = new DiagnosticsBox(Rect, Left, Width);
        allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    }

    protected override void OnFrame()
    {
        frameMs.Add(Time.UnscaledDelta * 1000);
        framesSinceText++;
        sinceExport += Time.UnscaledDelta;
        sinceText += Time.UnscaledDelta;
        if (sinceExport >= ExportPeriod)
            Export();
        if (sinceText >= Period)
            Refresh();
    }

    protected override void OnDestroy() => export?.Dispose();

    private void Export()
    {
        sinceExport = 0;
        if (NetSession.Instance is not { Pipeline: { } pipeline } session)
            return;

        if (export?.Pipeline != pipeline)
        {
            export?.Dispose();
            export = new NetDiagExport(session.Host, session.Port, session.Client, pipeline);
        }

        export.WriteSecond(frameMs);
    }

    private void Refresh()
    {
        float garbage = (GC.GetAllocatedBytesForCurrentThread() - allocatedBefore) / framesSinceText / 1024f;
        text.Clear();
        if (NetSession.Instance is { } session)
            AddConnection(session.Client, session.Pipeline);
        else
            text.Append("Сеть: нет подключения (офлайн)");
        if (WifiLowLatency.Supported)
            AddWifi();
        var frame = frameMs.Summary();
        text.Append($"\nКадр {frame.P50:0.0} мс (p95 {frame.P95:0.0}, p99 {frame.P99:0.0}) · мусор {garbage:0.0} КБ/кадр");
        if (export?.Writer is { } writer)
            AddFile(writer);
        box.Show(text.ToString(), Ink);

        sinceText = 0;
        framesSinceText = 0;
        allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    }

    private void AddConnection(NetClient client, ClientPipeline? pipeline)
    {
        var rtt = client.RttMs.Summary();
        text.Append($"RTT {Ms(rtt.P50)} мс (p95 {Ms(rtt.P95)}, p99 {Ms(rtt.P99)}, макс {Ms(rtt.Max)}), разброс {rtt.Jitter:0} мс, ");
        text.Append($"замеров {rtt.Total} · {client.State}");
        var stats = client.Stats;
        string traffic = $"↓{stats.InKbps:0.0} ↑{stats.OutKbps:0.0} КБ/с, {stats.InPps:0}/{stats.OutPps:0} пак/с";
        if (pipeline is null)
        {
            text.Append($"\n{traffic} (лобби)");
            return;
        }

        var metrics = pipeline.Metrics;
        AddSnapshots(metrics);
        AddBuffer(pipeline.Playout, metrics.BufferWait.Summary());
        AddCommands(metrics);
        text.Append($"\nСобытия позже снимка: {metrics.LateStreams} (до {metrics.LateStreamMaxTicks} шаг.) · {traffic}");
    }

    private void AddSnapshots(ClientNetMetrics metrics)
    {
        var transit = metrics.SnapTransit.Summary();
        double age = metrics.LastSnapAt < 0 ? -1 : (NetTime.Now - metrics.LastSnapAt) * 1000;
        text.Append($"\nСнимки {metrics.ServerTickRate:0.0} шаг/с · последний {Ms(age)} мс назад · потеряно {metrics.SnapLoss * 100:0.0}%");
        text.Append($" · разброс прихода p99−p50 {Ms(transit.P99 - transit.P50)} мс (RFC {transit.Jitter:0.0})");
    }

    private void AddBuffer(SnapshotPlayout playout, LatencySummary wait)
    {
        text.Append($"\nБуфер показа ({SnapshotPlayout.PolicyName(playout.Mode)}): цель {playout.Target:0.0} шаг., ");
        text.Append($"запас {playout.Lead:0.0}, ждали {Ms(wait.P50)}/{Ms(wait.P95)} мс (p50/p95)");
        text.Append($" · голод {playout.Starved} (простой {playout.StarvedTime:0.0} с), прыжки {playout.Jumps}");
    }

    private void AddCommands(ClientNetMetrics metrics)
    {
        var answer = metrics.CmdToSnap.Summary();
        var shown = metrics.CmdToShow.Summary();
        text.Append($"\nПриказ → снимок с ответом {Ms(answer.P50)} мс (p95 {Ms(answer.P95)})");
        text.Append($" → показ {Ms(shown.P50)} (p95 {Ms(shown.P95)})");
        text.Append($" + сглаживание {ClientWorld.InterpDelay * 1000:0} · приказов {metrics.CmdsSent}/{metrics.CmdsAcked}");
    }

    private void AddWifi()
    {
        text.Append($"\nWi-Fi «низкая задержка»: {WifiLowLatency.State}");
        if (WifiLowLatency.Link is { Length: > 0 } link)
            text.Append($" · {link}");
    }

    private void AddFile(JsonlWriter writer)
    {
        text.Append($"\nЗапись: {Path.GetFileName(writer.Path)} ({writer.Lines} строк)");
        if (writer.Error is { } error)
            text.Append($" — ошибка: {error}");
    }
}
