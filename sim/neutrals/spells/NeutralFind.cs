namespace Kelvo.Sim;

/// <summary>The unit query of creep abilities: a plain scan, or for the frequent callers a grid that may be two steps old.</summary>
public static class NeutralFind
{
    /// <summary>Heroes and creeps, but no couriers.</summary>
    public const TargetType Fighters = TargetType.Hero | TargetType.Creep;

    private static readonly NeutralGrid grid = new();

    [ClearAtWorldStart]
    public static void Invalidate() => grid.Clear();

    public static void InRadius(
        Team team, Vector3 center, float radius, TargetTeam teamFilter, TargetType type, TargetFlags flags, List<Unit> result)
    {
        Unit.InRadius(center, radius, result);
        KeepPassing(team, teamFilter, type, flags, result);
    }

    /// <summary>The grid's answer, which leaves buildings and wards out.</summary>
    public static void InRadiusCached(
        Team team, Vector3 center, float radius, TargetTeam teamFilter, TargetType type, TargetFlags flags, List<Unit> result)
    {
        grid.Query(center, radius, result);
        KeepPassing(team, teamFilter, type, flags, result);
    }

    public static bool Passes(Team team, Unit unit, TargetTeam teamFilter, TargetType type, TargetFlags flags)
    {
        bool foreign = unit.Team != team;
        var side = foreign ? TargetTeam.Enemy : TargetTeam.Friendly;
        if (unit.Team == Team.None || (teamFilter & side) == 0 || (type & UnitFilter.KindOf(unit)) == 0 || unit.OutOfGame
            || (unit.Invulnerable && !flags.HasFlag(TargetFlags.Invulnerable)))
        {
            return false;
        }

        if (!foreign)
            return true;

        bool mustBeSeen = flags.HasFlag(TargetFlags.FowVisible) || (unit.Invisible && flags.HasFlag(TargetFlags.NoInvis));
        return (!unit.IsDebuffImmune || flags.HasFlag(TargetFlags.MagicImmuneEnemies)) && (!mustBeSeen || KelvoVision.Visible(unit, team));
    }

    public static Unit? Nearest(List<Unit> units, Vector3 point) => Area.Nearest(units, point);

    private static void KeepPassing(Team team, TargetTeam teamFilter, TargetType type, TargetFlags flags, List<Unit> units)
    {
        for (int i = units.Count - 1; i >= 0; i--)
        {
            if (!Passes(team, units[i], teamFilter, type, flags))
                units.RemoveAt(i);
        }
    }
}
