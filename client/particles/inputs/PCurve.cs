namespace Kelvo.Client.Particles;

/// <summary>A curve through keys in ascending order, each segment a step, a line or a cubic.</summary>
public sealed class PCurve
{
    private readonly Key[] keys;

    private PCurve(Key[] keys) => this.keys = keys;

    private enum Tangent : byte
    {
        Spline,
        Linear,
        Constant,
    }

    /// <summary>Null when there are no keys.</summary>
    public static PCurve? Read(Kv kv)
    {
        var tangents = kv["m_tangents"];
        Key[] keys = [.. kv["m_spline"].Elements().Select((key, i) => ReadKey(key, i < tangents.Count ? tangents[i] : Kv.Null))];
        return keys.Length > 0 ? new PCurve(keys) : null;
    }

    public float Eval(float x, bool looped)
    {
        float first = keys[0].X;
        float last = keys[^1].X;
        if (looped && first < last)
            x = first + PMath.Fraction((x - first) / (last - first)) * (last - first);

        if (!(x > first))
            return keys[0].Y;
        if (x >= last)
            return keys[^1].Y;

        int next = 1;
        while (x > keys[next].X)
            next++;
        return Between(keys[next - 1], keys[next], x);
    }

    private static float Between(in Key from, in Key to, float x)
    {
        if (from.Out == Tangent.Constant)
            return from.Y;

        float width = to.X - from.X;
        float rise = to.Y - from.Y;
        float t = (x - from.X) / width;
        float leaving = from.Out == Tangent.Linear ? rise : from.OutSlope * width;
        float arriving = to.In == Tangent.Linear ? rise : to.InSlope * width;
        return from.Y + rise * PMath.SimpleSpline(t) + t * (t - 1) * ((t - 1) * leaving + t * arriving);
    }

    private static Key ReadKey(Kv key, Kv tangents) => new(
        key.Float("x"),
        key.Float("y"),
        key.Float("m_flSlopeIncoming"),
        key.Float("m_flSlopeOutgoing"),
        TangentNamed(tangents.String("m_nIncomingTangent")),
        TangentNamed(tangents.String("m_nOutgoingTangent")));

    private static Tangent TangentNamed(string? name) => name switch
    {
        "CURVE_TANGENT_LINEAR" => Tangent.Linear,
        "CURVE_TANGENT_CONSTANT" => Tangent.Constant,
        _ => Tangent.Spline,
    };

    private readonly record struct Key(float X, float Y, float InSlope, float OutSlope, Tangent In, Tangent Out);
}
