namespace Kelvo.Client.Particles;

/// <summary>Steers one copy of an animated model: which sequence it shows and when, which of its parts, and in what tint.</summary>
public sealed class PAnimatedModel : Component
{
    public const int AllMeshes = -1;

    public Seq[] Seqs = [];

    private static readonly PropertyId TintId = "_ObjectTint";
    private static readonly MaterialBlock block = new();

    private ClipState? current;
    private List<Renderer>? renderers;
    private Color? tint;
    private int meshMask = AllMeshes;

    public AnimationPlayer? Anim => field ??= Object.GetInChildren<AnimationPlayer>(includeInactive: true);

    private List<Renderer> Renderers
    {
        get
        {
            if (renderers is null)
                Object.GetAllInChildren(renderers = [], includeInactive: true);
            return renderers;
        }
    }

    /// <summary>-1 when no sequence has that name.</summary>
    public static int IndexOf(Seq[] sequences, string? name)
    {
        for (int i = 0; i < sequences.Length; i++)
        {
            if (sequences[i].Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                return i;
        }
        return -1;
    }

    public int ByName(string? name) => IndexOf(Seqs, name);

    /// <summary>One of an activity's sequences by their weights, the same for the same pick; -1 when it has none.</summary>
    public int ByActivity(string? activity, int pick)
    {
        int total = 0;
        foreach (var seq in Seqs)
            total += seq.WeightFor(activity);
        if (total == 0)
            return -1;

        int index = -1;
        for (int left = Math.Abs(pick % total); left >= 0; left -= Seqs[index].WeightFor(activity))
            index++;
        return index;
    }

    public ClipState? State(int seq) => (uint)seq < Seqs.Length ? Anim?[Seqs[seq].Name] : null;

    /// <summary>Freezes the model at a time of a sequence, and poses it at once.</summary>
    public void SetPose(int seq, float time, bool loop)
    {
        if (Switch(seq, speed: 0, WrapMode.ClampForever) is not { } state)
            return;

        state.Time = loop && state.Length > 0 ? Maths.Repeat(time, state.Length) : MathF.Min(time, state.Length);
        Anim!.Sample();
    }

    public void Play(int seq, bool loop) => Switch(seq, speed: 1, loop ? WrapMode.Loop : WrapMode.ClampForever)?.Time = 0;

    public void SetMeshMask(int mask)
    {
        if (mask == meshMask)
            return;

        meshMask = mask;
        for (int i = 0; i < Renderers.Count; i++)
            Renderers[i].Enabled = MeshGroups.Shows(mask, i);
    }

    public void SetTint(Color color)
    {
        if (tint == color)
            return;

        tint = color;
        foreach (var renderer in Renderers)
        {
            renderer.GetBlock(block);
            block.SetColor(TintId, color);
            renderer.SetBlock(block);
        }
    }

    private ClipState? Switch(int seq, float speed, WrapMode wrap)
    {
        if (State(seq) is not { } state)
            return null;

        if (state != current)
            current?.Stop();
        current = state;
        state.Enabled = true;
        state.Weight = 1;
        state.Speed = speed;
        state.Wrap = wrap;
        return state;
    }

    /// <summary>A clip of the model, and the activity that it serves.</summary>
    public readonly record struct Seq(string Name, string Activity, bool Looping = false, int Weight = 1, float Fps = 30)
    {
        public int WeightFor(string? activity) => Activity.Equals(activity, StringComparison.OrdinalIgnoreCase) ? Math.Max(Weight, 1) : 0;
    }
}
