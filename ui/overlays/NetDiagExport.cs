using System.Text;
using System.Text.Json;

namespace Kelvo.Ui;

/// <summary>The figures of one match connection as a file of JSON lines: one that names the connection, then one for each second.</summary>
public sealed class NetDiagExport : IDisposable
{
    private const string Folder = "netdiag";
    private const int MostRawValues = 512;

    private readonly NetClient client;
    private readonly StringBuilder line = new(2048);
    private readonly double[] raw = new double[MostRawValues];

    /// <summary>For each raw series, how many of its values have been written.</summary>
    private readonly Dictionary<LatencyWindow, long> marks = [];

    public NetDiagExport(string host, int port, NetClient client, ClientPipeline pipeline)
    {
        this.client = client;
        Pipeline = pipeline;
        Writer = new JsonlWriter(Path.Combine(AppInfo.DataFolder, Folder, $"netdiag_{DateTime.Now:yyyyMMdd_HHmmss}.jsonl"));
        Writer.Append(
            $"{{\"type\":\"start\",\"time\":{Quoted($"{DateTime.UtcNow:o}")},\"host\":{Quoted(host)},\"port\":{port}"
            + $",\"protocol\":{NetConfig.Protocol},\"build\":{Quoted(NetConfig.Build)},\"device\":{Quoted(Device.Model)}"
            + $",\"pingMs\":{NetClient.PingIntervalMs}}}");
    }

    public ClientPipeline Pipeline { get; }

    public JsonlWriter Writer { get; }

    public void WriteSecond(LatencyWindow frameMs)
    {
        var metrics = Pipeline.Metrics;
        var stats = Pipeline.Stats;
        var traffic = client.Stats;
        line.Clear();
        line.Append($"{{\"type\":\"sec\",\"t\":{NetTime.Now:0.000},\"tick\":{metrics.LastSnapTick},\"rttUdp\":{client.Rtt}");
        line.Append($",\"tickRate\":{metrics.ServerTickRate:0.00},\"buffer\":{stats.BufferTicks},\"lead\":{stats.Lead:0.00}");
        line.Append($",\"starved\":{stats.Starved},\"jumps\":{stats.Jumps},\"late\":{stats.Late}");
        line.Append($",\"snaps\":{metrics.SnapsDecoded},\"snapMissed\":{metrics.SnapTicksMissed},\"lateStreams\":{metrics.LateStreams}");
        line.Append($",\"cmdsSent\":{metrics.CmdsSent},\"cmdsAcked\":{metrics.CmdsAcked}");
        line.Append($",\"inKBs\":{traffic.InKbps:0.00},\"outKBs\":{traffic.OutKbps:0.00}");
        line.Append($",\"inPps\":{traffic.InPps:0},\"outPps\":{traffic.OutPps:0}");
        Summary("rtt", client.RttMs);
        Summary("cmdToSnap", metrics.CmdToSnap);
        Summary("cmdToShow", metrics.CmdToShow);
        Summary("bufferWait", metrics.BufferWait);
        Summary("transit", metrics.SnapTransit);
        Summary("frameMs", frameMs);
        Raw("rawRtt", client.RttMs);
        Raw("rawCmdToSnap", metrics.CmdToSnap);
        Raw("rawCmdToShow", metrics.CmdToShow);
        Raw("rawBufferWait", metrics.BufferWait);
        Writer.Append(line.Append('}').ToString());
    }

    public void Dispose() => Writer.Dispose();

    private static string Quoted(string text) => $"\"{JsonEncodedText.Encode(text)}\"";

    private void Summary(string name, LatencyWindow window) => window.Summary().Json(line.Append(','), name);

    private void Raw(string name, LatencyWindow window)
    {
        int count = window.CopySince(marks.GetValueOrDefault(window), raw);
        marks[window] = window.Total;
        line.Append($",\"{name}\":[");
        for (int i = 0; i < count; i++)
            line.Append($"{(i > 0 ? "," : "")}{raw[i]:0.#}");
        line.Append(']');
    }
}
