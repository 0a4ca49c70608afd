namespace Kelvo.Sim;

/// <summary>A blink from which the owner comes down as a meteor. Damage from a player locks it for a moment.</summary>
[ItemBehaviour("item_fallen_sky")]
public sealed class FallenSkyLogic : ItemLogic
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("impact_radius"));

    public override Modifier CreateIntrinsic() => new FallenSkyPassive();

    public override void OnSpellStart()
    {
        var point = JumpPoint(CastRange);
        Fx.Witnessed.At("particles/items_fx/blink_dagger_start.qpcf", Owner.Position, Owner.Object.Rotation);
        Fx.Witnessed.Sound("KELVO_Item.BlinkDagger.Activate", Owner.Position);
        Owner.Teleport(point, duringCast: AimShape.IsAimed(AimVector));
        Owner.FindClearSpace(avoidUnits: false);
        Apply<FallenSkyLand>(Owner, V("land_time"));
    }
}

/// <summary>The item's statistics and its lock.</summary>
public sealed class FallenSkyPassive : BlinkDamageCooldown
{
    public override float Str => V("bonus_strength");
    public override float Int => V("bonus_intellect");
    public override float HealthRegen => V("bonus_health_regen");
    public override float ManaRegen => V("bonus_mana_regen");
}

/// <summary>The owner is out of the world until it lands.</summary>
public sealed class FallenSkyLand : ItemMarker
{
    public override bool Stunned => true;
    public override bool IsStunDebuff => false;
    public override bool KeepsActivity => true;
    public override bool AttackImmune => true;
    public override bool Invulnerable => true;
    public override bool Unselectable => true;
    public override bool OutOfGame => true;
    public override bool NoHealthBar => true;
    public override bool NoDraw => true;

    public override void OnCreated()
    {
        Projectiles.Dodge(Parent);
        MeteorHammerLand.ShowFall("particles/items5_fx/fallen_sky.qpcf", Parent, Parent.Position, V("land_time"));
    }

    public override void OnDestroy()
    {
        if (!Parent.IsAlive)
            return;

        Trees.CutInRadius(Parent.Position, KelvoUnits.U(V("impact_radius")));
        Parent.FindClearSpace(avoidUnits: false);
        Leave(new MeteorImpact(), Parent.Position);
    }
}
