namespace Kelvo.Sim;

/// <summary>What makes a unit move otherwise than a plain walker.</summary>
[Flags]
public enum Mobility
{
    None = 0,

    /// <summary>It passes over trees and whatever else closes the ground.</summary>
    Flies = 1,

    /// <summary>It passes through other units.</summary>
    Phased = 2,

    /// <summary>It can only turn.</summary>
    Rooted = 4,

    /// <summary>It is stunned, taunted, afraid or in a cast point. Orders wait until that is over.</summary>
    Held = 8,

    /// <summary>It is stunned, and not just for a moment.</summary>
    StunnedForLong = 16,
}
