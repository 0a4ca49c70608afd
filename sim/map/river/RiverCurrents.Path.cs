namespace Kelvo.Sim;

public sealed partial class RiverCurrents
{
    /// <summary>One arm of the river as a chain of segments, and the units that it carries now.</summary>
    public sealed class Path
    {
        public readonly List<Segment> Segments = [];
        public readonly List<Unit> Touching = [];

        public Path(MapData.RiverPath river)
        {
            var nodes = river.Nodes;
            for (int k = 0; k + 1 < nodes.Length; k++)
            {
                var from = KelvoUnits.Above(nodes[k], 1);
                var to = KelvoUnits.Above(nodes[k + 1], 1);
                var fromBank = ToBank(river, k);
                var toBank = ToBank(river, k + 1);
                Vector3[] corners = [from + fromBank, from - fromBank, to - toBank, to + toBank];
                Segments.Add(new Segment(corners, Ground((to - from).Flat().Normalized()), river.Types.ElementAtOrDefault(k)));
            }

            Box = GroundBox.Around(Segments.SelectMany(segment => segment.Hull));
        }

        public GroundBox Box { get; }

        public float NextThink { get; set; }

        /// <summary>The level way from a node to its bank, square to the mean of the stretches that meet there.</summary>
        private static Vector3 ToBank(MapData.RiverPath river, int node)
        {
            var nodes = river.Nodes;
            var arriving = (nodes[node] - nodes[Math.Max(node - 1, 0)]).Normalized();
            var leaving = (nodes[Math.Min(node + 1, nodes.Length - 1)] - nodes[node]).Normalized();
            var along = (arriving + leaving).Flat().Normalized();
            return new Vector3(-along.Z, 0, along.X) * KelvoUnits.U(river.Radius.ElementAtOrDefault(node));
        }
    }

    /// <summary>A rectangle on the ground, parallel to the map's axes.</summary>
    public readonly record struct GroundBox(Vector2 Min, Vector2 Max)
    {
        public static GroundBox Around(IEnumerable<Vector2> points) => points.Aggregate(
            new GroundBox(new Vector2(float.MaxValue), new Vector2(float.MinValue)),
            (box, point) => new GroundBox(Vector2.Min(box.Min, point), Vector2.Max(box.Max, point)));

        public bool Touches(Vector2 at, float halfSize) =>
            at.X + halfSize >= Min.X && at.X - halfSize <= Max.X && at.Y + halfSize >= Min.Y && at.Y - halfSize <= Max.Y;
    }
}
