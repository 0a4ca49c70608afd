namespace Kelvo.Sim;

/// <summary>Turns a unit into a ghost; an enemy is also blasted by the owner's attributes and slowed.</summary>
[ItemBehaviour("item_ethereal_blade")]
public sealed class EtherealBladeLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(CanReach(target), UnitFilterResult.FailMagicImmuneEnemy);

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true, Invulnerable: false } target)
        {
            Launch(target, V("projectile_speed"), "particles/items_fx/ethereal_blade.qpcf", () => Hit(target));
            Owner.PlaySound("KELVO_Item.EtherealBlade.Activate");
        }
    }

    private void Hit(Unit target)
    {
        bool enemy = Owner.IsEnemy(target);
        if (!CanAffect(target) || (enemy && Absorbed(target)))
            return;

        Apply(target, new EtherealModifier(enemy), V(enemy ? "duration" : "duration_ally"));
        if (enemy)
        {
            Damage(target, V("blast_damage_base") + (Owner.Str + Owner.Agi + Owner.Int) * V("blast_stat_multiplier"), DamageType.Magical);
            Apply(target, new SlowModifier { Pct = -V("blast_movement_slow"), IconName = Def.Name }, V("duration"));
        }

        target.PlaySound("KELVO_Item.EtherealBlade.Target");
    }
}

/// <summary>The ghost form that the blade forces on a unit.</summary>
public sealed class EtherealModifier(bool hostile) : GhostForm("ethereal_damage_bonus")
{
    public override bool IsDebuff => hostile;
    public override int StatusEffectPriority => 20;
}
