namespace Kelvo.Sim;

/// <summary>What a command asks for. The values travel over the network: only append.</summary>
public enum CommandType : byte
{
    Move,
    MoveDir,
    Stop,
    Attack,
    AttackAuto,
    LastHit,
    Deny,
    Cast,
    UseItem,
    Teleport,
    Buy,
    Sell,
    Courier,
    DropItem,
    GiveItem,
    Learn,
    LearnTalent,
    Glyph,
    Buyback,
    Pickup,
    Interact,
    ChooseUpgrade,
    Taunt,
    ChatWheel,
    Demo,
    CraftNeutral,
    ChooseNeutral,
    Pause,
    Resume,
    SquadFollow,
    Ping,
}

/// <summary>Whom the attack button prefers.</summary>
public enum AttackPriority
{
    Nearest,
    Heroes,
    Weakest,
}

/// <summary>The orders a courier takes.</summary>
public enum CourierAbility
{
    TakeStash,
    GoToSecretShop,
    ReturnStash,
    Burst,
    Deliver,
    Shield,
    AutoDeliver,
    TakeStashAndDeliver,
}

/// <summary>The actions of the hero sandbox.</summary>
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
