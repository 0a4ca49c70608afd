namespace Kelvo.Sim;

/// <summary>An active whose projectile roots and reveals the enemy that it reaches.</summary>
public abstract class RootingLogic(string projectile, string rootEffect, string hitSound) : ItemLogic
{
    protected const float ProjectileSpeed = 1900;

    protected void Throw(Unit target) => Launch(target, ProjectileSpeed, projectile, () =>
    {
        if (CanAffect(target) && !Absorbed(target))
        {
            Apply(target, new ItemRoot(rootEffect), V("duration"));
            target.PlaySound(hitSound);
        }
    });
}

/// <summary>Roots one enemy.</summary>
[ItemBehaviour("item_rod_of_atos")]
public sealed class RodOfAtosLogic()
    : RootingLogic("particles/items2_fx/rod_of_atos_attack.qpcf", "particles/items2_fx/rod_of_atos.qpcf", "KELVO_Item.RodOfAtos.Target")
{
    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override void OnSpellStart()
    {
        Owner.PlaySound("KELVO_Item.RodOfAtos.Cast");
        if (Target is { } target && CanAffect(target))
            Throw(target);
    }
}

/// <summary>Roots every enemy in an area.</summary>
[ItemBehaviour("item_gungir")]
public sealed class GleipnirLogic()
    : RootingLogic("particles/items3_fx/gleipnir_projectile.qpcf", "particles/items3_fx/gleipnir_root.qpcf", "Item.Gleipnir.Target")
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart()
    {
        var point = CastPoint;
        using var victims = Area.Vulnerable(Owner, point, V("radius"));
        foreach (var victim in victims)
        {
            Throw(victim);
            Owner.PlaySound("Item.Gleipnir.Cast");
        }

        if (victims.Count == 0)
        {
            float distance = KelvoUnits.Flat(Owner.Position, point);
            Fx.On("particles/items3_fx/gleipnir_fizzle.qpcf", Owner)
                .Bind(0, Owner, Attachments.HitLocation)
                .Point(1, point)
                .Value(2, ProjectileSpeed, distance, distance / ProjectileSpeed);
        }
    }
}

/// <summary>Rooted and revealed.</summary>
public sealed class ItemRoot(string effect) : ItemDebuff
{
    public override bool AllowMultiple => true;
    public override bool Rooted => true;
    public override bool Revealed => true;
    public override string EffectName => effect;
}
