using LiteNetLib;

namespace Kelvo.Net;

/// <summary>The traffic of a peer or of a whole server. The rates are renewed once a second; "Kbps" is kilobytes a second.</summary>
public sealed class NetStats
{
    private const double Kilobyte = 1024;

    private double? intervalStart;

    public float InKbps { get; private set; }

    public float OutKbps { get; private set; }

    public float InPps { get; private set; }

    public float OutPps { get; private set; }

    public long BytesIn { get; private set; }

    public long BytesOut { get; private set; }

    public long PacketsIn { get; private set; }

    public long PacketsOut { get; private set; }

    public int Rtt { get; private set; }

    public void Sample(NetStatistics totals, int rtt, double now)
    {
        Rtt = rtt;
        intervalStart ??= now;
        double seconds = now - intervalStart.Value;
        if (seconds < 1)
            return;

        // A new connection counts from zero again.
        if (totals.PacketsReceived < PacketsIn || totals.PacketsSent < PacketsOut)
            BytesIn = BytesOut = PacketsIn = PacketsOut = 0;

        InPps = (float)((totals.PacketsReceived - PacketsIn) / seconds);
        OutPps = (float)((totals.PacketsSent - PacketsOut) / seconds);
        InKbps = (float)((totals.BytesReceived - BytesIn) / seconds / Kilobyte);
        OutKbps = (float)((totals.BytesSent - BytesOut) / seconds / Kilobyte);
        BytesIn = totals.BytesReceived;
        BytesOut = totals.BytesSent;
        PacketsIn = totals.PacketsReceived;
        PacketsOut = totals.PacketsSent;
        intervalStart = now;
    }

    public override string ToString() => $"↓{InKbps:0.0} ↑{OutKbps:0.0} КБ/с, {InPps:0}/{OutPps:0} пак/с, RTT {Rtt} мс";
}
