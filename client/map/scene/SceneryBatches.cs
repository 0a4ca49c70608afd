/*
 * Turns placed models into batches for the instanced renderer: one for each entry that is not a
 * creature, then one for each colour of halo. Both sorts end in Fill, which spreads the instances
 * over square cells of ground and fits each cell's bounds around them. The sequence from From is
 * lazy, so batches are made as the caller enumerates it, and a second pass would make new ones.
 */
using static Kelvo.Client.KelvoInstancedRenderer;

namespace Kelvo.Client;

/// <summary>Sorts a map's placed models into fresh batches and cells, which a match is free to change.</summary>
internal static class SceneryBatches
{
    private const float CellSize = 14;

    /// <summary>Keeps a tree just outside the picture from losing the shadow that it throws into it.</summary>
    private static readonly Vector3 ShadowMargin = new(7, 0, 4);

    public static IEnumerable<Batch> From(PlacedModel[] placed) =>
        placed.Where(model => model.Role != SceneryRole.Creature).Select(ModelBatch).Concat(HaloBatches(placed));

    private static Batch ModelBatch(PlacedModel placed)
    {
        var role = placed.Role;
        var batch = new Batch
        {
            Name = placed.Model,
            Mesh = WorldProps.MeshOf(placed.Model),
            Material = MaterialOf(placed.Model),
            CastShadows = role is SceneryRole.Tree or SceneryRole.Solid or SceneryRole.Dressing,
            LowQuality = role is SceneryRole.Dressing or SceneryRole.GroundCover,
            Decor = role is SceneryRole.Decor,
            PerInstanceTint = role is SceneryRole.Tree,
        };
        return Fill(batch, placed.Placements, batch.Mesh.Bounds);
    }

    /// <summary>
    /// The first match wins, so a name that starts with "tree_" gets foliage even if it ends with
    /// "grass".
    /// </summary>
    private static Material MaterialOf(string model) => model switch
    {
        _ when model.StartsWith("tree_") => WorldProps.Foliage,
        _ when model.EndsWith("grass") => WorldProps.Grass,
        _ => WorldProps.Solid,
    };

    /// <summary>
    /// Halos are grouped by colour because the colour is set on the material. Models that share a
    /// glow colour therefore share a batch. The left matrix applies first: the halo is scaled and
    /// moved to its glow, then carried along by the model's placement.
    /// </summary>
    private static IEnumerable<Batch> HaloBatches(PlacedModel[] placed) =>
        from model in placed
        from glow in WorldProps.Models[model.Model].Glows
        where glow.HaloRadius > 0
        from placement in model.Placements
        group placement with { Matrix = WorldProps.HaloPlace(glow) * placement.Matrix } by glow.Color into halos
        let batch = new Batch
        {
            Name = "halo",
            Mesh = Primitives.FullScreen,
            Material = WorldProps.HaloOf(halos.Key),
            CastShadows = false,
            LowQuality = true,
        }
        select Fill(batch, [.. halos], new Bounds(Vector3.Zero, new Vector3(2)));

    private static Batch Fill(Batch batch, Placement[] placements, Bounds modelBounds)
    {
        var cells = new Dictionary<(int, int), Cell>();
        foreach (var (matrix, tint) in placements)
        {
            var box = modelBounds.Transformed(matrix);
            // Only the origin of a model picks its cell, so a large model can reach past the
            // square. Rounding down keeps the squares even across zero: with a size of 14, x = 30
            // falls in 2, x = 3 in 0 and x = -3 in -1.
            var key = (Maths.Floor(matrix.M41 / CellSize), Maths.Floor(matrix.M43 / CellSize));
            if (!cells.TryGetValue(key, out var cell))
                batch.Cells.Add(cells[key] = cell = new Cell { Bounds = box });
            cell.Bounds.Encapsulate(box);
            cell.Add(matrix, tint);
        }

        // The margin waits until the cells are full, so each cell gets it once and not once for
        // each tree.
        if (batch.PerInstanceTint)
            batch.Cells.ForEach(cell => cell.Bounds.Size += ShadowMargin);
        return batch;
    }
}
