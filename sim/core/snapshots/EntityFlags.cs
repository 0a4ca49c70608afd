namespace Kelvo.Sim;

/// <summary>The states of a unit that the client shows or respects.</summary>
[Flags]
public enum EntityFlags : byte
{
    None = 0,
    Invulnerable = 1,
    Invisible = 2,
    TrueSight = 4,
    Hexed = 8,
    Lifted = 16,
    Unselectable = 32,
    NoHealthBar = 64,
    NoDraw = 128,
}
