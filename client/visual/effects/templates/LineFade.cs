namespace Kelvo.Client;

/// <summary>How the line of a <see cref="KelvoParticleControl"/> comes and goes. Times are seconds since the effect started.</summary>
public sealed class LineFade
{
    public float Life;
    public float Delay;

    /// <summary>When above 0, the span over which the shares below count; else the line just fades in its second half.</summary>
    public float ParticleLife;

    public float AlphaIn;
    public float AlphaOut;
    public Func<float, float>? WidthOverLife;

    /// <summary>What the colour turns into between the two shares of <see cref="FadeTime"/>.</summary>
    public Color? FadeColor;

    public Vector2 FadeTime;

    /// <summary>Unless it is set, the width that the line has at first.</summary>
    public float BaseWidth;

    private Color? baseColor;

    /// <summary>False while the line is hidden.</summary>
    internal bool Apply(KelvoFxLine line, float age)
    {
        var color = baseColor ??= line.Color;
        if (BaseWidth <= 0)
            BaseWidth = line.Width;
        line.Enabled = age >= Delay && age < Life;
        if (!line.Enabled)
            return false;

        float alpha = color.A;
        if (ParticleLife > 0)
        {
            float share = Maths.Clamp01((age - Delay) / ParticleLife);
            alpha *= AlphaAt(share);
            color = ColorAt(share, color);
            if (WidthOverLife is not null)
                line.Width = MathF.Max(BaseWidth * WidthOverLife(share), 0.001f);
        }
        else
        {
            alpha *= Maths.Clamp01((Life - age) / MathF.Max((Life - Delay) / 2, 0.01f));
        }

        line.Color = new Color(color.R, color.G, color.B, alpha);
        return true;
    }

    private float AlphaAt(float share)
    {
        float rising = share < AlphaIn ? share / AlphaIn : 1;
        return AlphaOut > 0 ? rising * Maths.Clamp01((1 - share) / AlphaOut) : rising;
    }

    private Color ColorAt(float share, Color from) => FadeColor is { } to
        ? Color.Lerp(from, to, Maths.Clamp01((share - FadeTime.X) / MathF.Max(FadeTime.Y - FadeTime.X, 1e-4f)))
        : from;
}
