namespace Kelvo.Sim;

/// <summary>What doesn't stop a unit.</summary>
[Flags]
public enum Passage
{
    None = 0,

    /// <summary>Trees and whatever else closes the ground to walkers.</summary>
    ClosedGround = 1,

    /// <summary>Other units.</summary>
    Units = 2,
}
