/*
 * Decides for a point whether the woods must leave it free. The constructor reads the wobble and
 * bend settings and turns camps, fixtures, ramps and buildings into shapes once; openings and
 * lanes are taken from the source at each test. MapForest asks IsFree when it plants rows and
 * IsSpared, with narrower margins, before it plants a tree that seals a gap.
 */
namespace Kelvo.Content;

/// <summary>The ground that the woods leave free: lanes, paths, clearings and the room round everything that is placed.</summary>
public sealed class ForestOpenings
{
    /// <summary>
    /// The spare margins are smaller than the free ones, so sealing trees may come closer than
    /// rows: a point 50 from a camp's clearing is free at 64 but not spared at 40.
    /// </summary>
    private const double FreeMargin = 64;
    private const double SpareMargin = 40;
    private const double BuildingFreeMargin = 240;
    private const double BuildingSpareMargin = 210;
    private const double SmallestHull = 96;
    private const double RampMargin = 40;

    private readonly MapSource source;
    private readonly MapShape[] buildings;
    private readonly MapShape[] placed;
    private readonly double wobbleSize;
    private readonly double laneWobble;
    private readonly double pathWobble;
    private readonly double bendSize;
    private readonly double bendAmount;

    public ForestOpenings(MapSource source)
    {
        this.source = source;
        var forest = source.Root["forest"];
        Seed = forest["seed"].Whole;
        wobbleSize = forest["wobble"]["size"].Number;
        laneWobble = forest["wobble"]["lanes"].Number;
        pathWobble = forest["wobble"]["paths"].Number;
        bendSize = forest["bend"]["size"].Number;
        bendAmount = forest["bend"]["amount"].Number;

        double apron = forest["rampApron"].Number;
        // A building with a small or zero hull still counts with a radius of 96, so rows keep at
        // least 336 away from its centre.
        buildings = [.. source.Buildings.Select(building => new DiscShape(building.At, Math.Max(building.Hull, SmallestHull)))];
        placed =
        [
            .. source.Camps.Select(camp => new DiscShape(camp.At, camp.Clearing)),
            .. source.Fixtures.Select(fixture => new DiscShape(fixture.At, fixture.Clear)),
            .. source.Ramps.Select(r => new BandShape(r.Low - r.Direction * apron, r.High + r.Direction * apron, r.Width / 2 + RampMargin)),
        ];
    }

    /// <summary>
    /// IsFree uses the seed itself and Bend the next two, which gives the shifts along X and Y
    /// separate noise.
    /// </summary>
    public int Seed { get; }

    /// <summary>Whether the rows of trees leave a point out.</summary>
    public bool IsFree(MapPoint point)
    {
        double wobble = MapNoise.Value(point, wobbleSize, Seed);
        // Shifting the tested point rather than the shape makes the edges of lanes and paths
        // wander.
        var bent = Bend(point);
        return placed.Any(shape => shape.Covers(point, FreeMargin))
            || buildings.Any(shape => shape.Covers(point, BuildingFreeMargin))
            || source.Openings.Any(opening => opening.Shape.Covers(opening.Straight ? point : bent, FreeMargin + pathWobble * wobble))
            || source.Lanes.Any(lane => lane.Band.Covers(bent, laneWobble * wobble));
    }

    /// <summary>Whether even a tree that would seal a gap must stay away from a point.</summary>
    public bool IsSpared(MapPoint point)
    {
        // This must be the same bend as in IsFree, so that sealing trees respect the paths where
        // they really run. Lanes get a negative margin: a sealing tree may stand in their outer
        // 40.
        var bent = Bend(point);
        return placed.Any(shape => shape.Covers(point, SpareMargin))
            || buildings.Any(shape => shape.Covers(point, BuildingSpareMargin))
            || source.Openings.Any(opening => opening.Shape.Covers(opening.Straight ? point : bent, SpareMargin))
            || source.Lanes.Any(lane => lane.Band.Covers(bent, -SpareMargin));
    }

    /// <summary>The place at which wandering paths and lanes are tested for a point.</summary>
    public MapPoint Bend(MapPoint point) =>
        point + new MapPoint(MapNoise.Value(point, bendSize, Seed + 1) - 0.5, MapNoise.Value(point, bendSize, Seed + 2) - 0.5) * bendAmount;
}
