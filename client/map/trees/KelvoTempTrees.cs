using static Kelvo.Client.KelvoInstancedRenderer;

namespace Kelvo.Client;

/// <summary>Draws the trees that are planted during a match, as further instances of a map tree.</summary>
public static class KelvoTempTrees
{
    public const string Model = "tree_oak_00";

    private const int DegreesPerId = 137;

    private static readonly Dictionary<int, Vector3> places = [];
    private static readonly Dictionary<int, List<(Cell Cell, Matrix4x4 Matrix)>> shown = [];

    /// <summary>Starts listening to the client world's tree events. Calling it again does no harm.</summary>
    public static void Hook()
    {
        ClientWorld.EventReceived -= OnEvent;
        ClientWorld.EventReceived += OnEvent;
    }

    /// <summary>Makes the known trees those of a list, without touching the ones that stay.</summary>
    public static void Sync(IReadOnlyList<(int Index, Vector3 Pos)> trees)
    {
        foreach (int id in places.Keys.Except(trees.Select(tree => tree.Index)).ToList())
            Remove(id);
        foreach (var (id, position) in trees.Where(tree => !places.ContainsKey(tree.Index)))
            Add(id, position);
    }

    /// <summary>The id of the nearest temporary tree that is closer than a distance, or -1.</summary>
    public static int Nearest(Vector3 point, float maxDistance, out Vector3 position)
    {
        int nearest = -1;
        float bound = maxDistance * maxDistance;
        position = default;
        foreach (var (id, place) in places)
        {
            float distance = (place - point).Flat().LengthSquared();
            if (distance < bound)
            {
                nearest = id;
                bound = distance;
                position = place;
            }
        }

        return nearest;
    }

    public static void Add(int id, Vector3 position)
    {
        places[id] = position;
        var template = KelvoTrees.All.Find(static tree => tree.Model == Model) ?? KelvoTrees.At(0);
        if (KelvoTrees.Renderer is not { } renderer || shown.ContainsKey(id) || template?.Batch is null)
            return;

        var matrix = Maths.Trs(position, Maths.YawRotation(id * DegreesPerId % 360), template.Scale);
        var box = new Bounds(
            position + Vector3.UnitY * (template.Height / 2), new Vector3(2 * template.Radius, template.Height, 2 * template.Radius));
        var parts = shown[id] = [];
        foreach (var batch in BatchesLike(template, renderer))
        {
            if (CellFor(batch, position) is not { } cell)
                continue;
            cell.Add(matrix, Vector4.One);
            cell.Bounds.Encapsulate(box);
            parts.Add((cell, matrix));
        }
    }

    public static void Remove(int id)
    {
        places.Remove(id);
        if (!shown.Remove(id, out var parts))
            return;
        foreach (var (cell, matrix) in parts)
            cell.Remove(matrix);
    }

    /// <summary>Drops the trees of an earlier match, whose renderer is gone.</summary>
    internal static void Forget()
    {
        places.Clear();
        shown.Clear();
    }

    private static void OnEvent(SimEvent happened)
    {
        if (happened is { Kind: SimEventKind.TreeCut, Id: >= Trees.TempIndexBase })
            Remove(happened.Id);
        else if (happened is { Kind: SimEventKind.TreeRegrow, Id: >= Trees.TempIndexBase })
            Add(happened.Id, happened.Pos);
    }

    /// <summary>The template's own batch, and one batch for each other submesh of its model.</summary>
    private static IEnumerable<Batch> BatchesLike(KelvoTrees.Tree template, KelvoInstancedRenderer renderer)
    {
        var usedSubMeshes = new HashSet<int>();
        return renderer.Batches
            .Where(batch => batch is { PerInstanceTint: true, Mesh: { } mesh } && KelvoTrees.ModelOf(mesh.Name) == template.Model)
            .Where(batch => batch.SubMesh == template.Batch!.SubMesh
                ? batch.Material == template.Batch.Material
                : usedSubMeshes.Add(batch.SubMesh));
    }

    private static Cell? CellFor(Batch batch, Vector3 position) =>
        batch.Cells.Find(cell => cell.Bounds.Contains(position with { Y = cell.Bounds.Center.Y }))
        ?? batch.Cells.MinBy(cell => Vector3.DistanceSquared(cell.Bounds.Center, position));
}
