using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>What a fallen building leaves. The ground is free again, so all but a main building's ruin stays low.</summary>
public static class Ruins
{
    private static readonly Tone Soot = new(0x2A2226, 0x463C3A);
    private static readonly Tone Cinder = new(0x4A3430, 0xA08C80);

    public static void Tower(Sculptor s, bool living)
    {
        var stone = StoneOf(living);
        s.Prism(Up(0), 8, 2.6f, 2.5f, 0.26f, stone * 0.7f);
        s.Disc(Up(0.28f), 8, 1.5f, Soot);
        foreach (var (k, angle) in Spokes(8).Index())
        {
            // The wall is highest at the back, so that the camera looks into the stump.
            float height = 0.45f + 1.15f * MathF.Abs(MathF.Sin(angle * Maths.Deg2Rad / 2)) * (k % 2 == 0 ? 1 : 0.62f);
            Block(s, living, Round(angle, 1.55f, 0.2f, s.Between(-5, 5)), 1.2f, height);
        }

        Heart(s, living, At(0.3f, 0.5f, 0.7f, 200, 68), 0.5f);
        s.Tube(Up(0, 50), living ? Timber * 0.7f : Claw, 4, (1.2f, 1.2f, 0.19f), (0.15f, 3.7f, 0.16f));
        Debris(s, living, 2.6f, 4, 9);
    }

    public static void Barracks(Sculptor s, bool living)
    {
        s.Box(Up(0), 7.6f, 0.22f, 5.4f, StoneOf(living) * 0.7f);
        s.Disc(Stretch(1.5f, 1, 1) * Up(0.24f), 9, 2, Soot);
        foreach (float x in new[] { -3, -1.8f, -0.6f, 1.8f, 3 })
            Block(s, living, At(x, 0.2f, -2.1f), 1.2f, s.Between(0.6f, 1.6f));
        foreach (float x in new[] { -3.3f, 3.3f })
        {
            Block(s, living, At(x, 0.2f, -0.9f, 90), 1.2f, s.Between(0.7f, 1.2f));
            Block(s, living, At(x, 0.2f, 1.7f, 90), 1.2f, s.Between(0.4f, 0.8f));
        }

        foreach (float angle in Spokes(5))
            s.Box(Up(0, s.Between(0, 180)) * Round(angle, 1.4f, 0.4f, 14), 2.2f, 0.15f, 0.9f, living ? Teal * 0.6f : Rust, 0.04f);
        Debris(s, living, 3.6f, 4.8f, 9);
    }

    public static void Hut(Sculptor s, bool living)
    {
        s.Disc(Up(0.04f), 8, 2.1f, Soot);
        foreach (float angle in Spokes(5))
            Block(s, living, Round(angle, 1.6f, 0), 1.1f, s.Between(0.3f, 0.9f));
        Debris(s, living, 0.3f, 2.8f, 6);
    }

    public static void Stronghold(Sculptor s, bool living)
    {
        var stone = StoneOf(living);
        s.Prism(Up(0), 12, 6.5f, 6.3f, 0.6f, stone * 0.6f, 0.16f);
        s.Disc(Up(0.62f), 11, 4.4f, Soot);
        foreach (float angle in Spokes(13))
            Block(s, living, Round(angle, 5, 0.4f, s.Between(-6, 16)), 2.2f, s.Between(0.6f, 1.9f));
        foreach (var (k, angle) in Spokes(living ? 6 : 5, 0.5f).Index())
            BrokenLimb(s, living, angle, stands: k is 1 or 2 or 3);

        Heart(s, living, At(-1.4f, 1.3f, -0.6f, 62, 58), 1.9f);
        foreach (float angle in Spokes(5))
            Heart(s, living, Round(angle, s.Between(2.6f, 3.8f), 0.7f, s.Between(20, 70)), s.Between(0.35f, 0.6f));
        Debris(s, living, 6.6f, 10.5f, 26);
    }

    /// <summary>A stone in flight, round its origin.</summary>
    public static void LooseBlock(Sculptor s, bool living) => Block(s, living, Up(-0.35f), 1.1f, 0.7f);

    private static Tone StoneOf(bool living) => living ? Sandstone : Basalt * 1.5f;

    /// <summary>A petal or a claw that still stands to half its height, or lies outward with its tip on the ground.</summary>
    private static void BrokenLimb(Sculptor s, bool living, float angle, bool stands)
    {
        var place = Stretch(living ? 2.1f : 1, 1, 1) * Up(0, angle);
        var tone = living ? LightSandstone * 0.8f : Claw * 1.3f;
        float top = stands ? s.Between(4.4f, 6.4f) : 2;
        s.Tube(place, tone, 5, (0.5f, 3.8f, 0.65f), (top * 0.6f, 4.6f, 0.72f), (top, 5, 0.55f), (top + 0.8f, 5.4f, 0.02f));
        if (stands)
            return;

        s.Tube(place * Up(0, 9), tone, 5, (1.3f, 5.9f, 0.6f), (0.6f, 8, 0.55f), (0.5f, 10, 0.3f), (1.1f, 11.4f, 0.02f));
        if (living)
            s.Tube(Up(0, angle + 9), Gold * 0.8f, 4, (1.9f, 6, 0.17f), (1.15f, 8, 0.16f), (0.8f, 10, 0.1f));
    }

    /// <summary>The crystal gone grey, or the ember gone out but for a few sparks.</summary>
    private static void Heart(Sculptor s, bool living, Matrix4x4 place, float radius)
    {
        if (living)
        {
            s.Crystal(Up(-radius) * place, radius, radius * 3.6f, DeadCrystal, 6);
            return;
        }

        s.Box(Up(-radius * 0.4f) * place, radius * 1.8f, radius * 1.9f, radius * 1.7f, Cinder, radius * 0.45f, jitter: radius * 0.12f);
        foreach (float angle in Spokes(3))
            s.Crystal(Round(angle, radius * 0.6f, radius * 0.5f, 60) * place, radius * 0.26f, radius * 0.9f, Ember * 0.8f, 4);
    }

    private static void Block(Sculptor s, bool living, Matrix4x4 place, float width, float height)
    {
        if (living)
            s.Box(place, width, height, width * 0.55f, Sandstone * s.Between(0.7f, 1), 0.1f, 0.85f, 0.85f, width * 0.07f);
        else
            BurntBuildings.Column(s, place, width * 0.5f, height, BurntBuildings.AnyBasalt(s) * 1.25f);
    }

    private static void Debris(Sculptor s, bool living, float from, float to, int pieces)
    {
        foreach (float angle in Spokes(pieces))
        {
            var place = At(0, -0.1f, 0, s.Between(0, 90), s.Between(-25, 25)) * Round(angle + s.Between(-14, 14), s.Between(from, to), 0);
            float size = s.Between(0.45f, 0.7f) + to * 0.04f;
            Block(s, living, place, size, size * 0.6f);
        }
    }
}
