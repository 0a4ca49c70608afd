namespace Kelvo.Client;

/// <summary>What the predicted hero is told to do.</summary>
internal enum GhostOrder : byte
{
    /// <summary>As a command: give up everything, because what the server will do is not known.</summary>
    None,

    Move,
    Direction,
    Chase,
    Cast,

    /// <summary>Only a command: stand still. As on the server, a cast point runs on.</summary>
    Stop,

    /// <summary>Only a command: one that the server will surely refuse. It is kept to know its refusal from that of another.</summary>
    Vain,
}

/// <summary>A thing on the map that the hero walks to, from how many game units he reaches it, and whether using it holds him.</summary>
internal readonly record struct Errand(Vector3 Thing, float Reach, bool Holds)
{
    public bool IsDone(Vector3 position) => KelvoUnits.Flat(position, Thing) < Reach;
}

/// <summary>
/// A command as the prediction keeps it for replays; <paramref name="V"/> is the point or the unit direction. An attack in passing has
/// that of the held stick.
/// </summary>
internal readonly record struct GhostCommand(GhostOrder Order, Vector3 V = default, int Target = 0, CastPlan Plan = default)
{
    public Errand Errand { get; init; }

    /// <summary>The ghost tick at which it takes effect.</summary>
    public int Tick { get; init; }

    /// <summary>What the player sent, if a refusal of it undoes this.</summary>
    public GameCommand Sent { get; init; }
}
