/*
 * Examines a finished map layout and returns a list of faults, each tied to the map entry that is
 * to blame. Run calls the checks one after another, and they add to the shared list through
 * Require, so one fault does not hide the next. The checks use two views of the map: the source,
 * with its named entries and positions, and the layout derived from it, with walkable cells,
 * terrain heights and cut-off ground. Questions of passage come down to layout.IsOpenAtStart, for
 * single points or sampled along a line by IsClear.
 */
namespace Kelvo.Content;

/// <summary>Finds what would spoil a match: ground that nobody can reach, blocked lanes, and things in the wrong place.</summary>
public sealed class MapCheck(MapLayout layout)
{
    /// <summary>Smaller pieces are slivers between a cliff and a wall, which nobody takes for a place to go.</summary>
    private const int LargestSliver = 24;

    /// <summary>A fallen building hides every minimap marker within this distance.</summary>
    private const double BuildingSpacing = 250;

    /// <summary>How far from its hull a tower shoots.</summary>
    private const double TowerRange = 720;

    /// <summary>How far from its own place a melee creep notices the hull of a building.</summary>
    private const double CreepAcquisition = 550;

    private const double UseRange = 200;
    /// <summary>
    /// How far the line tested by CheckRamps runs on beyond each end of a ramp.
    /// </summary>
    private const double RampApron = 100;

    private readonly MapSource source = layout.Source;
    private readonly List<MapFault> faults = [];

    /// <summary>
    /// The list belongs to the instance and is not cleared, so call this once for each MapCheck.
    /// </summary>
    public List<MapFault> Run()
    {
        CheckCutOffGround();
        CheckPartners(source.Root["ground"]["shapes"], source.Root["ground"]["ramps"], source.Root["buildings"], source.Root["camps"]);
        CheckBuildings();
        CheckCamps();
        CheckCreepWays();
        CheckRamps();
        CheckSpots();
        return faults;
    }

    /// <summary>
    /// The message is built before the condition is tested, even when all is well. That is why
    /// callers write "?." for a neighbour or tower that may be null.
    /// </summary>
    private void Require(bool condition, MapEntry entry, string message)
    {
        if (!condition)
            faults.Add(entry.Error(message));
    }

    private void CheckCutOffGround()
    {
        var seen = new HashSet<(int, int)>();
        // The filter is lazy and looks at "seen" as the loop advances, so each piece is handled
        // once. Turning the query into a list up front would report a piece once for each of its
        // cells.
        foreach (var first in layout.CutOff.Positions().Where(cell => layout.CutOff[cell.I, cell.J] && !seen.Contains(cell)))
        {
            var piece = layout.CutOff.Reachable(first);
            var cells = piece.Positions().Where(cell => piece[cell.I, cell.J]).ToList();
            seen.UnionWith(cells);
            // A cell from the middle of the list surely belongs to the piece, whereas an average
            // position could lie outside it.
            var (i, j) = cells[cells.Count / 2];
            var place = source.Grid.Centre(i, j);
            // The last patch that covers the place takes the blame; without one, it is the ground
            // as a whole.
            var cause = source.Patches.LastOrDefault(patch => patch.Shape.Covers(place))?.Entry ?? source.Root["ground"];
            // A piece of 24 cells passes, one of 25 is reported.
            Require(cells.Count <= LargestSliver, cause, $"{cells.Count} cells of ground round {place} are cut off: no way leads there");
        }
    }

    private void CheckPartners(params MapEntry[] lists)
    {
        // Names need to be unique only within their own list, and partners are sought there too.
        foreach (var entries in lists.Select(list => list.Items))
        {
            foreach (var entry in entries)
            {
                Require(entries.Count(other => other.Name == entry.Name) == 1, entry, $"the name \"{entry.Name}\" is used twice");
                // An entry at (300, -200) needs its partner at (-300, 200). For entries without
                // "at", the name alone decides.
                if (entry.Optional("partner")?.Text is { } partner)
                    Require(entries.Any(other => other.Name == partner && AreOpposite(entry, other)), entry,
                        $"there is no partner \"{partner}\" half a turn round the middle");
            }
        }
    }

    /// <summary>Only points are turned exactly; outlines are varied by hand.</summary>
    private static bool AreOpposite(MapEntry entry, MapEntry partner) =>
        entry.Optional("at") is null || entry.At == partner.At * -1;

    private void CheckBuildings()
    {
        foreach (var building in source.Buildings)
        {
            var entry = building.Entry;
            var (i, j) = source.Grid.CellOf(building.At);
            // Compared exactly, so a position that is slightly off the centre is a fault.
            Require(source.Grid.Centre(i, j) == building.At, entry, $"{entry.Name} must stand on the centre of a cell");
            Require(StandsLevel(building), entry, $"{entry.Name} does not stand on level, walkable ground");
            var neighbour =
                source.Buildings.FirstOrDefault(other => other != building && other.At.DistanceTo(building.At) <= BuildingSpacing);
            Require(neighbour is null, entry, $"{entry.Name} stands too close to {neighbour?.Entry.Name}");
            foreach (var name in entry.Optional("protects")?.Items ?? [])
                Require(source.Buildings.Any(other => other.Entry.Name == name.Text), name, $"there is no building \"{name.Text}\"");

            // Counts the buildings that name this one under "protects". With "shieldedBy" 2 and a
            // single protector, the entry is reported.
            int protectors =
                source.Buildings.Count(other => other.Entry.Optional("protects")?.Items.Any(n => n.Text == entry.Name) == true);
            Require(protectors >= (entry.Optional("shieldedBy")?.Whole ?? 0), entry, $"{entry.Name} waits for more protectors than it has");
        }
    }

    /// <summary>
    /// Probes one point on each side, a hull's length from the middle. Each must be walkable and
    /// exactly as high as the middle, so a building that juts onto a slope fails.
    /// </summary>
    private bool StandsLevel(MapBuilding building) => Fields.Sides.All(side =>
    {
        var edge = building.At + new MapPoint(side.I, side.J) * building.Hull;
        var (i, j) = source.Grid.CellOf(edge);
        return layout.Walkable[i, j] && layout.Terrain.HeightAt(edge) == layout.Terrain.HeightAt(building.At);
    });

    private void CheckCamps()
    {
        foreach (var camp in source.Camps)
        {
            // The edges count, not the centres: with a hull of 100 and a clearing of 200, the camp
            // must be at least 1020 away.
            var tower = source.Buildings.FirstOrDefault(
                building => building.Kind == "tower" && building.At.DistanceTo(camp.At) < TowerRange + building.Hull + camp.Clearing);
            Require(tower is null, camp.Entry, $"the {camp.Entry.Name} lies within the reach of {tower?.Entry.Name}");

            bool meant = camp.Entry.Flag("inWater");
            bool inWater = layout.Terrain.HeightAt(camp.At) < source.Water.Surface;
            // Wrong both ways: a camp in water without the flag, and a flagged camp on dry ground.
            Require(inWater == meant, camp.Entry, $"the {camp.Entry.Name} lies in the water, or not, against what \"inWater\" says");

            // Only the presence is tested here; CheckPartners makes sure that the partner exists
            // and lies opposite.
            Require(camp.Entry.Optional("partner") is not null, camp.Entry, $"the {camp.Entry.Name} has no partner on the other side");
            var neighbour = source.Camps.FirstOrDefault(other => other != camp && BoxesMeet(camp, other));
            Require(neighbour is null, camp.Entry,
                $"the boxes of the {camp.Entry.Name} and the {neighbour?.Entry.Name} meet: the creeps of one would keep the other empty");
        }
    }

    private static bool BoxesMeet(MapCamp camp, MapCamp other)
    {
        var gap = other.At - camp.At;
        // "box" is used as the reach from the centre to each side. Boxes that reach 300 and 200
        // along X overlap there when the centres are less than 500 apart, and they meet only if Y
        // overlaps as well. Touching edges do not count.
        var reach = camp.Entry["box"].Point + other.Entry["box"].Point;
        return Math.Abs(gap.X) < reach.X && Math.Abs(gap.Y) < reach.Y;
    }

    /// <summary>Creeps that end their way out of sight of a last tower would gather beside the main building that it protects.</summary>
    private void CheckWayEnd(MapEntry end)
    {
        // The main building nearest to the end of the way is taken as its target, and each
        // building that protects it must then be within notice from that end.
        var main = source.Buildings.Where(building => building.Kind == "main").MinBy(building => building.At.DistanceTo(end.Point));
        var missed = source.Buildings.FirstOrDefault(building =>
            building.Entry.Optional("protects")?.Items.Any(name => name.Text == main?.Entry.Name) == true
            && building.At.DistanceTo(end.Point) > CreepAcquisition + building.Hull);
        Require(missed is null, end, $"from the end of their way at {end.Point} the creeps cannot find {missed?.Entry.Name}");
    }

    private void CheckCreepWays()
    {
        foreach (var way in source.Lanes.SelectMany(lane => MapSource.Sides.Select(side => lane.Entry["creeps"][side])))
        {
            var from = way["spawn"].Point;
            foreach (var waypoint in way["path"].Items)
            {
                Require(IsClear(from, waypoint.Point), waypoint, $"the creeps' way from {from} to {waypoint.Point} is blocked");
                // Moves on even after a blocked leg, so each leg is judged by itself.
                from = waypoint.Point;
            }

            // Takes the last waypoint, so a path must have at least one.
            CheckWayEnd(way["path"].Items[^1]);
        }
    }

    private void CheckRamps()
    {
        foreach (var ramp in source.Ramps)
        {
            var apron = ramp.Direction * RampApron;
            // Testing beyond both ends also catches a ramp that is itself open but meets a wall at
            // its foot or top.
            Require(IsClear(ramp.Low - apron, ramp.High + apron), ramp.Entry, $"the {ramp.Entry.Name} is blocked, or leads nowhere");
        }
    }

    private bool IsClear(MapPoint from, MapPoint to)
    {
        // Keeps samples at most half a cell apart: a distance of 100 with cells of 64 gives 4
        // steps of 25. The added 1 also avoids a division by zero when both points are the same.
        int steps = (int)(from.DistanceTo(to) / (source.Grid.CellSize / 2)) + 1;
        return Enumerable.Range(0, steps + 1).All(step => layout.IsOpenAtStart(from + (to - from) * ((double)step / steps)));
    }

    private void CheckSpots()
    {
        foreach (var spot in SpotsThatMustBeOpen())
            Require(layout.IsOpenAtStart(spot.Point), spot, $"nobody can stand at {spot.Point}");
        foreach (var fixture in source.Fixtures)
        {
            // One open side is enough, since a player needs just one place to use the fixture
            // from.
            bool usable = Fields.Sides.Any(side => layout.IsOpenAtStart(fixture.At + new MapPoint(side.I, side.J) * UseRange));
            Require(usable, fixture.Entry, $"nobody can get near enough to use the {fixture.Entry.Name}");
        }
    }

    private IEnumerable<MapEntry> SpotsThatMustBeOpen()
    {
        var root = source.Root;
        // A map without a main boss adds no pits; with one, both the day and the night place must
        // be open.
        MapEntry[] pits = source.MainBoss is { } boss ? [boss["day"], boss["night"]] : [];
        var homes = MapSource.Sides.Select(source.Base).ToList();
        List<MapEntry> placed =
        [
            .. root["camps"].Items, .. root["runes"]["power"].Items, .. root["runes"]["bounty"].Items,
            .. pits, .. source.SecondBossSpots,
        ];
        // The placed entries carry their position under "at", while the others are positions
        // themselves, so a fault points at the position in either case.
        return
        [
            .. placed.Select(entry => entry["at"]),
            .. source.ShopKeepers,
            .. homes.SelectMany(home => home["heroSpawns"].Items.Concat(home["courierSpawns"].Items).Concat(home["gatheringSpots"].Items)),
            .. homes.Select(home => home["heroSpawn"]),
        ];
    }
}
