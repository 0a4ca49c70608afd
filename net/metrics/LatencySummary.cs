using System.Text;

namespace Kelvo.Net;

/// <summary>The figures of a <see cref="LatencyWindow"/>, in milliseconds.</summary>
public record struct LatencySummary
{
    public int N;
    public long Total;
    public double Min;
    public double Max;
    public double Mean;
    public double P50;
    public double P90;
    public double P95;
    public double P99;
    public double StdDev;
    public double Jitter;

    public override readonly string ToString() => N == 0 ? "—" : $"{P50:0} (p95 {P95:0}, p99 {P99:0})";

    /// <summary>Appends itself as one member of a JSON object.</summary>
    public readonly void Json(StringBuilder json, string name)
    {
        json.Append($"\"{name}\":{{\"n\":{N},\"total\":{Total}");
        if (N > 0)
        {
            json.Append($",\"min\":{Min:0.###},\"p50\":{P50:0.###},\"p90\":{P90:0.###},\"p95\":{P95:0.###},\"p99\":{P99:0.###}");
            json.Append($",\"max\":{Max:0.###},\"mean\":{Mean:0.###},\"sd\":{StdDev:0.###},\"jitter\":{Jitter:0.###}");
        }

        json.Append('}');
    }
}
