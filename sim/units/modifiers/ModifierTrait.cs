namespace Kelvo.Sim;

/// <summary>The members of <see cref="Modifier"/> that units combine, each under its own name. See <see cref="TraitSet"/>.</summary>
public enum ModifierTrait
{
    Stunned, Rooted, Silenced, Muted, Disarmed, Hexed, Feared, PassivesDisabled, DisallowUpgrading, Lifted, TauntTarget,
    Invulnerable, MagicImmune, DebuffImmune, AttackImmune, Unslowable, Unselectable, OutOfGame,
    CannotMiss, EvadeDisabled, BlockDisabled,
    Invisible, Revealed, TruesightImmune, ProvidesFowPositionTo,
    NoUnitCollision, FlyingPathing, TripleTurnSpeed,

    Str, Agi, Int, IntellectPct, PrimaryAttribute,
    BonusHealth, BonusMana, BonusManaPct, ExtraPool, HealthRegen, ManaRegen, ManaRegenAmpPct, HealthRestorationPct, HealSourceAmpPct,
    HealTargetAmpPct, RedirectHealthGainPct, LifestealPct, SpellLifestealPct,
    Armor, ArmorTotalPct, MagicResistPct, MagicResistDecrepifyPct, DebuffImmunityResistPct, EvasionPct, StatusResistancePct,
    SlowResistancePct, BarrierLeft, NoDamage, IncomingDamagePct, PhysicalConstantBlock, MagicalConstantBlock, AttackedBonusMagical,
    BonusDamage, BaseAttackBonusDamage, BaseAttackBonusMax, BaseDamagePct, BaseDamageRolls, DamageOutgoingMultPct, BonusDamageVs,
    PostCritBonusDamage, AttackDamagePct, NullifyAttack, CritPct, ProcAttackBonus, MissPct,
    AttackSpeed, AttackSpeedPct, BaseAttackTimeOverride, BaseAttackTimeAdjust, BaseAttackTimePct, AttackRangeOverride, AttackRangeBase,
    AttackRangeBonus, AttackRangePct, RangedAttack, AttackCapability, ProjectileSpeedBonus,
    MoveSpeedBase, MoveSpeedFlat, MoveSpeedPct, MoveSpeedPostMultiplier, MoveSpeedMaxBonus, MoveSpeedAbsolute, MoveSpeedAbsoluteMax,
    MaxMoveSpeed, IgnoreMoveSpeedLimit, TurnRatePct, KnockbackAmpPct,
    SpellAmpPct, SpellAmpVs, DebuffAmpPct, CooldownReductionPct, ItemCooldownReductionPct, ManaCostReductionPct, ManaCostStackingPct,
    ExtraHealthCost, CastRangeBonus, CastRangeBonusFor, CastRangePct, CastSpeedPct, CastTimePct, AoeBonusPct,
    BonusVision, BonusNightVision, VisionPct, BountyGoldOverride, CreepBountyRolls, UpgradesNeutralArtifacts,

    OnPreAttack, OnAttackStart, OnAttackLanded, OnAttackRecordDestroy,
    OnParentAttackStart, OnParentAttacked, Absorb, OnOwnerDamaged, OnHealthGainRedirected, TryBlockSpell, ReflectSpell,
    OnParentOrder, OnOwnerAction, OnOwnerSpentMana, OnSpellAppliedSuccessfully, OnParentTeleported, ListensStateChanged,
    OnParentStateChanged,
    OnAbilityExecuted, OnUnitDied,

    StatusEffect, ModelChange, ModelScalePct, BaselineModelScale, Translucency, NoDraw, NoHealthBar,
    ActivityModifier, SuppressesInjured, KeepsActivity, AttackActivity, AttackSound, ProjectileName, SoundSet,

    ThinkInterval,
}
