namespace Kelvo.Sim;

/// <summary>The unit query of creep abilities: a plain scan, or for the frequent callers a grid that may be two steps old.</summary>
public static class NeutralFind
{
    public const int Friendly = (int)TargetTeam.Friendly;
    public const int Enemy = (int)TargetTeam.Enemy;
    public const int Both = (int)TargetTeam.Both;
    public const int MagicImmuneEnemies = (int)TargetFlags.MagicImmuneEnemies;
    public const int Invulnerable = (int)TargetFlags.Invulnerable;
    public const int FowVisible = (int)TargetFlags.FowVisible;
    public const int NoInvis = (int)TargetFlags.NoInvis;

    /// <summary>Heroes and creeps, but no couriers.</summary>
    public const TargetType Fighters = TargetType.Hero | TargetType.Creep;

    /// <summary>While set, <see cref="InRadius"/> answers from the grid.</summary>
    [SurvivesWorld]
    public static bool Cached;

    private static readonly NeutralGrid grid = new();

    [ClearAtWorldStart]
    public static void Invalidate() => grid.Clear();

    public static void InRadius(Team team, Vector3 center, float radius, int teamFilter, TargetType type, int flags, List<Unit> result)
    {
        if (Cached)
        {
            InRadiusCached(team, center, radius, teamFilter, type, flags, result);
            return;
        }

        Unit.InRadius(center, radius, result);
        KeepPassing(team, teamFilter, type, flags, result);
    }

    /// <summary>The grid's answer, which leaves buildings and wards out.</summary>
    public static void InRadiusCached(
        Team team, Vector3 center, float radius, int teamFilter, TargetType type, int flags, List<Unit> result)
    {
        grid.Query(center, radius, result);
        KeepPassing(team, teamFilter, type, flags, result);
    }

    public static bool Passes(Team team, Unit unit, int teamFilter, TargetType type, int flags)
    {
        bool foreign = unit.Team != team;
        if (unit.Team == Team.None || (teamFilter & (foreign ? Enemy : Friendly)) == 0 || (type & UnitFilter.KindOf(unit)) == 0
            || unit.OutOfGame || ((flags & Invulnerable) == 0 && unit.Invulnerable))
        {
            return false;
        }

        bool mustBeSeen = (flags & FowVisible) != 0 || ((flags & NoInvis) != 0 && unit.Invisible);
        return !foreign
            || (((flags & MagicImmuneEnemies) != 0 || !unit.IsDebuffImmune) && (!mustBeSeen || KelvoVision.Visible(unit, team)));
    }

    public static Unit? Nearest(List<Unit> units, Vector3 point) => Area.Nearest(units, point);

    private static void KeepPassing(Team team, int teamFilter, TargetType type, int flags, List<Unit> units)
    {
        for (int i = units.Count - 1; i >= 0; i--)
        {
            if (!Passes(team, units[i], teamFilter, type, flags))
                units.RemoveAt(i);
        }
    }
}
