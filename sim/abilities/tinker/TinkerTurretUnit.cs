namespace Kelvo.Sim;

/// <summary>A turret. It fires unguided missiles at the nearest enemy hero it sees; they vanish with it.</summary>
public sealed class TinkerTurretUnit(TinkerDeployTurrets ability) : Summon(ability.Slot)
{
    private const string Npc = "npc_kelvo_tinker_turret1";
    private const string SpawnFx = "particles/units/heroes/hero_tinker/tinker_turret_spawn.qpcf";
    private const string MissileFx = "particles/units/heroes/hero_tinker/tinker_linear_missile.qpcf";
    private const string ExplosionFx = "particles/units/heroes/hero_tinker/turret_missile_explosion.qpcf";
    private const float ShortestInterval = 0.1f;

    private StraightShots missiles = null!;
    private float nextShot;

    public override float BaseMaxHealth { get; } = ability.V("turret_hp");

    public void Spawn(Vector3 point, Quaternion rotation)
    {
        missiles = new StraightShots(Explode);
        if (!Place(Npc, ability.Owner, point, rotation, V("activation_time") + V("turret_duration")))
            return;
        nextShot = SimTime.Now + V("activation_time");
        FindClearSpace(avoidUnits: false);
        AddModifier(new TinkerTurretMagicImmune(), Owner, null, -1);
        Fx.Witnessed.At(SpawnFx, Position, rotation);
    }

    protected override void Live()
    {
        if (missiles.Count > 0)
        {
            using var obstacles = Kit.FindableFoes(Owner, Position, 2 * (V("missile_range") + V("missile_width")));
            missiles.Advance(V("missile_speed"), V("missile_range"), V("missile_width"), obstacles);
        }
        if (IsAlive && SimTime.Now >= nextShot && Pick() is { } target)
            Fire(target);
    }

    protected override void ReleaseEffects() => missiles.Clear();

    private Unit? Pick()
    {
        float range = V("missile_target_range");
        var nearest = new BestUnit();
        using var foes = Kit.FindableFoes(this, Position, range);
        foreach (var foe in foes)
        {
            if ((foe.LooksLikeHero || V("targets_creeps") > 0) && DistanceTo(foe) <= range && Kit.Seen(foe, this))
                nearest.Offer(foe, DistanceTo(foe));
        }
        return nearest.Unit;
    }

    private void Fire(Unit target)
    {
        nextShot = SimTime.Now + MathF.Max(ShortestInterval, V("missile_spawn_interval"));
        var course = new Course(Position, Kit.Direction(target.Position - Position, Object.Forward));
        Kit.TurnAtOnce(this, course.Direction);
        float speed = V("missile_speed");
        var muzzle = Position + Vector3.UnitY * Projectiles.LaunchHeight;
        var effect = Fx.Flying(MissileFx, muzzle, course.Rotation, course.Direction * KelvoUnits.U(speed))
            .Bind(0, this, Attachments.Attack1).Travelling(course.Direction, speed);
        missiles.Add(course, effect);
        PlayGesture(Activities.Attack);
        PlaySound("Hero_TinkerTurret.Attack");
    }

    private void Explode(Unit hit)
    {
        float damage = V("missile_damage");
        ability.Damage(hit, damage, DamageType.Magical, this);
        if (V("radius_explosion") is > 0 and var radius)
        {
            using var foes = Kit.FindableFoes(Owner, hit.Position, radius);
            foes.Remove(hit);
            foreach (var foe in foes)
                ability.Damage(foe, damage * V("splash_pct") / 100, DamageType.Magical, this);
        }
        Fx.On(ExplosionFx, hit, Attachments.HitLocation);
        hit.PlaySound("Hero_TinkerTurret.Target");
    }
}

/// <summary>Spells do nothing to a turret.</summary>
public sealed class TinkerTurretMagicImmune : KitFixture
{
    public override bool MagicImmune => true;
}
