namespace Kelvo.Sim;

/// <summary>One against one in the middle lane: the second death or the first tower loses.</summary>
public static class DuelRules
{
    public const int DeathsToLose = 2;

    private const string MiddleLane = "mid";

    private static bool over;

    public static bool Active => MatchServer.Mode == MatchMode.Mid1v1;

    public static bool LaneEnabled(string? lane) => !Active || lane?.Contains(MiddleLane, StringComparison.OrdinalIgnoreCase) == true;

    /// <summary>A tower that stays invulnerable for the whole duel.</summary>
    public static bool SideTower(BuildingUnit building) => building.Kind == BuildingKind.Tower && !LaneEnabled(building.TargetName);

    [ClearAtWorldStart]
    public static void Begin() => over = false;

    public static void HeroDied(HeroUnit hero, DamageInfo blow)
    {
        if (Active && !over && hero.Deaths >= DeathsToLose)
            Lose(hero.Team, blow.Attacker);
    }

    [SubscribeOnce]
    private static void Hook()
    {
        BuildingUnit.Destroyed += TowerLost;
        BuildingUnit.GameOver += _ => over = true;
    }

    private static void TowerLost(BuildingUnit building, Unit? killer)
    {
        if (Active && !over && building.Kind == BuildingKind.Tower && Exists(killer) && killer.Team != building.Team)
            Lose(building.Team, killer);
    }

    private static void Lose(Team side, Unit? by)
    {
        over = true;
        Log.Info($"[Server] «1 на 1 · мид»: {side} проиграли");
        BuildingUnit.AllBuildings.Find(
            building => building is { IsAlive: true, Kind: BuildingKind.Ancient } && building.Team == side)?.Collapse(by);
    }
}
