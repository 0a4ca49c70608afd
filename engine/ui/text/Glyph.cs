namespace Kelvo.Engine;

/// <summary>One character of a font. Lengths are fractions of the font size, measured from the pen on the baseline.</summary>
/// <param name="Min">The lower left of the quad that shows it; equal to <paramref name="Max"/> for a blank.</param>
public readonly record struct Glyph(float Advance, Vector2 Min, Vector2 Max, Vector2 UvMin, Vector2 UvMax);
