namespace Kelvo.Sim;

/// <summary>Adds to the primary attribute, and heals with each attack.</summary>
[PassiveItem("item_possessed_mask")]
public sealed class PossessedMaskPassive : ItemPassive
{
    public override float Str => Stat(HeroAttribute.Strength);
    public override float Agi => Stat(HeroAttribute.Agility);
    public override float Int => Stat(HeroAttribute.Intellect);

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (!IsIllusion && IsEnemyFighter(r.Target))
            Parent.Heal(V("lifesteal"), Parent, Ability);
    }

    private float Stat(HeroAttribute attribute) => V("primary_attribute") * NeutralFx.PrimaryBonus(Parent, attribute, 1, 1 / 3f);
}

/// <summary>The carrier attacks faster while an enemy hero is near.</summary>
[PassiveItem("item_duelist_gloves")]
public sealed class DuelistGlovesPassive : ItemPassive
{
    private bool on;

    public override float AttackSpeed => on ? V("bonus_attack_speed") : 0;
    public override float BonusDamage => V("bonus_damage");
    public override float ThinkInterval => 0.1f;

    public override void OnThink() => on = NeutralFx.VisibleEnemyHeroes(Parent, V("radius")) > 0;
}

/// <summary>Attack damage and the bounty of creeps are the best of several rolls.</summary>
[PassiveItem("item_weighted_dice")]
public sealed class WeightedDicePassive : ItemPassive
{
    public override float BaseAttackBonusMax => V("bonus_max_damage");
    public override int BaseDamageRolls => Math.Max(0, Whole("roll_count"));
    public override int CreepBountyRolls => BaseDamageRolls;
}

/// <summary>Returns a fixed amount to whoever attacks the carrier.</summary>
[PassiveItem("item_chipped_vest")]
public sealed class ChippedVestPassive : ItemPassive
{
    public override float HealthRegen => V("hp_regen");

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (IsIllusion || !d.IsAttack || d.Reflection || d.Attacker is not { } attacker || !IsEnemyFighter(attacker))
            return;

        float returned = V(attacker.LooksLikeHero ? "damage_return_hero" : "damage_return_creep");
        attacker.TakeDamage(new DamageInfo(Parent, Ability, returned, d.Type) { Reflection = true, NoSpellAmp = true });
    }
}

/// <summary>Blocks some damage of every attack of a hero, and of some of the others.</summary>
[PassiveItem("item_poor_mans_shield")]
public sealed class PoorMansShieldPassive : ItemPassive
{
    public override float Agi => V("bonus_agility");

    public override float PhysicalConstantBlock(DamageInfo d)
    {
        if (d.Attacker is null or BuildingUnit || !(d.Attacker.LooksLikeHero || Roll("block_chance", ItemRoll.PoorMansShield)))
            return 0;
        return V(Parent.IsMeleeNow ? "damage_block_melee" : "damage_block_ranged");
    }
}

/// <summary>Once per cooldown blocks some of a larger magical blow.</summary>
[PassiveItem("item_dandelion_amulet")]
public sealed class DandelionAmuletPassive : ItemPassive
{
    public override float MoveSpeedFlat => V("move_speed");
    public override float BonusMana => V("mana");

    public override float MagicalConstantBlock(DamageInfo d)
    {
        if (!Ready || d.Amount < V("min_damage"))
            return 0;

        StartItemCooldown();
        Parent.PlaySound("KELVO_Item.InfusedRaindrop");
        return V("magic_block");
    }
}

/// <summary>Resists slows, less for each enemy hero within attack range.</summary>
[PassiveItem("item_unrelenting_eye")]
public sealed class UnrelentingEyePassive : ItemPassive
{
    private int heroes;

    public override float SlowResistancePct => MathF.Max(0, V("max_slow_res") - V("hero_reduction") * heroes);
    public override float ThinkInterval => 0.25f;

    public override void OnThink() => heroes = NeutralFx.VisibleEnemyHeroes(Parent, Parent.AttackRange);
}

/// <summary>Each ready ability makes spells cheaper, and each one on cooldown makes them stronger.</summary>
[PassiveItem("item_harmonizer")]
public sealed class HarmonizerPassive : ItemPassive
{
    private int ready;
    private int cooling;

    public override float ManaCostStackingPct => V("manacost_reduction") * ready;
    public override float SpellAmpPct => V("spell_amp") * cooling;
    public override float ThinkInterval => 0.25f;

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        ready = 0;
        cooling = 0;
        if (Parent is not HeroUnit hero)
            return;

        foreach (var slot in hero.Abilities)
        {
            if (slot is not { Level: > 0, Visible: true, CooldownTotal: > 0 })
                continue;

            if (slot.CooldownLeft > 0)
                cooling++;
            else
                ready++;
        }
    }
}

/// <summary>Spells hurt the players' units more.</summary>
[PassiveItem("item_partisans_brand")]
public sealed class PartisansBrandPassive : ItemPassive
{
    public override float SpellAmpVs(Unit target) =>
        PlayerOwned(target) || target is CreepUnit { PlayerOwner: not null } ? V("bonus_damage_pct") : 0;
}

/// <summary>Spells cover more ground, and cost health as well as mana.</summary>
[PassiveItem("item_dezun_bloodrite")]
public sealed class DezunBloodritePassive : ItemPassive
{
    public override float ExtraHealthCost(AbilitySlot ability) =>
        ability.Def.Is(AbilityBehavior.Attack) ? 0 : ability.ManaCost * V("health_pct") / 100;

    public override float AoeBonusPct(AbilityDef ability) => ability.Is(AbilityBehavior.Attack) ? 0 : 100 + V("aoe_pct");

    public override void OnCreated()
    {
        NeutralItems.AoeSources++;
        Listen(static () => NeutralItems.AoeSources = Math.Max(0, NeutralItems.AoeSources - 1));
    }
}

/// <summary>Does nothing but make the next trinket a stronger one.</summary>
[PassiveItem("item_dormant_curio")]
public sealed class DormantCurioPassive : ItemPassive
{
    public override bool UpgradesNeutralArtifacts => true;
}
