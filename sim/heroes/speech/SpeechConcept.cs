namespace Kelvo.Sim;

/// <summary>The situation that a spoken line belongs to.</summary>
public enum SpeechConcept : byte
{
    Spawn,
    Move,
    Attack,
    CastOrder,
    CastExecute,
    Death,
    Kill,
    Respawn,
    Select,
    Purchase,
    Immortality,
    Deny,
    LastHit,
    Defeat,
    Victory,
    Bottling,
    Powerup,
    Pain,
    Custom,
    Ack,
    LevelUp,
    Learn,
    NoMana,
    Cooldown,
    InTheBag,
    Taunt,
    Thanks,
    ItemDrop,
    AllyNearby,
    LaneMissing,
    Emote,
    Shopping,
    FollowupPositive,
    FollowupNegative,
    FollowupNegativeOngoing,
    SummonDied,
    FollowupGeneric,
    LevelAbility,
    EnemyNearby,
}

/// <summary>Who hears a spoken line.</summary>
public enum SpeechTo : byte
{
    Default,
    Single,
    Team,
    TeamNearby,
    Nearby,
    All,
}
