using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>What lies about to be picked up. Every rune has a silhouette of its own; its colour only confirms it.</summary>
public static class Pickups
{
    private const float Hover = 0.55f;

    public static IEnumerable<(string Name, Action<Sculptor> Build)> All =>
    [
        ("rune_doubledamage01", s => CrossedBlades(s, new Tone(0x1C48C8, 0x9CD0FF, 0.8f))),
        ("rune_haste01", s => Wings(s, new Tone(0xC81C10, 0xFF9068, 0.8f))),
        ("rune_illusion01", s => Triplets(s, new Tone(0xC88C10, 0xFFF098, 0.8f))),
        ("rune_invisibility01", s => Ring(s, new Tone(0x6838C8, 0xD8B8FF, 0.8f))),
        ("rune_regeneration01", s => Cross(s, new Tone(0x189030, 0xA8FF98, 0.8f))),
        ("rune_arcane", s => Sparkle(s, new Tone(0xB828A0, 0xFFB0F0, 0.8f))),
        ("rune_shield01", s => Shield(s, new Tone(0x3890C0, 0xD0F8FF, 0.7f))),
        ("rune_goldxp", s => Coin(s, Gold with { Emission = 0.55f })),
        ("rune_water", s => Drop(s, new Tone(0x1060D0, 0x90E0FF, 0.8f))),
        ("red_box", Chest),
    ];

    private static void CrossedBlades(Sculptor s, Tone tone)
    {
        foreach (int roll in new[] { -32, 32 })
            s.Crystal(Up(-0.8f) * At(0, Hover + 0.7f, 0, roll: roll), 0.24f, 1.8f, tone, 4);
    }

    private static void Wings(Sculptor s, Tone tone)
    {
        s.Crystal(Up(Hover), 0.3f, 1.1f, tone, 5);
        foreach (var (side, k) in Enumerable.Range(0, 6).Select(n => (n % 2 * 180, n / 2)))
            s.Crystal(Round(side, 0.15f, Hover + 0.55f - 0.1f * k, 35 + 27 * k), 0.13f, 1.05f - 0.18f * k, tone, 4);
    }

    private static void Triplets(Sculptor s, Tone tone)
    {
        foreach (float angle in Spokes(3))
            s.Crystal(Round(angle, 0.42f, Hover, 8), 0.25f, 1.2f, tone, 5);
    }

    private static void Ring(Sculptor s, Tone tone)
    {
        s.Crystal(Up(Hover + 0.3f), 0.2f, 0.6f, tone, 5);
        foreach (float angle in Spokes(8))
            s.Box(Up(0.48f) * At(0, Hover + 0.6f, 0, roll: angle), 0.34f, 0.18f, 0.22f, tone, 0.04f);
    }

    private static void Cross(Sculptor s, Tone tone)
    {
        s.Box(Up(Hover), 0.42f, 1.3f, 0.42f, tone, 0.1f);
        foreach (int yaw in new[] { 0, 90 })
            s.Box(Up(Hover + 0.45f, yaw), 1.3f, 0.42f, 0.42f, tone, 0.1f);
    }

    private static void Sparkle(Sculptor s, Tone tone)
    {
        s.Crystal(Up(Hover), 0.26f, 1.5f, tone, 4);
        foreach (float angle in Spokes(5))
            s.Crystal(Round(angle, 0.05f, Hover + 0.6f, 82), 0.16f, 0.75f, tone, 4);
    }

    private static void Shield(Sculptor s, Tone tone)
    {
        s.Box(At(0, Hover + 0.7f, 0, roll: 180), 1.1f, 0.7f, 0.26f, tone, 0.06f, 0.15f);
        s.Box(Up(Hover + 0.66f), 1.1f, 0.62f, 0.26f, tone, 0.06f);
        s.Box(Up(Hover + 0.58f), 0.32f, 0.32f, 0.42f, Gold, 0.08f);
    }

    private static void Coin(Sculptor s, Tone tone)
    {
        foreach (int side in new[] { 0, 180 })
        {
            var face = At(0, Hover + 0.62f, 0, side, 90);
            s.Prism(face, 12, 0.66f, 0.66f, 0.14f, tone, 0.06f);
            s.Star(Up(0.1f) * face, 5, 0.42f, 0.14f, tone * 1.2f);
        }
    }

    private static void Drop(Sculptor s, Tone tone) =>
        s.Lathe(Up(Hover), 7, tone, (0, 0, 0), (0.4f, 0.14f, 0.2f), (0.52f, 0.48f, 0.5f), (0.3f, 0.92f, 0.8f), (0, 1.4f, 1));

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
