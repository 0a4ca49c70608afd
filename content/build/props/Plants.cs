using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>Trees, bushes and everything smaller that grows.</summary>
public static class Plants
{
    private static readonly Tone[] Cushions =
        [new(0x224437, 0x6C8E50), new(0x1F423D, 0x5A8455), new(0x2B4634, 0x7E8E50), new(0x1E3F3D, 0x4E7A58)];
    private static readonly Tone[] Firs = [new(0x1E4242, 0x4C7C66), new(0x21453E, 0x5C8660), new(0x1C3E44, 0x43746A)];
    private static readonly Tone[] Thorns =
        [new(0x382228, 0xA44C36), new(0x36222C, 0x8C4644), new(0x3C2624, 0xB46634), new(0x30282E, 0x74605E)];
    private static readonly Tone[] Blossoms = [new(0xD87890, 0xF8B8C0), new(0xD8D0B0, 0xFFF8E4), new(0xD8A030, 0xF8D868)];
    private static readonly Tone Bark = new(0x42281C, 0x74482C);
    private static readonly Tone Charred = new(0x1E181C, 0x453838);
    private static readonly Tone CutWood = new(0xB08A54, 0xD8B47C);
    private static readonly Tone Grass = new(0x5F7E42, 0xA9B860);
    private static readonly Tone DryGrass = new(0x54403A, 0xC0925C);

    public static void CushionTree(Sculptor s, int kind)
    {
        float trunk = s.Between(1.5f, 1.85f);
        Trunk(s, trunk + 0.3f, Bark);
        (float Radius, float Height, float Above, int Lobes)[] cushions =
            [(1.72f, 1.35f, 0, 6 + kind % 2), (1.31f, 1.15f, 0.92f, 5), (0.79f, 0.85f, 1.72f, 4)];
        foreach (var (k, (radius, height, above, lobes)) in cushions.Index())
        {
            var place = At(s.Between(-0.16f, 0.16f), trunk + above, s.Between(-0.16f, 0.16f), s.Between(0, 360));
            s.Cushion(place, radius, height, lobes, Cushions[kind].Between(0.08f * k, 0.72f + 0.14f * k));
        }
    }

    public static void Fir(Sculptor s, int kind)
    {
        Trunk(s, 1.3f, Bark);
        int bells = 4 + kind % 2;
        for (int k = 0; k < bells; k++)
        {
            float share = (float)k / (bells - 1);
            float radius = float.Lerp(1.6f, 0.62f, share);
            float neck = k == bells - 1 ? 0 : 0.42f;
            s.Lathe(
                Stretch(radius, 1.15f, radius) * Up(1 + 2.9f * share, s.Between(0, 40)),
                9,
                Firs[kind].Between(0.1f * share, 0.8f + 0.2f * share),
                (0.95f, 0, 0), (1, 0.12f, 1.15f), (0.92f, 0.22f, 0.6f), (neck, 1, neck > 0 ? 0.3f : 1));
        }
    }

    public static void ThornTree(Sculptor s, int kind)
    {
        Trunk(s, 2, Charred);
        for (int k = 0; k < (kind == 3 ? 2 : 3); k++)
            s.Star(At(0, 1.75f + 0.76f * k, 0, s.Between(0, 45), s.Between(-5, 5)), 8 - k, 1.85f - 0.48f * k, 0.9f,
                Thorns[kind] * (0.8f + 0.12f * k));
        foreach (var (k, angle) in Spokes(3, s.Between(0, 1)).Index())
        {
            float tip = s.Between(3.7f, 4.3f);
            s.Tube(Up(0, angle), Charred, 3, (1.9f, 0.1f, 0.11f), (3, 0.95f, 0.07f), (tip, 1.1f, 0.03f));
            if (k <= kind % 3)
                s.Crystal(Round(angle, 1.08f, tip - 0.25f, 10), 0.13f, 0.5f, Ember, 3);
        }
    }

    public static void Stump(Sculptor s, bool living)
    {
        Trunk(s, 0.5f, living ? Bark : Charred);
        s.Prism(Up(0.46f), 6, 0.27f, 0.26f, 0.07f, living ? CutWood : Rust * 1.6f, 0);
    }

    public static void Bush(Sculptor s, int kind)
    {
        s.Cushion(Up(-0.05f), 0.62f, 0.62f, 5, Moss);
        if (kind > 0)
            s.Cushion(At(0.62f, -0.05f, 0.2f, 40), 0.42f, 0.45f, 4, Moss * 0.85f);
        foreach (float angle in Spokes(5))
            s.Crystal(Round(angle, s.Between(0.2f, 0.42f), 0.47f), 0.075f, 0.17f, Blossoms[kind], 4);
    }

    public static void ThornBush(Sculptor s, int kind)
    {
        s.Star(Up(0.1f), 7, 0.7f, 0.4f, Thorns[kind]);
        s.Star(Up(0.34f, 25), 5, 0.42f, 0.34f, Thorns[kind] * 1.3f);
    }

    /// <summary>A few tufts, so that one instance covers some ground.</summary>
    public static void Tufts(Sculptor s, bool living)
    {
        foreach (float angle in Spokes(3))
        {
            var tuft = Round(angle + s.Between(-40, 40), s.Between(0.25f, 0.85f), 0);
            foreach (float blade in Spokes(living ? 6 : 5))
                s.Blade(Round(blade + s.Between(-20, 20), 0.05f, 0, s.Between(15, 48)) * tuft, 0.085f, s.Between(0.28f, 0.48f),
                    living ? Grass : DryGrass);
        }
    }

    public static void Flowers(Sculptor s)
    {
        foreach (var (k, angle) in Spokes(6).Index())
            Flower(s, Round(angle + s.Between(-25, 25), s.Between(0.15f, 0.7f), s.Between(0.12f, 0.25f)), 0.13f, Blossoms[1 + k / 4]);
    }

    /// <summary>Splinters of ember in the ash, where the living side has flowers.</summary>
    public static void Cinders(Sculptor s)
    {
        foreach (float angle in Spokes(3))
        {
            s.Crystal(Round(angle, s.Between(0.1f, 0.4f), -0.06f, s.Between(10, 35)), 0.08f, s.Between(0.22f, 0.4f), Ember * 0.7f, 4);
            s.Prism(Round(angle + 60, s.Between(0.2f, 0.5f), 0), 5, 0.17f, 0.12f, 0.12f, DarkBasalt, 0);
        }
    }

    public static void FlowerBed(Sculptor s)
    {
        s.Cushion(Up(-0.08f), 1.15f, 0.36f, 6, Moss);
        foreach (float angle in Spokes(9))
            s.Box(Round(angle, 1.22f, -0.04f), 0.72f, 0.24f, 0.28f, Sandstone, 0.06f, jitter: 0.03f);
        foreach (var (k, angle) in Spokes(12).Index())
            Flower(s, Round(angle, k % 3 == 0 ? 0.3f : s.Between(0.6f, 0.85f), 0.33f), 0.17f, Blossoms[k % 3]);
    }

    public static void Reeds(Sculptor s)
    {
        foreach (float angle in Spokes(7))
            s.Blade(Round(angle, s.Between(0.08f, 0.35f), -0.1f, s.Between(6, 26)), 0.11f, s.Between(0.8f, 1.3f), Grass * 0.8f);
        foreach (float angle in Spokes(3, 0.2f))
        {
            var stem = Round(angle, 0.14f, 0, s.Between(3, 12));
            s.Tube(stem, Grass * 0.7f, 3, (0, 0, 0.025f), (1.1f, 0, 0.02f));
            s.Tube(stem, Bark, 4, (1.05f, 0, 0.06f), (1.42f, 0, 0.055f));
        }
    }

    public static void LilyPads(Sculptor s)
    {
        foreach (float angle in Spokes(3))
            s.Prism(Round(angle + s.Between(-25, 25), s.Between(0.45f, 0.8f), 0), 9, s.Between(0.3f, 0.5f), 0.3f, 0.04f,
                Moss.Between(0.7f, 1), 0);
        Flower(s, Round(0, 0.6f, 0.08f), 0.2f, Blossoms[0]);
    }

    public static void Lotus(Sculptor s)
    {
        s.Star(Up(0.05f), 7, 0.5f, 0.3f, new Tone(0xD05888, 0xFFD0DC, 0.3f));
        s.Star(Up(0.18f, 25), 5, 0.32f, 0.3f, new Tone(0xE888A8, 0xFFF0F0, 0.3f));
        s.Crystal(Up(0.3f), 0.11f, 0.26f, Gold, 5);
    }

    private static void Flower(Sculptor s, Matrix4x4 place, float radius, Tone tone) =>
        s.Star(place, 5, radius, radius * 0.4f, tone.Between(0.5f, 1));

    private static void Trunk(Sculptor s, float height, Tone tone) =>
        s.Lathe(Up(-0.05f), 6, tone, (0.52f, 0, 0), (0.34f, 0.3f, 0.5f), (0.29f, height, 1), (0, height, 1));
}
