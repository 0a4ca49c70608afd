namespace Kelvo.Client.Particles;

/// <summary>Colours at ascending positions.</summary>
public sealed class PGradient((float Position, Vector3 Color)[] stops)
{
    /// <summary>Null when there are no stops.</summary>
    public static PGradient? Read(Kv kv)
    {
        (float, Vector3)[] stops = [.. kv["m_Stops"].Elements().Select(stop => (stop.Float("m_flPosition"), stop.Rgb("m_Color")))];
        return stops.Length > 0 ? new PGradient(stops) : null;
    }

    public Vector3 Eval(float t)
    {
        for (int i = 1; i < stops.Length; i++)
        {
            if (t <= stops[i].Position)
                return PMath.Lerp(stops[i - 1].Color, stops[i].Color, new PRange(stops[i - 1].Position, stops[i].Position).Progress(t));
        }
        return stops[^1].Color;
    }
}
