namespace Kelvo.Client;

internal enum CastPhase : byte
{
    None,
    Approach,
    Turn,
    Point,

    /// <summary>The spell is out, and its caster stands still for a moment more.</summary>
    Held,

    Channel,
}

/// <summary>How a cast is expected to go. Times are in ticks.</summary>
internal record struct CastPlan
{
    /// <summary>Tells two casts of one ability apart; 0 for a cast that takes no time.</summary>
    public int Serial;

    public int Target;

    /// <summary>Where to look without a living target; zero for a cast that needs no turn.</summary>
    public Vector3 Face;

    /// <summary>In game units, with the target's hull; 0 when the hero need not approach.</summary>
    public float Range;

    public float Point;
    public float Hold;
    public float Channel;
    public string? Activity;
    public string? ChannelActivity;
    public float Rate;

    /// <summary>The hero doesn't go on with an attack afterwards.</summary>
    public bool EndsAttack;

    public readonly bool Facing => Face.LengthSquared() > 1e-6f;
}
