namespace Kelvo.Client.Particles;

/// <summary>Two numbers of a definition that belong together: a random range, a window of time, one side of a remap.</summary>
public readonly record struct PRange(float Min, float Max)
{
    public bool IsEmpty => Min >= Max;

    public static PRange operator *(PRange range, float factor) => new(range.Min * factor, range.Max * factor);

    public static PRange Read(Kv kv, string minKey, string maxKey, float min = 0, float max = 0) =>
        new(kv.Float(minKey, min), kv.Float(maxKey, max));

    public static PRange Input(Kv kv) => Read(kv, "m_flInputMin", "m_flInputMax", 0, 1);

    public static PRange Output(Kv kv) => Read(kv, "m_flOutputMin", "m_flOutputMax", 0, 1);

    public static PRange Window(Kv kv) => Read(kv, "m_flStartTime", "m_flEndTime", 0, 1);

    public float At(float t) => Min + (Max - Min) * t;

    public bool Contains(float value) => value >= Min && value <= Max;

    /// <summary>How far <paramref name="value"/> has come through the range, from 0 to 1.</summary>
    public float Progress(float value) => PMath.RemapValClamped(value, Min, Max, 0, 1);

    /// <summary>1 up to the start of the range, sinking to 0 at its end.</summary>
    public float FadeOut(float value)
    {
        if (value <= Min)
            return 1;

        return IsEmpty ? 0 : 1 - Progress(value);
    }

    /// <summary>As <see cref="Progress"/>, but bent by a bias, and 0 throughout a range of one value.</summary>
    public float BiasedProgress(float value, float bias) => Min == Max ? 0 : PMath.Clamp01(PMath.Bias(Progress(value), bias));

    public float Remap(float value, PRange output) => output.At(Progress(value));
}

/// <summary>A <see cref="PRange"/> on each axis.</summary>
public readonly record struct PBox(Vector3 Min, Vector3 Max)
{
    public static readonly PBox Empty = new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

    public bool IsEmpty => Min.X > Max.X;

    public static PBox Read(Kv kv, string minKey, string maxKey, float min = 0, float max = 0) =>
        new(kv.Vec3(minKey, new Vector3(min)), kv.Vec3(maxKey, new Vector3(max)));

    public Vector3 At(Vector3 t) => PMath.Lerp(Min, Max, t);

    public PRange Axis(int index) => new(Min.Axis(index), Max.Axis(index));

    public PBox Including(PBox other) => new(Vector3.MinNative(Min, other.Min), Vector3.MaxNative(Max, other.Max));
}
