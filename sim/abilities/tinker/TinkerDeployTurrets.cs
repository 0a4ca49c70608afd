namespace Kelvo.Sim;

/// <summary>Drops turrets from the sky. The impact hurts enemies and throws them back, and the hero too if he stands in it.</summary>
[Ability("tinker_deploy_turrets")]
public sealed class TinkerDeployTurrets : KitAbility
{
    private const string DropFx = "particles/units/heroes/hero_tinker/tinker_turret_drop.qpcf";
    private const string ImpactFx = "particles/units/heroes/hero_tinker/tinker_turret_drop_impact.qpcf";
    private const float DropFxHeight = 100;

    public override AimShape Aim => new(AimKind.Point, CastRange, Radius);

    private float Radius => V("drop_aoe_radius");

    public override void OnSpellStart()
    {
        var at = AimPoint(CastRange);
        var drop = new Course(at, Kit.Direction(at - Owner.Position, Facing));
        float reach = V("missile_target_range");
        int warning = Show(DropFx, drop).Point(4, KelvoUnits.Above(at, DropFxHeight)).Value(5, reach, -reach, -reach);
        Fx.Witnessed.Sound("Hero_TinkerTurret.Cast", at);
        SimDelay.After(V("drop_delay"), () =>
        {
            SimFx.Release(warning, immediate: true);
            if (Exists(Owner))
                Impact(drop);
        });
    }

    private Fx Show(string particle, Course drop) => Fx.Witnessed.At(particle, drop.Origin, drop.Rotation)
        .Value(1, Radius, -Radius, -Radius).Value(2, KelvoTurn.YawOf(drop.Direction)).Value(3, V("turret_placement_radius"));

    private void Impact(Course drop)
    {
        var at = drop.Origin;
        using var foes = Kit.FindableFoes(Owner, at, Radius);
        foreach (var foe in foes)
        {
            Damage(foe, V("drop_damage"), DamageType.Magical, Owner);
            Push(foe, at, V("drop_knockback_distance"), V("drop_knockback_duration"));
        }
        if (KelvoUnits.Flat(Owner.Position, at) <= Radius)
            Push(Owner, at, V("drop_knockback_distance_tinker"), V("drop_knockback_duration_tinker"));
        Show(ImpactFx, drop);
        Fx.Witnessed.Sound("Hero_TinkerTurret.Impact", at);

        int count = (int)(V("turrets_per_drop") + V("extra_turrets_per_drop"));
        for (int i = 0; i < count; i++)
        {
            var spot = new Course(at, drop.Direction.RotatedY(-360f * i / count)).At(V("turret_placement_radius"));
            new TinkerTurretUnit(this).Spawn(KelvoHeight.Snap(spot), drop.Rotation);
        }
    }

    private void Push(Unit unit, Vector3 from, float distance, float duration)
    {
        if (distance <= 0 || duration <= 0)
            return;
        var away = Kit.Direction(unit.Position - from, unit.Object.Forward);
        Apply(unit, new KnockbackModifier { Dir = away, Distance = distance, Disable = false, Debuff = Owner.IsEnemy(unit) }, duration);
    }
}
