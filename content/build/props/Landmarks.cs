/*
 * Models the smaller objects of the map, in most cases a stack of prisms or boxes with an ornament
 * on top and a light near it. Where a living flag is taken, one set of proportions serves both
 * sides, and the flag picks colours, the number of sides and the ornament, which comes from the
 * living or the burnt buildings. Parts are set a little into the ones beneath them to hide the
 * joints. The poses are local to the object, with the origin at its foot unless a method says
 * otherwise.
 */
using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>What marks a place: lamps, shops, camps, lairs, and the objects that heroes use.</summary>
public static class Landmarks
{
    public static void Lamp(Sculptor s, bool living)
    {
        s.Prism(Up(0), 6, 0.3f, 0.22f, 0.26f, living ? LightSandstone : Basalt, 0.04f);
        s.Tube(Up(0), living ? Timber : Iron, 5, (0.2f, 0, 0.1f), (1.9f, 0, 0.075f));
        // The cup spans 1.85 to 2.1, so both the crystal at 2.02 and the claws at 2.05 start
        // inside it and appear to be held.
        s.Prism(Up(1.85f), 6, 0.1f, 0.27f, 0.25f, living ? Gold : Rust * 1.5f, 0.03f);
        if (living)
            s.Crystal(Up(2.02f), 0.17f, 0.66f, Crystal, 5);
        else
            BurntBuildings.Grip(s, Up(2.05f), 3, 0.27f);
        s.Light(Vector3.UnitY * 2.3f, living ? CrystalLight : EmberLight, living ? 0.5f : 1, living ? 7 : 11, living ? 1.3f : 1.9f);
    }

    /// <summary>Stands at the water where a lane crosses: a gold heron on the living bank, a fire in claws on the burnt one.</summary>
    public static void FordMark(Sculptor s, bool living)
    {
        // The height where the ornament stands. The shaft ends at 0.55 + 1.3 = 1.85 and the cap
        // spans 1.8 to 2.16, so the heron's foot is sunk 0.06 into the cap.
        const float Top = 2.1f;
        s.Prism(Up(-0.9f), living ? 8 : 6, 1.15f, 1, 1.5f, living ? DarkSandstone : Basalt * 1.2f, 0.12f);
        s.Prism(Up(0.55f), living ? 8 : 6, 0.8f, 0.68f, Top - 0.8f, living ? Sandstone : Basalt * 1.5f);
        s.Prism(Up(Top - 0.3f), living ? 8 : 6, 0.7f, 1.05f, 0.36f, living ? LightSandstone : Rust * 1.6f);
        if (living)
        {
            s.Cushion(At(0.7f, 0.5f, 0.5f), 0.5f, 0.4f, 4, Moss);
            Animals.Heron(s, Stretch(1.5f, 1.5f, 1.5f) * Up(Top));
        }
        else
        {
            BurntBuildings.Grip(s, Up(Top), 4, 0.62f);
        }

        s.Light(Vector3.UnitY * (Top + 0.9f), living ? FireLight : EmberLight, living ? 0.5f : 1, 12, living ? 0 : 3);
    }

    /// <summary>A barrel, a crate and sacks beside a hut, which stands at the origin.</summary>
    public static void Stores(Sculptor s, bool living)
    {
        var wood = living ? Timber * 1.4f : Rust * 1.6f;
        // The last point has radius 0 at the height of the one before it, which closes the barrel
        // with a flat lid. The distances of 2.85 and 2.9 put the centres outside the huts' feet,
        // which have radii of 2.5 and 2.6.
        s.Lathe(Round(52, 2.9f, 0), 8, wood, (0.34f, 0, 0), (0.44f, 0.45f, 0.7f), (0.34f, 0.9f, 1), (0, 0.9f, 0.8f));
        s.Box(Round(72, 2.85f, 0), 0.75f, 0.65f, 0.7f, wood * 1.2f, 0.05f);
        foreach (float angle in new[] { -48, -62 })
            s.Cushion(Round(angle, 2.85f, 0), 0.38f, 0.55f, 4, living ? Bone * 0.8f : Iron);
    }

    public static void GatePost(Sculptor s, bool living)
    {
        // The post begins 2 below the origin, so it still meets ground that falls away. Its top is
        // -2 + 5.2 = 3.2, the height given to the ornaments; change them together.
        s.Prism(Up(-2), living ? 8 : 6, 0.8f, 0.55f, 5.2f, living ? Sandstone : Basalt * 1.2f);
        if (living)
            LivingBuildings.Blossom(s, Up(3.2f), 4, 0.4f, 1.7f);
        else
            BurntBuildings.Grip(s, Up(3.2f), 3, 0.42f);
        s.Light(Vector3.UnitY * 3.9f, living ? CrystalLight : EmberLight, 0.5f, 8, 2);
    }

    public static void Banner(Sculptor s, bool living)
    {
        var cloth = living ? Teal : new Tone(0x5A1C18, 0xA8402A);
        s.Tube(Up(0), living ? Timber : Iron, 5, (0, 0, 0.13f), (5, 0, 0.09f));
        s.Tube(At(0, 4.6f, 0.1f, 90), living ? Gold : Rust * 1.5f, 4, (0, -0.95f, 0.08f), (0, 0.95f, 0.08f));
        s.Crystal(Up(4.9f), 0.17f, 0.7f, living ? Gold : Iron, 4);
        // A box grows upward from its base, so a pitch of 162 makes the cloth hang down from the
        // bar, 18 degrees off the vertical.
        var hanging = At(0, 4.58f, 0.18f, pitch: 162);
        s.Box(hanging, 1.6f, 2, 0.06f, cloth.Between(1, 0.4f), 0.02f);
        // Continues from the lower edge of the cloth, 2 along its own axis, and narrows to a
        // point. The shades meet at 0.4, which hides the join.
        s.Box(Up(2) * hanging, 1.6f, 0.7f, 0.06f, cloth.Between(0.4f, 0.2f), 0.02f, taperX: 0.02f);
        // Moving down by half its size first makes the square roll about its centre. At twice the
        // cloth's thickness it shows on both faces.
        s.Box(Up(-0.3f) * At(0, 1.15f, 0, roll: 45) * hanging, 0.6f, 0.6f, 0.12f, living ? Gold : Ember, 0.02f);
    }

    /// <summary>A market stall under a striped awning, with a gold coin for a sign.</summary>
    public static void Shop(Sculptor s, bool living)
    {
        var (frame, cloth, stripe) = living ? (Timber, Teal.Between(0.5f, 1), Bone) : (Iron, new Tone(0x7A2A20, 0xB8482C), LightBasalt);
        s.Box(At(0, 0, -0.3f), 4.3f, 0.2f, 3.2f, living ? DarkSandstone : DarkBasalt);
        s.Box(At(0, 0.2f, 0.95f), 3.6f, 0.85f, 0.8f, Timber);
        s.Box(At(0, 1.03f, 0.98f), 3.9f, 0.12f, 1.05f, Timber * 1.5f, 0.04f);
        s.Box(At(0, 0.2f, -1.55f), 3.6f, 2.6f, 0.25f, Timber * 0.8f);
        foreach (float x in new[] { -1.85f, 1.85f })
            s.Box(At(x, 0.2f, 0.3f), 0.22f, 2.6f, 0.22f, frame, 0.04f);
        // Seven strips 0.6 wide lie edge to edge from -2.1 to 2.1, with a hanging flap before
        // each. The odd number gives both ends the cloth's colour.
        for (int k = 0; k < 7; k++)
        {
            float x = (k - 3) * 0.6f;
            s.Box(At(x, 3, -0.65f, pitch: 14), 0.6f, 0.1f, 2.4f, k % 2 == 0 ? cloth : stripe, 0.02f);
            s.Box(At(x, 2.42f, 0.55f), 0.56f, 0.38f, 0.08f, k % 2 == 0 ? cloth : stripe, 0.02f);
        }

        s.Prism(At(0, 3.85f, -0.9f, pitch: 55), 12, 0.72f, 0.72f, 0.2f, Gold, 0.07f);
        // Turned within the plane of the coin to make a diamond. It is 0.23 thick against the
        // coin's 0.2, so it stands out by 0.03.
        s.Box(Up(0, 45) * At(0, 3.85f, -0.9f, pitch: 55), 0.4f, 0.23f, 0.4f, Gold * 0.45f, 0.02f);
        Wares(s);
        s.Light(new Vector3(0, 1.8f, 1.2f), FireLight, 0.6f, 9, 0);
    }

    public static void StandingStone(Sculptor s, float height, float width, bool withRune)
    {
        var place = At(0, -0.3f, 0, s.Between(-8, 8), s.Between(-3, 3));
        // The stone starts 0.3 below ground and is that much longer, so its top still comes to
        // about the given height and its tilt leaves no gap at the foot.
        s.Box(place, width, height + 0.3f, width * 0.62f, Menhir, width * 0.12f, 0.72f, 0.75f, width * 0.06f);
        if (!withRune)
            return;
        // Built on place, so the rune follows the stone's random turn and tilt.
        var rune = At(0, 0, 0, roll: 45) * Up(height * 0.68f) * place;
        // Lowered by half its side to centre it. Its depth of 0.6 widths exceeds the stone's,
        // which shrinks from 0.62 at the foot to about 0.47 at the top, so it shows on the front
        // and the back.
        s.Box(Up(-width * 0.14f) * rune, width * 0.28f, width * 0.28f, width * 0.6f, Violet, 0.03f);
        s.Light(Vector3.UnitY * height * 0.6f, VioletLight, 0.3f, 2.5f + height, 0);
    }

    /// <summary>A stretch of a stone circle: a monolith between lower stones, as thick as the circle's wall.</summary>
    public static void CircleStone(Sculptor s, int variant)
    {
        // Variant 0 is the monolith, 5.4 high with a rune; variants 1 and 2 give 3.8 and 4.3
        // without one.
        StandingStone(s, variant == 0 ? 5.4f : 3.3f + 0.5f * variant, variant == 0 ? 2.7f : 2.45f, withRune: variant == 0);
        foreach (float z in new[] { -1.3f, 1.25f })
        {
            // The pitch comes from z, so the two side stones lean away from the middle one, by 6.5
            // and 6.25 degrees.
            var place = At(s.Between(-0.6f, 0.6f), -0.3f, z, s.Between(-20, 20), z * 5);
            s.Box(place, s.Between(1.7f, 2.2f), s.Between(1.1f, 1.9f), 1.2f, Menhir * 0.85f, 0.22f, 0.75f, 0.7f, 0.14f);
        }

        if (variant == 1)
            s.Cushion(At(0.9f, 0.9f, -1.2f), 0.6f, 0.45f, 4, Moss);
    }

    /// <summary>Stepping stones round the place where a boss stands, level with the water.</summary>
    public static void LairFloor(Sculptor s)
    {
        foreach (var (k, angle) in Spokes(14).Index())
        {
            // The small turn acts before Round and so spins a stone about its own middle without
            // shifting it on the circle.
            s.Box(Up(0, s.Between(-9, 9)) * Round(angle, 9, 0), s.Between(2, 3), 0.68f, s.Between(1.3f, 1.7f), Menhir * 0.5f, 0.2f,
                jitter: 0.12f);
            if (k % 2 == 0)
                s.Box(Up(0, 45) * Round(angle, 9, 0.6f), 0.5f, 0.16f, 0.5f, Violet, 0.03f);
        }

        s.Light(Vector3.UnitY, VioletLight, 0.45f, 17, 0);
    }

    public static void RunePad(Sculptor s)
    {
        s.Prism(Up(-0.5f), 8, 1.5f, 1.4f, 0.72f, Menhir, 0.08f);
        s.Prism(Up(0), 8, 1.02f, 1, 0.25f, Gold * 0.8f, 0.02f);
        // The three tops lie at 0.22, 0.25 and 0.27. Keep them apart, or the rings would share a
        // surface and flicker.
        s.Prism(Up(0), 8, 0.86f, 0.86f, 0.27f, Menhir * 0.7f, 0);
    }

    public static void CampFire(Sculptor s)
    {
        foreach (float angle in Spokes(8))
            s.Box(Round(angle, 0.75f, -0.04f), 0.42f, 0.3f, 0.34f, Rock, 0.08f, 0.8f, 0.8f, 0.04f);
        // The logs lean inward from 0.6 to 0.08 off the middle and rise to 0.36, so they form a
        // cone round the flame.
        foreach (float angle in Spokes(4))
            s.Tube(Up(0, angle), Timber * 0.6f, 4, (0.04f, 0.6f, 0.1f), (0.36f, 0.08f, 0.08f));
        s.Crystal(Up(0.1f), 0.24f, 0.8f, Ember, 5);
        s.Light(Vector3.UnitY * 0.6f, FireLight, 0.5f, 8, 1.5f);
    }

    /// <summary>
    /// The axis lies lower than the log is thick, which presses it slightly into the ground: 0.24 -
    /// 0.3 = -0.06 at the thick end.
    /// </summary>
    public static void CampLog(Sculptor s) => s.Tube(At(0, 0.24f, 0, 90), Timber, 7, (0, -1.2f, 0.3f), (0.02f, 0, 0.28f), (0, 1.2f, 0.26f));

    public static void CampBones(Sculptor s)
    {
        // Eight ribs make four pairs: n = 5 gives k = 2 and side 180. The tips reach 0.62 for k =
        // 0 and 0.41 for k = 3, so the cage narrows away from the skull.
        foreach (var (k, side) in Enumerable.Range(0, 8).Select(n => (n / 2, n % 2 * 180)))
            s.Tube(Up(0, side) * At(k * 0.3f - 0.5f, 0, 0), Bone, 4, (0.05f, 0, 0.06f), (0.15f, 0.38f, 0.055f),
                (0.62f - 0.07f * k, 0.36f, 0.015f));
        s.Box(At(-1.05f, 0, 0.1f, 20), 0.55f, 0.36f, 0.42f, Bone, 0.12f, 0.8f, 0.8f);
    }

    public static void Shrine(Sculptor s)
    {
        s.Prism(Up(0), 10, 2.5f, 2.4f, 0.16f, Menhir * 0.8f, 0.05f);
        s.Prism(Up(0.1f), 10, 1.3f, 1.15f, 0.3f, Menhir, 0.06f);
        s.Prism(Up(0.3f), 10, 0.85f, 0.85f, 0.14f, Violet, 0);
        foreach (float angle in Spokes(3, 0.5f))
        {
            // The arms curve in from radius 2 to 0.95 and stop there, which leaves the space above
            // the pad open.
            s.Tube(
                Stretch(1.8f, 1, 1) * Up(0, angle), Menhir, 5, (0, 2, 0.36f), (1.6f, 2.25f, 0.32f), (3, 1.75f, 0.2f), (3.8f, 0.95f, 0.03f));
            s.Crystal(Round(angle, 1.85f, 1.3f), 0.17f, 0.65f, Violet, 4);
        }

        s.Light(Vector3.UnitY * 0.8f, VioletLight, 0.6f, 9, 2.2f);
    }

    /// <summary>Stands on the bed of a pond; its leaves lie at the height of the water.</summary>
    public static void LotusPool(Sculptor s)
    {
        foreach (float angle in Spokes(6))
            s.Prism(Round(angle, 1.7f, 0.56f), 10, 0.82f, 0.76f, 0.06f, Moss.Between(0.6f, 1), 0);
        // The lowest rock is 0.7 high and the leaves end at 0.62, so the whole ring of rocks
        // breaks the surface.
        foreach (float angle in Spokes(9, 0.3f))
            s.Box(Round(angle, 3.3f, 0), s.Between(0.8f, 1.3f), s.Between(0.7f, 0.95f), 0.75f, Rock, 0.16f, 0.8f, 0.8f, 0.08f);
        s.Prism(Up(0), 7, 0.6f, 0.4f, 1.2f, Menhir);
        s.Crystal(Up(1.15f), 0.24f, 0.8f, Violet, 5);
        s.Light(Vector3.UnitY * 1.5f, VioletLight, 0.45f, 8, 1.5f);
    }

    public static void Watcher(Sculptor s)
    {
        s.Prism(Up(0), 6, 1.35f, 1.2f, 0.35f, Menhir * 0.8f);
        s.Prism(Up(0.3f), 6, 0.7f, 0.42f, 1.9f, Menhir);
        s.Prism(Up(2.15f), 6, 0.45f, 0.95f, 0.35f, Menhir);
        s.Crystal(Up(2.4f), 0.55f, 1.9f, Pearl, 6);
        // The prongs stay at least 0.63 from the axis, clear of the crystal with its radius of
        // 0.55.
        foreach (float angle in Spokes(3, 0.5f))
            s.Tube(Up(0, angle), Iron, 4, (2.4f, 0.8f, 0.11f), (3.2f, 1, 0.09f), (4, 0.65f, 0.02f));
        s.Light(Vector3.UnitY * 3.2f, VioletLight, 0.35f, 7, 0);
    }

    public static void Outpost(Sculptor s)
    {
        s.Prism(Up(0), 8, 2.4f, 2.25f, 0.45f, Menhir * 0.8f);
        s.Prism(Up(0.4f), 8, 1.6f, 1.3f, 2.6f, Menhir);
        s.Prism(Up(2.9f), 8, 1.35f, 1.9f, 0.55f, Timber);
        foreach (float angle in Spokes(4, 0.5f))
        {
            s.Box(Round(angle, 1.55f, 3.4f), 0.7f, 0.8f, 0.42f, Menhir);
            // The four spokes are 90 degrees apart, so adding 45 sets these panels between the
            // battlements. The with expression makes a changed copy and leaves the shared Pearl as
            // it was.
            s.Box(Round(angle + 45, 1.75f, 1.5f), 0.85f, 1.6f, 0.07f, Pearl with { Emission = 0.5f }, 0.02f);
        }

        s.Prism(Up(3.4f), 8, 0.5f, 0.9f, 0.45f, Iron);
        s.Crystal(Up(3.7f), 0.66f, 2.3f, Pearl, 6);
        s.Light(Vector3.UnitY * 4.6f, VioletLight, 0.4f, 9, 0);
    }

    public static void TwinGate(Sculptor s)
    {
        const int Stones = 12;
        s.Prism(Up(0), 10, 2.7f, 2.55f, 0.4f, Menhir * 0.8f);
        foreach (var (k, angle) in Spokes(Stones).Index())
        {
            var turned = At(0, 3.25f, 0, roll: angle);
            // The stone is pushed out by 2.05, rolled to its place on the ring and then lifted to
            // the centre at 3.25. It widens outward from 1.12 to 1.4, like the stones of an arch.
            // These widths suit twelve stones; fewer would leave gaps.
            s.Box(Up(2.05f) * turned, 1.12f, k % 3 == 0 ? 1.05f : 0.8f, 1.05f, Menhir.Between(0.35f, 1), 0.12f, 1.25f, 0.9f, 0.03f);
            // The glowing lining spans 1.85 to 2.09 and reaches 0.04 into the stones, so no slit
            // shows between them.
            s.Box(Up(1.85f) * turned, 0.98f, 0.24f, 0.5f, Violet, 0.02f);
        }

        foreach (float x in new[] { -1.9f, 1.9f })
            s.Box(At(x, 0.3f, 0), 1.2f, 1.3f, 1.5f, Menhir, 0.14f, 0.7f, 0.8f);
        s.Light(Vector3.UnitY * 3.25f, VioletLight, 0.7f, 11, 3.6f);
    }

    private static void Wares(Sculptor s)
    {
        Tone[] potions = [new(0xB02838, 0xFF7078, 0.5f), new(0x2858C0, 0x78B8FF, 0.5f), new(0x389838, 0xA0F078, 0.5f)];
        foreach (var (k, potion) in potions.Index())
            s.Lathe(At(-1.4f + k * 0.5f, 1.15f, 1.1f), 6, potion, (0.12f, 0, 0), (0.2f, 0.18f, 0.6f), (0.06f, 0.36f, 1), (0.08f, 0.5f, 1),
                (0, 0.5f, 1));
        foreach (float angle in Spokes(3))
            s.Prism(Round(angle, 0.22f, 0) * At(1, 1.15f, 1.1f), 8, 0.17f, 0.17f, s.Between(0.1f, 0.35f), Gold, 0.02f);
        s.Box(At(2.6f, 0, 0.6f, 20), 0.85f, 0.8f, 0.85f, Timber * 1.3f);
        s.Lathe(At(-2.6f, 0, 0.5f), 8, Timber * 1.2f, (0.38f, 0, 0), (0.48f, 0.5f, 0.7f), (0.38f, 1, 1), (0, 1, 0.8f));
    }
}
