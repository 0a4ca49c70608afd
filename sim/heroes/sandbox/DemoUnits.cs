namespace Kelvo.Sim;

/// <summary>The units that the sandbox has spawned, and their coming and going.</summary>
internal static class DemoUnits
{
    private const int TeamMaxHeroes = 5;

    private static readonly List<int> ids = [];

    [ClearAtWorldStart]
    public static void Reset() => ids.Clear();

    public static void Write(List<int> into)
    {
        ids.RemoveAll(static id => !Exists(Entities.Get<Unit>(id)));
        into.AddRange(ids);
    }

    /// <summary>The player's own hero for 0 or its id, else one of the spawned units; null for any other.</summary>
    public static Unit? Selected(HeroUnit own, int id)
    {
        if (id == 0 || id == own.Id)
            return own;
        return ids.Contains(id) && Entities.Get<Unit>(id) is { } unit && Exists(unit) ? unit : null;
    }

    public static bool SpawnHero(string? name, Team team, Unit near)
    {
        if (!DemoCatalog.SpawnableHero(name) || MatchServer.CountHeroes(team) >= TeamMaxHeroes)
            return false;

        var hero = ServerMap.SpawnHero(name, team, KelvoNav.NearestWalkable(near.Position));
        Hold(hero);
        MatchServer.AddPlayer(hero, bot: true, link: null);
        return true;
    }

    public static bool SpawnDummy(Unit near)
    {
        if (GameData.Hero(HeroUnit.TargetDummyName) is null)
            return false;

        var dummy = ServerMap.SpawnHero(HeroUnit.TargetDummyName, Team.Neutral, KelvoNav.NearestWalkable(near.Position));
        MakeDummy(dummy);
        Hold(dummy);
        return true;
    }

    public static bool SpawnCreep(string? name, Unit near)
    {
        if (!DemoCatalog.SpawnableUnit(name))
            return false;

        Hold(CreepUnit.Spawn(name, Team.Neutral, KelvoNav.NearestWalkable(near.Position), near.Orders.Yaw + 180));
        return true;
    }

    /// <summary>Puts a fresh hero in the place of another. It keeps the seat, the gold and the courier, and nothing else.</summary>
    public static void Replace(HeroUnit old, string name)
    {
        var hero = ServerMap.SpawnHero(name, old.Team, old.Position);
        hero.SpawnPoint = old.SpawnPoint;
        hero.Orders.SetYaw(old.Orders.Yaw);
        hero.SpendGold(hero.Gold);
        hero.RefundGold(old.Gold);
        if (name == old.Def.Name)
            hero.Appearance = old.Appearance;
        if (name == HeroUnit.TargetDummyName)
            MakeDummy(hero);
        if (ids.Contains(old.Id))
            Hold(hero);

        MatchServer.PlayerOf(old)?.Hero = hero;
        CourierUnit.Of(old)?.Rebind(hero);
        Remove(old);
    }

    public static void Remove(Unit unit)
    {
        ids.Remove(unit.Id);
        if (unit is HeroUnit hero && MatchServer.PlayerOf(hero) is { } player)
            MatchServer.RemovePlayer(player);
        UnitRemoval.Remove(unit);
    }

    private static void MakeDummy(HeroUnit dummy)
    {
        dummy.GrantSkillPoints(-dummy.SkillPoints);
        dummy.AddModifier(new TargetDummyModifier(), dummy, null, -1);
    }

    /// <summary>Lists the unit, and makes it stand still and attack nobody by itself.</summary>
    private static void Hold(Unit unit)
    {
        unit.Orders.Stop();
        unit.Orders.autoAcquire = false;
        ids.Add(unit.Id);
    }
}
