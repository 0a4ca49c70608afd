/*
 * Turns names of sequences and mesh groups into numbers held in particle attributes. Sequence
 * names are looked up in a model while Init or Operate runs, through ModelSequences; when it finds
 * no animated model, the particles stay unchanged. Mesh group names need no model and become masks
 * in Load. The remapping operators share one base class that finds the counterpart, while its
 * subclasses decide when a particle is due.
 */
namespace Kelvo.Client.Particles;

/// <summary>The model whose sequences a function names: one given by its path, or the one that the system draws.</summary>
internal readonly record struct ModelSequences(bool FromRenderer, string? Path)
{
    public static ModelSequences Read(Kv kv) => new(kv.Bool("m_bModelFromRenderer"), kv.String("m_hModel"));

    /// <summary>
    /// Entries are converted one for one and none are dropped, so positions still match when two
    /// lists are paired.
    /// </summary>
    public static string?[] Strings(Kv list) => [.. list.Elements().Select(item => item.AsString())];

    /// <summary>
    /// Callers take a negative result as a name that the model lacks.
    /// </summary>
    public static int Index(PModel model, string? name) => PAnimatedModel.IndexOf(model.Sequences, name);

    /// <summary>Null unless the model is known and animated.</summary>
    public PModel? Model(PSystem s)
    {
        // Only the first model renderer of the definition is considered. If there is none, or it
        // has no first model, Path is used instead.
        var renderer = FromRenderer ? Array.Find(s.Def.Renderers, static renderer => renderer is RenderModels) as RenderModels : null;
        return PModelRegistry.Get(renderer?.FirstModel ?? Path) is { Animated: not null } model ? model : null;
    }
}

/// <summary>Definitions may name these; they do nothing.</summary>
[PClass("C_INIT_RandomModelSequence", "C_INIT_CreateFromPlaneCache")]
internal sealed class ModelSequenceNone : PInitializer
{
    public override void Init(PSystem s, int start, int count, float strength)
    {
    }
}

/// <summary>Picks one of some named sequences, or else the first of some others that the model has.</summary>
[PClass("C_INIT_RandomNamedModelSequence")]
internal sealed class RandomNamedModelSequence : PInitializer
{
    private string?[] names = [];
    private string?[] fallbacks = [];
    private ModelSequences source;
    private int field;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        if (source.Model(s) is not { } model)
            return;

        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // The draw must stay below 1 to remain inside the array: with 4 names, 0.6 gives 2.4
            // and so index 2. An empty list gives -1 and goes straight to the fallbacks.
            int sequence = names.Length > 0 ? ModelSequences.Index(model, names[(int)(names.Length * Random(s, p))]) : -1;
            // Fallbacks are tried in their order, not drawn. If the model has none of them either,
            // the attribute keeps its value.
            for (int next = 0; sequence < 0 && next < fallbacks.Length; next++)
                sequence = ModelSequences.Index(model, fallbacks[next]);
            if (sequence >= 0)
                p.SetFloat(field, sequence);
        }
    }

    protected override void Load(Kv kv)
    {
        names = ModelSequences.Strings(kv["m_names"]);
        fallbacks = ModelSequences.Strings(kv["m_fallbackNames"]);
        source = ModelSequences.Read(kv);
        field = kv.Int("m_nFieldOutput", PAttr.SEQUENCE_NUMBER);
        Declare(Bit(field));
    }
}

/// <summary>Moves particles from named sequences on to their counterparts, when their time has come.</summary>
internal abstract class RemapNamedModelSequence : POperator
{
    private (string? From, string? To)[] pairs = [];
    private ModelSequences source;
    private int inputField;
    private int outputField;

    /// <summary>
    /// Sealed, so that subclasses can change only when a particle is due and not how it is
    /// remapped.
    /// </summary>
    public sealed override void Operate(PSystem s, float strength)
    {
        if (source.Model(s) is not { } model)
            return;

        foreach (ref var p in s.Live)
        {
            // The lookup runs only for particles that are due. A counterpart of -1 fails the
            // pattern and leaves the sequence alone.
            if (IsDue(s, p) && Counterpart(model, (int)p.GetFloat(inputField)) is >= 0 and var sequence)
                p.SetFloat(outputField, sequence);
        }
    }

    protected abstract bool IsDue(PSystem s, in Particle p);

    protected override void Load(Kv kv)
    {
        // Names pair up by position, and Zip stops at the shorter list: with three names in and
        // two out, the third is ignored.
        pairs = [.. ModelSequences.Strings(kv["m_inNames"]).Zip(ModelSequences.Strings(kv["m_outNames"]))];
        source = ModelSequences.Read(kv);
        inputField = kv.Int("m_nFieldInput", PAttr.SEQUENCE_NUMBER);
        outputField = kv.Int("m_nFieldOutput", PAttr.SEQUENCE_NUMBER);
    }

    private int Counterpart(PModel model, int sequence)
    {
        foreach (var (from, to) in pairs)
        {
            // The first matching pair decides. If its target is missing from the model the result
            // is -1, and later pairs are not tried.
            if (ModelSequences.Index(model, from) == sequence)
                return ModelSequences.Index(model, to);
        }
        return -1;
    }
}

/// <summary>Changes a particle's sequence in the step in which it reaches an age.</summary>
[PClass("C_OP_RemapNamedModelSequenceOnceTimed")]
internal sealed class RemapNamedModelSequenceOnceTimed : RemapNamedModelSequence
{
    private bool proportional;
    private float time;

    protected override bool IsDue(PSystem s, in Particle p)
    {
        float age = proportional ? time * p.Lifetime : time;
        // The step covers the time after Age - Dt up to and including Age, so steps that join up
        // hit the moment once. For a moment of 0.25 and steps of 0.1, age 0.2 is too early, 0.3 is
        // due, and 0.4 is too late.
        return p.Age - s.Dt < age && age <= p.Age;
    }

    protected override void Load(Kv kv)
    {
        // The base reads the pairs, the model source and the fields; without this call there would
        // be nothing to remap.
        base.Load(kv);
        proportional = kv.Bool("m_bProportional");
        time = kv.Float("m_flRemapTime");
    }
}

/// <summary>Changes the particles' sequences throughout the end cap.</summary>
[PClass("C_OP_RemapNamedModelSequenceEndCap")]
internal sealed class RemapNamedModelSequenceEndCap : RemapNamedModelSequence
{
    /// <summary>
    /// Due in each step of the end cap, not just the first. When input and output are the same
    /// field, pairs A to B and B to C carry a particle from A to C in two steps.
    /// </summary>
    protected override bool IsDue(PSystem s, in Particle p) => s.InEndCap;
}

/// <summary>Picks one of some named mesh groups.</summary>
[PClass("C_INIT_RandomNamedModelMeshGroup")]
internal sealed class RandomNamedModelMeshGroup : PInitializer
{
    private int[] masks = [];
    private int field;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        // An empty mask list skips the loop, as there is nothing to index. The stored value is the
        // mask itself, not its position in the list.
        for (int i = start; masks.Length > 0 && i < start + count; i++)
            s.P[i].SetFloat(field, masks[(int)(masks.Length * Random(s, s.P[i]))]);
    }

    protected override void Load(Kv kv)
    {
        masks = MeshGroups.Masks(kv["m_names"]);
        field = kv.Int("m_nFieldOutput", PAttr.SEQUENCE_NUMBER);
        Declare(Bit(field));
    }
}

/// <summary>Gives a scalar attribute the value that goes with the particle's mesh group.</summary>
[PClass("C_INIT_RemapNamedModelMeshGroupToScalar")]
internal sealed class RemapNamedModelMeshGroupToScalar : PInitializer
{
    private int[] masks = [];
    private float[] values = [];
    private int inputField;
    private ScalarOutput output;

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            // Compares whole masks, so the attribute must hold exactly one of the masks made from
            // these names. The first match counts, and no match gives -1.
            int group = Array.IndexOf(masks, (int)p.GetFloat(inputField));
            float current = p.GetFloat(output.Field);
            // The cast makes -1 a huge number, so one test rejects both an unknown group and a
            // group for which the values list is too short.
            if ((uint)group < values.Length)
                p.SetFloat(output.Field, PSet.Apply(current, current, values[group], output.Method, dt: 0));
        }
    }

    protected override void Load(Kv kv)
    {
        masks = MeshGroups.Masks(kv["m_names"]);
        // Values belong to the names by position, so both lists must be in the same order.
        values = [.. kv["m_values"].Elements().Select(value => value.AsFloat())];
        inputField = kv.Int("m_nFieldInput", PAttr.SEQUENCE_NUMBER);
        output = ScalarOutput.WithMethod(kv);
        Declare(Bit(output.Field));
    }
}
