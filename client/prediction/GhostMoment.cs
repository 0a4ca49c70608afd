namespace Kelvo.Client;

/// <summary>The whole predicted hero after one ghost tick; a copy is a saved state. Times are ghost ticks.</summary>
internal struct GhostMoment
{
    public Vector3 Pos;
    public Walker Walker;

    /// <summary>None, Move, Direction or Chase. It waits while a cast runs.</summary>
    public GhostOrder Order;

    /// <summary>The goal of a move, or the direction; in a chase, where a held stick leads on after an attack in passing.</summary>
    public Vector3 V;

    /// <summary>A move that is for a thing ends within reach of it.</summary>
    public Errand Errand;

    public int Target;

    /// <summary>Until when an attack in passing lasts, unless it is repeated.</summary>
    public float PassingUntil;

    /// <summary>Null while the hero has something to do.</summary>
    public int? IdleSince;

    /// <summary>For how many ticks in a row the hero has been under way, turning on the spot included.</summary>
    public int Steps;

    public float? WindupEnd;
    public float? AttackTolerance;
    public float NextAttack;

    /// <summary>What <see cref="NextAttack"/> returns to when the wind-up is given up.</summary>
    public float NextAttackBefore;

    public CastPlan Plan;
    public CastPhase Phase;
    public float? CastTolerance;
    public float CastEnd;

    public readonly bool Casting => Phase != CastPhase.None;

    /// <summary>Orders wait for such a cast; any other gives way to them.</summary>
    public readonly bool Committed => Phase is CastPhase.Turn or CastPhase.Point or CastPhase.Held;

    public readonly bool Idle => Order == GhostOrder.None && !Casting;
}
