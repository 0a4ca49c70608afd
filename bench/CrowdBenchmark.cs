/*
 * Fills a gallery stage with instanced trees and animated units, then measures the frame rate from
 * the game camera and from growing distances. The forest is a ring round a clearing, and the army
 * stands inside it, both placed by the same spiral. Rasterising is skipped unless the options ask
 * for it, so by default the figures show the renderer's own work. The setup order matters: the
 * choice about rasterising comes before the host, and the stage and quality before the views.
 */
namespace Kelvo.Bench;

/// <summary>The renderer under more load than any match gives it: a whole forest and a whole army in one view.</summary>
internal sealed class CrowdBenchmark : Benchmark
{
    private const int Trees = 3000;
    private const int Creeps = 150;
    private const int Heroes = 10;
    private const float ClearingRadius = 16;
    private const float CellSize = 16;
    private const float OverviewDistance = 220;
    private const float GoldenAngle = 137.5f;

    private static readonly float[] DistancesBetween = [45, 70, 110, 160];
    /// <summary>
    /// Trees are sorted into cells by the position of their trunk, so the box is wider than the
    /// cell to take in the crowns that reach over its edge.
    /// </summary>
    private static readonly Vector3 CellWithCrowns = new(CellSize + 4, 12, CellSize + 4);
    private static readonly string[] CreepKinds =
    [
        "npc_kelvo_creep_goodguys_melee", "npc_kelvo_creep_badguys_melee", "npc_kelvo_creep_goodguys_ranged",
        "npc_kelvo_creep_badguys_ranged", "npc_kelvo_goodguys_siege", "npc_kelvo_badguys_siege",
    ];

    public override string Name => "crowd";

    public override string Summary =>
        "3,000 trees, 150 creeps and 10 heroes in one view (budget 0.6 ms without the GPU's time); --quality high --frames 1000, "
        + "--rasterise (with that time, and 100 frames) --picture FILE";

    public override void Run(CommandLine options)
    {
        // A picture needs its pixels, so asking for one turns rasterising on as well.
        bool rasterise = options.Has("rasterise") || options.Has("picture");
        if (!rasterise)
            Linux.SkipRasterising();

        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        var stage = new GalleryStage(host, "", options);
        stage.AddGround();
        KelvoQuality.Apply(options.Choice("quality", KelvoQualityLevel.High));
        PlantForest();
        RaiseArmy();

        Console.WriteLine($"device: {Gpu.Name}");
        int frames = options.Number("frames", rasterise ? 100 : 1000);
        MeasureView(stage, "game camera", GalleryStage.GameDistance, frames);
        // Comes after the game camera's view, which is thus measured with the normal shadow
        // distance; only the wider views get the tripled one.
        RenderSettings.ShadowDistance *= 3;
        foreach (float distance in DistancesBetween)
            MeasureView(stage, $"from {distance} m", distance, frames);
        MeasureView(stage, "everything in view", OverviewDistance, frames);
    }

    private static void MeasureView(GalleryStage stage, string name, float distance, int frames)
    {
        void Frame()
        {
            stage.Host.Step();
            // Waits for the drawing to complete, so that its time falls into the frame that caused
            // it and no work piles up for later ones.
            Gpu.Finish();
        }

        stage.Camera.Orbit(Vector3.Zero, distance, GalleryStage.GamePitch);
        WarmUp(Frame, 3);
        MeasureRate(name, frames, Frame);
        if (stage.Options.Text("picture") is { } file)
            stage.Host.Screenshot(Path.ChangeExtension(file, $"{distance:0}.png"));
    }

    /// <summary>Evenly spread over a disc, or over a ring round a clearing.</summary>
    private static Vector3 Spiral(int index, float spacing, float clearing = 0) =>
        (Vector3.UnitZ * MathF.Sqrt(clearing * clearing + index * spacing * spacing / MathF.PI)).RotatedY(index * GoldenAngle);

    private static void PlantForest()
    {
        WorldProps.Publish();
        // Takes only the tree models whose name ends in a digit.
        var kinds = WorldProps.Models.Keys.Where(name => name.StartsWith("tree_") && char.IsDigit(name[^1])).ToList();
        var forest = new SceneObject("Forest").Add<KelvoInstancedRenderer>();
        // Deals the trees out to the kinds in turn and groups them, one batch for each kind. The
        // distance from the middle grows from 16 for the first tree to about 82 for the last.
        var places = Enumerable.Range(0, Trees).GroupBy(tree => kinds[tree % kinds.Count], tree => Spiral(tree, 2.6f, ClearingRadius));
        foreach (var ofKind in places)
        {
            var batch = new KelvoInstancedRenderer.Batch
            {
                Mesh = WorldProps.MeshOf(ofKind.Key),
                Material = WorldProps.Foliage,
                PerInstanceTint = true,
            };
            // Rounding gives the nearest cell centre: a tree at x = 20 has 20 / 16 = 1.25, so it
            // belongs to cell 1, centred on 16. The key times CellSize is therefore the middle of
            // the bounds, not a corner.
            batch.Cells.AddRange(ofKind.GroupBy(place => Vector3.Round(place / CellSize)).Select(inCell =>
            {
                var cell = new KelvoInstancedRenderer.Cell { Bounds = new Bounds(inCell.Key * CellSize, CellWithCrowns) };
                cell.Matrices.AddRange(inCell.Select(place => Matrix4x4.CreateTranslation(place)));
                return cell;
            }));
            forest.Batches.Add(batch);
        }
    }

    private static void RaiseArmy()
    {
        var units =
            UnitTemplates.Heroes().Take(Heroes).Concat(Enumerable.Range(0, Creeps).Select(creep => CreepKinds[creep % CreepKinds.Length]));
        foreach (var (index, npc) in units.Index())
        {
            // With a spacing of 2, the last of 160 units stands about 14.2 from the middle, still
            // inside the clearing of 16. Changing the counts or the spacing can push the army
            // among the trees.
            var view = UnitTemplates.Get(npc)!.Instantiate(Spiral(index, 2), Maths.YawRotation(index * GoldenAngle));
            // Half of the units run and half stand idle, so that both animations are part of the
            // load.
            view.Get<KelvoAnimator>()!.Play(index % 2 == 0 ? Activities.Run : Activities.Idle);
        }
    }
}
