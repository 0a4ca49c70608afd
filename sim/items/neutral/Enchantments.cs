/*
 * Each enhancement is a passive that answers questions about its carrier's statistics with values
 * from the item's definition. Nearly all values pass through E, which looks up the carrier's
 * trinket on each read, so a change of trinket counts from the next read on. A minus before E
 * turns a positive item value into a reduction, and the bauble enlarges such costs just as it does
 * the gains. GreedyEnchantment and HulkingEnchantment are the ones that keep state: a payment
 * clock and a guard against recursion.
 */
namespace Kelvo.Sim;

/// <summary>The passive of an enhancement, the neutral item that a hero gets beside each trinket.</summary>
public abstract class Enchantment : ItemPassive
{
    /// <summary>A value, strengthened while the carrier's trinket is the enchanter's bauble.</summary>
    protected float E(string key) => V(key) * (1 + (((Parent as HeroUnit)?.Items.Neutral?.Logic as EnchantersBaubleLogic)?.Bonus ?? 0));
}

[PassiveItem("item_enhancement_alert")]
public sealed class AlertEnchantment : Enchantment
{
    public override float BonusNightVision => E("bonus_night_vision");
    public override float AttackSpeed => E("bonus_attack_speed");
    public override float AttackRangeBonus => E("bonus_attack_range");

    /// <summary>
    /// Abilities that act as attacks reach as much further as the attack itself does; other
    /// abilities get nothing from this enhancement.
    /// </summary>
    public override float CastRangeBonusFor(AbilityDef ability) => ability.Is(AbilityBehavior.Attack) ? AttackRangeBonus : 0;
}

[PassiveItem("item_enhancement_audacious")]
public sealed class AudaciousEnchantment : Enchantment
{
    public override float AttackSpeed => E("attack_speed");

    public override float IncomingDamagePct(DamageInfo d) => E("incoming_damage");

    /// <summary>
    /// The bonus is given only when magical damage is asked for, so it is not added again for the
    /// other types, and illusions never deal it.
    /// </summary>
    public override float ProcAttackBonus(AttackRecord r, DamageType type) =>
        type == DamageType.Magical && !IsIllusion ? E("magic_damage") : 0;
}

[PassiveItem("item_enhancement_brawny")]
public sealed class BrawnyEnchantment : Enchantment
{
    public override float BonusHealth => E("health_bonus");
    public override float HealthRegen => E("health_regen");
    public override float SlowResistancePct => E("slow_resist");
}

[PassiveItem("item_enhancement_crude")]
public sealed class CrudeEnchantment : Enchantment
{
    /// <summary>
    /// With a value of 10 and no bauble this is -10; a bauble bonus of 0.5 makes it 10 * 1.5, so
    /// -15.
    /// </summary>
    public override float BaseAttackTimePct => -E("bat_reduce");
    public override float IntellectPct => E("intelligence_pct");
    public override float HealthRestorationPct => E("health_restoration");
}

[PassiveItem("item_enhancement_evolved")]
public sealed class EvolvedEnchantment : Enchantment
{
    public override float Str => Stat(HeroAttribute.Strength);
    public override float Agi => Stat(HeroAttribute.Agility);
    public override float Int => Stat(HeroAttribute.Intellect);

    /// <summary>
    /// Rounding down comes after the bauble's scaling: 7 with a bonus of 0.25 is 8.75 and counts as
    /// 8. A universal hero gets its own amount in all three attributes, another hero gets the bonus
    /// only in its primary one, and a carrier that is no hero gets 0.
    /// </summary>
    private float Stat(HeroAttribute attribute) =>
        MathF.Floor(NeutralFx.PrimaryBonus(Parent, attribute, E("primary_stat"), E("primary_stat_universal")));
}

[PassiveItem("item_enhancement_feverish")]
public sealed class FeverishEnchantment : Enchantment
{
    public override float BonusManaPct => -E("max_mana");
    public override float CooldownReductionPct => E("cooldown_reduction");
}

/// <summary>Its speed counts among the item statistics, as that of boots does, so that the two don't add up.</summary>
[PassiveItem(Name)]
public sealed class FleetfootedEnchantment : Enchantment
{
    public const string Name = "item_enhancement_fleetfooted";
}

/// <summary>Pays gold one piece at a time, at a rate that the bauble leaves alone.</summary>
[PassiveItem("item_enhancement_greedy")]
public sealed class GreedyEnchantment : Enchantment
{
    /// <summary>
    /// Bounds the payments at 20 a second, and with them the work of the loop in OnThink, however
    /// large the item's value is.
    /// </summary>
    private const float MinPayInterval = 0.05f;

    /// <summary>
    /// The simulation time at which the next piece of gold is due.
    /// </summary>
    private float next;

    public override float BonusDamage => E("bonus_damage");
    public override float BonusMana => E("bonus_mana");
    public override float ThinkInterval => 0.1f;

    /// <summary>
    /// Seconds per piece: 120 gold a minute gives 60 / 120 = 0.5. The inner maximum treats a value
    /// of 0 as 1, which means one piece a minute and no division by zero.
    /// </summary>
    private float PayInterval => MathF.Max(MinPayInterval, 60 / MathF.Max(1, V("bonus_gpm")));

    /// <summary>
    /// The first piece falls due a whole interval after the enhancement is created, so equipping it
    /// pays nothing at once.
    /// </summary>
    public override void OnCreated() => next = SimTime.Now + PayInterval;

    public override void OnThink()
    {
        // The due time advances by whole intervals and is not reset to the present, so no fraction
        // is lost between thinks. With an interval of 0.05 and a think each 0.1 seconds, about two
        // pieces are paid per think.
        for (; SimTime.Now >= next; next += PayInterval)
            (Parent as HeroUnit)?.AddGold(1);
    }
}

[PassiveItem("item_enhancement_hulking")]
public sealed class HulkingEnchantment : Enchantment
{
    /// <summary>The carrier's maximum health is being added up, and this bonus must stay out of it.</summary>
    private bool inside;

    public override float AttackSpeedPct => E("attack_speed");
    /// <summary>
    /// Answering 0 while OtherHealth is adding up ends the recursion through Parent.MaxHealth. With
    /// 2000 health from elsewhere and a value of 10 the bonus is 200, not a share of 2200.
    /// </summary>
    public override float BonusHealth => inside ? 0 : OtherHealth() * E("max_health") / 100;
    /// <summary>
    /// Uses the same base as the bonus above, so the health that this enhancement adds does not
    /// raise its own regeneration.
    /// </summary>
    public override float HealthRegen => OtherHealth() * E("max_health_regen") / 100;

    private float OtherHealth()
    {
        // The flag must be set for exactly the read of MaxHealth: without it the read would come
        // back here, and if it stayed set the bonus would remain 0.
        inside = true;
        float health = Parent.MaxHealth;
        inside = false;
        return health;
    }
}

[PassiveItem("item_enhancement_keen_eyed")]
public sealed class KeenEyedEnchantment : Enchantment
{
    public override float BonusManaPct => -E("mana_reduction_pct");
    public override float ManaRegen => E("bonus_mana_regen");

    public override float CastRangeBonusFor(AbilityDef ability) =>
        ability.Is(AbilityBehavior.Attack | AbilityBehavior.NoTarget) ? 0 : E("cast_range_bonus");
}

[PassiveItem("item_enhancement_manic")]
public sealed class ManicEnchantment : Enchantment
{
    public override float BaseAttackTimePct => -E("bat_reduce");
    public override float VisionPct => -E("vision_reduce");
    public override float CastTimePct => E("cast_speed");
}

[PassiveItem("item_enhancement_mystical")]
public sealed class MysticalEnchantment : Enchantment
{
    public override float ManaCostStackingPct => E("manacost_reduction");
    public override float MagicResistPct => E("magic_res");
    public override float ManaRegen => E("mana_regen");
}

[PassiveItem("item_enhancement_nimble")]
public sealed class NimbleEnchantment : Enchantment
{
    public override float MoveSpeedPct => E("movespeed_pct");
    public override float BonusDamage => E("bonus_damage");
    public override float BonusHealth => -E("health_reduce");
}

[PassiveItem("item_enhancement_quickened")]
public sealed class QuickenedEnchantment : Enchantment
{
    public override float EvasionPct => E("evasion");
    public override float MoveSpeedFlat => E("movement_speed");
    public override float BonusMana => E("max_mana");
}

[PassiveItem("item_enhancement_timeless")]
public sealed class TimelessEnchantment : Enchantment
{
    public override float DebuffAmpPct => E("debuff_amp");
    public override float SpellAmpPct => E("spell_amp");
}

[PassiveItem("item_enhancement_titanic")]
public sealed class TitanicEnchantment : Enchantment
{
    public override float AttackSpeedPct => E("attack_speed");
    public override float BaseDamagePct => E("base_attack_damage");
    public override float StatusResistancePct => E("status_resistance");
}

[PassiveItem("item_enhancement_tough")]
public sealed class ToughEnchantment : Enchantment
{
    public override float Armor => E("armor");
    public override float BonusDamage => E("bonus_damage");

    /// <summary>
    /// Only knockback from an enemy is shortened, so a push by an ally keeps its full strength.
    /// </summary>
    public override float KnockbackAmpPct(Unit? source) => Parent.IsEnemy(source) ? -E("knockback_resist") : 0;
}

[PassiveItem("item_enhancement_vampiric")]
public sealed class VampiricEnchantment : Enchantment
{
    public override float BonusNightVision => E("bonus_night_vision");
    public override float LifestealPct => E("attack_lifesteal");
    public override float SpellLifestealPct => E("spell_lifesteal");
}

[PassiveItem("item_enhancement_vital")]
public sealed class VitalEnchantment : Enchantment
{
    public override float HealthRegen => E("health_regen");
}
