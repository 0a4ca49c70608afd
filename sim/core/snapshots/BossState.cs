namespace Kelvo.Sim;

/// <summary>What a side believes about a boss.</summary>
public enum BossStatus : byte
{
    None,
    Alive,
    Dead,
    MaybeAlive,
    NotSpawned,
}

/// <summary>What a side knows of a boss: whether it lives, when it returns (in match seconds) and where.</summary>
public record struct BossState
{
    public BossStatus Status;
    public float From;
    public float Until;
    public Vector3 Pos;

    /// <summary>Whether <see cref="Pos"/> is the upper of the boss's two places.</summary>
    public bool Top;
}
