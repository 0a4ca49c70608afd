using static Kelvo.Client.KelvoInstancedRenderer;

namespace Kelvo.Client;

/// <summary>The map's trees as they are drawn. After <see cref="Align"/>, entry i is the simulation's tree i.</summary>
public static class KelvoTrees
{
    private const float SquaresPerMetre = 0.5f;
    private const float MatchDistanceSquared = 1;

    public static readonly List<Tree> All = [];

    /// <summary>Raised after a drawn tree died or came back.</summary>
    public static event Action? Changed;

    public static KelvoInstancedRenderer? Renderer { get; private set; }

    /// <summary>A mesh name up to its first dot.</summary>
    public static string ModelOf(string meshName) => meshName.IndexOf('.') is > 0 and var dot ? meshName[..dot] : meshName;

    /// <summary>Takes the trees from the tinted batches of a renderer.</summary>
    public static void Init(KelvoInstancedRenderer? renderer)
    {
        if (renderer != Renderer)
            KelvoTempTrees.Forget();
        All.Clear();
        Renderer = renderer;
        foreach (var batch in renderer?.Batches.Where(batch => batch is { PerInstanceTint: true, Mesh: not null }) ?? [])
        {
            foreach (var cell in batch.Cells)
                All.AddRange(cell.Matrices.Select((matrix, i) => new Tree(batch, cell, matrix, cell.TintAt(i))));
        }
    }

    /// <summary>Puts the trees into the order of the map data. A point without a drawn tree gets an invisible one.</summary>
    public static void Align(IReadOnlyList<Vector3>? points)
    {
        if (points is not { Count: > 0 })
            return;
        var squares = All.ToLookup(tree => SquareOf(tree.Position));
        var taken = new HashSet<Tree>();
        var ordered = points.Select(point => TakeNearest(point, squares, taken) ?? new Tree(point)).ToList();
        ordered.AddRange(All.Where(tree => !taken.Contains(tree)));

        int withoutModel = points.Count - taken.Count;
        int extra = ordered.Count - points.Count;
        if (withoutModel > 0 || extra > 0)
            Log.Info(
                $"[KelvoTrees] деревья по данным карты: {points.Count}, без модели: {withoutModel}, моделей без дерева в данных: {extra}");
        All.Clear();
        All.AddRange(ordered);
    }

    public static void SetAlive(int index, bool alive)
    {
        if (At(index) is not { } tree || tree.Alive == alive)
            return;
        tree.Alive = alive;
        if (tree.Cell is not { } cell)
            return;
        if (alive)
            cell.Add(tree.Shown = tree.Matrix, tree.Tint);
        else
            cell.Remove(tree.Shown);
        Changed?.Invoke();
    }

    /// <summary>Draws a living tree at a share of its size.</summary>
    public static void SetShownScale(Tree? tree, float scale)
    {
        if (tree is not { Alive: true, Cell: { } cell } || cell.Matrices.IndexOf(tree.Shown) is not (>= 0 and var index))
            return;
        cell.Matrices[index] = tree.Shown = scale >= 1 ? tree.Matrix : Matrix4x4.CreateScale(scale) * tree.Matrix;
    }

    public static Tree? At(int index) => (uint)index < All.Count ? All[index] : null;

    private static (int X, int Z) SquareOf(Vector3 point) =>
        (Maths.Floor(point.X * SquaresPerMetre), Maths.Floor(point.Z * SquaresPerMetre));

    private static Tree? TakeNearest(Vector3 point, ILookup<(int X, int Z), Tree> squares, HashSet<Tree> taken)
    {
        Tree? nearest = null;
        float bound = MatchDistanceSquared;
        var (x, z) = SquareOf(point);
        for (int k = 0; k < 9; k++)
        {
            foreach (var tree in squares[(x + k / 3 - 1, z + k % 3 - 1)])
            {
                float distance = (tree.Position - point).Flat().LengthSquared();
                if (distance < bound && !taken.Contains(tree))
                {
                    nearest = tree;
                    bound = distance;
                }
            }
        }

        if (nearest is not null)
            taken.Add(nearest);
        return nearest;
    }

    /// <summary>One tree of the map.</summary>
    public sealed class Tree(Vector3 position)
    {
        public readonly Vector3 Position = position;
        public readonly float Height;
        public readonly float Radius;
        public readonly Batch? Batch;
        public readonly Cell? Cell;
        public readonly Matrix4x4 Matrix;
        public readonly Vector3 Scale;
        public readonly Vector4 Tint;
        public readonly string? Model;
        public bool Alive = true;

        /// <summary>The matrix that stands for the tree in its cell; smaller than <see cref="Matrix"/> while it grows back.</summary>
        public Matrix4x4 Shown;

        public Tree(Batch batch, Cell cell, Matrix4x4 matrix, Vector4 tint)
            : this(matrix.Translation)
        {
            Batch = batch;
            Cell = cell;
            Matrix = matrix;
            Shown = matrix;
            Tint = tint;
            Matrix4x4.Decompose(matrix, out Scale, out _, out _);
            var bounds = batch.Mesh!.Bounds;
            Height = bounds.Max.Y * Scale.Y;
            Radius = Math.Max(bounds.Extents.X * Scale.X, bounds.Extents.Z * Scale.Z);
            Model = ModelOf(batch.Mesh.Name);
        }
    }
}
