namespace Kelvo.Sim;

/// <summary>An attack poisons its victim whenever the item is off cooldown.</summary>
public abstract class PoisonPassive : ProcPassive
{
    protected virtual string? Projectile => null;

    public override void OnAttackStart(AttackRecord r)
    {
        if (Ready && !Parent.IsMuted && CanBewitch(r.Target) && !r.Target.Invulnerable)
        {
            StartItemCooldown();
            r.Projectile = Projectile ?? r.Projectile;
            Procs.Add(r.Id);
        }
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type == DamageType.Magical && Procs.Take(r.Id) && CanBewitch(r.Target))
            Poison(r.Target);

        return 0;
    }

    protected abstract void Poison(Unit target);
}

/// <summary>The small poison.</summary>
[PassiveItem("item_orb_of_venom")]
public sealed class VenomPassive : PoisonPassive
{
    protected override void Poison(Unit target) => Apply<VenomPoison>(target, V("poison_duration"));
}

/// <summary>The weakest poison; it yields to the stronger ones.</summary>
public sealed class VenomPoison : ItemDebuff
{
    public override string EffectName => "particles/items2_fx/orb_of_venom.qpcf";
    public override float ThinkInterval => IntervalOf("tick_interval");

    public override void OnThink()
    {
        if (!ParentHas<CorrosionDebuff>() && !ParentHas<WitchBladeSlow>() && !ParentHas<MageSlayerDebuff>())
            AlertTeam(OverheadAlertType.BonusSpellDamage, Parent, Damage(Parent, V("damage"), DamageType.Magical));
    }
}

/// <summary>The poison that slows; it also speeds the owner's projectiles.</summary>
[PassiveItem("item_witch_blade")]
public class WitchBladePassive : PoisonPassive
{
    public override float ProjectileSpeedBonus => V("projectile_speed");

    protected override string Projectile => "particles/items_fx/witch_blade/witch_blade_base.qpcf";

    protected override void Poison(Unit target)
    {
        Apply<WitchBladeSlow>(target, V("slow_duration"));
        target.PlaySound(Parent.IsMeleeNow ? "Item.WitchBlade.Target" : "Item.WitchBlade.Target.Ranged");
    }
}

/// <summary>The same poison with less magic resistance; its cooldown is not wasted on an attack that misses.</summary>
[PassiveItem("item_devastator")]
public sealed class ParasmaPassive : WitchBladePassive
{
    public override void OnAttackStart(AttackRecord r)
    {
        if (Ready && Procs.Count == 0 && CanBewitch(r.Target))
        {
            r.Projectile = "particles/items_fx/parasma/parasma_base.qpcf";
            Procs.Add(r.Id);
        }
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type) => 0;

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (Procs.Take(r.Id) && r.Target.IsAlive && Ready)
        {
            StartItemCooldown();
            Poison(r.Target);
            Apply<DevastatorDebuff>(r.Target, V("slow_duration"));
        }
    }
}

/// <summary>A slow that hurts by its caster's intelligence.</summary>
public sealed class WitchBladeSlow : ItemDebuff
{
    public override string EffectName => "particles/items3_fx/witch_blade_debuff.qpcf";
    public override float MoveSpeedPct => -V("slow");
    public override float ThinkInterval => 1;

    public override void OnThink()
    {
        if (Caster is HeroUnit hero)
        {
            float dealt = Damage(Parent, V("int_damage_multiplier") * hero.Int, DamageType.Magical);
            AlertTeam(OverheadAlertType.BonusPoisonDamage, Parent, dealt);
        }
    }
}

/// <summary>Less magic resistance.</summary>
public sealed class DevastatorDebuff : ItemDebuff
{
    public override float MagicResistPct => -V("active_mres_reduction");
}
