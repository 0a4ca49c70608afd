namespace Kelvo.Engine;

/// <summary>How a shape looks: a gradient of linear colours from its bottom to its top, and its surface.</summary>
public readonly record struct Paint(Color Low, Color High)
{
    /// <summary>0 shades each facet flat, 1 rounds them off.</summary>
    public float Smoothness { get; init; }

    /// <summary>Facets that turn further than this from the rounded surface stay flat.</summary>
    public float CreaseDegrees { get; init; } = 63;

    public float Emissive { get; init; }

    public float Gloss { get; init; }

    /// <summary>Bevels are worn and lighter: their colour is multiplied by this, then <see cref="BevelLift"/> is added.</summary>
    public float BevelGain { get; init; } = 1.2f;

    public Vector3 BevelLift { get; init; } = new(0.006f, 0.005f, 0.003f);

    /// <summary>From sRGB colours written as 0xRRGGBB.</summary>
    public static Paint Gradient(uint low, uint high) => new(Color.Hex(low).Linear, Color.Hex(high).Linear);

    public Color ColorAt(float tone, in Facet facet)
    {
        var color = Color.Lerp(Low, High, tone);
        var rgb = (facet.IsBevel ? color.Rgb * BevelGain + BevelLift : color.Rgb) * facet.Shade;
        return new Color(rgb.X, rgb.Y, rgb.Z, color.A);
    }
}
