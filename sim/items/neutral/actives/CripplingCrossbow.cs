namespace Kelvo.Sim;

/// <summary>A bolt that hurts, slows and hinders healing.</summary>
[ItemBehaviour("item_crippling_crossbow")]
public sealed class CripplingCrossbowLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override void OnSpellStart()
    {
        if (Target is not { } target)
            return;

        Launch(target, V("projectile_speed"), "particles/items4_fx/hefty_crossbow.qpcf", () => Hit(target));
        Owner.PlaySound("item_crippling_crossbow.cast");
    }

    private void Hit(Unit target)
    {
        if (!Exists(Owner) || Absorbed(target))
            return;

        Damage(target, V("damage"), DamageType.Magical);
        Apply<CrossbowSlow>(target, V("duration"));
        target.PlaySound("item_crippling_crossbow.target");
    }
}

/// <summary>A slow that fades evenly.</summary>
public sealed class CrossbowSlow : ItemDebuff
{
    public override string EffectName => "particles/items4_fx/hefty_crossbow_debuff.qpcf";
    public override float MoveSpeedPct => Duration > 0 ? -V("slow_pct") * Remaining / Duration : 0;
    public override float HealthRestorationPct => -V("heal_reduce");
}
