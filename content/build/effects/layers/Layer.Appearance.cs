namespace Kelvo.Content;

// What a layer's particles look like at birth, and how that changes as they age.
internal sealed partial class Layer
{
    private const float SettlingBegins = 0.2f;
    private const float SettlingEnds = 0.45f;

    private static readonly (string Keyword, ParticleField Field)[] Scalars =
    [
        ("radius", ParticleField.Radius), ("alpha", ParticleField.Alpha),
        ("rotation", ParticleField.Rotation), ("spin", ParticleField.Spin),
    ];

    private ParticleField fadedOnRelease = ParticleField.Alpha;

    /// <summary>The colour of a status effect, for which a colour volume has to be made.</summary>
    public string? Tint { get; private set; }

    /// <summary>Times are shares of the life; a held layer has none, so there they are seconds.</summary>
    private string Clock => held ? "PF_TYPE_PARTICLE_AGE" : "PF_TYPE_PARTICLE_AGE_NORMALIZED";

    private void AddAppearance()
    {
        foreach (var (keyword, field) in Scalars)
        {
            if (Find(keyword) is { } clause)
                InitFloat(field, Values.Drawn(clause.Next(), field == ParticleField.Radius ? Amount.Length : Amount.Parse));
        }

        if (Find("taper") is { } taper)
        {
            string[] widths = taper.Next().Split('>');
            var points = widths.Select((width, i) => new Vector2((float)i / Math.Max(widths.Length - 1, 1), Amount.Number(width)));
            InitFloat(ParticleField.Radius, Nodes.Curve("PF_TYPE_PARTICLE_NUMBER_NORMALIZED", points), ScaleCurrent);
        }

        AddColor(Find("colour")?.Next());
        if (Find("tint") is { } tint)
            AddTint(tint);
    }

    private void AddColor(string? color)
    {
        if (color is ['c', 'p', ..])
        {
            Initializer("RandomColor", ("m_flTintPerc", 1), ("m_nTintCP", Values.Cp(color)));
        }
        else if (color is not null)
        {
            var (first, second) = Values.Range(color, Values.Color);
            Initializer("RandomColor", ("m_ColorMin", first), ("m_ColorMax", second));
        }
    }

    /// <summary>A status effect keeps the strength of its colour volume in the rotation attribute.</summary>
    private void AddTint(Clause tint)
    {
        Tint = tint.Next();
        Values.Color(Tint);
        Initializer("StatusEffect", ("m_flColorWarpIntensity", Amount.Number(tint.Next())));
        SetFloat(ParticleField.Rotation, Nodes.Curve(Clock, [new(0, 0), new(0.1f, 1)]), ScaleInitial);
        fadedOnRelease = ParticleField.Rotation;
        Add("m_Renderers", "C_OP_RenderStatusEffect", [("m_pTextureColorWarp", EffectTextures.PathOf(ColorVolumes.TintKey(Tint)))]);
    }

    private void AddAnimation()
    {
        var sizes = SizeKeys();
        if (Find("pulse") is { } pulse)
        {
            float depth = Amount.Number(pulse.Next());
            SetFloat(ParticleField.Radius, sizes.Count > 0 ? Nodes.Curve(Clock, sizes) : 1, ScaleInitial);
            SetFloat(ParticleField.Radius, Nodes.Swing(1 - depth, 1 + depth, Amount.Number(pulse.Next())), ScaleCurrent);
        }
        else if (sizes.Count > 0)
        {
            SetFloat(ParticleField.Radius, Nodes.Curve(Clock, sizes), ScaleInitial);
        }

        bool fades = Find("fade") is { } fade && AddFade(Amount.Number(fade.Option("in", "0")), Amount.Number(fade.Option("out", "0")));
        if (Find("settle") is { } settle)
            AddSettling(Amount.Number(settle.Next()), fades);

        if (Find("spin") is not null)
            Operator("SpinUpdate");

        if (Find("face") is { } face)
            AddFacing(face.Next(), Amount.Number(face.Next("0")));
    }

    /// <summary>"size 0.2>1.1@0.1>1@0.2>0": the first factor holds at birth, the last at death unless it says when.</summary>
    private List<Vector2> SizeKeys()
    {
        List<Vector2> keys = [];
        foreach (string[] key in (Find("size")?.Next().Split('>') ?? []).Select(key => key.Split('@', 2)))
        {
            float usualTime = keys.Count == 0 ? 0 : 1;
            float time = key.Length > 1 ? Amount.Number(key[1]) : usualTime;
            keys.Add(keys.Count == 0 || time > keys[^1].X
                ? new Vector2(time, Amount.Number(key[0]))
                : throw new FormatException("The times of a size must rise."));
        }
        return keys;
    }

    /// <summary>False when neither time makes it fade.</summary>
    private bool AddFade(float fadeIn, float fadeOut)
    {
        Vector2[] rise = fadeIn > 0 ? [new(0, 0), new(fadeIn, 1)] : [];
        Vector2[] fall = fadeOut > 0 && !held ? [new(1 - fadeOut, 1), new(1, 0)] : [];
        if (rise.Length + fall.Length == 0)
            return false;

        SetFloat(ParticleField.Fade, Nodes.Curve(Clock, [.. rise, .. fall]), ScaleInitial);
        return true;
    }

    /// <summary>What has been seen steps back, so that the next thing can be.</summary>
    private void AddSettling(float opacity, bool afterFade)
    {
        var curve = Nodes.Curve("PF_TYPE_PARTICLE_AGE", [new(SettlingBegins, 1), new(SettlingEnds, opacity)]);
        SetFloat(ParticleField.Fade, curve, afterFade ? ScaleCurrent : ScaleInitial);
    }

    /// <summary>Turns the top of the shape toward something. At rotation 0 it points north, a quarter turn from heading 0.</summary>
    private void AddFacing(string toward, float degrees)
    {
        var turn = toward switch
        {
            "motion" => Operator("OrientTo2dDirection"),
            "forward" => Operator("RemapTransformOrientationToYaw"),
            "outward" or "inward" => Operator("Orient2DRelToCP", ("m_nCP", cp)),
            _ => Operator("Orient2DRelToCP", ("m_nCP", Values.Cp(toward))),
        };
        turn.Set("m_nFieldOutput", (int)ParticleField.Rotation).Set("m_flRotOffset", degrees + (toward == "outward" ? 90 : -90));
    }
}
