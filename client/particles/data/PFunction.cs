namespace Kelvo.Client.Particles;

/// <summary>
/// One entry of a definition's function lists. It is shared by every system of the definition, so it holds settings only;
/// what changes lives in the object made by <see cref="CreateState"/>.
/// </summary>
public abstract class PFunction
{
    private const int AlwaysOn = -1;
    private const int OnlyInEndCap = 1;

    // Room for the random numbers of a section's functions, and for those of one function.
    private const int SaltsPerSection = 1000;
    private const int SaltsPerFunction = 16;

    private static readonly string[] EndCapNames =
        ["PARTICLE_ENDCAP_ALWAYS_ON", "PARTICLE_ENDCAP_ENDCAP_OFF", "PARTICLE_ENDCAP_ENDCAP_ON"];

    private FloatInput opStrength = FloatInput.Zero;
    private PEnvelope? envelope;
    private int endCap = AlwaysOn;

    /// <summary>The registry name that the function was created by.</summary>
    public string ClassName { get; internal set; } = "";

    /// <summary>Its place in the file's list, skipped entries counted.</summary>
    public int Index { get; private set; }

    /// <summary>Its place among the loaded functions of the list.</summary>
    public int SectionPos { get; internal set; }

    public int StateSlot { get; internal set; } = -1;
    public PDef Def { get; private set; } = null!;

    /// <summary>Keeps this function's random numbers apart from all others. Every input read moves it on by one.</summary>
    public int Salt { get; private set; }

    /// <summary>Whether the function runs before anybody has stopped the system.</summary>
    public bool RunsBeforeEndCap => endCap != OnlyInEndCap;

    public virtual object? CreateState() => null;

    /// <summary>Prepares a state for another play; false has it thrown away instead.</summary>
    public virtual bool ResetState(object state) => false;

    public bool RunsInPhase(PSystem s) => endCap < 0 || s.InEndCap == (endCap == OnlyInEndCap);

    /// <summary>How strongly the function acts in this step; it is not called unless this is above 0.</summary>
    public float Strength(PSystem s)
    {
        if (!RunsInPhase(s))
            return 0;

        float fade = envelope?.Weight(s, Salt) ?? 1;
        return fade > 0 ? fade * opStrength.EvalSystem(s) : 0;
    }

    internal void LoadBase(Kv kv, PDef def, int index, int section)
    {
        Def = def;
        Index = index;
        Salt = section * SaltsPerSection + index * SaltsPerFunction;
        opStrength = F(kv, "m_flOpStrength", 1);
        endCap = kv.Enum("m_nOpEndCapState", AlwaysOn, EndCapNames, AlwaysOn);
        envelope = PEnvelope.Read(kv);
        Load(kv);
    }

    protected static TransformInput Tr(Kv kv, string key, int defCp = 0) => TransformInput.Read(kv[key], defCp);

    /// <summary>The frame that most functions work in: a transform input that falls back on a control point number.</summary>
    protected static TransformInput MainTransform(Kv kv) => Tr(kv, "m_TransformInput", kv.Int("m_nControlPointNumber"));

    /// <summary>Reads the class's own keys. The order of <see cref="F"/> and <see cref="V"/> calls fixes its random numbers.</summary>
    protected virtual void Load(Kv kv)
    {
    }

    protected FloatInput F(Kv kv, string key, float def = 0) => FloatInput.Read(kv[key], def, ++Salt);

    protected VecInput V(Kv kv, string key, Vector3 def = default) => VecInput.Read(kv[key], def, ++Salt);
}
