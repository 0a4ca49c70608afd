/*
 * Builds small animal models from tubes, balls, plates and crystals that go into the Sculptor
 * passed in. The crow and the ducks share one bird body, which takes its pose, size and colours
 * from the caller. Models face +Z. In a matrix product the left factor acts first, so a Stretch on
 * the left shapes a part before it is moved.
 */
using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>Birds and beasts of the scenery. They are small and have no contour, so that nobody takes them for units.</summary>
public static class Animals
{
    private static readonly Tone Beak = new(0xD87818, 0xFFB43C);

    /// <summary>A statue with raised wings.</summary>
    public static void Heron(Sculptor s, Matrix4x4 place)
    {
        var gold = Gold.Between(0.3f, 1);
        s.Tube(place, gold, 4, (0, 0, 0.06f), (0.85f, -0.03f, 0.05f));
        s.Tube(place, gold, 6, (0.75f, -0.65f, 0.02f), (0.95f, -0.15f, 0.27f), (1.15f, 0.25f, 0.2f), (1.5f, 0.34f, 0.08f),
            (1.8f, 0.24f, 0.07f), (1.98f, 0.4f, 0.12f), (1.88f, 1, 0.01f));
        foreach (int side in new[] { -1, 1 })
        {
            // The mirroring follows At, so side -1 flips the whole posed wing, pitch and roll
            // included; before At it would flip the outline alone.
            var wing = At(0.12f, 1.05f, 0, pitch: -62, roll: 24) * Stretch(side, 1, 1) * place;
            s.Plate(
                wing, 0.07f, gold, 0, -0.22f, 0.55f, -0.34f, 1.2f, 0.02f, 0.85f, 0.08f, 0.92f, 0.3f, 0.58f, 0.24f, 0.52f, 0.44f, 0, 0.24f);
        }
    }

    /// <summary>A duck and two ducklings on an arc round the origin, which is on the water.</summary>
    public static void Ducks(Sculptor s)
    {
        foreach (var (k, size) in new[] { 1, 0.55f, 0.55f }.Index())
        {
            // The quarter turn points them along the arc. The angles are 0, -40 and -64, all at
            // radius 1.5, because scaling acts before the offset.
            var place = Stretch(size, size, size) * Up(0, 90) * Round(k == 0 ? 0 : -16 - 24 * k, 1.5f, 0);
            Bird(s, place, k == 0 ? Bone : new Tone(0xD8A030, 0xF8E078), Beak);
        }
    }

    public static void Crow(Sculptor s)
    {
        s.Tube(Up(0), Claw, 3, (0, 0, 0.04f), (0.25f, 0, 0.04f));
        Bird(s, At(0, 0.2f, 0, pitch: -14), new Tone(0x14121C, 0x3A3C54), Bone);
    }

    public static void Hare(Sculptor s)
    {
        var fur = new Tone(0x8C6C4C, 0xD8BC94);
        s.Ball(Stretch(0.85f, 0.9f, 1.2f) * Up(0.24f), 0.27f, fur);
        s.Ball(At(0, 0.46f, 0.3f), 0.17f, fur);
        s.Ball(At(0, 0.3f, -0.35f), 0.1f, Bone);
        foreach (int side in new[] { -1, 1 })
            s.Crystal(At(0.07f * side, 0.55f, 0.25f, pitch: -24, roll: -14 * side), 0.06f, 0.42f, fur, 4);
    }

    private static void Bird(Sculptor s, Matrix4x4 place, Tone feathers, Tone beak)
    {
        // Knots are height, distance forward, radius. The belly reaches 0.12 - 0.2 = -0.08, so a
        // duck sits a little below the water line.
        s.Tube(place, feathers, 6, (0.26f, -0.52f, 0.01f), (0.12f, -0.2f, 0.2f), (0.1f, 0.14f, 0.22f), (0.16f, 0.34f, 0.04f));
        s.Ball(At(0, 0.4f, 0.26f) * place, 0.14f, feathers);
        s.Tube(place, beak, 4, (0.39f, 0.35f, 0.06f), (0.36f, 0.56f, 0.02f));
    }
}
