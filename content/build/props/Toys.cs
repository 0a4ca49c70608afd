using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>Props that spells set loose.</summary>
public static class Toys
{
    private static readonly Tone Copper = new(0x8A3E1C, 0xF09A54);

    /// <summary>A wind-up robot on four feet, the same from every side, so that it can twirl as it goes.</summary>
    public static void Robot(Sculptor s)
    {
        foreach (float angle in Spokes(4))
            s.Box(Round(angle, 0.3f, 0), 0.18f, 0.16f, 0.26f, Iron, 0.03f);
        s.Prism(Up(0.12f), 8, 0.36f, 0.38f, 0.26f, Copper, 0.04f);
        s.Prism(Up(0.38f), 8, 0.34f, 0.34f, 0.11f, Crystal, 0.01f);
        s.Prism(Up(0.49f), 8, 0.38f, 0.14f, 0.2f, Copper, 0.04f);
        s.Prism(Up(0.68f), 5, 0.05f, 0.05f, 0.14f, Gold, 0.01f);
        s.Box(Up(0.8f), 0.5f, 0.17f, 0.08f, Gold, 0.03f);
    }
}
