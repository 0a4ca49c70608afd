/*
 * Gathers what the simulation places on a map into one object for serialization. Compose names the
 * sections and hands each map entry to a small method that shapes it, while positions pass through
 * OnGround, which puts them on the terrain and flattens them to three numbers. Most sections are
 * deferred queries over the layout, so their work, and any error in a zone's outline, happens when
 * the result is serialized. Property names here become the JSON keys, so renaming one changes the
 * file's format.
 */
using System.Text.Json.Nodes;
using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Composes "map_server": everything that the simulation places, in world metres.</summary>
public sealed class ServerDocument(MapLayout layout)
{
    /// <summary>
    /// The box limits are game units measured from the ground at the camp's centre, not from the
    /// board's zero height.
    /// </summary>
    private const double CampBoxBelow = 200;
    private const double CampBoxAbove = 400;
    private const int HomeShop = 0;

    private readonly MapSource source = layout.Source;
    private readonly MapEntry root = layout.Source.Root;

    public object Compose() => new
    {
        trees = layout.Trees.Select(tree => OnGround(source.Grid.Point(tree.I, tree.J))),
        buildings = source.Buildings.Select(Building),
        lanes = source.Lanes.SelectMany(lane => MapSource.Sides.Select(side => Lane(lane.Entry, side))),
        creeps = Array.Empty<object>(),
        camps = source.Camps.Select(Camp),
        spawns = ByTeam(home => OnGround(home["heroSpawn"].Point)),
        spawnPoints = ByTeam(home => OnGround(home["heroSpawns"])),
        light = JsonNode.Parse(root["light"].Json.ToString()),
        lights = JsonNode.Parse(root["lights"].Json.ToString()),
        botSpots = NumberedSpots("gatheringSpots", "bot_pregame_gathering_spot", first: 1),
        tormentor = source.SecondBossSpots.Select(spot => OnGround(spot.At)),
        objects = source.Fixtures.Select(fixture => MapObject(fixture.Entry, fixture.Group, team: 0))
            .Concat(root["gates"].Items.Select(gate => MapObject(gate, "npc_kelvo_base_blocker", source.TeamOf(gate["side"].Text)))),
        shops = MapSource.Sides.Select(side => Zone(source.Base(side)["homeShop"], HomeShop))
            .Concat(root["shops"].Items.Select(shop => Zone(shop, shop["type"].OneOf(("home", HomeShop), ("side", 1), ("secret", 2))))),
        courierNoVision = root["courierBlind"].Items.Select(zone => Zone(zone, 0)),
        courierSpawns = NumberedSpots("courierSpawns", "info_courier_spawn", first: 0),
        riverPaths = root["currents"].Items.Select(Current),
    };

    /// <summary>The word by which the game knows a side.</summary>
    private string SideWord(string side) => ((Team)source.TeamOf(side)).Word();

    /// <summary>
    /// Joins three sources: the building's own entry, the values for its kind, and the look of its
    /// side. Optional entries fall back to 0 or an empty list, while a missing ambient effect stays
    /// null.
    /// </summary>
    private object Building(MapBuilding building)
    {
        var entry = building.Entry;
        var kind = root["buildingKinds"][building.Kind];
        // The look may hold an effect for one kind, such as "towerDestroyFx" for a tower; without
        // it, the side's general "destroyFx" is used. Index 0 of the damage lists belongs to the
        // first damaged state and index 1 to the second.
        var look = root["buildingLooks"][entry["side"].Text];
        return new
        {
            group = kind["group"].Text,
            name = entry.Name,
            pos = OnGround(building.At),
            yaw = entry["yaw"].Number,
            invuln = entry.Optional("shieldedBy")?.Whole ?? 0,
            vulnOnCreepSpawn = entry.Flag("openFromFirstWave"),
            reduceInvuln = (entry.Optional("protects")?.Items ?? []).Select(name => name.Text),
            destroyFx = (look.Optional(building.Kind + "DestroyFx") ?? look["destroyFx"]).Text,
            destroySound = look["destroySound"].Text,
            ambientFx = look["ambientFx"].Optional(building.Kind)?.Text,
            dmgModel1 = MapModelNames.Damaged(MapModelNames.Of(building), 1),
            dmgModel2 = MapModelNames.Damaged(MapModelNames.Of(building), 2),
            dmgFx1 = look["damageFx"][0].Text,
            dmgFx2 = look["damageFx"][1].Text,
            dmgSound1 = look["damageSounds"][0].Text,
            dmgSound2 = look["damageSounds"][1].Text,
            dmgPct1 = look["damageBelow"][0].Number,
            dmgPct2 = look["damageBelow"][1].Number,
            hitloc = OnGround(building.At, kind["hitHeight"].Number),
            fxloc = OnGround(building.At, kind["fxHeight"].Number),
            modelHalfX = kind.Optional("modelHalfWidth")?.Number ?? 0,
            tint = look["tint"].Items.Select(channel => channel.Whole),
        };
    }

    private object Lane(MapEntry lane, string side) => new
    {
        name = $"{SideWord(side)} {lane.Name}",
        team = source.TeamOf(side),
        spawn = OnGround(lane["creeps"][side]["spawn"].Point),
        path = OnGround(lane["creeps"][side]["path"]),
    };

    /// <summary>
    /// The entry's "box" holds half extents, so both must be positive for min to lie below max.
    /// With ground at 100 units, the box reaches from -100 to 500, which ToWorld turns into -2.54
    /// and 12.7 metres. The third number of "stack" serves both as the yaw and as the arrow's
    /// direction.
    /// </summary>
    private object Camp(MapCamp camp)
    {
        var entry = camp.Entry;
        var half = entry["box"].Point;
        var stack = entry["stack"];
        float ground = layout.Terrain.HeightAt(camp.At);
        return new
        {
            name = entry.Name,
            type = entry["tier"].Whole,
            pos = OnGround(camp.At),
            yaw = stack[2].Number,
            minType = entry["variants"][0].Whole,
            maxType = entry["variants"][1].Whole,
            forced = entry.Optional("forced")?.Whole ?? -1,
            maxUpgrades = entry["growth"].Whole,
            pullType = entry["leash"].Whole,
            box = new
            {
                min = Numbers((camp.At - half).ToWorld(ground - CampBoxBelow)),
                max = Numbers((camp.At + half).ToWorld(ground + CampBoxAbove)),
            },
            timings = new
            {
                stack_start = stack[0].Whole,
                stack_end = stack[1].Whole,
                stack_arrow_direction = stack[2].Whole,
                radiant_pull = Pull(entry, MapSource.Sides[0]),
                dire_pull = Pull(entry, MapSource.Sides[1]),
            },
        };
    }

    /// <summary>
    /// Gives null when the camp has no "pull" or none for this side. Otherwise the entry holds two
    /// pairs of start and end, followed by the arrow's direction.
    /// </summary>
    private static object? Pull(MapEntry camp, string side) => camp.Optional("pull")?.Optional(side) is not { } pull ? null : new
    {
        pull_1_start = pull[0][0].Whole,
        pull_1_end = pull[0][1].Whole,
        pull_2_start = pull[1][0].Whole,
        pull_2_end = pull[1][1].Whole,
        pull_arrow_direction = pull[2].Whole,
    };

    private object MapObject(MapEntry entry, string group, int team) =>
        new { group, name = entry.Name, pos = OnGround(entry.At), yaw = entry["yaw"].Number, team };

    /// <summary>
    /// Node positions go through OnGround, but the radii are passed on as the line's half widths,
    /// without conversion to metres.
    /// </summary>
    private object Current(MapEntry current) => new
    {
        nodes = OnGround(current["line"]),
        radius = current["line"].Nodes().Select(node => node.HalfWidth),
        types = current["types"].Items.Select(type => type.Whole),
    };

    /// <summary>
    /// Shops and courier zones share this shape, and each gets exactly one hull, so its outline has
    /// to be convex.
    /// </summary>
    private object Zone(MapEntry zone, int type) => new
    {
        type,
        keeper = zone.Optional("keeper") is { } keeper ? OnGround(keeper.Point) : null,
        hulls = new[] { Hull(zone["outline"]) },
    };

    /// <summary>The planes round a convex outline, with normals that point outward.</summary>
    private static IEnumerable<double[]> Hull(MapEntry outline)
    {
        var corners = outline.Nodes().Select(node => node.At).ToArray();
        // The mean of the corners lies inside a convex outline, which makes it a reference for
        // telling outward from inward.
        var middle = corners.Aggregate((a, b) => a + b) * (1.0 / corners.Length);
        for (int i = 0; i < corners.Length; i++)
        {
            // Neighbouring corners must differ, since an edge of length zero has no direction.
            var normal = (corners[(i + 1) % corners.Length] - corners[i]).Direction.Left;
            // Flips a normal that points to the middle, so corners may be listed in either turning
            // sense. For a square from (0, 0) to (100, 100) listed counterclockwise, the edge at x
            // = 100 first gets (-1, 0); its product with (50, -50) is negative, so it becomes (1,
            // 0) with offset 100.
            normal *= Math.Sign(normal.Dot(corners[i] - middle));
            double offset = normal.Dot(corners[i]);
            // A corner beyond the plane of any edge means a dent. One game unit of tolerance lets
            // nearly straight corners and rounding pass.
            if (corners.Any(corner => normal.Dot(corner) > offset + 1))
                throw outline.Error("the outline of a zone must be convex");
            // World axes put height second, so the map's y goes third and the walls stand upright.
            // An offset of 100 units becomes 2.54 metres.
            yield return [normal.X, 0, normal.Y, offset * MapPoint.MetresPerUnit];
        }
    }

    /// <summary>
    /// Keys are the team numbers as text, because JSON object keys must be strings.
    /// </summary>
    private Dictionary<string, object> ByTeam(Func<MapEntry, object> value) =>
        MapSource.Sides.ToDictionary(side => source.TeamOf(side).ToString(), side => value(source.Base(side)));

    /// <summary>
    /// Numbering starts anew for each side, so the side's word in the key keeps the two sets apart;
    /// ToDictionary throws on a repeated key.
    /// </summary>
    private Dictionary<string, float[]> NumberedSpots(string key, string prefix, int first) =>
        MapSource.Sides
            .SelectMany(side => OnGround(source.Base(side)[key]).Select((spot, i) => ($"{prefix}_{SideWord(side)}_{first + i}", spot)))
            .ToDictionary();

    private IEnumerable<float[]> OnGround(MapEntry points) => points.Items.Select(point => OnGround(point.Point));

    private float[] OnGround(MapPoint point, double above = 0) => Numbers(layout.Terrain.OnGround(point, above));

    /// <summary>
    /// The order is x, height, y, as MapPoint.ToWorld lays out a position.
    /// </summary>
    private static float[] Numbers(Vector3 position) => [position.X, position.Y, position.Z];
}
