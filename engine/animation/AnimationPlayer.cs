namespace Kelvo.Engine;

/// <summary>
/// Plays and blends clips on bone objects. All players advance between the frame and the late frame, on the scaled clock.
/// </summary>
public sealed class AnimationPlayer : Component
{
    private static readonly List<AnimationPlayer> players = new(512);

    private readonly Dictionary<string, ClipState> states = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<ClipState> playing = new(8);
    private readonly BonePose[] rest;
    private readonly BonePose[] pose;

    // The pose that a rewound clip left, and how much of it is still shown.
    private readonly BonePose[] left;
    private float leftWeight;
    private float leftSeconds;

    private bool hasPosed;

    static AnimationPlayer() => FrameLoop.Animate += AdvanceAll;

    /// <param name="bones">In the order of the clips' poses, standing in the pose to show while nothing plays.</param>
    public AnimationPlayer(SceneObject[] bones, IEnumerable<AnimationClip> clips)
    {
        Bones = bones;
        rest = Array.ConvertAll(bones, bone => new BonePose(bone.LocalPosition, bone.LocalRotation, bone.LocalScale.X));
        pose = new BonePose[bones.Length];
        left = new BonePose[bones.Length];
        foreach (var clip in clips)
            states[clip.Name] = new ClipState(this, clip);
    }

    public SceneObject[] Bones { get; }

    public IReadOnlyCollection<ClipState> States => states.Values;

    /// <summary>While no camera sees this renderer the clips run on, but the bones are not moved.</summary>
    public Renderer? CulledWith { get; set; }

    /// <summary>By clip name, ignoring case.</summary>
    public ClipState? this[string? name] => name is not null && states.TryGetValue(name, out var state) ? state : null;

    /// <summary>Fades a clip in and the other clips of its layer out.</summary>
    public void CrossFade(ClipState state, float seconds)
    {
        for (int i = playing.Count - 1; i >= 0; i--)
        {
            if (playing[i] != state && playing[i].Layer == state.Layer)
                playing[i].Fade(0, seconds, stop: true);
        }

        state.Blend(1, seconds);
    }

    /// <summary>Takes a clip back to its start. If it is on show, the bones glide there within the given time and don't jump.</summary>
    public void Rewind(ClipState state, float seconds)
    {
        if (hasPosed && seconds > 0 && state is { Weight: > 0, Time: > 0 })
        {
            pose.CopyTo(left.AsSpan());
            leftWeight = 1;
            leftSeconds = seconds;
        }

        state.Time = 0;
    }

    public void StopAll()
    {
        leftWeight = 0;
        while (playing.Count > 0)
            playing[^1].Stop();
    }

    /// <summary>Moves the bones to where the clips stand now.</summary>
    public void Sample()
    {
        SortByLayer();
        rest.CopyTo(pose.AsSpan());
        float baseWeight = 0f;
        foreach (var state in playing)
        {
            if (state.Weight > 0)
            {
                baseWeight += state.Layer == 0 ? state.Weight : 0;
                state.Clip.Frames.BlendInto(pose, state.Phase, state.Layer == 0 ? state.Weight / baseWeight : state.Weight, state.Mask);
            }
        }

        for (int i = 0; i < pose.Length; i++)
        {
            if (leftWeight > 0)
                pose[i] = BonePose.Lerp(pose[i], left[i], leftWeight);
            Bones[i].LocalPosition = pose[i].Position;
            Bones[i].LocalRotation = pose[i].Rotation;
            Bones[i].LocalScale = new Vector3(pose[i].Scale);
        }

        hasPosed = true;
    }

    internal void SetPlaying(ClipState state, bool on)
    {
        if (on)
        {
            playing.Add(state);
        }
        else
        {
            playing.Remove(state);
        }
    }

    protected override void OnEnable()
    {
        hasPosed = false;
        leftWeight = 0;
        players.Add(this);
    }

    protected override void OnDisable() => players.Remove(this);

    private static void AdvanceAll()
    {
        foreach (var player in players)
            player.Advance(Time.Delta);
    }

    private void Advance(float delta)
    {
        if (playing.Count == 0)
            return;

        for (int i = playing.Count - 1; i >= 0; i--)
            playing[i].Advance(delta);

        if (leftWeight > 0)
            leftWeight -= delta / leftSeconds;
        if (!hasPosed || CulledWith is not { WasCulled: true })
            Sample();
    }

    // Stable, and free for the two or three clips that are nearly always in order already.
    private void SortByLayer()
    {
        for (int i = 1; i < playing.Count; i++)
        {
            for (int at = i; at > 0 && playing[at - 1].Layer > playing[at].Layer; at--)
                (playing[at - 1], playing[at]) = (playing[at], playing[at - 1]);
        }
    }
}
