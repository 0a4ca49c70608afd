namespace Kelvo.Client;

/// <summary>Animates a prop of the map: its idle, and now and then a variant of it.</summary>
public sealed class KelvoPropAnim : Component
{
    public Seq[] Seqs = [];

    /// <summary>A clip name, or an activity that begins with "ACT_".</summary>
    public string? Idle;

    /// <summary>0 loops as the sequence says, 1 always loops, anything else plays once.</summary>
    public int IdleLoop;

    /// <summary>Plays a random variant every <see cref="MinTime"/> to <see cref="MaxTime"/> seconds.</summary>
    public bool Random;

    public float MinTime = 5;
    public float MaxTime = 10;

    /// <summary>The prop is hidden on the lowest quality level.</summary>
    public bool LowHide;

    private const float FirstVariantDelay = 0.1f;

    private static readonly List<KelvoPropAnim> hiddenOnLow = [];

    private AnimationPlayer? player;
    private bool playingVariant;
    private bool hiddenBeforeStart;
    private float nextVariant;

    /// <summary>The clip that was started last.</summary>
    public ClipState? Playing { get; private set; }

    private static bool IsLow => KelvoQuality.Current == KelvoQualityLevel.Low;

    public static void ApplyQuality() => hiddenOnLow.ForEach(prop => prop.Object.SetActive(!IsLow));

    /// <summary>Draws one of the clips of an activity by their weights; null when it has none.</summary>
    public string? Weighted(string activity)
    {
        int WeightOf(Seq seq) => seq.Activity == activity ? Math.Max(seq.Weight, 0) : 0;
        int draw = Dice.Range(0, Seqs.Sum(WeightOf));
        return Array.Find(Seqs, seq => (draw -= WeightOf(seq)) < 0)?.Name;
    }

    protected override void OnCreate()
    {
        if (LowHide)
            hiddenOnLow.Add(this);
    }

    protected override void OnStart()
    {
        hiddenBeforeStart = LowHide && IsLow;
        if (hiddenBeforeStart)
            Object.SetActive(false);
        else
            Begin();
    }

    protected override void OnEnable()
    {
        if (hiddenBeforeStart)
            Begin();
        else if (LowHide && player is { Enabled: true })
            PlayIdle();
    }

    protected override void OnFrame()
    {
        if (Random && Time.Now >= nextVariant)
        {
            nextVariant = Time.Now + Dice.Range(MinTime, MaxTime);
            playingVariant |= Play(Weighted("ACT_KELVO_IDLE") ?? Weighted("ACT_IDLE"), loop: false);
        }

        if (Playing is null || Playing.Wrap == WrapMode.Loop || Playing.Time < Playing.Length)
            return;
        if (playingVariant)
            PlayIdle();
        else if (!Random)
            Rest();
    }

    protected override void OnDestroy() => hiddenOnLow.Remove(this);

    private void Begin()
    {
        hiddenBeforeStart = false;
        player = Object.GetInChildren<AnimationPlayer>();
        nextVariant = Time.Now + Dice.Range(MinTime, MaxTime) + FirstVariantDelay;
        PlayIdle();
    }

    private void PlayIdle()
    {
        playingVariant = false;
        string? clip = Idle?.StartsWith("ACT_") == true ? Weighted(Idle) : Idle;
        bool loops = Array.FindLast(Seqs, seq => seq.Name.Equals(clip, StringComparison.OrdinalIgnoreCase))?.Looping ?? false;
        if (!Play(clip, IdleLoop == 1 || (IdleLoop == 0 && loops)))
            Rest();
    }

    private bool Play(string? clip, bool loop)
    {
        var started = player?.Restart(clip, loop);
        Playing = started ?? Playing;
        return started is not null;
    }

    private void Rest()
    {
        player?.Enabled = false;
        Enabled = false;
    }

    /// <summary>One of the prop's clips; a negative weight counts as 0.</summary>
    public sealed record Seq(string Name, string Activity, int Weight, bool Looping);
}
