/*
 * Builds two fountains on one plan: a layered pool, a rim of stones, a stem with a bowl, an
 * ornament, and streams that fall back into the pool. Pool and Falls are common to both and take
 * the liquid's colour, while the ornaments come from the living and burnt buildings. The basin
 * radius and bowl height tie the parts together. Flat layers near the ground differ by a few
 * hundredths in height, and that order decides which one is seen.
 */
using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>A fountain blocks nobody: its basin is flush with the paving, and its bowl stands on a stem, above everybody's head.</summary>
public static class Fountains
{
    private const float Basin = 5.6f;
    private const float BowlHeight = 4.3f;

    private static readonly Tone Water = new(0x1690A8, 0x7CECDC, 0.42f);
    private static readonly Tone Lava = new(0x9C2208, 0xFF8A24, 0.85f);

    public static void Living(Sculptor s)
    {
        Pool(s, Water, Gold);
        // Twenty blocks at radius 6.1 are about 1.92 apart, which fits their width of 1.9. The
        // even count lets the two shades alternate all the way round.
        foreach (var (k, angle) in Spokes(20, 0.5f).Index())
            s.Box(Round(angle, Basin + 0.5f, -0.2f), 1.9f, 0.36f, 1, LightSandstone * (k % 2 == 0 ? 1 : 0.88f), 0.06f);
        // The lozenges run from 3.1 to 5.2, between the pool's middle disc (2.9) and the edge of
        // the liquid (5.4), and lie just above the liquid.
        foreach (float angle in Spokes(8, 0.5f))
            s.Plate(At(0, 0.07f, 0, angle, 90), 0.1f, Water.Between(0.7f, 0.85f), 0, 3.1f, 0.62f, 4, 0, 5.2f, -0.62f, 4);

        s.Lathe(Up(0), 8, Sandstone, (0.62f, 0, 0), (0.5f, 0.25f, 0.6f), (0.24f, 0.6f, 0.8f), (0.2f, BowlHeight, 1));
        s.Prism(Up(2.3f), 8, 0.32f, 0.32f, 0.22f, Gold, 0.04f);
        s.Prism(Up(BowlHeight - 0.55f), 10, 0.3f, 1.25f, 0.6f, LightSandstone);
        LivingBuildings.Blossom(s, Up(BowlHeight - 0.4f), 6, 0.62f, 2.7f);
        Falls(s, new Tone(0xE8FFFC, 0xB8F8F0, 0.6f), streams: 6);
        s.Light(new Vector3(0, BowlHeight + 1, 0), CrystalLight, 0.8f, 16, 4);
    }

    public static void Burnt(Sculptor s)
    {
        Pool(s, Lava, Rust * 1.6f);
        foreach (float angle in Spokes(26))
            BurntBuildings.Column(s, Round(angle, Basin + 0.5f, -0.2f), 0.8f, s.Between(0.33f, 0.4f), BurntBuildings.AnyBasalt(s) * 1.3f);
        foreach (var (k, angle) in Spokes(22).Index())
        {
            // Floes alternate between two radii. Their tops are at -0.2 + 0.35 = 0.15, above the
            // highest disc of lava at 0.1.
            var floe = Round(angle + s.Between(-4, 4), k % 2 == 0 ? 4.6f : 3.6f, -0.2f);
            BurntBuildings.Column(s, floe, s.Between(0.45f, 0.72f), 0.35f, BurntBuildings.AnyBasalt(s));
        }

        s.Lathe(Up(0), 6, Iron, (0.66f, 0, 0), (0.5f, 0.3f, 0.5f), (0.26f, 0.7f, 0.7f), (0.22f, BowlHeight, 1));
        s.Prism(Up(BowlHeight - 0.5f), 6, 0.3f, 0.95f, 0.55f, Rust * 1.5f);
        BurntBuildings.Grip(s, Up(BowlHeight), 5, 0.7f);
        Falls(s, Lava.Between(0.7f, 1), streams: 5);
        s.Light(new Vector3(0, BowlHeight + 1, 0), EmberLight, 1, 19, 4);
    }

    /// <summary>Rings that grow lighter toward the middle, inside a band of metal.</summary>
    private static void Pool(Sculptor s, Tone liquid, Tone metal)
    {
        // Each smaller disc lies 0.02 above the wider one; at equal heights the surfaces would
        // flicker through each other.
        s.Disc(Up(0.04f), 20, Basin + 0.3f, metal);
        s.Disc(Up(0.06f), 20, Basin - 0.2f, liquid.Between(0, 0.12f));
        s.Disc(Up(0.08f), 16, 2.9f, liquid.Between(0, 0.38f));
        s.Disc(Up(0.1f), 12, 1.3f, liquid.Between(0, 0.75f));
    }

    private static void Falls(Sculptor s, Tone liquid, int streams)
    {
        foreach (float angle in Spokes(streams))
        {
            // The stream rises 0.15 before it falls, which carries it over the rim of the bowl. It
            // lands at radius 2.3, where the splash star is placed.
            Knot[] arc =
                [(BowlHeight, 0.6f, 0.05f), (BowlHeight + 0.15f, 1.2f, 0.06f), (3.5f, 1.8f, 0.06f), (2, 2.15f, 0.05f), (0, 2.3f, 0.04f)];
            // Stretching before the turn widens the stream sideways whatever its angle, so it
            // becomes a flat ribbon.
            s.Tube(Stretch(2, 1, 1) * Up(0, angle), liquid, 4, arc);
            s.Star(Round(angle, 2.3f, 0.1f), 6, 0.5f, 0.16f, liquid.Between(0.6f, 1) * 1.25f);
        }
    }
}
