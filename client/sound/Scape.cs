namespace Kelvo.Client;

/// <summary>One soundscape: beds that loop, and single sounds at random times.</summary>
internal sealed class Scape
{
    private const float UsualFadeTime = 3;
    private const float UsualSoundLevel = 75;

    private readonly float fadeTime;

    private Scape(string name, Json block)
    {
        fadeTime = Number(block, "fadetime", UsualFadeTime);
        Loops = Entries(name, block["loops"], entry => new Loop(entry));
        Random = Entries(name, block["random"], entry => new Rnd(entry));
    }

    /// <summary>How much of it is heard, from 0 to 1.</summary>
    public float Weight { get; private set; }

    public Loop[] Loops { get; }

    public Rnd[] Random { get; }

    public IEnumerable<AudioSource> Sources => Loops.Select(loop => loop.Source).OfType<AudioSource>();

    /// <summary>Null for anything but an object with loops.</summary>
    public static Scape? Read(string name, Json? block) =>
        block?["loops"] is null ? null : Skipping(name, () => new Scape(name, block));

    public void Fade(bool on, float delta)
    {
        float step = fadeTime > 0 ? delta / fadeTime : 1;
        Weight = Maths.Clamp01(Weight + (on ? step : -step));
    }

    private static T[] Entries<T>(string name, Json? array, Func<Json, T> read) where T : class =>
        [.. (array?.Items ?? []).Select(entry => Skipping(name, () => read(entry))).OfType<T>()];

    private static T? Skipping<T>(string name, Func<T> read) where T : class
    {
        try
        {
            return read();
        }
        catch (FormatException fault)
        {
            Log.Warning($"[Soundscape] «{name}», запись пропущена: {fault.Message}");
            return null;
        }
    }

    private static float Number(Json block, string key, float? usual = null) => block[key] switch
    {
        { IsNumber: true } number => number.AsFloat(),
        null when usual is { } value => value,
        _ => throw new FormatException($"в «{key}» нужно число"),
    };

    private static string FileName(Json? node) => node?.Text ?? throw new FormatException("нужно имя файла");

    private static Vector2 Range(Json? node) =>
        node?.Items is [{ IsNumber: true } min, { IsNumber: true } max, ..] ? new Vector2(min.AsFloat(), max.AsFloat()) : Vector2.One;

    /// <summary>The file has game units with z up.</summary>
    private static Vector3? Place(Json? node) =>
        node?.Items is [{ IsNumber: true } x, { IsNumber: true } y, { IsNumber: true } z, ..]
            ? new Vector3(x.AsFloat(), z.AsFloat(), y.AsFloat()) * KelvoUnits.U(1)
            : null;

    public sealed class Loop(Json entry)
    {
        public string Wave { get; } = FileName(entry["wave"]);
        public float Volume { get; set; } = Number(entry, "volume");
        public float Pitch { get; } = Number(entry, "pitch", 1);
        public float SoundLevel { get; } = Number(entry, "soundlevel", UsualSoundLevel);
        public Vector3? Origin { get; } = Place(entry["origin"]);

        /// <summary>Made when the loop is first audible.</summary>
        public AudioSource? Source { get; set; }
    }

    public sealed class Rnd(Json entry)
    {
        public string[] Waves { get; } = entry["waves"]?.Items is [_, ..] waves
            ? [.. waves.Select(FileName)]
            : throw new FormatException("в «waves» нужен хотя бы один файл");

        public Vector2 Time { get; } = Range(entry["time"]);
        public Vector2 Volume { get; } = Range(entry["volume"]);
        public Vector2 Pitch { get; } = Range(entry["pitch"]);
        public float SoundLevel { get; } = Number(entry, "soundlevel", UsualSoundLevel);
        public Vector3? Origin { get; } = Place(entry["origin"]);
        public bool AroundListener { get; } = entry.Bool("random");

        /// <summary>When it plays next; null while its soundscape is silent.</summary>
        public float? Next { get; set; }
    }
}
