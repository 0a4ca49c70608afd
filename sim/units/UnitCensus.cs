namespace Kelvo.Sim;

/// <summary>The units that are asked for most, picked out of <see cref="Unit.All"/> at most once a step and in its order.</summary>
internal static class UnitCensus
{
    private static readonly List<HeroUnit> heroes = [];
    private static readonly List<Unit> heroLikes = [];
    private static readonly List<CreepUnit> sideCreeps = [];
    private static readonly List<BuildingUnit> towers = [];
    private static readonly List<WardUnit> wards = [];
    private static int countedAt = -1;

    /// <summary>The heroes of the two sides, dead ones too.</summary>
    public static List<HeroUnit> Heroes => Fresh(heroes);

    /// <summary>The living heroes and illusions of the two sides.</summary>
    public static List<Unit> HeroLikes => Fresh(heroLikes);

    /// <summary>The living creeps of the two sides.</summary>
    public static List<CreepUnit> SideCreeps => Fresh(sideCreeps);

    /// <summary>The standing towers.</summary>
    public static List<BuildingUnit> Towers => Fresh(towers);

    /// <summary>The living wards.</summary>
    public static List<WardUnit> Wards => Fresh(wards);

    [ClearAtWorldStart]
    private static void Reset()
    {
        countedAt = -1;
        heroes.Clear();
        heroLikes.Clear();
        sideCreeps.Clear();
        towers.Clear();
        wards.Clear();
    }

    private static List<T> Fresh<T>(List<T> list)
    {
        if (countedAt != SimTime.Tick)
            Count();

        return list;
    }

    private static void Count()
    {
        Reset();
        countedAt = SimTime.Tick;
        foreach (var unit in Unit.All)
        {
            if (unit.Team is Team.Radiant or Team.Dire)
                Sort(unit);
        }
    }

    private static void Sort(Unit unit)
    {
        if (unit is HeroUnit hero)
            heroes.Add(hero);

        switch (unit)
        {
            case { IsAlive: false }:
                break;
            case CreepUnit creep:
                sideCreeps.Add(creep);
                break;
            case BuildingUnit { Kind: BuildingKind.Tower } tower:
                towers.Add(tower);
                break;
            case WardUnit ward:
                wards.Add(ward);
                break;
            case HeroUnit or IllusionUnit:
                heroLikes.Add(unit);
                break;
        }
    }
}
