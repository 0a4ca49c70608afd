namespace Kelvo.Sim;

/// <summary>
/// The living units whose hulls touch a circle. Each search gives a rented list of the caller's own, so that hurting, killing or
/// spawning cannot disturb the loop: write <c>using var</c>.
/// </summary>
public static class Area
{
    /// <summary>Neither buildings nor wards: what spells usually affect.</summary>
    public const TargetType Creatures = TargetType.Hero | TargetType.Basic;

    public const TargetType WithBuildings = Creatures | TargetType.Building;

    /// <summary>Reaches even the invulnerable and the banished.</summary>
    public const TargetFlags Unsparing = TargetFlags.MagicImmuneEnemies | TargetFlags.Invulnerable | TargetFlags.OutOfWorld;

    /// <summary>The enemy creatures in a circle, protected or not: damage and modifiers test that themselves.</summary>
    public static RentedList<Unit> Foes(Unit of, Vector3 center, float radius) =>
        Find(of, center, radius, TargetTeam.Enemy, Creatures, Unsparing);

    /// <summary>The creatures and wards of the same side in a circle, the unit itself among them.</summary>
    public static RentedList<Unit> Allies(Unit of, Vector3 center, float radius)
    {
        var found = Find(of, center, radius, TargetTeam.Friendly, Creatures | TargetType.Other, Unsparing);
        found.RemoveAll(static unit => unit.Team == Team.None);
        return found;
    }

    /// <summary>The enemies in a circle that magic takes hold of.</summary>
    public static RentedList<Unit> Vulnerable(Unit of, Vector3 center, float radius, TargetType type = Creatures)
    {
        var found = Find(of, center, radius, TargetTeam.Enemy, type);
        found.RemoveAll(static unit => unit.IsMagicImmune);
        return found;
    }

    /// <summary>The units in a circle that pass <see cref="UnitFilter"/>; without flags the invulnerable and banished don't.</summary>
    public static RentedList<Unit> Find(
        Unit of, Vector3 center, float radius, TargetTeam team, TargetType type = Creatures, TargetFlags flags = TargetFlags.None)
    {
        var found = RentedList<Unit>.Rent();
        Find(of, center, radius, team, type, flags, found);
        return found;
    }

    public static void Find(Unit of, Vector3 center, float radius, TargetTeam team, TargetType type, TargetFlags flags, List<Unit> into)
    {
        into.Clear();
        foreach (var unit in Unit.All)
        {
            if (unit.IsAlive && unit.WithinRadius(center, radius)
                && UnitFilter.Check(of, unit, team, type, flags) == UnitFilterResult.Success)
            {
                into.Add(unit);
            }
        }
    }

    /// <summary>Forgets what an area remembers of those who have left it.</summary>
    public static void ForgetLeavers<T>(Dictionary<Unit, T> remembered, List<Unit> inside)
    {
        foreach (var unit in remembered.Keys)
        {
            if (!inside.Contains(unit))
                remembered.Remove(unit);
        }
    }

    public static Unit? Nearest(List<Unit> units, Vector3 point)
    {
        var best = new BestUnit();
        foreach (var unit in units)
            best.Offer(unit, KelvoUnits.FlatMetresSquared(unit.Position, point));

        return best.Unit;
    }
}
