namespace Kelvo.Sim;

/// <summary>Every attack leaves a debuff. The debuffs do not stack with their stronger siblings.</summary>
[PassiveItem("item_blight_stone", Kind.Blight)]
[PassiveItem("item_desolator", Kind.Desolator)]
[PassiveItem("item_orb_of_corrosion", Kind.Corrosion)]
[PassiveItem("item_orb_of_frost", Kind.Frost)]
[PassiveItem("item_skadi", Kind.Skadi)]
public sealed class OrbPassive(OrbPassive.Kind kind) : ProcPassive
{
    public enum Kind
    {
        Blight,
        Desolator,
        Corrosion,
        Frost,
        Skadi,
    }

    /// <summary>The desolator's charges are the damage it has gained from kills.</summary>
    public override float BonusDamage => kind == Kind.Desolator ? Item?.Charges ?? 0 : 0;

    public override void OnAttackStart(AttackRecord r) => Procs.Add(r.Id);

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        var target = r.Target;
        if (!Procs.Take(r.Id) || !target.IsAlive)
            return;

        switch (kind)
        {
            case Kind.Blight:
                Apply<BlightDebuff>(target, V("corruption_duration"));
                target.PlaySound("Item_Blight_Stone.Target");
                break;
            case Kind.Desolator:
                Apply<DesolatorDebuff>(target, V("corruption_duration"));
                target.PlaySound("Item_Desolator.Target");
                break;
            case Kind.Corrosion when !target.IsMagicImmune:
                Apply<CorrosionDebuff>(target, V("duration"));
                break;
            case Kind.Frost when !target.IsMagicImmune:
                Apply<FrostOrbDebuff>(target, V("duration"));
                break;
            case Kind.Skadi when Parent.IsEnemy(target) && target is not BuildingUnit:
                Apply<SkadiSlow>(target, V("cold_duration"));
                break;
        }
    }
}

/// <summary>The weakest armour cut.</summary>
public sealed class BlightDebuff : ItemDebuff
{
    public override string EffectName => "particles/items2_fx/orb_of_blight.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_orb_of_blight.qpcf";
    public override float Armor => ParentHas<DesolatorDebuff>() || ParentHas<CorrosionDebuff>() ? 0 : V("corruption_armor");
}

/// <summary>The strongest armour cut; a hero who dies under it feeds the item.</summary>
public sealed class DesolatorDebuff : ItemDebuff
{
    public override float Armor => V("corruption_armor");

    public override void OnDestroy()
    {
        if (Parent is HeroUnit { IsAlive: false } && Item is { } item)
            item.SetCharges(Math.Min(item.Charges + Whole("bonus_damage_per_kill"), Whole("max_damage")));
    }
}

/// <summary>Less armour, healing and speed.</summary>
public sealed class CorrosionDebuff : ItemDebuff
{
    public override string EffectName => ItemFx.ClapEffect;
    public override string StatusEffect => ItemFx.ClapStatus;
    public override float Armor => ParentHas<DesolatorDebuff>() ? 0 : V("corruption_armor");
    public override float HealthRestorationPct => ParentHas<SkadiSlow>() ? 0 : -V("heal_reduction");
    public override float MoveSpeedPct => ParentHas<SkadiSlow>() ? 0 : V(Parent.IsMeleeNow ? "slow_melee" : "slow_ranged");
}

/// <summary>Less healing and speed.</summary>
public sealed class FrostOrbDebuff : ItemDebuff
{
    public override string EffectName => "particles/items2_fx/orb_of_frost.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_snapfire_ice.qpcf";
    public override float MoveSpeedPct => ParentHas<SkadiSlow>() ? 0 : V(Parent.IsMeleeNow ? "slow_melee" : "slow_ranged");
    public override float HealthRestorationPct => ParentHas<SkadiSlow>() || ParentHas<CorrosionDebuff>() ? 0 : -V("heal_reduction");
}

/// <summary>The strongest cut of healing and speed.</summary>
public sealed class SkadiSlow : ChillDebuff
{
    public override float AttackSpeedPct => V(Parent.IsMeleeNow ? "cold_attack_slow_melee" : "cold_attack_slow_ranged");
    public override float MoveSpeedPct => V(Parent.IsMeleeNow ? "cold_slow_melee" : "cold_slow_ranged");
    public override float HealthRestorationPct => -V("restoration_reduction");
}
