namespace Kelvo.Sim;

// Contributions to the parent's statistics. Percentages are percent points: 20 means +20 %.
public partial class Modifier
{
    // Attributes

    public virtual float Str => 0;
    public virtual float Agi => 0;
    public virtual float Int => 0;
    public virtual float IntellectPct => 0;
    public virtual HeroAttribute? PrimaryAttribute => null;

    // Health and mana

    public virtual float BonusHealth => 0;
    public virtual float BonusMana => 0;
    public virtual float BonusManaPct => 0;

    /// <summary>Gaining or losing this bonus health and mana does not rescale the current values.</summary>
    public virtual bool ExtraPool => false;

    public virtual float HealthRegen => 0;
    public virtual float ManaRegen => 0;
    public virtual float ManaRegenAmpPct => 0;
    public virtual float HealthRestorationPct => 0;
    public virtual float HealSourceAmpPct => 0;
    public virtual float HealTargetAmpPct => 0;
    public virtual float RedirectHealthGainPct(AbilitySlot? ability) => 0;
    public virtual float LifestealPct => 0;
    public virtual float SpellLifestealPct => 0;

    // Defense

    public virtual float Armor => 0;
    public virtual float ArmorTotalPct => 0;
    public virtual float MagicResistPct => 0;

    /// <summary>Negative; only the most negative one counts.</summary>
    public virtual float MagicResistDecrepifyPct => 0;

    /// <summary>Magic resistance against spells that do not pierce debuff immunity.</summary>
    public virtual float DebuffImmunityResistPct => 0;

    public virtual float EvasionPct => 0;
    public virtual float StatusResistancePct => 0;
    public virtual float SlowResistancePct => 0;
    public virtual float BarrierLeft => 0;
    public virtual bool NoDamage(DamageType type) => false;
    public virtual float IncomingDamagePct(DamageInfo d) => 0;

    /// <summary>Only the largest block counts.</summary>
    public virtual float PhysicalConstantBlock(DamageInfo d) => 0;

    public virtual float MagicalConstantBlock(DamageInfo d) => 0;

    /// <summary>Magical damage the parent takes on top of each attack.</summary>
    public virtual float AttackedBonusMagical(Unit attacker) => 0;

    // Attack damage

    public virtual float BonusDamage => 0;
    public virtual float BaseAttackBonusDamage => 0;
    public virtual float BaseAttackBonusMax => 0;
    public virtual float BaseDamagePct => 0;

    /// <summary>The attack damage is the best of this many rolls.</summary>
    public virtual int BaseDamageRolls => 0;

    public virtual float DamageOutgoingMultPct => 0;
    public virtual float BonusDamageVs(Unit target) => 0;
    public virtual float PostCritBonusDamage(Unit target) => 0;
    public virtual float AttackDamagePct(Unit target) => 0;
    public virtual bool NullifyAttack(Unit target) => false;

    /// <summary>Percent of normal damage, 200 being double; only the largest counts.</summary>
    public virtual float CritPct(Unit target) => 0;
    public virtual float CritPct(AttackRecord r) => CritPct(r.Target);

    /// <summary>False when the modifier delivers its critical strike itself.</summary>
    public virtual bool CritIsPhysical => true;

    public virtual float ProcAttackBonus(AttackRecord r, DamageType type) => 0;
    public virtual float MissPct => 0;

    // Attack speed and range

    public virtual float AttackSpeed => 0;
    public virtual float AttackSpeedPct => 0;
    public virtual float BaseAttackTimeOverride => 0;
    public virtual float BaseAttackTimeAdjust => 0;
    public virtual float BaseAttackTimePct => 0;

    /// <summary>When positive, the exact attack range; the parent is then melee.</summary>
    public virtual float AttackRangeOverride => 0;

    public virtual float AttackRangeBase => 0;
    public virtual float AttackRangeBonus => 0;
    public virtual float AttackRangePct => 0;
    public virtual bool RangedAttack => false;

    /// <summary>0 leaves the attack alone, 1 makes it melee, anything else ranged.</summary>
    public virtual int AttackCapability => 0;

    public virtual float ProjectileSpeedBonus => 0;

    // Movement

    public virtual float MoveSpeedBase => 0;
    public virtual float MoveSpeedFlat => 0;
    public virtual float MoveSpeedPct => 0;

    /// <summary>Flat speed added after the percentages.</summary>
    public virtual float MoveSpeedPostMultiplier => 0;

    public virtual float MoveSpeedMaxBonus => 0;

    /// <summary>When positive, the exact speed, beyond every limit.</summary>
    public virtual float MoveSpeedAbsolute => 0;

    public virtual float MoveSpeedAbsoluteMax => 0;
    public virtual bool MaxMoveSpeed => false;
    public virtual bool IgnoreMoveSpeedLimit => false;
    public virtual float HexMoveSpeed => 0;
    public virtual float TurnRatePct => 0;
    public virtual float KnockbackAmpPct(Unit? source) => 0;

    // Spells

    public virtual float SpellAmpPct => 0;
    public virtual float SpellAmpVs(Unit target) => 0;
    public virtual float DebuffAmpPct => 0;
    public virtual float CooldownReductionPct => 0;
    public virtual float ItemCooldownReductionPct => 0;
    public virtual float ManaCostReductionPct => 0;
    public virtual float ManaCostStackingPct => 0;
    public virtual float ExtraHealthCost(AbilitySlot ability) => 0;
    public virtual float CastRangeBonus => 0;
    public virtual float CastRangeBonusFor(AbilityDef ability) => 0;
    public virtual float CastRangePct => 0;
    public virtual float CastSpeedPct => 0;
    public virtual float CastTimePct => 0;

    /// <summary>100 plus the bonus, or 0 for none.</summary>
    public virtual float AoeBonusPct(AbilityDef ability) => 0;

    // Vision and rewards

    public virtual float BonusVision => 0;
    public virtual float BonusNightVision => 0;
    public virtual float VisionPct => 0;

    /// <summary>Negative for no override.</summary>
    public virtual float BountyGoldOverride => -1;

    public virtual int CreepBountyRolls => 0;
    public virtual bool UpgradesNeutralArtifacts => false;
}
