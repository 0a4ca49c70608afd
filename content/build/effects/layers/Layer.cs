namespace Kelvo.Content;

/// <summary>One line of an effect, "name: shapes; clause; clause; > renderer", turned into the definition of one particle system.</summary>
internal sealed partial class Layer
{
    private const string ScaleInitial = "PARTICLE_SET_SCALE_INITIAL_VALUE";
    private const string ScaleCurrent = "PARTICLE_SET_SCALE_CURRENT_VALUE";
    private const string NoShape = "none";
    private const int HostileCp = Sim.SimFx.HostileCp;
    private const int OpenEndedLimit = 96;

    /// <summary>Seconds in which a held layer fades when nothing is said of its release.</summary>
    private const float UsualFade = 0.15f;

    private readonly string shapes;
    private readonly List<Clause> clauses;

    // The control point that the layer is placed at; whether its directions turn with the effect; whether it lives until released.
    private readonly int cp;
    private readonly bool local;
    private readonly bool held;

    public Layer(string text)
    {
        string[] parts = text[(text.IndexOf(':') + 1)..].Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        Name = text.Split(':')[0];
        shapes = parts.Length > 0 ? parts[0] : throw new FormatException("A layer begins with its shapes.");
        clauses = [.. parts.Skip(1).Select(Clause.Parse)];
        cp = Values.Cp(Find("at")?.Next() ?? "cp0");
        local = Find("local") is not null;
        held = Find("life")?.Flag("held") ?? false;

        AddEmitter();
        AddPlacement();
        AddAppearance();
        AddMotion();
        AddAnimation();
        AddNamedFunctions();
        AddEnding();
        AddRenderer();
        ReadChildSettings();
        RejectLeftovers();
    }

    public string Name { get; }

    /// <summary>The layer named "root" is the effect's own system, and the others can follow its particle.</summary>
    public bool IsRoot => Name == "root";

    /// <summary>The lowest quality leaves it out.</summary>
    public bool IsGarnish { get; private set; }

    /// <summary>It has a picture, and is not only a light, a shake or a place for others.</summary>
    public bool HasShape => shapes != NoShape;

    public Json Definition { get; } = Json.NewObject();

    /// <summary>How the effect refers to the layer, but for its path.</summary>
    public Json Reference { get; } = Json.NewObject();

    /// <summary>The last clause with a keyword: what a caller adds holds over the recipe.</summary>
    private Clause? Find(string keyword)
    {
        var same = FindAll(keyword);
        clauses.RemoveAll(same.SkipLast(1).Contains);
        return same.LastOrDefault();
    }

    private List<Clause> FindAll(string keyword)
    {
        var same = clauses.FindAll(clause => clause.Keyword == keyword);
        same.ForEach(clause => clause.WasRead = true);
        return same;
    }

    private Json Add(string list, string cls, (string, Json)[] keys)
    {
        var function = Nodes.Of([("_class", cls), .. keys]);
        Definition.Set(list, (Definition[list] ?? Json.NewArray()).Add(function));
        return function;
    }

    private Json Initializer(string name, params (string, Json)[] keys) => Add("m_Initializers", "C_INIT_" + name, keys);

    private Json Operator(string name, params (string, Json)[] keys) => Add("m_Operators", "C_OP_" + name, keys);

    private void InitFloat(ParticleField field, Json value, string method = "PARTICLE_SET_REPLACE_VALUE") =>
        Initializer("InitFloat", ("m_nOutputField", (int)field), ("m_InputValue", value), ("m_nSetMethod", method));

    private Json SetFloat(ParticleField field, Json value, string method) =>
        Operator("SetFloat", ("m_nOutputField", (int)field), ("m_InputValue", value), ("m_nSetMethod", method));

    private void AddEmitter()
    {
        var start = FindAll("after").Aggregate(new Amount(0), (sum, after) => sum + Amount.Parse(after.Next()));
        Definition.Set("m_nMaxParticles", OpenEndedLimit);
        if (Find("rate") is { } rate)
        {
            Json duration = Amount.Parse(rate.Option("for", "0"));
            Add("m_Emitters", "C_OP_ContinuousEmitter", [
                ("m_flEmitRate", Amount.Parse(rate.Next())), ("m_flEmissionDuration", duration), ("m_flStartTime", start),
                ("m_bForceEmitOnFirstUpdate", true)]);
            return;
        }

        var count = Amount.Parse(Find("burst")?.Next() ?? "1");
        if (count.IsConstant)
            Definition.Set("m_nMaxParticles", count.Constant);
        Add("m_Emitters", "C_OP_InstantaneousEmitter", [("m_nParticlesToEmit", ForSide(count)), ("m_flStartTime", start)]);
    }

    private Amount ForSide(Amount count) => Find("for")?.Next() switch
    {
        null => count,
        // The half keeps rounding from costing a particle.
        "foe" when count.IsConstant => new Amount(0.5f, count.Constant, HostileCp),
        "friend" when count.IsConstant => new Amount(count.Constant + 0.5f, -count.Constant, HostileCp),
        _ => throw new FormatException("Expected \"for friend\" or \"for foe\", with a fixed burst."),
    };

    private void AddEnding()
    {
        if (!held)
        {
            string life = Find("life")?.Next() ?? throw new FormatException("The layer needs a life.");
            InitFloat(ParticleField.Life, Values.Drawn(life, Amount.Parse));
            Operator("Decay");
        }

        // A held layer has no other end, so it always fades.
        float? fade = held ? UsualFade : null;
        if (Find("release") is { } release)
            fade = Amount.Number(release.Next());
        if (fade is { } seconds)
        {
            Operator("LerpEndCapScalar", ("m_nFieldOutput", (int)fadedOnRelease), ("m_flOutput", 0), ("m_flLerpTime", seconds));
            Operator("EndCapTimedDecay", ("m_flDecayTime", seconds));
        }
    }

    private static int DetailLevelOf(Clause detail) => detail.Next() switch
    {
        "low" => 0,
        "medium" => 2,
        "high" => 3,
        var other => throw new FormatException($"\"{other}\" is no quality."),
    };

    private void ReadChildSettings()
    {
        if (Find("when") is { } when)
            Reference.Set("m_bEndCap", when.Flag("released") ? true : throw new FormatException("Expected \"when released\"."));

        // A child is built up to one level above the world's.
        if (Find("detail") is not { } detail)
            return;

        int level = DetailLevelOf(detail);
        IsGarnish = level > 0;
        Reference.Set("m_nDetailLevel", level);
    }

    private void RejectLeftovers()
    {
        if (clauses.Find(clause => !clause.WasRead || clause.Left.Count > 0) is { } clause)
            throw new FormatException($"{Name}: \"{clause.Keyword} {string.Join(' ', clause.Left)}\" has no meaning here.");
    }
}
