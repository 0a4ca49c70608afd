namespace Kelvo.Sim;

/// <summary>What a sandbox command asks for.</summary>
public enum DemoAction : byte
{
    LevelUp,
    MaxLevel,
    Scepter,
    Shard,
    Invulnerable,
    SwapTeam,
    Reset,
    Remove,
    SpawnAlly,
    SpawnEnemy,
    SpawnDummy,
    ChangeHero,
    FreeSpells,
    LaneCreeps,
    Night,
    RefreshSpells,
    RefreshHealth,
    Pause,
    SpawnRune,
    SpawnCreepWave,
    SpawnUnit,
    AllVision,
    XpGain,
    Regen,
    Towers,
    TimeScale,
}

/// <summary>The sandbox switches as snapshots publish them.</summary>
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
