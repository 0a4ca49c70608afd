namespace Kelvo.Sim;

/// <summary>Queries and blows that the hero kits share.</summary>
public static class Kit
{
    /// <summary>Neither a building nor a ward: what spells usually affect.</summary>
    public static bool IsCreature(Unit unit) => unit is not (BuildingUnit or WardUnit);

    /// <summary>Whether a spell of the caster can get at the unit: it is neither protected nor, as an enemy, immune to magic.</summary>
    public static bool Findable(Unit unit, Unit caster) =>
        unit is { IsAlive: true, Invulnerable: false, Untargetable: false } && !(caster.IsEnemy(unit) && unit.IsMagicImmune);

    /// <summary>The enemy creatures in a circle that are <see cref="Findable"/>.</summary>
    public static RentedList<Unit> FindableFoes(Unit caster, Vector3 center, float radius)
    {
        var foes = Area.Vulnerable(caster, center, radius);
        foes.RemoveAll(static foe => foe.Untargetable);
        return foes;
    }

    /// <summary>Whether the viewer's side sees the unit, true sight aside.</summary>
    public static bool Seen(Unit unit, Unit viewer) => !unit.Invisible && KelvoVision.Visible(unit, viewer.Team);

    public static bool OwnIllusion(Unit unit, Unit hero) => unit is IllusionUnit { IsAlive: true } illusion && illusion.Owner == hero;

    /// <summary>The level direction of a vector, or the fallback when it is too short to have one.</summary>
    public static Vector3 Direction(Vector3 v, Vector3 fallback) => AimShape.IsAimed(v) ? Vector3.Normalize(v.Flat()) : fallback;

    /// <summary>The direction at an angle from +x towards +z.</summary>
    public static Vector3 Bearing(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.Deg2Rad);
        return new Vector3(cos, 0, sin);
    }

    public static Quaternion RandomRotation() => Maths.YawRotation(SimRandom.Value * 360);

    public static void TurnAtOnce(Unit unit, Vector3 direction)
    {
        if (AimShape.IsAimed(direction))
            unit.Orders.SetYaw(KelvoTurn.YawOf(direction));
    }

    /// <summary>Launches a homing shot from the unit's hand.</summary>
    public static void Throw(
        Unit from, Unit target, float speed, string particle, Action? onHit, ProjectileAttach hand = ProjectileAttach.Attack1) =>
        Projectiles.Launch(from.Position + Vector3.UnitY * Projectiles.LaunchHeight, target, speed, particle, onHit, from, hand);

    public static Vector3 OpenGround(Vector3 point) => KelvoHeight.Snap(KelvoNav.NearestWalkable(point));

    /// <summary>Damage like an attack's, with critical strikes and damage percentages, but without a record and so without procs.</summary>
    public static DamageInfo WeaponBlow(Unit attacker, Unit target)
    {
        float amount = SimRandom.Range(attacker.DamageMin, attacker.DamageMax);
        float critPct = 100;
        foreach (var m in attacker.Hooks(ModifierTrait.CritPct, oldestFirst: true))
            critPct = MathF.Max(critPct, m.CritPct(target));
        amount *= critPct / 100 * (1 + attacker.Sum(ModifierTrait.AttackDamagePct, target, static (m, t) => m.AttackDamagePct(t)) / 100);
        return new DamageInfo(attacker, null, amount, DamageType.Physical) { IsAttack = true, Crit = critPct > 100 };
    }

    /// <summary>Plays the activity unless it is playing already.</summary>
    public static void KeepActivity(Unit unit, string activity)
    {
        if (unit.Activity != activity)
            unit.PlayActivity(activity);
    }

    /// <summary>Returns a living unit that still plays the activity to running or standing.</summary>
    public static void EndActivity(Unit unit, string activity)
    {
        if (unit.IsAlive && unit.Activity == activity)
            unit.PlayActivity(unit.Orders.IsMoving ? Activities.Run : Activities.Idle);
    }
}
