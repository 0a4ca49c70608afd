namespace Kelvo.Content;

/// <summary>
/// What is drawn on the ground, each as the distance to its edge: roads, paving, camp floors, trails and the woods' floor.
/// </summary>
public sealed class GroundMarks
{
    private const float Reach = 240;

    /// <summary>The pictures hold distances from minus to plus half of this, in metres.</summary>
    private const double EncodedSpan = 16;

    private const double RampRoadInset = 46;
    private const double RampRoadOverrun = 70;
    private const double PavingBeyondHull = 62;
    private const double FountainPaving = 400;
    private const double FixturePaving = 130;
    private const double ShopPaving = 190;
    private const double CampFloorShare = 0.78;

    private readonly MapLayout layout;
    private readonly Relief relief;

    public GroundMarks(MapLayout layout, Relief relief, IEnumerable<MapShape> trunks)
    {
        this.layout = layout;
        this.relief = relief;
        var source = layout.Source;
        DistanceField Of(IEnumerable<MapShape> shapes) => DistanceField.Of(relief.Grid, Reach, shapes);

        double roadHalfWidth = source.Root["lanes"]["roadHalfWidth"].Number;
        Road = Of(
        [
            .. source.Lanes.Select(lane => lane.Band.WithHalfWidth(roadHalfWidth)),
            .. source.Root["lanes"]["byways"].Items.Select(byway => byway.Shape()),
            .. source.Ramps.Select(RampRoad),
        ]);
        Paving = Of(
        [
            .. source.Buildings.Select(b => new DiscShape(b.At, b.Hull > 0 ? b.Hull * 1.05 + PavingBeyondHull : FountainPaving)),
            .. source.Fixtures.Where(f => relief.LevelAt(f.At) > 0).Select(fixture => new DiscShape(fixture.At, FixturePaving)),
            .. source.ShopKeepers.Select(keeper => new DiscShape(keeper.Point, ShopPaving)),
        ]);
        Camp = Of(source.Camps.Select(camp => new DiscShape(camp.At, camp.Clearing * CampFloorShare)));
        Tree = Of(trunks);
        Building = Of(source.Buildings.Where(b => b.Hull > 0).Select(building => new DiscShape(building.At, building.Hull * 0.6)));
        Trail = Trails(source, Of);
    }

    public DistanceField Road { get; }

    public DistanceField Paving { get; }

    public DistanceField Camp { get; }

    /// <summary>The distance to the nearest trunk.</summary>
    public DistanceField Tree { get; }

    public DistanceField Building { get; }

    /// <summary>The distance to the middle of the nearest path through the woods.</summary>
    public Func<MapPoint, float> Trail { get; }

    /// <summary>
    /// The first picture of the ground shader: the distances to the road, the waterline and the paving, and the occlusion.
    /// </summary>
    public Vector4 Surfaces(MapPoint point) =>
        new(Encode(Road.At(point)), Encode(relief.AboveWaterline(point)), Encode(Paving.At(point)), Occlusion(point));

    /// <summary>
    /// The second picture: the distances to the nearest trunk, the camp floor, the edge of the level underfoot and a trail.
    /// </summary>
    public Vector4 Surroundings(MapPoint point) =>
        new(Encode(Tree.At(point)), Encode(Camp.At(point)), Encode(relief.DistanceToCliff(point)), Encode(Trail(point)));

    /// <summary>How much of the sky a place sees: less under trees, beside buildings and at the foot of cliffs.</summary>
    public float Occlusion(MapPoint point)
    {
        float open = Fade(Tree.At(point), 120, 0.5f) * Fade(Building.At(point), 110, 0.45f);
        for (int level = 1; level <= relief.TopLevel; level++)
        {
            float distance = relief.Sheet(level).At(point);
            open *= distance > 0 ? Fade(distance, 120, 0.5f) : Fade(-distance, 24, 0.5f);
        }

        return float.Lerp(1, open, Maths.InverseLerp(-30, 40, relief.Ramps.At(point)));
    }

    private static float Encode(double units) => (float)(0.5 + units * MapPoint.MetresPerUnit / EncodedSpan);

    private static float Fade(float distance, float over, float darkest) => Maths.SmoothStep(darkest, 1, distance / over);

    /// <summary>A lane widens on its way down a ramp; any other ramp is sanded nearly from wall to wall.</summary>
    private MapShape RampRoad(Ramp ramp) => layout.Source.CarriesLane(ramp)
        ? new BandShape([new(ramp.Low + ramp.Direction * RampRoadInset, ramp.Width * 0.38),
            new(ramp.High + ramp.Direction * RampRoadOverrun, ramp.Width * 0.22)])
        : new GrownShape(new BoxShape(ramp.Low, ramp.High, ramp.HalfSpan - RampRoadInset - RampRoadOverrun), RampRoadOverrun);

    private static Func<MapPoint, float> Trails(MapSource source, Func<IEnumerable<MapShape>, DistanceField> measure)
    {
        DistanceField Paths(bool straight) => measure(
            from opening in source.Openings
            where opening.Straight == straight && opening.Shape is BandShape
            select ((BandShape)opening.Shape).WithHalfWidth(0));
        var straight = Paths(true);
        var wandering = Paths(false);
        var openings = new ForestOpenings(source);
        return point => Math.Min(straight.At(point), wandering.At(openings.Bend(point)));
    }
}
