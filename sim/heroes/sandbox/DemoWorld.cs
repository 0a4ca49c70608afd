namespace Kelvo.Sim;

/// <summary>The sandbox's actions on the map: creep waves, towers and runes.</summary>
internal static class DemoWorld
{
    private const float RuneDistance = 200;
    private const float RuneMinSeparation = 50;
    private const float RuneRingOffset = 70;
    private const int RunePlacesPerRing = 8;
    private const int RunePlacesTried = 100;

    public static void SetLaneCreeps(bool on)
    {
        LaneSpawner.Instance?.Paused = !on;
        if (on)
        {
            LaneSpawner.Instance?.SpawnWaveNow();
            return;
        }

        foreach (var creep in Unit.All.FindAll(unit => unit.Object.Get<CreepAI>() is not null))
            UnitRemoval.Remove(creep);
    }

    public static void SetTowers(bool on)
    {
        foreach (var tower in BuildingUnit.AllBuildings.FindAll(IsSwitchedTower))
        {
            tower.RespawnBuilding();
            if (on)
                tower.Find<DemoHiddenModifier>()?.Destroy();
            else
                tower.AddModifier(new DemoHiddenModifier(), tower, null, -1);
        }
    }

    public static bool SpawnRune(HeroUnit hero, int type)
    {
        if (!hero.IsAlive || type is < 0 or > (int)RuneType.Shield)
            return false;

        var ahead = hero.Position + hero.Object.Forward.Flat().Normalized() * KelvoUnits.U(RuneDistance);
        var places = Enumerable.Range(0, RunePlacesTried).Select(attempt => RunePlace(ahead, attempt)).ToList();
        RuneSpawner.Create(KelvoHeight.Snap(places.FirstOrDefault(IsFreeForRune, places[^1])), (RuneType)type);
        return true;
    }

    private static bool IsSwitchedTower(BuildingUnit building) =>
        building is { Kind: BuildingKind.Tower, Def.Name: "npc_kelvo_goodguys_tower1_mid" or "npc_kelvo_badguys_tower1_mid" };

    /// <summary>The centre first, then wider and wider rings round it.</summary>
    private static Vector3 RunePlace(Vector3 centre, int attempt)
    {
        if (attempt == 0)
            return centre;

        (int ring, int step) = Math.DivRem(attempt - 1, RunePlacesPerRing);
        (float sin, float cos) = MathF.SinCos(MathF.Tau * step / RunePlacesPerRing);
        return centre + new Vector3(cos, 0, sin) * KelvoUnits.U(RuneRingOffset * (ring + 1));
    }

    private static bool IsFreeForRune(Vector3 place) =>
        KelvoNav.Walkable(place) && !RuneObject.All.Exists(rune => KelvoUnits.Flat(rune.Position, place) <= RuneMinSeparation);
}
