/*
 * Builds a ribbon from the particles in list order, or reversed. Subdivide turns them into knots
 * and fills in spline points according to distance; TextureScale gives the texture's repeats per
 * unit and its start. Build then walks the points, adding up length for V and pushing each point
 * out to both sides to form the quads. The knot and curve buffers are static, so the points must
 * be used before another rope is subdivided.
 */
namespace Kelvo.Client.Particles;

/// <summary>Draws one ribbon along a smooth curve through all particles, in their order.</summary>
[PClass("C_OP_RenderRopes")]
internal sealed class RenderRopes : PQuadRenderer
{
    /// <summary>
    /// At a scale of 1, a segment gets one inner point for about this many particle units.
    /// </summary>
    private const float UnitsPerSubdivision = 64;

    private static CurvePoint[] knots = [];
    private static CurvePoint[] curve = [];

    private int minSubdivisions;
    private int maxSubdivisions;
    private float subdivisionScale;
    private float textureLength;
    private float textureScroll;
    private float textureOffset;
    private (int From, int To) spanCps;
    private float lengthBySpan;
    private float offsetBySpan;
    private bool closed;
    private bool reverse;
    private bool clampV;
    private int facingField;

    protected override void LoadOwn(Kv kv)
    {
        minSubdivisions = Math.Max(kv.Int("m_nMinTesselation", 1), 0);
        // The maximum may not fall below the minimum, or Math.Clamp in Subdivide would throw.
        maxSubdivisions = Math.Max(kv.Int("m_nMaxTesselation", 128), minSubdivisions);
        subdivisionScale = kv.Float("m_flTessScale", 1);
        textureLength = F(kv, "m_flTextureVWorldSize", 10).Literal;
        textureScroll = F(kv, "m_flTextureVScrollRate").Literal;
        textureOffset = F(kv, "m_flTextureVOffset").Literal;
        spanCps = (kv.Int("m_nScaleCP1", -1), kv.Int("m_nScaleCP2", -1));
        lengthBySpan = kv.Float("m_flScaleVSizeByControlPointDistance");
        offsetBySpan = kv.Float("m_flScaleVOffsetByControlPointDistance");
        closed = kv.Bool("m_bClosedLoop");
        reverse = kv.Bool("m_bReverseOrder");
        clampV = kv.Bool("m_bClampV");
        facingField = kv.Int("m_nVectorFieldForOrientation", PAttr.NORMAL);
    }

    protected override void Build(PSystem s, PRenderContext ctx)
    {
        if (s.Count < 2)
            return;

        var points = Subdivide(s);
        var (perUnit, firstV) = TextureScale(s);

        // The mapping is affine, so three points of it serve the whole rope.
        var leftUv = Twice(Layer0.Map(Layer0.FirstFrame, Vector2.Zero));
        var across = Twice(Layer0.Map(Layer0.FirstFrame, Vector2.UnitX)) - leftUv;
        var along = Twice(Layer0.Map(Layer0.FirstFrame, Vector2.UnitY)) - leftUv;
        var uv1 = PlainUv1;
        // All quads are reserved at once and filled by index, since each point writes into two
        // neighbouring quads.
        var corners = ctx.Buffer.AddQuads(points.Length - 1);
        float run = 0;
        for (int i = 0; i < points.Length; i++)
        {
            ref readonly var point = ref points[i];
            // The first point measures the distance to itself, which is zero.
            run += Vector3.Distance(point.Position, points[Math.Max(i - 1, 0)].Position);
            float v = firstV + run * PMath.MeterToUnit * perUnit;
            var uv = leftUv + along * (clampV ? PMath.Clamp01(v) : v);
            var toCamera = ctx.CamPos - point.Position;
            var center = DepthBias == 0 ? point.Position : point.Position + PMath.SafeNormalize(toCamera) * DepthBias;
            // The cross product is at right angles to both the rope and the view, or the
            // particle's facing, so the ribbon turns its flat side that way. It vanishes when the
            // two are parallel, and the camera's right axis then gives the width.
            var side = Vector3.Cross(Tangent(points, i), Orientation == POrientation.FacingNormal ? point.Facing : toCamera);
            float length = side.Length();
            side = length < 1e-6f ? ctx.CamRight * point.Radius : side * (point.Radius / length);

            // A point ends one quad and begins the next.
            if (i > 0)
            {
                // Point 1 fills corners 2 and 3 of the first quad, then 4 and 5, which open the
                // second. The sides swap order between the two pairs so that the corners go round
                // the quad rather than cross it.
                corners[4 * i - 2].Set(center + side, point.Color, uv + across, uv1);
                corners[4 * i - 1].Set(center - side, point.Color, uv, uv1);
            }

            if (i < points.Length - 1)
            {
                corners[4 * i].Set(center - side, point.Color, uv, uv1);
                corners[4 * i + 1].Set(center + side, point.Color, uv + across, uv1);
            }
        }
    }

    private static Vector4 Twice(Vector2 uv) => new(uv, uv.X, uv.Y);

    /// <summary>The two ends of a closed rope share their tangent, or the ring would show a notch.</summary>
    private Vector3 Tangent(ReadOnlySpan<CurvePoint> points, int i)
    {
        // The last point of a closed rope lies on the first, so the true neighbours of both are
        // points 1 and last - 1.
        int last = points.Length - 1;
        if (closed && (i == 0 || i == last))
            return points[1].Position - points[last - 1].Position;

        return points[Math.Min(i + 1, last)].Position - points[Math.Max(i - 1, 0)].Position;
    }

    private (float PerUnit, float FirstV) TextureScale(PSystem s)
    {
        // Either control point being negative makes the span 0, which leaves the fixed texture
        // length in charge and adds no offset.
        float span = spanCps is ( >= 0, >= 0) ? Vector3.Distance(s.Cp(spanCps.From).Pos, s.Cp(spanCps.To).Pos) : 0;
        float length = span * lengthBySpan > 0 ? span * lengthBySpan : textureLength;
        // A length near zero is replaced to keep the division finite. A span of 200 with a factor
        // of 0.05 gives length 10, or 0.1 repeats per unit.
        float perUnit = 1 / (MathF.Abs(length) < 0.0001f ? 0.0001f : length);
        // The scroll rate is in units per second, while the offset is in repeats: after 2 seconds
        // at rate 5, a length of 10 has moved by 1.
        return (perUnit, s.Time * textureScroll * perUnit + textureOffset + span * offsetBySpan);
    }

    private ReadOnlySpan<CurvePoint> Subdivide(PSystem s)
    {
        var colorScale = ColorScale.EvalSystem(s);
        // A closed rope has one more segment, back to its start. Four particles then make four
        // segments and five knots, the fifth repeating the first.
        int segments = closed ? s.Count : s.Count - 1;
        var ends = Scratch.Take(ref knots, segments + 1);
        for (int place = 0; place < ends.Length; place++)
            ends[place] = Knot(s, place, colorScale);

        int count = 0;
        float stepsPerMetre = PMath.MeterToUnit * subdivisionScale / UnitsPerSubdivision;
        for (int segment = 0; segment < segments; segment++)
        {
            ref readonly var from = ref ends[segment];
            ref readonly var to = ref ends[segment + 1];
            int wanted = (int)MathF.Round(Vector3.Distance(from.Position, to.Position) * stepsPerMetre);
            // The limits apply to inner points, and steps is one more than those. A segment of 200
            // units at scale 1 wants round(3.125) = 3 points, hence 4 steps.
            int steps = Math.Clamp(wanted, minSubdivisions, maxSubdivisions) + 1;
            // The total is not known beforehand, so the buffer grows by segment, and points
            // already written must survive that. The extra place is for the end point added after
            // the loop.
            var points = Scratch.Take(ref curve, count + steps + 1);
            // A segment writes its start but not its end, which the next segment writes; otherwise
            // points would be doubled.
            points[count++] = from;
            if (steps == 1)
                continue;

            // The outer points may lie beyond the rope, at -1 or past the last particle; IndexAt
            // brings them back.
            var spline = new CatmullRom(PositionAt(s, segment - 1), from.Position, to.Position, PositionAt(s, segment + 2));
            for (int step = 1; step < steps; step++)
            {
                float t = (float)step / steps;
                points[count++] = new CurvePoint(
                    spline.At(t),
                    PMath.Lerp(from.Facing, to.Facing, t),
                    Vector4.Lerp(from.Color, to.Color, t),
                    PMath.Lerp(from.Radius, to.Radius, t));
            }
        }

        curve[count++] = ends[^1];
        return curve.AsSpan(0, count);
    }

    private Vector3 PositionAt(PSystem s, int place) => PMath.ToOstra(s.P[IndexAt(place, s.Count)].Pos);

    private CurvePoint Knot(PSystem s, int place, Vector3 colorScale)
    {
        int i = IndexAt(place, s.Count);
        ref var p = ref s.P[i];
        return new CurvePoint(
            PMath.ToOstra(p.Pos),
            Orientation == POrientation.FacingNormal ? PMath.DirToOstra(p.GetVec(facingField)) : default,
            VertexColor(p, colorScale, AlphaScale.Eval(s, i)),
            p.Radius * RadiusScale.Eval(s, i) * PMath.UnitToMeter);
    }

    /// <summary>The particle at a place along the rope; past its ends a closed rope goes round and an open one stays.</summary>
    private int IndexAt(int place, int count)
    {
        // The unsigned comparison also catches negative places. With four particles, -1 becomes 3
        // and 5 becomes 1 on a closed rope, but 0 and 3 on an open one. Reversal comes last, as it
        // needs a place within range.
        if ((uint)place >= count)
            place = closed ? (place + count) % count : Math.Clamp(place, 0, count - 1);
        return reverse ? count - 1 - place : place;
    }

    private readonly record struct CurvePoint(Vector3 Position, Vector3 Facing, Vector4 Color, float Radius);
}
