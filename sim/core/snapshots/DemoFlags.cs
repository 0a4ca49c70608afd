namespace Kelvo.Sim;

/// <summary>The switches of the hero sandbox.</summary>
[Flags]
public enum DemoFlags : ushort
{
    None = 0,
    FreeSpells = 1,
    LaneCreeps = 2,
    Night = 4,
    AllVision = 8,
    XpGain = 16,
    Regen = 32,
    Paused = 64,
    Towers = 128,
}
