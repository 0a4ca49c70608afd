namespace Kelvo.Engine;

/// <summary>
/// Finds simpler levels of a mesh by moving points onto their neighbours, as long as they stay close to all the original faces that
/// they have come to stand for. No vertex is changed or added.
/// </summary>
public sealed class MeshSimplifier
{
    /// <summary>A level with more than this share of the previous one's triangles is not worth keeping.</summary>
    private const float WorthwhileShare = 0.85f;

    /// <summary>The cosine of the angle by which a move may tilt a face.</summary>
    private const float WidestTilt = 0.3f;

    /// <summary>The share of its brightness that a corner keeps at least.</summary>
    private const float DarkestShare = 0.4f;

    private const float WeldsPerMetre = 10_000;

    private static readonly float[] Errors = [0.02f, 0.04f, 0.06f, 0.08f, 0.1f, 0.14f, 0.2f, 0.28f, 0.38f, 0.5f];

    private readonly MeshVertex[] vertices;
    private readonly List<Point> points = [];
    private readonly List<Face> faces = [];

    private MeshSimplifier(Mesh mesh)
    {
        vertices = mesh.GetVertices<MeshVertex>().ToArray();
        var pointOf = Weld();
        for (int first = 0; first < mesh.IndexCount; first += 3)
        {
            int[] corners = [mesh.GetIndex(first), mesh.GetIndex(first + 1), mesh.GetIndex(first + 2)];
            AddFace(new Face(corners, Array.ConvertAll(corners, corner => pointOf[corner])));
        }

        faces.ForEach(PinOpenEdges);
    }

    /// <summary>The levels of a mesh of <see cref="MeshVertex"/>, the finest first.</summary>
    public static SimplerLevel[] LevelsOf(Mesh mesh)
    {
        var simplifier = new MeshSimplifier(mesh);
        var levels = new List<SimplerLevel>();
        foreach (float error in Errors)
        {
            simplifier.Simplify(error);
            if (simplifier.faces.Count * 3 <= WorthwhileShare * (levels.LastOrDefault()?.Indices.Length ?? mesh.IndexCount))
                levels.Add(new SimplerLevel(error, [.. simplifier.faces.SelectMany(simplifier.VerticesOf)]));
        }

        return [.. levels];
    }

    private static Plane PlaneThrough(Vector3 point, Vector3 normal) => new(normal, -Vector3.Dot(normal, point));

    /// <summary>Keeps the rim of an open surface from wandering inward.</summary>
    private static void PinOpenEdges(Face face)
    {
        for (int corner = 0; corner < 3; corner++)
        {
            var from = face.Points[corner];
            var to = face.Points[(corner + 1) % 3];
            if (from.Faces.Count(to.Faces.Contains) == 1)
            {
                var fence = PlaneThrough(from.Position, Vector3.Cross(to.Position - from.Position, face.Normal()).Normalized());
                from.Planes.Add(fence);
                to.Planes.Add(fence);
            }
        }
    }

    private static float ErrorOfMove(Point from, Point to) => from.Planes.Max(plane => Math.Abs(Plane.DotCoordinate(plane, to.Position)));

    /// <summary>Whether the move neither pinches the surface, nor flattens a last tetrahedron, nor folds a face over.</summary>
    private static bool KeepsShape(Point from, Point to)
    {
        int shared = from.Faces.Count(to.Faces.Contains);
        var around = from.Neighbours();
        var aroundTarget = to.Neighbours();
        return around.Intersect(aroundTarget).Count() == shared
            && around.Union(aroundTarget).Count() > 2 + shared
            && from.Faces.Except(to.Faces).All(face => Vector3.Dot(face.Normal(), face.Normal(from, to)) > WidestTilt);
    }

    private static void Move(Point from, Point to)
    {
        foreach (var face in from.Faces.ToArray())
        {
            if (face.Points.Contains(to))
            {
                face.Remove();
            }
            else
            {
                face.Points[Array.IndexOf(face.Points, from)] = to;
                to.Faces.Add(face);
            }
        }

        from.Faces.Clear();
        to.Planes.UnionWith(from.Planes);
    }

    /// <summary>Vertices that lie together and follow the same bone are one point of the surface.</summary>
    private Point[] Weld()
    {
        var known = new Dictionary<(Vector3, float), Point>();
        var pointOf = new Point[vertices.Length];
        foreach (var (index, vertex) in vertices.Index())
        {
            var key = (Vector3.Round(vertex.Position * WeldsPerMetre), vertex.Bone);
            if (!known.TryGetValue(key, out var point))
                points.Add(known[key] = point = new Point(vertex.Position));

            point.Vertices.Add(index);
            pointOf[index] = point;
        }

        return pointOf;
    }

    private void AddFace(Face face)
    {
        if (face.Points.Distinct().Count() < 3)
            return;

        faces.Add(face);
        foreach (var point in face.Points)
        {
            point.Faces.Add(face);
            point.Planes.Add(PlaneThrough(point.Position, face.Normal()));
        }
    }

    private void Simplify(float error)
    {
        while (MoveCheapestPoints(error))
        {
        }

        DropPartsSmallerThan(error);
        faces.RemoveAll(face => face.IsRemoved);
    }

    /// <summary>One round, in which each point takes part once at most. False when nothing could be moved.</summary>
    private bool MoveCheapestPoints(float error)
    {
        var moves = points.SelectMany(source => source.Neighbours().Select(to => (From: source, To: to, Error: ErrorOfMove(source, to))));
        var touched = new HashSet<Point>();
        foreach (var (from, to, _) in moves.Where(move => move.Error <= error).OrderBy(move => move.Error))
        {
            if (!touched.Contains(from) && !touched.Contains(to) && KeepsShape(from, to) && KeepsLight(from, to))
            {
                Move(from, to);
                touched.UnionWith([from, to]);
            }
        }

        points.RemoveAll(point => point.Faces.Count == 0);
        return touched.Count > 0;
    }

    /// <summary>Whether no face that is lit would be drawn out into the black of an underside.</summary>
    private bool KeepsLight(Point from, Point to)
    {
        float Brightness(int vertex) => vertices[vertex].Color.Rgb.Length();
        float brightest = to.Vertices.Max(Brightness);
        return from.Faces.Except(to.Faces)
            .All(face => brightest >= DarkestShare * Brightness(face.Corners[Array.IndexOf(face.Points, from)]));
    }

    /// <summary>A part goes when it covers less than a square of that size, seen from any side.</summary>
    private void DropPartsSmallerThan(float size)
    {
        const int SurfacePerOutline = 4;
        var parts = Parts().Select(part => (Faces: part, Area: part.Sum(face => face.Area))).OrderByDescending(part => part.Area);
        foreach (var part in parts.Skip(1).Where(part => part.Area < SurfacePerOutline * size * size))
            part.Faces.ForEach(face => face.Remove());
    }

    private IEnumerable<List<Face>> Parts()
    {
        var seen = new HashSet<Face>();
        foreach (var start in faces.Where(face => !face.IsRemoved && seen.Add(face)))
        {
            List<Face> part = [start];
            for (int i = 0; i < part.Count; i++)
                part.AddRange(part[i].Points.SelectMany(point => point.Faces).Where(seen.Add));

            yield return part;
        }
    }

    /// <summary>For each corner, that vertex of its point which best suits the face's direction and the colour it had.</summary>
    private IEnumerable<int> VerticesOf(Face face) => face.Points.Zip(face.Corners, (point, original) =>
        point.Vertices.Contains(original) ? original : point.Vertices.MaxBy(candidate =>
            Vector3.Dot(vertices[candidate].Normal, face.Normal())
            - Vector3.Distance(vertices[candidate].Color.Rgb, vertices[original].Color.Rgb)));

    private sealed class Point(Vector3 position)
    {
        public Vector3 Position { get; } = position;

        public List<int> Vertices { get; } = [];

        public List<Face> Faces { get; } = [];

        /// <summary>The original faces that the point stands for.</summary>
        public HashSet<Plane> Planes { get; } = [];

        public List<Point> Neighbours() => [.. Faces.SelectMany(face => face.Points).Where(point => point != this).Distinct()];
    }

    private sealed class Face(int[] corners, Point[] points)
    {
        /// <summary>The vertices that it had at first.</summary>
        public int[] Corners { get; } = corners;

        public Point[] Points { get; } = points;

        public bool IsRemoved { get; private set; }

        public float Area => AreaNormal(null, null).Length() / 2;

        /// <summary>As it is, or as it would be after a move.</summary>
        public Vector3 Normal(Point? from = null, Point? to = null) =>
            AreaNormal(from, to) is var normal && normal != Vector3.Zero ? Vector3.Normalize(normal) : normal;

        public void Remove()
        {
            IsRemoved = true;
            Array.ForEach(Points, point => point.Faces.Remove(this));
        }

        private Vector3 AreaNormal(Point? from, Point? to)
        {
            Vector3 At(int corner) => (Points[corner] == from ? to! : Points[corner]).Position;
            return Vector3.Cross(At(1) - At(0), At(2) - At(0));
        }
    }
}
