using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>What lies about to be picked up. A rune is a thick token; its sign names it, its colour confirms it.</summary>
public static class Pickups
{
    private const float TokenRadius = 0.74f;
    private const float SignThickness = 0.14f;

    private static readonly Tone Rim = new(0x120C1E, 0x2E2440);
    private static readonly Tone Sign = new(0xF0E4C8, 0xFFFFFF, 0.9f);
    private static readonly Matrix4x4 Face = At(0, 0, 0.16f);

    public static IEnumerable<(string Name, Action<Sculptor> Build)> All =>
    [
        ("rune_doubledamage01", s => Token(s, 0x2452F0, CrossedBlades)),
        ("rune_haste01", s => Token(s, 0xF02A18, Chevrons)),
        ("rune_illusion01", s => Token(s, 0xE08A10, Triplets)),
        ("rune_invisibility01", s => Token(s, 0x7A3CE8, ClosedEye)),
        ("rune_regeneration01", s => Token(s, 0x1CA834, Cross)),
        ("rune_arcane", s => Token(s, 0xE030B8, Sparkle)),
        ("rune_shield01", s => Token(s, 0x5C7CA8, Shield)),
        ("rune_goldxp", s => Token(s, 0xF8B414, Crown)),
        ("rune_water", s => Token(s, 0x1090F0, Drop)),
        ("red_box", Chest),
        ("madstone", Madstone),
        ("gold_bag", GoldBag),
        ("aegis", Aegis),
    ];

    private static void Token(Sculptor s, uint color, Action<Sculptor> sign)
    {
        var enamel = new Tone(color, color, 0.85f);
        var upright = At(0, 0, 0, pitch: 90);
        s.Prism(Up(-0.16f) * upright, 12, TokenRadius, TokenRadius, 0.26f, Rim, 0.04f);
        s.Prism(upright, 12, TokenRadius - 0.08f, TokenRadius - 0.09f, 0.14f, Gold.Between(0.6f, 1) with { Emission = 0.6f }, 0.02f);
        s.Disc(Up(0.15f) * upright, 12, TokenRadius - 0.17f, enamel);
        sign(s);
        s.Light(new Vector3(0, 0, -1.4f), Color.Hex(color).Rgb * 2.2f, 0, 0, 2.1f);
    }

    private static void CrossedBlades(Sculptor s)
    {
        foreach (int roll in new[] { -40, 40 })
        {
            var place = At(0, 0, roll * 0.0003f, roll: roll) * Face;
            s.Plate(place, SignThickness, Sign, -0.05f, -0.5f, 0.05f, -0.5f, 0.1f, 0.3f, 0, 0.54f, -0.1f, 0.3f);
            s.Box(Up(-0.32f) * place, 0.32f, 0.08f, SignThickness, Sign, 0.01f);
        }
    }

    private static void Chevrons(Sculptor s)
    {
        foreach (float y in new[] { -0.2f, 0.14f })
            s.Plate(Up(y) * Face, SignThickness, Sign, 0, 0.3f, -0.36f, 0.02f, -0.36f, -0.2f, 0, 0.07f, 0.36f, -0.2f, 0.36f, 0.02f);
    }

    private static void Triplets(Sculptor s)
    {
        foreach (float x in new[] { -0.32f, 0, 0.32f })
        {
            float half = x == 0 ? 0.48f : 0.3f;
            s.Plate(At(x, 0, 0) * Face, SignThickness, Sign, 0, -half, 0.15f, 0, 0, half, -0.15f, 0);
        }
    }

    private static void ClosedEye(Sculptor s)
    {
        s.Plate(Face, SignThickness, Sign, -0.48f, 0.2f, -0.26f, -0.06f, 0, -0.13f, 0.26f, -0.06f, 0.48f, 0.2f, 0, 0.07f);
        foreach (int roll in new[] { -34, 0, 34 })
            s.Plate(At(0, 0.3f, 0, roll: roll) * Face, SignThickness * 0.8f, Sign, -0.07f, -0.4f, 0, -0.7f, 0.07f, -0.4f);
    }

    private static void Cross(Sculptor s)
    {
        s.Box(Up(-0.42f) * Face, 0.28f, 0.84f, SignThickness, Sign, 0.03f);
        s.Box(Up(-0.14f) * Face, 0.84f, 0.28f, SignThickness * 0.9f, Sign, 0.03f);
    }

    private static void Sparkle(Sculptor s) => s.Plate(
        Face, SignThickness, Sign, 0, 0.54f, -0.14f, 0.14f, -0.54f, 0, -0.14f, -0.14f, 0, -0.54f, 0.14f, -0.14f, 0.54f, 0, 0.14f, 0.14f);

    private static void Shield(Sculptor s) =>
        s.Plate(Face, SignThickness, Sign, 0, 0.42f, -0.34f, 0.3f, -0.3f, -0.16f, 0, -0.46f, 0.3f, -0.16f, 0.34f, 0.3f);

    private static void Crown(Sculptor s) =>
        s.Plate(Face, SignThickness, Sign, -0.3f, -0.3f, 0.3f, -0.3f, 0.44f, 0.26f, 0.17f, 0.05f, 0, 0.42f, -0.17f, 0.05f, -0.44f, 0.26f);

    private static void Drop(Sculptor s) =>
        s.Plate(Face, SignThickness, Sign, 0, 0.5f, -0.28f, 0, -0.3f, -0.22f, -0.13f, -0.4f, 0.13f, -0.4f, 0.3f, -0.22f, 0.28f, 0);

    private static void Madstone(Sculptor s)
    {
        var crystal = new Tone(0x8A3CE0, 0xF0A8FF, 0.9f);
        foreach (var (x, roll, height) in new[] { (0, 0, 0.7f), (-0.2f, 32, 0.48f), (0.2f, -36, 0.42f) })
        {
            var place = At(x, 0, x * x, roll: roll);
            s.Prism(place, 5, 0.14f, 0.24f, height, crystal.Between(0, 0.6f), 0.01f);
            s.Prism(Up(height) * place, 5, 0.24f, 0.02f, 0.28f, crystal.Between(0.6f, 1), 0.01f);
        }
    }

    private static void GoldBag(Sculptor s)
    {
        var leather = new Tone(0x6A3E1E, 0xC08A4A);
        s.Prism(Up(0), 8, 0.3f, 0.44f, 0.26f, leather.Between(0, 0.6f), 0.03f);
        s.Prism(Up(0.26f), 8, 0.44f, 0.16f, 0.36f, leather.Between(0.6f, 1), 0.02f);
        s.Prism(Up(0.62f), 8, 0.16f, 0.3f, 0.16f, leather, 0.02f);
        s.Prism(Up(0.78f), 8, 0.24f, 0.08f, 0.1f, Gold with { Emission = 0.7f }, 0.02f);
    }

    /// <summary>A round shield that leans back, so that its star looks at the camera.</summary>
    private static void Aegis(Sculptor s)
    {
        var lean = At(0, 0.4f, 0, pitch: -30);
        s.Prism(lean, 12, 0.72f, 0.72f, 0.1f, Rim, 0.03f);
        s.Prism(Up(0.1f) * lean, 12, 0.66f, 0.5f, 0.12f, Gold with { Emission = 0.6f }, 0.02f);
        s.Prism(Up(0.22f) * lean, 5, 0.3f, 0.05f, 0.16f, Sign, 0.01f);
    }

    private static void Chest(Sculptor s)
    {
        var paint = new Tone(0x7A241C, 0xC04A34);
        s.Box(Up(0), 0.95f, 0.42f, 0.64f, paint, 0.04f);
        s.Box(Up(0.43f), 0.98f, 0.26f, 0.67f, paint * 1.15f, 0.05f, 0.96f, 0.6f);
        foreach (float x in new[] { -0.3f, 0.3f })
            s.Box(At(x, 0, 0), 0.12f, 0.72f, 0.72f, Gold, 0.02f, 1, 0.68f);
        s.Box(At(0, 0.3f, 0.33f), 0.16f, 0.2f, 0.08f, Gold, 0.02f);
    }
}
