namespace Kelvo.Sim;

/// <summary>Queries and blows that the hero kits share.</summary>
public static class Kit
{
    /// <summary>Neither a building nor a ward: what spells usually affect.</summary>
    public static bool IsCreature(Unit unit) => unit is not (BuildingUnit or WardUnit);

    /// <summary>The level direction of a vector, or the fallback when it is too short to have one.</summary>
    public static Vector3 Direction(Vector3 v, Vector3 fallback) => AimShape.IsAimed(v) ? Vector3.Normalize(v.Flat()) : fallback;

    /// <summary>The direction at an angle from +x towards +z.</summary>
    public static Vector3 Bearing(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.Deg2Rad);
        return new Vector3(cos, 0, sin);
    }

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
