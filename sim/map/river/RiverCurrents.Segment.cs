namespace Kelvo.Sim;

public sealed partial class RiverCurrents
{
    /// <summary>One stretch of the river: the convex hull of four corners, with a floor below and a ceiling above its surface.</summary>
    public sealed class Segment
    {
        public const float HullBelow = 100;
        public const float HullAbove = 300;

        private const float OnPlane = 1e-5f;
        private const float MinDeterminant = 1e-8f;

        private readonly GroundBox box;

        /// <summary>The normal of each edge and the hull's extent along it.</summary>
        private readonly List<(Vector2 Normal, float Min, float Max)> axes = [];

        // Planes (a, b, c) whose height is a * x + b * z + c.
        private readonly List<Vector3> lower = [];
        private readonly List<Vector3> upper = [];

        public Segment(Vector3[] corners, Vector2 dir, int type)
        {
            Dir = dir;
            Type = type;
            Hull = ConvexHull([.. corners.Select(Ground).OrderBy(point => point.X).ThenBy(point => point.Y)]);
            box = GroundBox.Around(Hull);
            for (int i = 0; i < Hull.Count; i++)
                AddAxis(Hull[(i + 1) % Hull.Count] - Hull[i]);
            for (int i = 0; i < corners.Length; i++)
                AddPlane(corners[(i + 1) % 4], corners[(i + 2) % 4], corners[(i + 3) % 4], corners[i]);
        }

        /// <summary>Counter-clockwise.</summary>
        public IReadOnlyList<Vector2> Hull { get; }

        /// <summary>Downstream.</summary>
        public Vector2 Dir { get; }

        public int Type { get; }

        /// <summary>Whether an upright box with a square base touches the segment.</summary>
        public bool Touches(Vector2 at, float halfSize, float feet, float head)
        {
            if (!box.Touches(at, halfSize))
                return false;

            foreach (var (normal, min, max) in axes)
            {
                float middle = Vector2.Dot(normal, at);
                float reach = (MathF.Abs(normal.X) + MathF.Abs(normal.Y)) * halfSize;
                if (middle + reach < min || middle - reach > max)
                    return false;
            }

            return head > BottomAt(at) && feet < TopAt(at);
        }

        public float BottomAt(Vector2 at)
        {
            float bottom = float.NegativeInfinity;
            foreach (var plane in lower)
                bottom = MathF.Max(bottom, HeightOf(plane, at));
            return bottom;
        }

        public float TopAt(Vector2 at)
        {
            float top = float.PositiveInfinity;
            foreach (var plane in upper)
                top = MathF.Min(top, HeightOf(plane, at));
            return top;
        }

        private static float HeightOf(Vector3 plane, Vector2 at) => plane.X * at.X + plane.Y * at.Y + plane.Z;

        private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

        private static Vector2[] ConvexHull(Vector2[] sorted) => [.. LeftTurningChain(sorted), .. LeftTurningChain(sorted.Reverse())];

        /// <summary>One half of the hull, without its last point, which begins the other half.</summary>
        private static List<Vector2> LeftTurningChain(IEnumerable<Vector2> points)
        {
            List<Vector2> chain = [];
            foreach (var point in points)
            {
                while (chain.Count >= 2 && Cross(chain[^1] - chain[^2], point - chain[^2]) <= 0)
                    chain.RemoveAt(chain.Count - 1);
                chain.Add(point);
            }

            return chain[..^1];
        }

        private void AddAxis(Vector2 edge)
        {
            if (edge.Length() <= OnPlane)
                return;

            var normal = Vector2.Normalize(new Vector2(edge.Y, -edge.X));
            axes.Add((normal, Hull.Min(point => Vector2.Dot(normal, point)), Hull.Max(point => Vector2.Dot(normal, point))));
        }

        /// <summary>The plane through three corners bounds the surface on the side that is turned away from the fourth.</summary>
        private void AddPlane(Vector3 a, Vector3 b, Vector3 c, Vector3 leftOut)
        {
            var normal = Vector3.Cross(b - a, c - a);
            if (MathF.Abs(normal.Y) < MinDeterminant)
                return;

            var plane = new Vector3(-normal.X, -normal.Z, Vector3.Dot(normal, a)) / normal.Y;
            float above = Vector3.Dot(normal, leftOut - a) / normal.Y;
            if (above >= -OnPlane)
                lower.Add(plane with { Z = plane.Z - KelvoUnits.U(HullBelow) });
            if (above <= OnPlane)
                upper.Add(plane with { Z = plane.Z + KelvoUnits.U(HullAbove) });
        }
    }
}
