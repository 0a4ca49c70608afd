namespace Kelvo.Client;

/// <summary>What one sound event may play, how loud, how far it carries and how many may sound at once. Distances are game units.</summary>
internal sealed class SoundEvent
{
    private const float QuietestFalloff = 0.01f;

    private readonly float[]? weights;
    private readonly float blockTime;
    private readonly float falloffMin;
    private readonly float falloffMax;
    private readonly string limiterName;
    private readonly bool limiterSubstring;
    private float lastPlay = -99f;
    private float lastDistance;

    public SoundEvent(string name, Json block)
    {
        Name = name;
        Files = Texts(block["files"]) ?? [];
        Multi = Texts(block["multi"]);
        weights = block["weights"]?.Items.Select(weight => weight.AsFloat()).ToArray();
        Volume = block.Float("volume", 1f);
        PitchMin = block.Float("pitch_rand_min");
        PitchMax = block.Float("pitch_rand_max");
        MaxDistance = block.Float("distance_max", 2500f);
        falloffMin = block.Float("volume_falloff_min", 750f);
        falloffMax = block.Float("volume_falloff_max", 4500f);
        Is2D = block.Bool("is2d");
        FadeOut = block.Float("fade_out");
        blockTime = block.Float("block_time");

        var limiter = block["limiter"] ?? Json.NewObject();
        limiterName = limiter.Str("name", name);
        limiterSubstring = limiter.Bool("substring");
        LimiterMax = limiter.Int("max");
        LimiterEntity = limiter.Bool("entity");

        foreach (var (file, pair) in (block["loops"] ?? Json.NewObject()).Members)
        {
            if (pair[0] is { } opening && pair[1] is { } end)
                Loops[file] = SoundLoop.Of(file, opening.AsFloat(), end.AsFloat());
        }
    }

    public string Name { get; }

    public string[] Files { get; }

    /// <summary>Other events that an interface play plays instead of the files.</summary>
    public string[]? Multi { get; }

    public float Volume { get; }

    public float PitchMin { get; }

    public float PitchMax { get; }

    public float MaxDistance { get; }

    public bool Is2D { get; }

    public float FadeOut { get; }

    public int LimiterMax { get; }

    public bool LimiterEntity { get; }

    /// <summary>By file.</summary>
    public Dictionary<string, SoundLoop> Loops { get; } = [];

    /// <summary>
    /// False right after another play that was at least as near: the two would only be louder. Otherwise this one counts as begun.
    /// </summary>
    public bool TryBegin(float distance)
    {
        if (Time.Unscaled - lastPlay < blockTime && distance >= lastDistance)
            return false;

        lastPlay = Time.Unscaled;
        lastDistance = distance;
        return true;
    }

    public string PickFile()
    {
        if (weights?.Length != Files.Length)
            return Files[Dice.Range(0, Files.Length)];

        float rest = weights.Sum() * Dice.Value;
        for (int i = 0; i < Files.Length; i++)
        {
            rest -= weights[i];
            if (rest <= 0f)
                return Files[i];
        }
        return Files[^1];
    }

    public float Falloff(float distance)
    {
        if (Is2D || distance <= falloffMin)
            return 1f;
        return falloffMin >= falloffMax
            ? QuietestFalloff
            : Maths.Lerp(1f, QuietestFalloff, Maths.InverseLerp(falloffMin, falloffMax, distance));
    }

    /// <summary>Whether a playing sound of the other event counts against this event's limit.</summary>
    public bool Counts(SoundEvent other) => limiterSubstring
        ? other.Name.Contains(limiterName, StringComparison.OrdinalIgnoreCase)
        : other.Name.Equals(limiterName, StringComparison.OrdinalIgnoreCase);

    private static string[]? Texts(Json? array) => array?.Items.Select(item => item.AsString()).ToArray();
}

/// <summary>How a file goes on after its opening, which is x of the pair long: with the clip that is its tail, or from its start.</summary>
internal readonly record struct SoundLoop(Vector2 Pair, string? Tail)
{
    /// <summary>Zeros loop the whole file.</summary>
    public static SoundLoop Of(string file, float opening, float end) =>
        new(new Vector2(opening, end), opening > 0f || end > 0f ? file + "__loop" : null);
}
