namespace Kelvo.Data;

/// <summary>Whose units an ability can target.</summary>
[Flags]
public enum TargetTeam
{
    None = 0,
    Friendly = 1,
    Enemy = 2,
    Both = Friendly | Enemy,
    Custom = 4,
}

/// <summary>What kinds of things an ability can target.</summary>
[Flags]
public enum TargetType
{
    None = 0,
    Hero = 1,
    Creep = 2,
    Building = 4,
    Courier = 16,
    Other = 32,
    Tree = 64,
    Custom = 128,
    Basic = Creep | Courier,
    All = Hero | Creep | Building | Courier | Other,
}

/// <summary>Further conditions on a target.</summary>
[Flags]
public enum TargetFlags
{
    None = 0,
    RangedOnly = 1 << 1,
    MeleeOnly = 1 << 2,
    Dead = 1 << 3,
    MagicImmuneEnemies = 1 << 4,
    NotMagicImmuneAllies = 1 << 5,
    Invulnerable = 1 << 6,
    FowVisible = 1 << 7,
    NoInvis = 1 << 8,
    NotAncients = 1 << 9,
    PlayerControlled = 1 << 10,
    NotDominated = 1 << 11,
    NotSummoned = 1 << 12,
    NotIllusions = 1 << 13,
    NotAttackImmune = 1 << 14,
    ManaOnly = 1 << 15,
    CheckDisableHelp = 1 << 16,
    NotCreepHero = 1 << 17,
    OutOfWorld = 1 << 18,
    NotNightmared = 1 << 19,
    PreferEnemies = 1 << 20,
    RespectObstructions = 1 << 21,
}
