/*
 * Builds the whole scenery in the constructor and hands it out through Placed. The steps choose
 * places by the relief, the playable distance, Marks and random draws, and add them through Put to
 * a list per model and role. Their order matters: lamps, slabs and others read Marks, which needs
 * the trunks, and the random sequence follows the order of the calls.
 */
namespace Kelvo.Content;

/// <summary>Places the models that make up a map's scenery. This file holds what all its parts share.</summary>
public sealed partial class Dresser
{
    private const int Seed = 7301;

    private readonly MapLayout layout;
    private readonly MapSource source;
    private readonly Relief relief;
    private readonly DistanceField playable;
    /// <summary>
    /// A fixed seed repeats the same draws on each run, as long as the calls keep their order.
    /// </summary>
    private readonly Random random = new(Seed);
    /// <summary>
    /// Keeps the order in which pairs of model and role first appear, which Placed passes on.
    /// </summary>
    private readonly OrderedDictionary<(string Model, SceneryRole Role), List<Placement>> groups = [];
    private readonly List<MapShape> trunks = [];

    public Dresser(MapLayout layout, Relief relief)
    {
        this.layout = layout;
        this.relief = relief;
        source = layout.Source;
        playable = DistanceField.Of(source.Grid, Relief.Reach, [source.Playable]);

        PlantTrees();
        // The trunks must be complete here, and Marks is null until this line has run.
        Marks = new GroundMarks(layout, relief, trunks);
        FaceCliffs();
        BuildRamps();
        DressFords();
        FurnishPlaces();
        LineRoads();
        LaySlabs();
        StrewNature();
        StrewDecor();
        SettleWildlife();
    }

    public GroundMarks Marks { get; }

    public IEnumerable<PlacedModel> Placed => groups.Select(group => new PlacedModel(group.Key.Model, group.Key.Role, [.. group.Value]));

    /// <summary>Closed high ground, on which nobody ever stands.</summary>
    private IEnumerable<GroundPatch> Crags => source.Patches.Where(patch => patch.Closed && patch.Shape is not RingShape);

    private static string Sided(MapPoint point, string model) => $"{MapModelNames.Side(point.IsLiving)}_{model}";

    private static float Metres(double units) => (float)(units * MapPoint.MetresPerUnit);

    private float Between(double low, double high) => (float)(low + (high - low) * random.NextDouble());

    /// <summary>
    /// At 0 or less this is never true and at 1 or more always, but a draw is used either way.
    /// </summary>
    private bool Chance(double probability) => random.NextDouble() < probability;

    /// <summary>
    /// With three variants the suffix runs from 0 to 2.
    /// </summary>
    private string AnyOf(string model, int variants) => $"{model}{random.Next(variants)}";

    private void Put(string model, SceneryRole role, Matrix4x4 matrix, Vector4? tint = null)
    {
        if (!groups.TryGetValue((model, role), out var placements))
            groups[(model, role)] = placements = [];
        placements.Add(new Placement(matrix, tint ?? Vector4.One));
    }

    private void Put(string model, SceneryRole role, Vector3 position, float yaw, Vector3 scale, Vector4? tint = null) =>
        Put(model, role, Maths.Trs(position, Maths.YawRotation(yaw), scale), tint);

    /// <summary>Stands a model on the ground; without a yaw it is turned at random.</summary>
    private void Stand(string model, SceneryRole role, MapPoint at, float? yaw = null, float scale = 1) =>
        Put(model, role, at.ToWorld(relief.HeightAt(at)), yaw ?? Between(0, 360), new Vector3(scale));

    /// <summary>
    /// Distances are negative inside, so a point on a ramp counts as near.
    /// </summary>
    private bool IsNearRamp(MapPoint point, double margin) => relief.Ramps.At(point) < margin;

    /// <summary>Whether a place is plain felt: dry, level, and clear of everything that is built or drawn there.</summary>
    private bool IsPlainGround(MapPoint point, double margin) =>
        Marks.Road.At(point) > margin
        && Marks.Paving.At(point) > margin
        && Marks.Camp.At(point) > margin
        && relief.LevelAt(point) > 0
        && relief.DistanceToCliff(point) > margin + 30
        && !IsNearRamp(point, margin + 30);

    private bool IsInBase(MapPoint point) => Array.Exists(source.Patches, patch => patch.Bare && patch.Shape.Covers(point));
}
