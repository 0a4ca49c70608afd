namespace Kelvo.Client.Particles;

/// <summary>Turns each particle into a point light.</summary>
[PClass("C_OP_RenderDeferredLight")]
internal sealed class RenderDeferredLight : PRenderer
{
    private float radiusScale;
    private float alphaScale;
    private float falloffEdge;
    private bool switchedOff;
    private int intensityField;
    private VecInput colorScale = VecInput.Zero;

    public override void Render(PSystem s, PRenderContext ctx)
    {
        for (int i = 0; !switchedOff && !ctx.IsScreen && i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            float intensity = p.Alpha * p.GetFloat(intensityField) * alphaScale;
            if (intensity > 0 && p.Radius * radiusScale > 0)
            {
                var color = p.Color * colorScale.Eval(s, i);
                var linear = new Vector3(Linear(color.X), Linear(color.Y), Linear(color.Z));
                ParticleLights.Add(p.Pos, p.Radius * radiusScale, linear * intensity, falloffEdge);
            }
        }
    }

    protected override void Load(Kv kv)
    {
        radiusScale = kv.Float("m_flRadiusScale", 1);
        alphaScale = kv.Float("m_flAlphaScale", 1);
        falloffEdge = 1 - kv.Float("m_flStartFalloff", 0.25f);
        switchedOff = kv.Float("m_flLightDistance") != 0;
        intensityField = kv.Int("m_nAlpha2Field", PAttr.ALPHA2);
        colorScale = V(kv, "m_vecColorScale", Vector3.One);
    }

    private static float Byte(float channel) => MathF.Truncate(PMath.Clamp01(channel) * 255) / 255;

    private static float Linear(float channel)
    {
        float display = Byte(channel);
        return Byte(display <= 0.04045f ? display / 12.92f : MathF.Pow((display + 0.055f) / 1.055f, 2.4f));
    }
}

/// <summary>Shakes the camera once for each new particle.</summary>
[PClass("C_OP_RenderScreenShake")]
internal sealed class RenderScreenShake : PRenderer
{
    private float durationScale;
    private float amplitudeScale;
    private int durationField;
    private int amplitudeField;

    // The first particle id that has not shaken yet. As function state it starts over, like the ids, when a pooled effect plays again.
    public override object CreateState() => new PState<int>();

    public override bool ResetState(object state) => PState<int>.Clear(state);

    public override void Render(PSystem s, PRenderContext ctx)
    {
        ref int nextId = ref PState<int>.Of(s, this);
        foreach (ref var p in s.Live)
        {
            if (p.Id < nextId)
                continue;

            nextId = (int)p.Id + 1;
            float amplitude = p.GetFloat(amplitudeField) * amplitudeScale;
            float duration = p.GetFloat(durationField) * durationScale;
            if (amplitude > 0 && duration > 0)
                KelvoFxShake.Raise(PMath.ToOstra(p.Pos), amplitude * PMath.UnitToMeter, duration);
        }
    }

    protected override void Load(Kv kv)
    {
        durationScale = kv.Float("m_flDurationScale", 1);
        amplitudeScale = kv.Float("m_flAmplitudeScale", 1);
        durationField = kv.Int("m_nDurationField", PAttr.LIFE_DURATION);
        amplitudeField = kv.Int("m_nAmplitudeField", PAttr.ALPHA);
    }
}

/// <summary>Draws nothing: it carries the textures of a status effect to the view of the unit.</summary>
[PClass("C_OP_RenderStatusEffect")]
public sealed class RenderStatusEffect : PRenderer
{
    /// <summary>The path of a texture to lay over the unit.</summary>
    public string? Detail2 { get; private set; }

    /// <summary>The path of the colour volume that the unit's colours are looked up in.</summary>
    public string? ColorWarp { get; private set; }

    public override void Warm() => ColorVolumes.Get(ColorWarp);

    public override void Render(PSystem s, PRenderContext ctx)
    {
    }

    protected override void Load(Kv kv)
    {
        Detail2 = kv.String("m_pTextureDetail2");
        ColorWarp = kv.String("m_pTextureColorWarp");
    }
}

/// <summary>Answers for renderers that definitions may name and that show nothing here.</summary>
[PClass(
    "C_OP_RenderScreenVelocityRotate", "C_OP_RenderBlobs", "C_OP_RenderSound", "C_OP_RenderPostProcessing", "C_OP_RenderOmni2Light",
    "C_OP_RenderLights")]
internal sealed class RenderNone : PRenderer
{
    public override void Render(PSystem s, PRenderContext ctx)
    {
    }
}
