using System.Text.RegularExpressions;

namespace Kelvo.Sim;

/// <summary>Creates the map's buildings. What a building is follows from the name of its map entry.</summary>
public static partial class KelvoBuildings
{
    /// <summary>Returns how many were created.</summary>
    public static int Setup()
    {
        int count = 0;
        foreach (var entry in MapData.Buildings)
        {
            if (Create(entry) is not null)
                count++;
        }

        KelvoNav.Invalidate();
        Log.Info($"[Kelvo] зданий-юнитов: {count}");
        return count;
    }

    /// <summary>Null for an entry that is no building, has no definition or exists already.</summary>
    public static BuildingUnit? Create(MapData.Building entry)
    {
        string name = entry.Name.Replace("[PR#]", "");
        string viewKey = $"{entry.Group}/{entry.Name}";
        if (Identify(entry.Group, name) is not { } plan || !GameData.HasUnit(plan.Unit))
            return null;
        if (BuildingUnit.AllBuildings.Exists(other => other.ViewKey == viewKey))
            return null;

        var building = new SceneObject(name, entry.Position, Maths.YawRotation(entry.Yaw)).Add<BuildingUnit>();
        building.Init(plan.Unit, plan.Side == "good" ? Team.Radiant : Team.Dire, plan.Kind, plan.Tier, plan.Lane, viewKey);
        building.SetMapLinks(name, entry.InvulnCount, entry.VulnOnCreepSpawn, entry.ReduceInvuln);
        building.SetLook(entry);
        return building;
    }

    private static Plan? Identify(string group, string name)
    {
        if (Tower().Match(name) is { Success: true } tower)
        {
            string side = tower.Groups[1].Value;
            int tier = int.Parse(tower.Groups[2].Value);
            string lane = tower.Groups[3].Value;
            return tier == 4
                ? new Plan($"npc_kelvo_{side}guys_tower4", side, BuildingKind.Tower, tier)
                : new Plan($"npc_kelvo_{side}guys_tower{tier}_{lane}", side, BuildingKind.Tower, tier, lane);
        }
        if (Barracks().Match(name) is { Success: true } barracks)
        {
            string side = barracks.Groups[1].Value;
            string troops = barracks.Groups[2].Value;
            string lane = barracks.Groups[3].Value;
            return new Plan($"npc_kelvo_{side}guys_{troops}_rax_{lane}", side, BuildingKind.Barracks, 3, lane);
        }
        if (group == "ent_kelvo_fountain")
            return new Plan("kelvo_fountain", name.Contains("good") ? "good" : "bad", BuildingKind.Fountain);
        if (Ancient().Match(name) is { Success: true } ancient)
            return new Plan($"npc_kelvo_{ancient.Groups[1]}guys_fort", ancient.Groups[1].Value, BuildingKind.Ancient);
        if (group == "npc_kelvo_building" && Filler().Match(name) is { Success: true } filler)
            return new Plan($"npc_kelvo_{filler.Groups[1]}guys_fillers", filler.Groups[1].Value, BuildingKind.Filler);
        return null;
    }

    [GeneratedRegex("kelvo_(good|bad)guys_tower([0-9])_?(top|mid|bot)?")]
    private static partial Regex Tower();

    [GeneratedRegex("(good|bad)_rax_(melee|range)_(top|mid|bot)")]
    private static partial Regex Barracks();

    [GeneratedRegex("kelvo_(good|bad)guys_fort")]
    private static partial Regex Ancient();

    [GeneratedRegex("(good|bad)_filler_[0-9]+")]
    private static partial Regex Filler();

    private sealed record Plan(string Unit, string Side, BuildingKind Kind, int Tier = 0, string Lane = "");
}
