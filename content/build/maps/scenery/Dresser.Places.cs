/*
 * Sets camps, rune pads, shops, gates, lair floors, lamps and loose slabs on the map. The
 * constructor runs FurnishPlaces, LineRoads and LaySlabs after Marks is built, since lamps and
 * slabs are placed by its distances. The jitter comes from one shared random stream, so an added
 * or dropped draw shifts the later random choices.
 */
namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const float FacingCamera = 180;
    private const double LampSpacing = 590;
    private const double LampBesideRoad = 47;
    private const double GatePostOffset = 224;
    private const int CampRimSteps = 12;

    private void FurnishPlaces()
    {
        var root = source.Root;
        foreach (var camp in source.Camps)
            FurnishCamp(camp);
        // A pad follows the ground but lies no deeper than 6 units below the water surface.
        foreach (var rune in root["runes"]["power"].Items.Concat(root["runes"]["bounty"].Items))
            Put("rune_pad", SceneryRole.Backdrop, rune.At.ToWorld(Math.Max(relief.HeightAt(rune.At), source.Water.Surface - 6)), 0,
                Vector3.One);
        foreach (var keeper in source.ShopKeepers.Select(entry => entry.Point))
            Stand(Sided(keeper, "shop"), SceneryRole.Solid, keeper, FacingCamera);
        foreach (var gate in root["gates"].Items)
        {
            var along = MapPoint.FromYaw(gate["yaw"].Number) * GatePostOffset;
            Stand(Sided(gate.At, "gatepost"), SceneryRole.Solid, gate.At + along, FacingCamera);
            Stand(Sided(gate.At, "gatepost"), SceneryRole.Solid, gate.At - along, FacingCamera);
        }

        foreach (var circle in relief.Circles)
            Stand("lair_floor", SceneryRole.Backdrop, circle.Centre, 0);
        foreach (var spot in source.SecondBossSpots)
            Stand("lair_floor", SceneryRole.Backdrop, spot.At, 0, scale: 0.6f);
    }

    /// <summary>Standing stones, a fire, a log and bones, round the rim wherever the woods or a cliff close it.</summary>
    private void FurnishCamp(MapCamp camp)
    {
        // Run this lazy query only once, as its angles are random. Steps of 30 degrees, each moved
        // by up to 6, leave neighbours 18 to 42 apart before the filter. A closed place with Y
        // -0.5 scores -0.3 and beats an open one with Y 0.5 at -0.7.
        var rim = Enumerable.Range(0, CampRimSteps)
            .Select(step => MapPoint.FromYaw(360.0 * step / CampRimSteps + Between(-6, 6)))
            .Where(ray => !IsNearRamp(camp.At + ray * camp.Clearing, 90)
                && relief.LevelAt(camp.At + ray * camp.Clearing) == relief.LevelAt(camp.At))
            .OrderByDescending(ray => ray.Y * 0.6 - (layout.IsOpenAtStart(camp.At + ray * (camp.Clearing + 150)) ? 1 : 0));
        string[] models = relief.LevelAt(camp.At) == 0
            ? ["camp_stone0", "camp_stone1", "camp_stone1"]
            : ["camp_stone0", "camp_stone1", "camp_fire", "camp_stone1", "camp_log", "camp_stone0", "camp_bones"];
        // Zip stops at the shorter list, so a camp with few free places goes without the last
        // models.
        foreach (var (ray, model) in rim.Zip(models))
        {
            double radius = camp.Clearing * (model.StartsWith("camp_stone") ? 0.84 : 0.66);
            Stand(model, SceneryRole.Solid, camp.At + ray * radius, ray.Yaw + 180, Between(0.9, 1.15));
        }
    }

    private void LineRoads()
    {
        double offset = source.Root["lanes"]["roadHalfWidth"].Number + LampBesideRoad;
        foreach (var nodes in source.Lanes.Select(lane => lane.Band.Nodes))
        {
            double sinceLamp = 0.0;
            int side = 1;
            foreach (var (from, to) in nodes.Zip(nodes.Skip(1), (a, b) => (a.At, b.At)))
            {
                // Unfit ground leaves the distance running, so the lamp moves to the next suitable
                // node: with nodes 200 apart the first try is at 600.
                sinceLamp += from.DistanceTo(to);
                var at = to + (to - from).Direction.Left * (offset * side);
                if (sinceLamp < LampSpacing || !IsPlainGround(at, 20))
                    continue;
                Stand(Sided(at, "lamp"), SceneryRole.Solid, at);
                sinceLamp = 0;
                side = -side;
            }
        }
    }

    /// <summary>Remains of paving on the roads: in groups, and thick on the ramps that lanes climb.</summary>
    private void LaySlabs()
    {
        foreach (var at in Scatter.Over(source.Playable, 72, Seed + 2, jitter: 0.4)
            .Where(at => Marks.Road.At(at) < -45 && Marks.Paving.At(at) > 40))
        {
            var ramp = Array.Find(source.Ramps, ramp => ramp.Area.Covers(at, 50));
            // Noise of 0.8 gives (0.8 - 0.66) * 3.2 = 0.448 on level road but 1.216, a certainty,
            // on a ramp.
            double density = (MapNoise.Value(at, 260, Seed + 3) - (ramp is null ? 0.66 : 0.42)) * 3.2;
            // On a ramp 300 long, a slab must lie between 28 and 272 along it.
            bool fits = ramp is null
                ? relief.LevelAt(at) > 0
                : source.CarriesLane(ramp) && Math.Abs(ramp.Along(at) - ramp.Length / 2) < ramp.Length / 2 - 28;
            if (!fits || !Chance(Math.Max(density, 0.02)))
                continue;

            var slope = ramp is null
                ? Quaternion.Identity
                : Maths.LookRotation((ramp.High - ramp.Low).ToWorld(ramp.HighHeight - ramp.LowHeight));
            // The yaw is applied before the slope, so a turned slab still lies flat on the ramp.
            var place =
                Maths.Trs(at.ToWorld(relief.HeightAt(at)), slope * Maths.YawRotation(Between(0, 360)), new Vector3(Between(0.9, 1.5)));
            Put(Sided(at, "slab"), SceneryRole.GroundCover, place);
        }
    }
}
