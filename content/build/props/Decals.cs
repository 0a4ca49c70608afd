/*
 * Lays thin plates in a ring on the ground, pointing away from the origin. Both patterns draw an
 * outline as pairs of x and distance from the middle, and Lying tips it flat and turns it to its
 * spoke. The living flag changes colours alone, not shapes.
 */
using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>What lies flat round a main building, before its fall and after.</summary>
public static class Decals
{
    private const float Thickness = 0.04f;

    public static void Mosaic(Sculptor s, bool living)
    {
        foreach (var (k, angle) in Spokes(16).Index())
        {
            Tone[] inlays = living ? [Gold.Between(0.6f, 0.7f), Teal.Between(0.7f, 0.8f)] : [Rust * 2.4f, Iron.Between(0.8f, 1)];
            // Long and short points alternate with the two inlays; the number of spokes must stay
            // even, or two alike would meet where the ring closes.
            float tip = k % 2 == 0 ? 9.9f : 8.8f;
            s.Plate(Lying(angle), Thickness, inlays[k % 2], 0, 6.8f, 0.8f, 7.7f, 0, tip, -0.8f, 7.7f);
        }
    }

    public static void Scorch(Sculptor s, bool living)
    {
        var soot = living ? new Tone(0x4A403A, 0x5E5248) : new Tone(0x221C1E, 0x342A2A);
        foreach (float angle in Spokes(17))
        {
            float tip = s.Between(9.5f, 14);
            // At distance 7.6 a blade is 2.9 wide and the blades are about 2.8 apart, so they join
            // into one patch with ragged tips.
            s.Plate(Lying(angle), Thickness, soot.Between(0.5f, 0.5f), 0, 4, 1.45f, 7.6f, s.Between(-0.6f, 0.6f), tip, -1.45f, 7.6f);
        }
    }

    private static Matrix4x4 Lying(float angle) => At(0, Thickness, 0, angle, 90);
}
