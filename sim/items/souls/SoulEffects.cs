namespace Kelvo.Sim;

/// <summary>What a soul item leaves on a unit. A unit has one heal and one damage at most; the higher rank stays.</summary>
public abstract class SoulEffect(string effect, int rank) : ItemModifier
{
    public int Rank => rank;

    public override string EffectName => effect;
    public override bool IsPurgable => true;
}

/// <summary>Healing over time, broken by any player's damage.</summary>
public abstract class SoulHeal(string effect, int rank) : SoulEffect(effect, rank)
{
    protected const string UrnEffect = "particles/items2_fx/urn_of_shadows_heal.qpcf";

    public override float HealthRegen => V("soul_heal_amount");

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (IsPlayerDamage(d, amount))
            Destroy();
    }
}

/// <summary>Damage every second.</summary>
public abstract class SoulDamage(string effect, int rank) : SoulEffect(effect, rank)
{
    public override bool IsDebuff => true;
    public override float ThinkInterval => 1;

    protected virtual float TickDamage => V("soul_damage_amount");

    public override void OnThink() => Damage(Parent, TickDamage, DamageType.Magical);
}

/// <summary>The urn's heal, which yields to the others.</summary>
public sealed class UrnHeal() : SoulHeal(UrnEffect, rank: 0);

/// <summary>The vessel's heal.</summary>
public sealed class VesselHeal() : SoulHeal(UrnEffect, rank: 1);

/// <summary>The distiller's heal.</summary>
public sealed class DistillerHeal() : SoulHeal("particles/items6_fx/essence_distiller_heal.qpcf", rank: 1);

/// <summary>The urn's damage.</summary>
public sealed class UrnDamage() : SoulDamage("particles/items2_fx/urn_of_shadows_damage.qpcf", rank: 0);

/// <summary>The distiller's damage.</summary>
public sealed class DistillerDamage() : SoulDamage("particles/items6_fx/essence_distiller_damage.qpcf", rank: 0);

/// <summary>The vessel's damage, which outranks the others, grows with the victim's health and hinders it.</summary>
public sealed class VesselDamage() : SoulDamage("particles/items4_fx/spirit_vessel_damage.qpcf", rank: 1)
{
    public override float HealthRestorationPct => -V("restoration_reduction_enemy");
    public override float MoveSpeedPct => -V("enemy_slow_pct");

    protected override float TickDamage => base.TickDamage + Parent.Health * V("enemy_hp_drain") / 100;
}
