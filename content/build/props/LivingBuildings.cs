/*
 * Assembles the sandstone buildings from the foot upward, with roofs, petals and crystals set on
 * last. Loose parts take their pose from the Sculptor's Brittle or Askew, while foundations and
 * walls are placed directly, so damage shows mainly in the upper works. Blossom is the common
 * ornament, used on the towers and also by fountains and gate posts. Parts that belong together
 * share one pose or one knot list, which keeps them joined when damaged.
 */
using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>The buildings of the south-west: sandstone in courses, timber, gold petals that open round a crystal.</summary>
public static class LivingBuildings
{
    public static void Tower(Sculptor s, int tier)
    {
        float radius = 1.38f + 0.1f * tier;
        int drums = 4 + tier;
        float shaft = 4 + 0.75f * tier;
        // The top of the two steps below, 0.45 + 0.43. The same number is repeated in top, so
        // change both.
        float foot = 0.88f;
        float top = 0.88f + shaft;
        s.Prism(Up(0), 8, radius + 1.3f, radius + 1.2f, 0.48f, DarkSandstone, 0.1f);
        s.Prism(Up(0.45f), 8, radius + 0.8f, radius + 0.72f, 0.43f, Sandstone, 0.1f);
        for (int k = 0; k < drums; k++)
        {
            // The radius shrinks by a quarter from foot to top. For tier 1 it goes from 1.48 to
            // 1.11 in five drums.
            float RadiusAt(int drum) => radius * (1 - 0.25f * drum / drums);
            // Every second drum is turned by half a side of the octagon. A drum's top is 0.02
            // wider than the foot of the next, which leaves a fine ledge at the joint.
            s.Prism(Up(foot + shaft * k / drums, k % 2 * 22.5f), 8, RadiusAt(k) + 0.04f, RadiusAt(k + 1) + 0.06f, shaft / drums,
                Sandstone.Between(0.3f, 1), 0.09f);
        }

        foreach (float angle in Spokes(4, 0.5f))
            s.Tube(Up(0, angle), Timber, 4, (0.4f, radius + 1, 0.21f), (top * 0.55f, radius + 0.28f, 0.18f),
                (top + 0.3f, radius + 0.2f, 0.19f));
        foreach (float angle in Spokes(5, 0.3f))
            s.Cushion(Round(angle, radius + 1.2f, 0.25f), s.Between(0.34f, 0.48f), 0.4f, 4, Moss);
        if (tier > 1)
            Buttresses(s, radius);

        s.Box(s.Brittle(Round(0, radius * 0.75f + 0.5f, top - 1.9f)), 0.95f, 1.9f, 0.08f, Teal, 0.02f);
        // The emblem has a pose of its own and does not follow the cloth through Brittle, so it is
        // drawn on an undamaged tower alone.
        if (s.Damage == 0)
            s.Box(Round(0, radius * 0.75f + 0.56f, top - 1.2f), 0.42f, 0.42f, 0.08f, Gold, 0.02f);
        Crown(s, tier, radius, top);
    }

    public static void Barracks(Sculptor s, bool melee)
    {
        s.Box(Up(0), 8.2f, 0.5f, 6, DarkSandstone, 0.12f);
        s.Box(Up(0.45f), 7, 2.5f, 4.7f, Sandstone, 0.12f);
        s.Box(Up(2.9f), 6.9f, 1.9f, 4.4f, Sandstone, 0.05f, taperZ: 0.04f);
        s.Box(At(0, 0.5f, 2.35f), 1.5f, 1.8f, 0.2f, Teal * 0.7f);
        s.Box(At(0, 0, 3.2f), 2.2f, 0.3f, 0.8f, Sandstone);
        foreach (int side in new[] { 0, 180 })
        {
            foreach (float x in new[] { -3.5f, -1.2f, 1.2f, 3.5f })
                s.Box(At(x, 0.45f, 2.38f) * Up(0, side), 0.36f, 2.5f, 0.36f, Timber, 0.05f);
            for (int k = 0; k < 12; k++)
            {
                // Twelve boards form four rows of three: k = 7 is row 2, middle column. Boards are
                // 2.7 wide at steps of 2.66, so they overlap by 0.04.
                int row = k / 3;
                float x = (k % 3 - 1) * 2.66f;
                // Rows climb 0.56 for every 0.69 inward, about 39 degrees, while the boards tilt
                // just 31, so the courses overlap like shingles. Turning after At puts the same
                // slope on the far side.
                var board = At(x, 2.82f + row * 0.56f, 2.5f - row * 0.69f, pitch: 31) * Up(0, side);
                s.Box(row == 0 ? board : s.Brittle(board, 0.45f), 2.7f, 0.17f, 1.08f,
                    Teal.Between(0.45f, 1) * (row % 2 == 0 ? 0.86f : 1.08f) * s.Between(0.95f, 1.05f), 0.04f);
            }

            s.Tube(Up(0, 90 + side), Gold, 5, (4.92f, 0, 0.2f), (4.92f, 3.9f, 0.2f), (5.15f, 4.4f, 0.15f), (5.6f, 4.6f, 0.03f));
        }

        if (melee)
            RoofShield(s);
        else
            RoofTurrets(s);
        s.Light(new Vector3(0, 4.6f, 1.6f), CrystalLight, 0.45f, 8, melee ? 1.6f : 0);
    }

    public static void Stronghold(Sculptor s)
    {
        // Heroes come as near as 6.7 m to the middle.
        s.Prism(Up(0), 12, 6.6f, 6.45f, 0.7f, DarkSandstone, 0.16f);
        s.Prism(Up(0.65f), 12, 5.85f, 5.7f, 0.85f, Sandstone, 0.16f);
        s.Prism(Up(1.45f), 12, 5.1f, 4.95f, 0.9f, Sandstone, 0.14f);
        s.Prism(Up(2.2f), 12, 4.85f, 4.8f, 0.24f, Gold, 0.06f);
        s.Prism(Up(2.3f), 12, 4.5f, 4.45f, 0.22f, LightSandstone, 0.06f);
        s.Prism(Up(2.5f), 12, 2.3f, 3, 1.2f, LightSandstone, 0.18f);
        s.Crystal(s.Askew(Up(3.2f)), 2.1f, 9.2f, Crystal, 6);
        foreach (float angle in Spokes(4))
            Stairs(s, angle);
        foreach (float angle in Spokes(6, 0.5f))
        {
            // Chosen once for the petal and its gold line, so that both break off at the same
            // knot.
            int reach = s.Holds(0.8f) ? 5 : 3;
            Knot[] petal = [(2.3f, 3.7f, 0.55f), (4.2f, 4.7f, 0.68f), (6.3f, 5, 0.56f), (8, 4.6f, 0.32f), (9.2f, 3.9f, 0.03f)];
            s.Tube(Stretch(2.1f, 1, 1) * Up(0, angle), LightSandstone, 6, petal[..reach]);
            // Moves the petal's knots outward by nearly their radius, so the line lies on its
            // outer face. The first knot becomes height 2.3, distance 4.22, radius 0.17. This tube
            // is not stretched and stays narrow.
            s.Tube(Up(0, angle), Gold, 4,
                [.. petal[..reach].Select(knot => (Knot)(knot.At.Y, knot.At.Z + knot.Radius * 0.95f, 0.06f + knot.Radius * 0.2f))]);
            // The petals are 60 degrees apart, so adding 30 sets the crystals in the gaps.
            s.Crystal(s.Brittle(Round(angle + 30, 3.5f, 2.6f, 14)), 0.46f, 2.2f, Crystal, 5);
        }

        foreach (float angle in Spokes(8, 0.5f))
            s.Cushion(Round(angle + s.Between(-8, 8), s.Between(5.5f, 6), 0.65f), s.Between(0.6f, 0.8f), 0.9f, 4, Moss);
        s.Light(new Vector3(0, 7.5f, 0), CrystalLight, 1, 26, 8.5f);
    }

    public static void Hut(Sculptor s)
    {
        s.Prism(Up(0), 8, 2.5f, 2.4f, 0.35f, DarkSandstone);
        s.Prism(Up(0.3f), 8, 1.9f, 1.8f, 1.8f, Sandstone);
        s.Box(At(0, 0.35f, 1.72f), 0.85f, 1.3f, 0.2f, Timber);
        for (int k = 0; k < 3; k++)
            s.Prism(s.Askew(Up(1.95f + k * 0.55f, k * 18)), 10, 2.4f - k * 0.7f, 1.5f - k * 0.66f, 0.7f, Teal * (0.9f + 0.1f * k), 0.04f);
        s.Crystal(s.Brittle(Up(3.6f), 2), 0.26f, 1, Gold, 5);
        s.Crystal(At(1.05f, 1.1f, 1.85f), 0.16f, 0.55f, Crystal, 5);
        s.Light(new Vector3(1.05f, 1.4f, 1.9f), CrystalLight, 0.45f, 8, 1.3f);
    }

    /// <summary>A gold cup whose petals open round a crystal.</summary>
    public static void Blossom(Sculptor s, Matrix4x4 place, int petals, float radius, float height)
    {
        s.Prism(place, 8, radius * 0.7f, radius * 1.15f, radius * 0.7f, Gold, 0.06f * radius);
        foreach (float angle in Spokes(petals, 0.5f))
        {
            // Petals are drawn for radius 1 and scaled by the radius, with extra width across. The
            // crystal's height is a separate argument, so a larger radius does not make it taller.
            var petal = Stretch(2.2f * radius, radius, radius) * s.Brittle(Up(0, angle) * place, 0.6f);
            s.Tube(petal, Gold, 4, (0.3f, 0.8f, 0.16f), (0.95f, 1.6f, 0.22f), (1.8f, 1.9f, 0.15f), (2.6f, 1.75f, 0.01f));
        }

        s.Crystal(s.Askew(Up(radius * 0.5f) * place), radius, height, Crystal, 6);
    }

    private static void Crown(Sculptor s, int tier, float radius, float top)
    {
        s.Prism(Up(top - 0.1f), 8, radius * 0.76f, radius + 0.42f, 0.62f, Sandstone);
        s.Prism(Up(top + 0.45f), 8, radius + 0.2f, radius + 0.2f, 0.14f, Timber.Between(0.4f, 0.9f), 0.02f);
        foreach (float angle in Spokes(8))
            s.Box(s.Brittle(Round(angle, radius + 0.2f, top + 0.48f)), 0.98f, 0.7f, 0.42f, LightSandstone, 0.09f);
        float height = 2.8f + 0.5f * tier;
        Blossom(s, Up(top + 0.55f), 3 + tier, 0.66f + 0.12f * tier, height);
        // Placed a little below the middle of the crystal, and it rises with the tier: 2.4 above
        // top for tier 1.
        s.Light(new Vector3(0, top + 0.9f + height * 0.45f, 0), CrystalLight, 0.75f, 12, 3.4f);
    }

    private static void Buttresses(Sculptor s, float radius)
    {
        foreach (float angle in Spokes(4))
        {
            s.Box(Round(angle, radius + 0.35f, 0.45f, -6), 0.8f, 2.3f, 0.95f, Sandstone, 0.09f, 0.8f, 0.7f);
            // Leaning 6 degrees over a height of 2.3 carries the buttress 0.24 inward, from 0.35
            // to 0.11, which is where its cap sits.
            s.Box(s.Brittle(Round(angle, radius + 0.11f, 2.7f)), 0.74f, 0.42f, 0.78f, Gold, 0.05f, 0.45f, 0.45f);
        }

        foreach (int angle in new[] { -68, 68 })
            s.Crystal(Round(angle, radius + 1.6f, -0.1f, 12), 0.24f, 1.1f, Crystal, 5);
    }

    private static void RoofShield(Sculptor s)
    {
        // One pose serves the three layers, so the shield moves as a whole. They start on the same
        // plane and grow taller toward the middle, which is why the inner ones show.
        var slope = s.Brittle(At(0, 3.95f, 1.45f, pitch: 38), 0.5f);
        s.Prism(slope, 10, 1.3f, 1.25f, 0.28f, Gold);
        s.Prism(slope, 10, 0.92f, 0.88f, 0.36f, LightSandstone, 0.05f);
        s.Crystal(slope, 0.5f, 0.95f, Crystal, 6);
    }

    private static void RoofTurrets(Sculptor s)
    {
        foreach (float x in new[] { -2.3f, 2.3f })
        {
            s.Prism(At(x, 0.4f, 2.2f), 6, 0.8f, 0.66f, 4.2f, Sandstone);
            s.Box(At(x, 3.4f, 2.82f), 0.3f, 0.7f, 0.12f, Crystal, 0.02f);
            s.Prism(s.Brittle(At(x, 4.55f, 2.2f), 0.7f), 6, 1.02f, 0.04f, 1.5f, Gold, 0);
        }
    }

    private static void Stairs(Sculptor s, float angle)
    {
        // Steps go inward by 0.38 and are 0.44 deep, so they overlap. Each is a full block from
        // the ground: the first is 0.4 high at 6.6, the last 2.4 high at 4.7, near the top
        // terrace.
        for (int k = 0; k < 6; k++)
            s.Box(Round(angle, 6.6f - k * 0.38f, 0), 2.3f, 0.4f * (k + 1), 0.44f, LightSandstone, 0.06f);
        foreach (float x in new[] { -1.4f, 1.4f })
        {
            // Moved before turning, so the two posts flank the stairs at any angle.
            s.Box(At(x, 0, 6.3f) * Up(0, angle), 0.62f, 1.5f, 0.62f, Sandstone);
            s.Crystal(s.Brittle(At(x, 1.45f, 6.3f) * Up(0, angle)), 0.2f, 0.75f, Crystal, 5);
        }
    }
}
