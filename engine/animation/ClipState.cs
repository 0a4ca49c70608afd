namespace Kelvo.Engine;

public enum WrapMode
{
    /// <summary>Holds the last frame.</summary>
    ClampForever,
    Loop,
}

/// <summary>How one player plays one clip.</summary>
public sealed class ClipState
{
    private readonly AnimationPlayer player;

    private float targetWeight;
    private float weightPerSecond;
    private bool stopsWhenFaded;

    internal ClipState(AnimationPlayer player, AnimationClip clip)
    {
        this.player = player;
        Clip = clip;
    }

    public AnimationClip Clip { get; }

    public string Name => Clip.Name;

    public float Length => Clip.Length;

    /// <summary>Seconds; keeps growing past the length.</summary>
    public float Time { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>Setting it ends a fade.</summary>
    public float Weight
    {
        get;
        set => (field, weightPerSecond) = (value, 0);
    }

    /// <summary>The clips of layer 0 share the pose by their weights; higher layers override it by theirs.</summary>
    public int Layer { get; set; }

    public WrapMode Wrap { get; set; }

    public bool Enabled
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                player.SetPlaying(this, value);
            }
        }
    }

    /// <summary>By bone; null moves them all.</summary>
    internal bool[]? Mask { get; private set; }

    internal float Phase => Clip.PhaseAt(Wrap == WrapMode.Loop ? Maths.Repeat(Time, Length) : Time);

    /// <summary>From the first call on, the clip moves only the bones given here and what hangs on them.</summary>
    public void AddMixingTransform(SceneObject subtree)
    {
        Mask ??= new bool[player.Bones.Length];
        for (int i = 0; i < Mask.Length; i++)
            Mask[i] |= player.Bones[i] == subtree || player.Bones[i].IsChildOf(subtree);
    }

    /// <summary>Plays the clip and moves its weight to a target; other clips are left alone.</summary>
    public void Blend(float weight, float seconds) => Fade(weight, seconds, stop: false);

    public void Stop()
    {
        Enabled = false;
        Weight = 0;
        Time = 0;
    }

    internal void Fade(float weight, float seconds, bool stop)
    {
        Enabled = true;
        targetWeight = weight;
        stopsWhenFaded = stop;
        if (seconds > 0 && weight != Weight)
        {
            weightPerSecond = Math.Abs(weight - Weight) / seconds;
        }
        else
        {
            FinishFade();
        }
    }

    internal void Advance(float delta)
    {
        Time += delta * Speed;
        if (weightPerSecond is > 0 and var rate)
        {
            Weight = Maths.MoveTowards(Weight, targetWeight, rate * delta);
            weightPerSecond = rate;
            if (Weight == targetWeight)
                FinishFade();
        }
    }

    private void FinishFade()
    {
        Weight = targetWeight;
        if (stopsWhenFaded)
            Stop();
    }
}
