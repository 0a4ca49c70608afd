namespace Kelvo.Net;

/// <summary>A simulated network: the delay each way and its spread in seconds, and the chances of loss and duplication.</summary>
public sealed record LoopbackProfile
{
    public float Latency = 0.06f;
    public float Jitter = 0.02f;
    public float Loss = 0.05f;
    public float Dup;
    public int Mtu = 1200;
    public int Seed = 1;

    /// <summary>Null for a level that switches the simulated network off.</summary>
    public static LoopbackProfile? FromSetting(int level) => level switch
    {
        1 => new() { Latency = 0.03f, Jitter = 0.005f, Loss = 0.005f },
        2 => new(),
        3 => new() { Latency = 0.15f, Jitter = 0.05f, Loss = 0.10f, Dup = 0.02f },
        _ => null,
    };

    public LoopbackProfile Copy() => this with { };
}
