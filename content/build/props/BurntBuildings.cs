/*
 * Assembles the basalt and iron buildings by stacking prisms, boxes and tubes from the ground up,
 * then adds a light near the ember. Damage comes in through the Sculptor: where Holds returns
 * false, a rib or claw is cut to its first knots. Column, Grip and AnyBasalt are the shared
 * pieces, and the fountains and landmarks use them too. Neighbouring parts overlap slightly, so a
 * change to one height usually means moving what rests on it.
 */
using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>The buildings of the north-east: basalt columns, rust bands, iron claws that close round an ember.</summary>
public static class BurntBuildings
{
    public static void Tower(Sculptor s, int tier)
    {
        float height = 5.7f + 0.9f * tier;
        // The bands, the iron collar, the claws and the light hang on this height. For tier 1 the
        // height is 6.6 and the neck 5.676.
        float neck = 0.86f * height;
        s.Prism(Up(0), 9, 2.5f, 2.2f, 0.5f, DarkBasalt);
        foreach (float angle in Spokes(9 + tier))
            Column(s, Round(angle, s.Between(2.05f, 2.3f), 0, 4), 0.62f, s.Between(0.5f, 1.6f), AnyBasalt(s));
        foreach (float angle in Spokes(3, 0.4f))
            s.Crystal(Round(angle, 2.85f, -0.1f, 25), 0.22f, 0.7f, Ember, 5);
        foreach (float angle in Spokes(6))
            s.Prism(Round(angle, 1.15f, 0, -5), 6, 0.76f, 0.48f, height * s.Between(0.74f, 0.9f), Basalt, 0.1f);
        for (int k = 0; k < tier; k++)
        {
            float y = neck * (k + 1.3f) / (tier + 1.5f);
            // The band narrows with height to follow the columns, which lean inward and taper. For
            // tier 1 the one band lies at 5.676 * 1.3 / 2.5 = 2.95 with radius 1.66.
            float radius = 2.02f - 0.122f * y;
            s.Prism(s.Askew(Up(y, 30)), 6, radius + 0.08f, radius + 0.03f, 0.36f, Rust * 1.25f, 0.06f);
        }

        s.Prism(Up(neck - 0.5f), 6, 0.85f, 1.3f, 0.8f, Iron, 0.12f);
        float radiusOfEmber = 0.78f + 0.1f * tier;
        Grip(s, Up(neck), tier + 2, radiusOfEmber);
        s.Light(new Vector3(0, neck + 1.3f, 0), EmberLight, 1.1f, 17, 3.4f);
    }

    public static void Barracks(Sculptor s, bool melee)
    {
        s.Box(Up(0), 8.2f, 0.5f, 6, DarkBasalt, 0.14f);
        s.Box(Up(0.45f), 7.3f, 2.1f, 5.1f, Basalt, 0.2f, 0.98f, 0.9f);
        s.Box(Up(2.45f), 7.1f, 1.75f, 4.55f, LightBasalt * 0.85f, 0.25f, 0.92f, 0.36f);
        for (int k = 0; k < 4; k++)
        {
            foreach (int side in new[] { 0, 180 })
            {
                // Turning before moving keeps x the same for both sides, so the ribs stand in
                // opposite pairs at x = ±0.975 and ±2.925.
                var rib = Up(0, side) * At((k - 1.5f) * 1.95f, 0, 0);
                Knot[] arch = [(0.3f, 2.85f, 0.27f), (2.55f, 2.42f, 0.25f), (4.25f, 0.85f, 0.23f), (4.35f, -0.05f, 0.23f)];
                // A rib that does not hold ends at its second knot, height 2.55. The spike below
                // starts at 2.6, so it still has a stump to sit on.
                s.Tube(rib, k is 0 or 3 ? Iron : Rust * 1.25f, 4, s.Holds(0.7f) ? arch : arch[..2]);
                s.Tube(s.Brittle(At(0, 2.6f, 2.4f) * rib), Claw, 4, (0, 0, 0.2f), (0.45f, 0.55f, 0.12f), (1.1f, 0.75f, 0.01f));
            }
        }

        // These x values lie midway between the ribs, so that no rib covers a glowing panel.
        foreach (float x in new[] { -1.95f, 0, 1.95f })
            s.Box(At(x, 1.15f, 2.46f, pitch: -7), 0.95f, 0.85f, 0.14f, Ember, 0.03f);
        if (melee)
            RoofDiamond(s);
        else
            Chimneys(s);
        s.Light(new Vector3(0, 1.8f, 3), EmberLight, 0.75f, 12, 2);
    }

    public static void Stronghold(Sculptor s)
    {
        // Heroes come as near as 6.7 m to the middle.
        s.Prism(Up(0), 12, 6.5f, 6.2f, 0.5f, DarkBasalt);
        for (int ring = 0; ring < 4; ring++)
        {
            // Rings have radii 5.7, 4.65, 3.6 and 2.55 and take 23, 19, 15 and 10 columns. The
            // count follows the radius, which keeps the spacing near 1.5. The outer columns reach
            // 5.7 + 0.82 = 6.52, inside the limit above.
            float radius = 5.7f - ring * 1.05f;
            foreach (float angle in Spokes((int)(radius * 4.2f), ring * 0.37f))
            {
                float height = 0.9f + ring * 1.2f + s.Between(-0.35f, 0.35f);
                bool isGap = s.Between(0, 1) < 0.09f;
                bool stands = s.Holds(0.3f);
                // A gap is a low glowing column, and a column that fails to stand is equally low
                // but keeps its basalt; both have 0.55 of the height.
                Column(s, Round(angle, radius, 0, s.Between(0, 3)), 0.82f, isGap || !stands ? height * 0.55f : height,
                    isGap ? Ember : AnyBasalt(s));
            }
        }

        s.Prism(Up(3.2f), 8, 2.2f, 2.9f, 1.6f, Rust * 1.2f, 0.2f);
        s.Ember(Stretch(1, 1.26f, 1) * s.Askew(Up(7.3f)), 2.3f, fine: true);
        foreach (float angle in Spokes(5, 0.5f))
        {
            Knot[] claw = [(1, 4.5f, 0.95f), (4.4f, 6, 0.85f), (7.6f, 5.7f, 0.66f), (10, 4.2f, 0.4f), (11.6f, 2.3f, 0.02f)];
            // The stump of a broken claw ends at height 7.6. Both iron thorns below spring from
            // lower down, at 4.4 and 7.2, so they are drawn in either case.
            s.Tube(Up(0, angle), Claw, 5, s.Holds(0.8f) ? claw : claw[..3]);
            s.Tube(Up(0, angle), Iron, 4, (4.4f, 6.4f, 0.34f), (5.4f, 7.9f, 0.01f));
            s.Tube(Up(0, angle), Iron, 4, (7.2f, 6, 0.28f), (8.6f, 7.2f, 0.01f));
        }

        s.Light(new Vector3(0, 7.3f, 0), EmberLight, 1, 26, 8.5f);
    }

    public static void Hut(Sculptor s)
    {
        s.Prism(Up(0), 6, 2.6f, 2.45f, 0.35f, DarkBasalt);
        s.Prism(Up(0.3f), 6, 2.15f, 1.25f, 2.3f, Basalt, 0.14f);
        s.Prism(s.Askew(Up(2.5f)), 6, 1.1f, 1.2f, 0.35f, Rust * 1.2f);
        s.Prism(Up(2.6f), 6, 0.8f, 0.8f, 0.3f, Ember, 0.03f);
        // The pitch matches the wall, which draws in by about 19 degrees between radius 2.15 and
        // 1.25 over a height of 2.3.
        s.Box(At(0, 0.55f, 1.74f, pitch: -19), 0.85f, 0.95f, 0.14f, Ember, 0.03f);
        foreach (float angle in Spokes(6, 0.5f))
        {
            Knot[] rib = [(0.2f, 2.35f, 0.2f), (1.6f, 1.85f, 0.17f), (2.7f, 1.45f, 0.13f), (3.5f, 1.6f, 0.01f)];
            s.Tube(Up(0, angle), Iron, 4, s.Holds(1) ? rib : rib[..2]);
        }

        s.Light(new Vector3(0, 3, 0), EmberLight, 0.75f, 12, 2);
    }

    public static void Column(Sculptor s, Matrix4x4 place, float radius, float height, Tone tone) =>
        s.Prism(Up(0, s.Between(-9, 9)) * place, 6, radius, radius * 0.96f, height, tone, Math.Min(radius * 0.16f, height * 0.4f));

    /// <summary>Claws that bend outward and in again round an ember, with a gap toward the camera.</summary>
    public static void Grip(Sculptor s, Matrix4x4 place, int claws, float radius)
    {
        // The claw knots are drawn for an ember of radius 1, and this scales them to size.
        var scaled = Stretch(radius, radius, radius) * place;
        foreach (float angle in Spokes(claws, 0.5f))
        {
            Knot[] claw = [(-0.3f, 0.8f, 0.36f), (0.3f, 1.9f, 0.31f), (1.5f, 2.3f, 0.23f), (2.6f, 1.8f, 0.13f), (3.3f, 1.05f, 0.01f)];
            s.Tube(Up(0, angle) * scaled, Claw * 1.2f, 4, s.Holds(1) ? claw : claw[..2]);
        }

        // Uses place and not scaled, since the radius is already passed in and would otherwise
        // count twice. The ember spans 0.15 to 2.45 radii above place, inside claws that end at
        // 3.3.
        s.Ember(Stretch(1, 1.15f, 1) * Up(1.3f * radius) * place, radius, fine: false);
    }

    public static Tone AnyBasalt(Sculptor s) => Basalt * s.Between(0.9f, 1.5f);

    private static void RoofDiamond(Sculptor s)
    {
        // The 45 degree turn acts in the plane of the roof and makes the square a diamond. Both
        // boxes share this one pose, so the ember stays in its frame when damage shifts it.
        var slope = Up(0, 45) * s.Brittle(At(0, 3.55f, 1.5f, pitch: 42), 0.5f);
        s.Box(slope, 1.7f, 0.4f, 1.7f, Rust * 1.4f, 0.1f);
        s.Box(slope, 0.95f, 0.52f, 0.95f, Ember, 0.08f);
    }

    private static void Chimneys(Sculptor s)
    {
        foreach (float x in new[] { -2.1f, 2.1f })
        {
            float height = s.Holds(1) ? 3.2f : 2;
            s.Prism(At(x, 2.6f, -0.4f), 6, 0.72f, 0.52f, height, Basalt);
            // The rim starts 0.1 below the top of the shaft and ends at 2.85 + height; the ember
            // ends at 2.9 + height and so shows 0.05 above it.
            s.Prism(At(x, 2.5f + height, -0.4f), 6, 0.58f, 0.72f, 0.35f, Rust * 1.3f);
            s.Prism(At(x, 2.6f + height, -0.4f), 6, 0.45f, 0.45f, 0.3f, Ember, 0.02f);
        }
    }
}
