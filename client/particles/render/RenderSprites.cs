/*
 * Writes a camera-facing, upright, flat or freely turned quad for each visible particle. Build
 * fixes the drawing order, takes axes shared by the system or computed for the particle, and
 * measures the size relative to the screen so that limits and fading apply to what is seen. Roll
 * then turns and stretches the axes, and WriteQuad places the corners. The axes must stay unit
 * length until Roll, because AngleFade relies on it. The sorting buffers are static and refilled
 * by each sort.
 */
namespace Kelvo.Client.Particles;

/// <summary>Draws each particle as one quad.</summary>
[PClass("C_OP_RenderSprites")]
internal sealed class RenderSprites : PQuadRenderer
{
    /// <summary>
    /// Keeps the divisions finite when the camera sits on a particle's centre.
    /// </summary>
    private const float NearestDistance = 0.0001f;

    private static float[] depths = [];
    private static int[] order = [];

    private int orientationCp;
    private bool addYaw;
    private bool sorted;

    // In heights of half the screen.
    private PRange sizeLimits;
    private PRange fadeSizes;

    // Cosines of the angle between the view and the quad's normal.
    private PRange fadeDots;

    protected override void LoadOwn(Kv kv)
    {
        orientationCp = kv.Int("m_nOrientationControlPoint", -1);
        addYaw = kv.Bool("m_bUseYawWithNormalAligned");
        sizeLimits = new PRange(F(kv, "m_flMinSize").Literal, F(kv, "m_flMaxSize", 5000).Literal);
        // With the defaults, the size is capped at 5000, far below the start of the fade, so
        // nothing fades by size.
        fadeSizes = new PRange(F(kv, "m_flStartFadeSize", 1e8f).Literal, F(kv, "m_flEndFadeSize", 2e8f).Literal);
        fadeDots = PRange.Read(kv, "m_flStartFadeDot", "m_flEndFadeDot", 1, 2);
        // The result of these blends depends on what is already drawn, so they need the far
        // particles first.
        sorted = Def.ShouldSort && BlendMode is PBlend.Alpha or PBlend.BlendAdd or PBlend.HalfBlendAdd;
    }

    protected override void Build(PSystem s, PRenderContext ctx)
    {
        // An empty span means the particles' own order.
        ReadOnlySpan<int> farToNear = sorted && s.Count > 1 ? SortByDepth(s, ctx) : [];
        var sharedAxes = SharedAxes(s, ctx);
        QuadPicture room = default;
        for (int k = 0; k < s.Count; k++)
        {
            int i = farToNear.IsEmpty ? k : farToNear[k];
            ref var p = ref s.P[i];
            var (right, up) = Orientation < POrientation.FacingNormal ? sharedAxes : OwnAxes(p, ctx);
            var color = VertexColor(p, ColorScale.Eval(s, i), AlphaScale.Eval(s, i));
            var center = PMath.ToOstra(p.Pos);
            var toCamera = ctx.CamPos - center;
            float distance = MathF.Max(toCamera.Length(), NearestDistance);
            toCamera /= distance;

            // This is half the screen's height at the particle's distance. At distance 10 and
            // tangent 0.5 it is 5, so a radius of 0.5 has size 0.1; a minimum of 0.2 would draw it
            // with radius 1.
            float halfScreen = distance * ctx.ScreenHeightTan;
            float size = LimitSize(p.Radius * RadiusScale.Eval(s, i) * PMath.UnitToMeter / halfScreen);
            float fade = fadeSizes.FadeOut(size) * AngleFade(toCamera, right, up);
            // The test comes before AddQuad, so a hidden particle takes no room in the buffer.
            if (size > 0 && color.W * fade > 0)
            {
                color *= new Vector4(1, 1, 1, fade);
                Roll(p, size * halfScreen, ref right, ref up);
                WriteQuad(ctx.Buffer.AddQuad(), Picture(ref p, ref room, cropped: true), center + toCamera * DepthBias, right, up, color);
            }
        }
    }

    private static void WriteQuad(Span<PVertex> quad, in QuadPicture picture, Vector3 center, Vector3 right, Vector3 up, Vector4 color)
    {
        for (int i = 0; i < 4; i++)
        {
            ref readonly var corner = ref picture[i];
            quad[i].Set(center + right * corner.Offset.X + up * corner.Offset.Y, color, corner.Uv0, corner.Uv1);
        }
    }

    private static Span<int> SortByDepth(PSystem s, PRenderContext ctx)
    {
        var keys = Scratch.Take(ref depths, s.Count);
        var indices = Scratch.Take(ref order, s.Count);
        // Turning the camera's direction into particle space once saves converting each position.
        // Measured against the view, the farthest particle has the smallest key: -100 sorts before
        // -20. The indices move along with the keys.
        var backward = -PMath.DirToSource(ctx.CamFwd);
        for (int i = 0; i < keys.Length; i++)
        {
            keys[i] = Vector3.Dot(s.P[i].Pos, backward);
            indices[i] = i;
        }
        keys.Sort(indices);
        return indices;
    }

    private static Vector3 DirectionOr(Vector3 vector, Vector3 fallback) =>
        vector.LengthSquared() < 1e-8f ? fallback : Vector3.Normalize(vector);

    /// <summary>
    /// An upright quad turns about the vertical to meet the view. Seen from straight above or
    /// below, the cross product vanishes and the camera's right axis replaces it.
    /// </summary>
    private (Vector3 Right, Vector3 Up) SharedAxes(PSystem s, PRenderContext ctx) => Orientation switch
    {
        POrientation.Upright => (DirectionOr(Vector3.Cross(Vector3.UnitY, ctx.CamFwd), ctx.CamRight), Vector3.UnitY),
        POrientation.Flat => (PMath.DirToOstra(s.Cp(orientationCp).Fwd), PMath.DirToOstra(s.Cp(orientationCp).Left)),
        _ => (ctx.CamRight, ctx.CamUp),
    };

    private (Vector3 Right, Vector3 Up) OwnAxes(in Particle p, PRenderContext ctx)
    {
        var normal = DirectionOr(PMath.DirToOstra(p.Normal), Vector3.UnitY);
        if (Orientation == POrientation.FacingNormal)
        {
            // A nearly vertical normal is crossed with Z, since its product with Y would vanish.
            // Normal (0, 1, 0) gives right (-1, 0, 0) and up (0, 0, 1).
            var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(normal.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, normal));
            return (right, Vector3.Cross(normal, right));
        }

        if (Orientation == POrientation.UpAlongNormal)
        {
            // Removing the part along the view leaves the normal as it appears on screen. Nothing
            // remains if it points at the camera, and the camera's up axis is used.
            var up = DirectionOr(normal - ctx.CamFwd * Vector3.Dot(normal, ctx.CamFwd), ctx.CamUp);
            return (Vector3.Cross(up, ctx.CamFwd), up);
        }

        PMath.AngleVectors(new Vector3(p.Pitch, p.Yaw, p.Rotation) * PMath.Rad2Deg, out _, out var side, out var top);
        return (PMath.DirToOstra(side), PMath.DirToOstra(top));
    }

    /// <summary>Turns the unit axes by the particle's rotation and stretches them to its radius.</summary>
    private void Roll(in Particle p, float radius, ref Vector3 right, ref Vector3 up)
    {
        // Three-angle particles already have their rotation in the axes from OwnAxes, so turning
        // here would count it twice.
        float angle = Orientation switch
        {
            POrientation.ThreeAngles => 0,
            POrientation.FacingNormal when addYaw => p.Rotation + p.Yaw,
            _ => p.Rotation,
        };
        // The tuple below computes both axes from their old values; two separate assignments would
        // feed the new right into up. A quarter turn sends right to up and up to -right.
        var (sin, cos) = angle == 0 ? (0, 1) : MathF.SinCos(angle);
        (right, up) = ((right * cos + up * sin) * radius, (up * cos - right * sin) * radius);
    }

    private float LimitSize(float size)
    {
        size = size > sizeLimits.Max ? sizeLimits.Max : size;
        // A size of zero is not raised to the minimum, so a particle that has shrunk away stays
        // hidden.
        return size > 0 && size < sizeLimits.Min ? sizeLimits.Min : size;
    }

    private float AngleFade(Vector3 toCamera, Vector3 right, Vector3 up)
    {
        if (fadeDots.Min >= 1 || Orientation == POrientation.Screen)
            return 1;

        // The value is 1 for a quad seen face on and 0 for one seen edge on; the absolute value
        // treats front and back alike. Fading begins below the range's minimum.
        float facing = MathF.Abs(Vector3.Dot(toCamera, Vector3.Cross(right, up)));
        return facing < fadeDots.Min ? 1 - fadeDots.Progress(facing) : 1;
    }
}
