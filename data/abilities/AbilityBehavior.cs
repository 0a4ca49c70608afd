namespace Kelvo.Data;

/// <summary>How an ability is cast and shown.</summary>
[Flags]
public enum AbilityBehavior
{
    None = 0,
    Hidden = 1 << 0,
    Passive = 1 << 1,
    NoTarget = 1 << 2,
    UnitTarget = 1 << 3,
    Point = 1 << 4,
    Aoe = 1 << 5,
    NotLearnable = 1 << 6,
    Channelled = 1 << 7,
    OptionalUnitTarget = 1 << 8,
    Toggle = 1 << 9,
    Directional = 1 << 10,
    Immediate = 1 << 11,
    Autocast = 1 << 12,
    RootDisables = 1 << 13,
    DontCancelChannel = 1 << 14,
    DontProcOtherAbilities = 1 << 15,
    Aura = 1 << 16,
    IgnoreBackswing = 1 << 17,
    IgnoreChannel = 1 << 18,
    Innate = 1 << 19,
    IgnoreInvisible = 1 << 20,
    DontResumeAttack = 1 << 21,
    Overshoot = 1 << 22,
    SuppressAssociatedConsumable = 1 << 23,
    DontResumeMovement = 1 << 24,
    IgnorePseudoQueue = 1 << 25,
    VectorTargeting = 1 << 26,
    Unswappable = 1 << 27,
    DontCancelMovement = 1 << 28,
    Attack = 1 << 29,
}
