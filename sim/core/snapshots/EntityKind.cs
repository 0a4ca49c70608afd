namespace Kelvo.Sim;

/// <summary>What a snapshot row stands for. Enemy illusions arrive as heroes.</summary>
public enum EntityKind : byte
{
    Unit,
    Hero,
    Illusion,
    Building,
    Ward,
    Rune,
    Item,
    MapObject,
}
