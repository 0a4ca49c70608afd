/*
 * Turns the settings of a quad renderer into a shading key and into the picture that each particle
 * shows. Load fills the shading, reads the layers, lets the derived class change them in LoadOwn,
 * and only then has ApplyLayers fix the result. While drawing, Picture hands out four corners with
 * their texture coordinates, composed anew for animated or layered particles and kept in stills
 * where they cannot change. The material comes from the finished shading, so it must not be asked
 * for before Load is done.
 */
namespace Kelvo.Client.Particles;

/// <summary>The base of the renderers that draw textured quads: their shading, orientation and sheet animation.</summary>
internal abstract class PQuadRenderer : PGeometryRenderer
{
    /// <summary>The corners of a quad in its picture, from the top left around.</summary>
    protected static readonly Vector2[] Corners = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    private const int FitLifetime = 1;
    private const int ManualFrames = 2;

    /// <summary>
    /// The order must match PBlend, because the number read from the settings is cast to it.
    /// </summary>
    private static readonly string[] BlendNames =
    [
        "PARTICLE_OUTPUT_BLEND_MODE_ALPHA", "PARTICLE_OUTPUT_BLEND_MODE_ADD", "PARTICLE_OUTPUT_BLEND_MODE_BLEND_ADD",
        "PARTICLE_OUTPUT_BLEND_MODE_HALF_BLEND_ADD", "PARTICLE_OUTPUT_BLEND_MODE_NEG_HALF_BLEND_ADD", "PARTICLE_OUTPUT_BLEND_MODE_MOD2X",
        "PARTICLE_OUTPUT_BLEND_MODE_LIGHTEN",
    ];

    /// <summary>
    /// The order must match POrientation, for the same reason.
    /// </summary>
    private static readonly string[] OrientationNames =
    [
        "PARTICLE_ORIENTATION_SCREEN_ALIGNED", "PARTICLE_ORIENTATION_SCREEN_Z_ALIGNED", "PARTICLE_ORIENTATION_WORLD_Z_ALIGNED",
        "PARTICLE_ORIENTATION_ALIGN_TO_PARTICLE_NORMAL", "PARTICLE_ORIENTATION_SCREENALIGN_TO_PARTICLE_NORMAL",
        "PARTICLE_ORIENTATION_FULL_3AXIS_ROTATION",
    ];

    /// <summary>
    /// The second and third names must stay at the positions FitLifetime and ManualFrames;
    /// SequenceTime treats other values as a fixed rate.
    /// </summary>
    private static readonly string[] AnimationNames =
        ["ANIMATION_TYPE_FIXED_RATE", "ANIMATION_TYPE_FIT_LIFETIME", "ANIMATION_TYPE_MANUAL_FRAMES"];

    private PShading shading;
    private float overbright;
    private bool refracts;
    private float animationRate;
    private bool animateInFps;
    private bool blendFrames;
    private int animationType;
    private int animationField;

    // For each sequence of one frame, what all its quads share.
    private QuadPicture?[] stills = [];

    public override PSheet? Sheet => Layer0 == PTexLayer.None ? null : Layer0.Tex.Sheet;

    protected PBlend BlendMode { get; private set; }
    protected PTexLayer Layer0 { get; set; } = PTexLayer.None;
    protected PTexLayer? Layer1 { get; set; }
    protected POrientation Orientation { get; private set; }

    /// <summary>Metres by which the geometry is pulled toward the camera.</summary>
    protected float DepthBias { get; private set; }

    /// <summary>The <see cref="PVertex.Uv1"/> of a vertex with one layer and one frame.</summary>
    protected Vector4 PlainUv1 => new(0, 0, 0, overbright);

    /// <summary>
    /// A refracting renderer gets no material, so Render skips Build and its quads are never made.
    /// </summary>
    protected sealed override Material? MakeMaterial() => refracts ? null : shading.FindMaterial();

    /// <summary>Reads the keys of the derived class; it may still replace the layers and the blend mode.</summary>
    protected abstract void LoadOwn(Kv kv);

    protected sealed override void Load(Kv kv)
    {
        base.Load(kv);
        BlendMode = (PBlend)kv.Enum("m_nOutputBlendMode", 0, BlendNames);
        OverrideBlend(kv.Bool("m_bAdditive"), kv.Bool("m_bMod2X"));
        overbright = F(kv, "m_flOverbrightFactor", 1).Literal;
        float addSelf = F(kv, "m_flAddSelfAmount").Literal;
        shading = new PShading
        {
            AddSelf = addSelf,
            AlphaRemap = new PRange(F(kv, "m_flSourceAlphaValueToMapToZero").Literal, F(kv, "m_flSourceAlphaValueToMapToOne", 1).Literal),
            Desaturation = F(kv, "m_flDesaturation").Literal,
            Saturate = kv.Bool("m_bSaturateColorPreAlphaBlend", true),
            LinearColors = LinearColors,
            DisableZ = kv.Bool("m_bDisableZBuffering"),
            ScreenSpace = Def.ScreenSpace,
        };
        DepthBias = kv.Float("m_flDepthBias") * PMath.UnitToMeter;
        Orientation = (POrientation)kv.Enum("m_nOrientationType", 0, OrientationNames);
        refracts = kv.Bool("m_bRefract");
        // LoadOwn may replace layers and blend mode, so it runs after they are read and before
        // ApplyLayers copies them into the shading. A change made after that would not reach the
        // material.
        LoadLayers(kv);
        LoadOwn(kv);
        ApplyLayers();
    }

    protected void OverrideBlend(bool additive, bool mod2x)
    {
        // Mod2x wins when both flags are set; with neither, the blend mode stays as it was.
        if (mod2x)
            BlendMode = PBlend.Mod2x;
        else if (additive)
            BlendMode = PBlend.Add;
    }

    /// <summary>
    /// A particle's picture at its current sheet time. It is worked out in <paramref name="room"/> unless it never changes.
    /// </summary>
    protected ref readonly QuadPicture Picture(ref Particle p, ref QuadPicture room, bool cropped)
    {
        // Needs ApplyLayers to have run and the sheet to have at least one sequence, since
        // Math.Clamp throws when its upper bound is -1.
        int sequence = Math.Clamp((int)p.Sequence, 0, stills.Length - 1);
        if (stills[sequence].HasValue)
            return ref Nullable.GetValueRefOrDefaultRef(in stills[sequence]);

        // The result may refer to the caller's room, so it holds only until room is filled for
        // another particle.
        room = ComposePicture(ref p, cropped);
        // A second layer brings its own sequence and time, and several frames change with age, so
        // only a single layer with a single frame is kept for all particles of the sequence.
        if (Layer1 is null && Layer0.Tex.Sheet.FrameCount(sequence) == 1)
            stills[sequence] = room;
        return ref room;
    }

    /// <summary>Where a point of the uncropped frame lies in a frame's image.</summary>
    private static Vector2 InImage(PSheet.Frame frame, Vector2 point) =>
        new(Maths.InverseLerp(frame.Geo.X, frame.Geo.Z, point.X), Maths.InverseLerp(frame.Geo.Y, frame.Geo.W, point.Y));

    private QuadPicture ComposePicture(ref Particle p, bool cropped)
    {
        Layer0.Tex.Sheet.Sample((int)p.Sequence, SequenceTime(ref p, Layer0), out var now, out var next, out float blend);
        // Only gives the variable a value when there is no second layer; it is not read in that
        // case.
        var above = now;
        Layer1?.Tex.Sheet.Sample((int)p.Sequence1, SequenceTime(ref p, Layer1), out above, out _, out _);

        QuadPicture picture = default;
        for (int i = 0; i < Corners.Length; i++)
        {
            var corner = Corners[i];
            // Geo is the part of the uncropped frame that the image covers. With Geo X 0.25 and Z
            // 0.75, the right corners lie at 0.75, which becomes 0.5 in the quad's range of -1 to
            // 1, where y points up.
            var point = new Vector2(PMath.Lerp(now.Geo.X, now.Geo.Z, corner.X), PMath.Lerp(now.Geo.Y, now.Geo.W, corner.Y));
            // The next frame may be cropped differently, so the same point is looked up in its own
            // box: 0.75 in a box from 0.5 to 1 is 0.5. The second layer always needs this, as its
            // frame comes from another sheet.
            var nextUv = Layer0.Map(next, cropped ? InImage(next, point) : corner);
            var aboveUv = Layer1?.Map(above, InImage(above, point)) ?? Vector2.Zero;
            picture[i] = new QuadCorner(
                new Vector2(2 * point.X - 1, 1 - 2 * point.Y),
                new Vector4(Layer0.Map(now, corner), nextUv.X, nextUv.Y),
                new Vector4(aboveUv, blendFrames ? blend : 0, overbright));
        }
        return picture;
    }

    /// <summary>How many times the particle has run through its sequence.</summary>
    private float SequenceTime(ref Particle p, PTexLayer layer)
    {
        int frames = layer.Tex.Sheet.FrameCount((int)p.Sequence);
        // The result counts runs, not frames. At age 2 and rate 8, a sequence of 16 frames has run
        // 2 * 8 / 16 = 1 time if the rate is in frames, and 16 times otherwise. A field of 0 or
        // more replaces the rate, but only for types other than the two named ones.
        return animationType switch
        {
            FitLifetime => p.Lifetime > 0 ? p.NormalizedAge * animationRate : 0,
            ManualFrames => p.ManualFrame / frames,
            _ when animationField >= 0 => p.GetFloat(animationField),
            _ => p.Age * animationRate / (animateInFps ? frames : 1),
        };
    }

    private void LoadLayers(Kv kv)
    {
        // Disabled layers drop out before the rest are numbered, so the second enabled entry
        // becomes Layer1 wherever it stands in the list. Entries after it are read but not used.
        var enabled = kv["m_vecTexturesInput"].Elements().Where(layer => layer.IsObject && layer.Bool("m_bEnabled", true));
        PTexLayer[] layers = [.. enabled.Select(PTexLayer.Read)];
        Layer0 = layers.FirstOrDefault(PTexLayer.None);
        Layer1 = layers.ElementAtOrDefault(1);
        animationRate = kv.Float("m_flAnimationRate", 0.1f);
        animateInFps = kv.Bool("m_bAnimateInFPS");
        blendFrames = kv.Bool("m_bBlendFramesSeq0", true);
        animationType = kv.Enum("m_nAnimationType", 0, AnimationNames);
        animationField = kv.Int("m_nAnimationField", -1);
    }

    private void ApplyLayers()
    {
        // Starts with every slot empty, so no picture from earlier layers survives.
        stills = new QuadPicture?[Layer0.Tex.Sheet.Sequences.Length];
        // Keeps what Load has set and adds only what LoadOwn could still change. Without a second
        // layer the default tuple has a null texture, which switches that layer off in the
        // material.
        shading = shading with
        {
            Blend = BlendMode,
            Texture = Layer0.Tex.Texture,
            Channels = Layer0.Channels,
            Layer1 = Layer1 is null ? default : (Layer1.Tex.Texture, Layer1.Channels, Layer1.Blend, Layer1.BlendAmount),
        };
    }
}
