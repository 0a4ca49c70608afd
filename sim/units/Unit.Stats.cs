namespace Kelvo.Sim;

// Effective statistics: base values combined with the modifiers on every read.
public partial class Unit
{
    private const float MaxEvasion = 0.9999f;

    // Base values

    public virtual float BaseMaxHealth => Def.BaseHealth;
    public virtual float BaseHealthRegen => Def.BaseHealthRegen;
    public virtual float BaseMaxMana => Def.BaseMana;
    public virtual float BaseManaRegen => Def.BaseManaRegen;
    public virtual float BaseArmor => Def.BaseArmor;
    public virtual float BaseMagicResist => Def.MagicResist / 100;
    public virtual float BaseAttackSpeed => Def.BaseAttackSpeed;
    public virtual float BaseDamageMin => Def.AttackDamageMin;
    public virtual float BaseDamageMax => Def.AttackDamageMax;
    public virtual float BaseMoveSpeed => Def.MoveSpeed;
    public virtual float HullRadius => Def.HullRadius;
    public float CollisionPadding => Def.CollisionPadding;
    public float AcquisitionRange => Def.AttackAcquisitionRange;

    // Health and mana

    public float MaxHealth => BaseMaxHealth + Sum(ModifierTrait.BonusHealth, static m => m.BonusHealth);
    public float HealthRegen => BaseHealthRegen + Sum(ModifierTrait.HealthRegen, static m => m.HealthRegen);
    public float HealthRestoration => MathF.Max(0, Product(ModifierTrait.HealthRestorationPct, static m => m.HealthRestorationPct));
    public float HealSourceAmp => MathF.Max(0, Factor(ModifierTrait.HealSourceAmpPct, static m => m.HealSourceAmpPct));
    public float HealTargetAmp => MathF.Max(0, Factor(ModifierTrait.HealTargetAmpPct, static m => m.HealTargetAmpPct));
    public virtual float BarrierAmount => Sum(ModifierTrait.BarrierLeft, static m => m.BarrierLeft);
    public virtual float BarrierMax => 0;

    public float MaxMana => (BaseMaxMana + Sum(ModifierTrait.BonusMana, static m => m.BonusMana))
        * Factor(ModifierTrait.BonusManaPct, static m => m.BonusManaPct);

    public float ManaRegen => (BaseManaRegen + Sum(ModifierTrait.ManaRegen, static m => m.ManaRegen))
        * Factor(ModifierTrait.ManaRegenAmpPct, static m => m.ManaRegenAmpPct);

    // Defense; resistances and chances are fractions

    public float Armor => (BaseArmor + Sum(ModifierTrait.Armor, static m => m.Armor))
        * Factor(ModifierTrait.ArmorTotalPct, static m => m.ArmorTotalPct);

    public float MagicResist => MagicResistVs(true);
    public float Evasion => Math.Clamp(1 - Remainder(ModifierTrait.EvasionPct, static m => m.EvasionPct), 0, MaxEvasion);
    public float StatusResistance => 1 - Remainder(ModifierTrait.StatusResistancePct, static m => m.StatusResistancePct);
    public float SlowResistance => 1 - Remainder(ModifierTrait.SlowResistancePct, static m => m.SlowResistancePct);

    /// <summary>Magic resistance, with or without the part that debuff immunity grants.</summary>
    public float MagicResistVs(bool immunity)
    {
        float taken = (1 - BaseMagicResist) * Remainder(ModifierTrait.MagicResistPct, static m => m.MagicResistPct);
        if (immunity)
            taken *= Remainder(ModifierTrait.DebuffImmunityResistPct, static m => m.DebuffImmunityResistPct);
        return 1 - taken * (1 + Largest(ModifierTrait.MagicResistDecrepifyPct, static m => -m.MagicResistDecrepifyPct) / 100);
    }

    // Attack

    public float BonusDamage => Sum(ModifierTrait.BonusDamage, static m => m.BonusDamage);
    public float BaseAttackBonus => Sum(ModifierTrait.BaseAttackBonusDamage, static m => m.BaseAttackBonusDamage);
    public float BaseAttackBonusMax => Sum(ModifierTrait.BaseAttackBonusMax, static m => m.BaseAttackBonusMax);
    public float BaseDamagePct => Sum(ModifierTrait.BaseDamagePct, static m => m.BaseDamagePct);
    public float DamageMin => BonusDamage + (BaseDamageMin + BaseAttackBonus) * (1 + BaseDamagePct / 100);
    public float DamageMax => BonusDamage + (BaseDamageMax + BaseAttackBonus + BaseAttackBonusMax) * (1 + BaseDamagePct / 100);
    public float OutgoingMult => Product(ModifierTrait.DamageOutgoingMultPct, static m => m.DamageOutgoingMultPct);
    public float MissChance => 1 - Maths.Clamp01(Remainder(ModifierTrait.MissPct, static m => m.MissPct));
    public float ProjectileSpeed => Def.ProjectileSpeed + Sum(ModifierTrait.ProjectileSpeedBonus, static m => m.ProjectileSpeedBonus);

    public float AttackSpeed
    {
        get
        {
            float speed = BaseAttackSpeed + Sum(ModifierTrait.AttackSpeed, static m => m.AttackSpeed);
            speed *= MathF.Max(0, Factor(ModifierTrait.AttackSpeedPct, static m => m.AttackSpeedPct));
            return Math.Clamp(speed, KelvoRules.MinAttackSpeed, KelvoRules.MaxAttackSpeed);
        }
    }

    public float BaseAttackTime
    {
        get
        {
            float time = FirstPositive(ModifierTrait.BaseAttackTimeOverride, static m => m.BaseAttackTimeOverride) ?? Def.BaseAttackTime;
            time -= Sum(ModifierTrait.BaseAttackTimeAdjust, static m => m.BaseAttackTimeAdjust);
            return MathF.Max(0.01f, time * Factor(ModifierTrait.BaseAttackTimePct, static m => m.BaseAttackTimePct));
        }
    }

    public float AttackRange
    {
        get
        {
            if (ForcedMeleeRange is { } forced)
                return forced;
            float range = LastPositive(ModifierTrait.AttackRangeBase, static m => m.AttackRangeBase) ?? Def.AttackRange;
            range += AttackRangeBonus;
            return range * MathF.Max(0, Factor(ModifierTrait.AttackRangePct, static m => m.AttackRangePct));
        }
    }

    public bool IsMeleeNow
    {
        get
        {
            if (ForcedMeleeRange.HasValue)
                return true;
            if (Any(ModifierTrait.RangedAttack, static m => m.RangedAttack))
                return false;
            if (First(ModifierTrait.AttackCapability, static m => m.AttackCapability != 0) is { } deciding)
                return deciding.AttackCapability == 1;
            return Def.IsMelee || Def.ProjectileSpeed <= 0;
        }
    }

    protected virtual float AttackRangeBonus => Sum(ModifierTrait.AttackRangeBonus, static m => m.AttackRangeBonus);

    private float? ForcedMeleeRange => FirstPositive(ModifierTrait.AttackRangeOverride, static m => m.AttackRangeOverride);

    /// <summary>One roll of the attack damage, or the best of several.</summary>
    public float RollAttackDamage()
    {
        float min = DamageMin, max = DamageMax;
        float best = SimRandom.Range(min, max);
        for (int rolls = (int)Largest(ModifierTrait.BaseDamageRolls, static m => m.BaseDamageRolls); rolls > 1; rolls--)
            best = MathF.Max(best, SimRandom.Range(min, max));
        return best;
    }

    // Movement

    public float TurnRateMult => MathF.Max(0.01f, Factor(ModifierTrait.TurnRatePct, static m => m.TurnRatePct));

    /// <summary>Game units per second.</summary>
    public float MoveSpeed
    {
        get
        {
            if (FirstPositive(ModifierTrait.MoveSpeedAbsolute, static m => m.MoveSpeedAbsolute) is { } absolute)
                return absolute;
            float speed = FirstPositive(ModifierTrait.Hexed, static m => m.Hexed ? m.HexMoveSpeed : 0)
                ?? FirstPositive(ModifierTrait.MoveSpeedBase, static m => m.MoveSpeedBase)
                ?? BaseMoveSpeed;
            speed += Sum(ModifierTrait.MoveSpeedFlat, static m => m.MoveSpeedFlat);
            speed *= 1 + MoveSpeedPercent() / 100;
            return LimitSpeed(speed + Sum(ModifierTrait.MoveSpeedPostMultiplier, static m => m.MoveSpeedPostMultiplier));
        }
    }

    public float KnockbackMult(Unit? source) =>
        MathF.Max(0, 1 + Sum(ModifierTrait.KnockbackAmpPct, source, static (m, source) => m.KnockbackAmpPct(source)) / 100);

    private float MoveSpeedPercent()
    {
        float bonus = 0, slow = 0;
        foreach (var m in With(ModifierTrait.MoveSpeedPct))
        {
            float pct = m.MoveSpeedPct;
            if (pct >= 0)
                bonus += pct;
            else
                slow += pct;
        }
        return slow == 0 || Unslowable ? bonus : bonus + slow * (1 - SlowResistance);
    }

    private float LimitSpeed(float speed)
    {
        foreach (var m in With(ModifierTrait.MoveSpeedAbsoluteMax))
        {
            if (m.MoveSpeedAbsoluteMax is > 0 and var cap)
                speed = MathF.Min(speed, cap);
        }
        if (!Any(ModifierTrait.IgnoreMoveSpeedLimit, static m => m.IgnoreMoveSpeedLimit))
            speed = MathF.Min(speed, KelvoRules.MaxMoveSpeed + Sum(ModifierTrait.MoveSpeedMaxBonus, static m => m.MoveSpeedMaxBonus));
        bool hasted = Any(ModifierTrait.MaxMoveSpeed, static m => m.MaxMoveSpeed);
        return MathF.Max(speed, hasted ? KelvoRules.MaxMoveSpeed : KelvoRules.MinMoveSpeed);
    }

    // Spells and items

    public float SpellAmp => Sum(ModifierTrait.SpellAmpPct, static m => m.SpellAmpPct);
    public float CooldownMult => 1 - Largest(ModifierTrait.CooldownReductionPct, static m => m.CooldownReductionPct) / 100;
    public float ItemCooldownMult => 1 - Largest(ModifierTrait.ItemCooldownReductionPct, static m => m.ItemCooldownReductionPct) / 100;
    public float CastRangeBonus => Sum(ModifierTrait.CastRangeBonus, static m => m.CastRangeBonus);
    public float CastRangeMult => MathF.Max(0, Factor(ModifierTrait.CastRangePct, static m => m.CastRangePct));

    public float ManaCostMult => MathF.Max(0, Remainder(ModifierTrait.ManaCostStackingPct, static m => m.ManaCostStackingPct))
        * (1 - Largest(ModifierTrait.ManaCostReductionPct, static m => m.ManaCostReductionPct) / 100);

    /// <summary>The rate at which cast points pass.</summary>
    public float CastSpeed => MathF.Max(1, Largest(ModifierTrait.CastSpeedPct, static m => m.CastSpeedPct) / 100)
        / MathF.Max(0.01f, 1 - Sum(ModifierTrait.CastTimePct, static m => m.CastTimePct) / 100);

    public float SpellAmpAgainst(Unit target) => Sum(ModifierTrait.SpellAmpVs, target, static (m, target) => m.SpellAmpVs(target));

    public float ExtraHealthCost(AbilitySlot ability) =>
        Sum(ModifierTrait.ExtraHealthCost, ability, static (m, ability) => m.ExtraHealthCost(ability));

    /// <summary>A cast range with the unit's bonuses; one that is not positive gets no flat bonus.</summary>
    public float CastRangeOf(float baseRange, AbilityDef? ability = null)
    {
        if (baseRange <= 0)
            return baseRange * CastRangeMult;
        float range = baseRange + CastRangeBonus;
        if (ability is not null)
            range += Sum(ModifierTrait.CastRangeBonusFor, ability, static (m, ability) => m.CastRangeBonusFor(ability));
        return range * CastRangeMult;
    }

    public float AoeMultiplier(AbilityDef ability)
    {
        float product = 1;
        foreach (var m in With(ModifierTrait.AoeBonusPct))
        {
            if (m.AoeBonusPct(ability) is > 0 and var pct)
                product *= pct / 100;
        }
        return product;
    }

    // Vision

    public virtual float TrueSight => 0;
    public virtual bool FlyingVisionNow => Def.FlyingVision;
    public virtual bool Blind => false;
    public float BonusVision => Sum(ModifierTrait.BonusVision, static m => m.BonusVision);
    public float BonusNightVision => Largest(ModifierTrait.BonusNightVision, static m => m.BonusNightVision);
    public float VisionMult => MathF.Max(0, Factor(ModifierTrait.VisionPct, static m => m.VisionPct));
}
