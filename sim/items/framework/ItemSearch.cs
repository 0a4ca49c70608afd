namespace Kelvo.Sim;

/// <summary>The unit search of area actives.</summary>
public static class ItemSearch
{
    public const TargetType HeroBasic = TargetType.Hero | TargetType.Basic;
    public const TargetType WithBuildings = HeroBasic | TargetType.Building;

    /// <summary>Team heals reach even the invulnerable and the banished.</summary>
    public const TargetFlags TeamHeal = TargetFlags.MagicImmuneEnemies | TargetFlags.Invulnerable | TargetFlags.OutOfWorld;

    /// <summary>The living units in a circle that pass the filter, in a list of the caller's own. Dispose it after the loop.</summary>
    public static RentedList<Unit> Find(
        Unit caster, Vector3 center, float radius, TargetTeam team, TargetType type = HeroBasic, TargetFlags flags = TargetFlags.None)
    {
        var found = RentedList<Unit>.Rent();
        Find(caster, center, radius, team, type, flags, found);
        return found;
    }

    /// <summary>The enemies in a circle that magic takes hold of.</summary>
    public static RentedList<Unit> Vulnerable(Unit caster, Vector3 center, float radius, TargetType type = HeroBasic)
    {
        var found = Find(caster, center, radius, TargetTeam.Enemy, type);
        found.RemoveAll(static unit => unit.IsMagicImmune);
        return found;
    }

    public static Unit? Nearest(List<Unit> units, Vector3 point)
    {
        var best = new BestUnit();
        foreach (var unit in units)
            best.Offer(unit, KelvoUnits.FlatMetresSquared(unit.Position, point));

        return best.Unit;
    }

    public static void Find(Unit caster, Vector3 center, float radius, TargetTeam team, TargetType type, TargetFlags flags, List<Unit> into)
    {
        into.Clear();
        foreach (var unit in Unit.All)
        {
            if (unit.IsAlive && unit.WithinRadius(center, radius)
                && UnitFilter.Check(caster, unit, team, type, flags) == UnitFilterResult.Success)
            {
                into.Add(unit);
            }
        }
    }
}
