namespace Kelvo.Client.Particles;

/// <summary>The animation sequences of one texture. There is always at least one, with at least one frame.</summary>
public sealed class PSheet(PSheet.Sequence[] sequences)
{
    private static readonly Vector4 Whole = new(0, 0, 1, 1);
    private static readonly Frame WholeFrame = new(1, Whole, Whole);

    /// <summary>One still frame that fills the texture.</summary>
    public static PSheet Default { get; } = new([new Sequence(false, 1, [WholeFrame])]);

    public Sequence[] Sequences => sequences;

    public static PSheet? Read(Kv seq) => seq.IsArray && seq.Count > 0 ? new PSheet([.. seq.Elements().Select(ReadSequence)]) : null;

    public int FrameCount(int seq) => Clamped(seq).Frames.Length;

    /// <summary>The two frames around time <paramref name="t"/>, counted in passes through the sequence.</summary>
    public void Sample(int seq, float t, out Frame a, out Frame b, out float blend)
    {
        var (clamp, total, frames) = Clamped(seq);
        a = b = frames[0];
        blend = 0;
        if (frames.Length == 1 || total <= 0)
            return;

        float time = total * (clamp ? PMath.Clamp01(t) : PMath.Fraction(t));
        int index = 0;
        while (index < frames.Length - 1 && time >= frames[index].Time)
            time -= frames[index++].Time;

        a = frames[index];
        b = frames[clamp ? Math.Min(index + 1, frames.Length - 1) : (index + 1) % frames.Length];
        blend = a.Time > 0 ? PMath.Clamp01(time / a.Time) : 0;
    }

    private static Sequence ReadSequence(Kv kv)
    {
        Frame[] frames = [.. kv["frames"].Elements().Select(ReadFrame)];
        float total = kv.Float("total");
        return new Sequence(kv.Bool("clamp"), total > 0 ? total : frames.Sum(f => f.Time), frames.Length > 0 ? frames : [WholeFrame]);
    }

    private static Frame ReadFrame(Kv kv)
    {
        if (kv["img"].Elements().FirstOrDefault() is not { } numbers)
            return new Frame(kv.Float("t"), Whole, Whole);

        var image = numbers.AsVec4();
        var full = image;
        for (int i = 4; i < Math.Min(numbers.Count, 8); i++)
            full[i - 4] = numbers[i].AsFloat(image[i - 4]);

        var origin = new Vector4(full.X, full.Y, full.X, full.Y);
        var size = new Vector4(full.Z, full.W, full.Z, full.W) - origin;
        return new Frame(kv.Float("t"), image, size.X == 0 || size.Y == 0 ? Whole : (image - origin) / size);
    }

    private Sequence Clamped(int seq) => sequences[Math.Clamp(seq, 0, sequences.Length - 1)];

    /// <summary>A row of frames that loops, or with <c>Clamp</c> stops on the last one.</summary>
    public sealed record Sequence(bool Clamp, float Total, Frame[] Frames);

    /// <summary>Left, top, right and bottom of an image: <c>Uv</c> in the texture, <c>Geo</c> inside its uncropped frame.</summary>
    public sealed record Frame(float Time, Vector4 Uv, Vector4 Geo);
}
