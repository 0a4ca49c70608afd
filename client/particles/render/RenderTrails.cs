/*
 * Turns moving particles into camera-facing quads that run from a head near the particle back to a
 * tail. LoadOwn fills the settings and must run before Build, since with zeroed length limits
 * every trail has length 0 and is skipped. For each particle Build takes a velocity, has Length
 * turn its speed into a trail length, and writes four vertices to the context's buffer.
 */
namespace Kelvo.Client.Particles;

/// <summary>Draws each particle as a quad that is stretched along its velocity.</summary>
[PClass("C_OP_RenderTrails")]
internal sealed class RenderTrails : PQuadRenderer
{
    private PRange lengthLimits;
    private float lengthFadeIn;
    private float forwardShift;
    private float tailTaper;
    private float headTaper;
    private float widthPerLength;
    private float lengthScale;
    private FloatInput tailAlpha = FloatInput.Zero;
    private FloatInput headAlpha = FloatInput.Zero;
    private VecInput tailColor = VecInput.Zero;
    private VecInput headColor = VecInput.Zero;
    private bool perStep;

    protected override void LoadOwn(Kv kv)
    {
        lengthLimits = new PRange(Max: F(kv, "m_flMaxLength", 2000).Literal, Min: F(kv, "m_flMinLength").Literal);
        lengthFadeIn = F(kv, "m_flLengthFadeInTime").Literal;
        forwardShift = F(kv, "m_flForwardShift").Literal;
        tailTaper = F(kv, "m_flRadiusTaper", 1).Literal;
        headTaper = F(kv, "m_flRadiusHeadTaper", 1).Literal;
        widthPerLength = F(kv, "m_flConstrainRadiusToLengthRatio", 1).Literal;
        lengthScale = F(kv, "m_flLengthScale", 1).Literal;
        tailAlpha = F(kv, "m_flTailAlphaScale", 1);
        headAlpha = F(kv, "m_flHeadAlphaScale", 1);
        tailColor = V(kv, "m_vecTailColorScale", Vector3.One);
        headColor = V(kv, "m_vecHeadColorScale", Vector3.One);
        perStep = kv.Bool("m_bIgnoreDT");
    }

    protected override void Build(PSystem s, PRenderContext ctx)
    {
        float radiusScale = RadiusScale.EvalSystem(s);
        float alphaScale = AlphaScale.EvalSystem(s);
        var colorScale = ColorScale.EvalSystem(s);
        QuadPicture room = default;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Per step, speed is the distance covered in one step: 300 units a second at 1/30 s
            // gives 10, and so a shorter trail.
            var velocity = perStep ? p.Pos - p.PrevPos : s.Velocity(i);
            float speed = velocity.Length();
            float length = Length(p, speed);
            // A ratio of 0 or less lifts the cap. With ratio 1, a radius of 10 on a trail of
            // length 4 becomes 4.
            float radius = widthPerLength > 0 ? MathF.Min(p.Radius * radiusScale, length * widthPerLength) : p.Radius * radiusScale;
            // A minimum length can give a resting particle a trail, so speed is tested too, before
            // the division by it.
            if (speed < 1e-5f || length <= 0 || radius <= 0)
                continue;

            var along = PMath.ToOstra(velocity * (length / speed));
            // The shift counts in trail lengths: 0 puts the head on the particle, 1 the tail.
            var head = PMath.ToOstra(p.Pos) + along * forwardShift;
            var tail = head - along;
            var side = PMath.SafeNormalize(Vector3.Cross(along, ctx.CamPos - (head + tail) / 2)) * (radius * PMath.UnitToMeter);
            var color = VertexColor(p, colorScale, alphaScale);
            var atHead = color * new Vector4(headColor.Eval(s, i), headAlpha.Eval(s, i));
            var atTail = color * new Vector4(tailColor.Eval(s, i), tailAlpha.Eval(s, i));

            ref readonly var picture = ref Picture(ref p, ref room, cropped: false);
            var quad = ctx.Buffer.AddQuad();
            // The corners go around the outline; swapping two would make the quad cross itself.
            quad[0].Set(head - side * headTaper, atHead, picture[0].Uv0, picture[0].Uv1);
            quad[1].Set(head + side * headTaper, atHead, picture[1].Uv0, picture[1].Uv1);
            quad[2].Set(tail + side * tailTaper, atTail, picture[2].Uv0, picture[2].Uv1);
            quad[3].Set(tail - side * tailTaper, atTail, picture[3].Uv0, picture[3].Uv1);
        }
    }

    private float Length(in Particle p, float speed)
    {
        float length = speed * p.TrailLength * lengthScale;
        length = length < lengthLimits.Min ? lengthLimits.Min : MathF.Min(length, lengthLimits.Max);
        // Fading follows the clamp, so a young trail may be shorter than the minimum: length 50 at
        // a quarter of the fade gives 12.5.
        return p.Age < lengthFadeIn ? length * p.Age / lengthFadeIn : length;
    }
}
