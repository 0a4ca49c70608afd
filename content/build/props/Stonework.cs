using static Kelvo.Content.Spots;
using static Kelvo.Content.Tones;

namespace Kelvo.Content;

/// <summary>
/// Cliffs, rocks, and the walls and steps of ramps. Cliff pieces face downhill, with the contour through their origin.
/// </summary>
public static class Stonework
{
    private static readonly Tone[] Courses = [new(0x7C6A5C, 0xA8927A), new(0x8E7962, 0xC2AC88), new(0xA08A6C, 0xD6C29C)];

    public static void SandstoneCliff(Sculptor s, int variant)
    {
        float[] tops = [-0.25f, s.Between(1.1f, 1.55f), s.Between(2.1f, 2.45f), s.Between(3.3f, 3.46f)];
        for (int k = 0; k < Courses.Length; k++)
        {
            var place = At(s.Between(-0.25f, 0.25f), tops[k] - 0.05f, 0.36f - 0.14f * k, s.Between(-9, 9));
            s.Box(place, s.Between(1.65f, 1.95f), tops[k + 1] - tops[k] + 0.05f, 1.35f, Courses[k], 0.13f, 0.95f, 0.93f, 0.09f);
        }

        if (variant == 0)
            s.Box(At(0.2f, -0.1f, 1.1f, 30, 8), 0.8f, 0.85f, 0.65f, Courses[1], 0.14f, 0.7f, 0.7f, 0.1f);
        if (variant == 1)
            s.Cushion(At(0, 3.24f, -0.2f), 0.66f, 0.36f, 4, Moss);
    }

    public static void BasaltCliff(Sculptor s, int variant)
    {
        var tone = variant % 2 == 0 ? new Tone(0x201C24, 0x585058) : new Tone(0x28232A, 0x665C62);
        foreach (float x in new[] { -0.38f, 0.38f })
        {
            BurntBuildings.Column(s, At(x, -0.25f, 0.02f, pitch: s.Between(-1, 2)), 0.49f, s.Between(3.52f, 3.72f), tone * 1.15f);
            BurntBuildings.Column(s, At(x + 0.36f, -0.25f, 0.62f, pitch: s.Between(-2, 2)), 0.47f, s.Between(1.5f, 3.2f), tone);
        }

        if (variant == 0)
            s.Crystal(At(0.1f, 0.9f, 0.95f, pitch: 18), 0.17f, 0.95f, Ember, 4);
    }

    public static void Boulders(Sculptor s, int variant)
    {
        float[] sizes = [1.05f, 0.72f, 0.45f];
        foreach (var (k, size) in sizes[..(2 + variant)].Index())
        {
            var place = At(0, -0.12f, 0, s.Between(0, 90), s.Between(-12, 12)) * Round(k * 115, k == 0 ? 0 : 0.72f, 0);
            s.Box(place, size, size * 0.85f, size * 0.85f, Rock, size * 0.15f, 0.7f, 0.7f, size * 0.1f);
        }
    }

    public static void BasaltStumps(Sculptor s, int variant)
    {
        foreach (var (k, angle) in Spokes(3 + variant).Index())
            BurntBuildings.Column(
                s, Round(angle, 0.4f, -0.1f, s.Between(2, 12)), s.Between(0.26f, 0.36f), 1.05f - 0.22f * k, Iron * 1.1f);
    }

    /// <summary>Burning rock one metre in radius, round its origin.</summary>
    public static void Meteor(Sculptor s)
    {
        s.Ember(Up(0), 0.9f, fine: false);
        for (int k = 0; k < 9; k++)
            s.Box(Up(0.5f) * At(0, 0, 0, k * 137, 20 + k * 17), 0.8f, 0.5f, 0.7f, Rust * 1.3f, 0.12f, 0.7f, 0.7f, 0.06f);
    }

    /// <summary>Slabs that an earthquake has thrown up, with the turf still on them.</summary>
    public static void Upheaval(Sculptor s)
    {
        var earth = new Tone(0x5A4028, 0xC09C68);
        foreach (var (k, angle) in Spokes(3).Index())
            s.Box(Round(angle, 0.35f, -0.3f, s.Between(8, 24)), 1.1f, 1.9f - 0.4f * k, 0.7f, earth, 0.1f, 0.5f, 0.6f, 0.08f);
        s.Cushion(Round(180, 0.7f, 0.1f), 0.36f, 0.3f, 4, Moss * 1.3f);
    }

    public static void SlagHeap(Sculptor s)
    {
        s.Prism(Up(-0.05f), 7, 1.4f, 0.5f, 0.55f, DarkBasalt * 1.2f, 0.1f);
        BasaltStumps(s, 1);
        foreach (float angle in Spokes(4))
            s.Crystal(Round(angle + s.Between(-30, 30), 0.9f, 0.1f, 35), 0.13f, s.Between(0.35f, 0.6f), Ember, 4);
        s.Light(Vector3.UnitY * 0.5f, EmberLight, 0.5f, 6, 0);
    }

    public static void Slab(Sculptor s, bool living) => s.Prism(
        Stretch(1.15f, 1, 0.9f) * Up(-0.02f), 6, 0.6f, 0.57f, 0.08f, living
            ? new Tone(0xA8977A, 0xC2B296)
            : new Tone(0x6E645E, 0x8C8078), 0.03f);

    /// <summary>One metre of a ramp's wall. Its origin is on top, and it reaches down to the lowest ground beside it.</summary>
    public static void Wall(Sculptor s, bool living)
    {
        s.Box(Up(-4.4f), 0.88f, 4.05f, 1, living ? Courses[1] : Basalt, 0.04f);
        s.Box(Up(-0.42f), 1, 0.42f, 0.99f, living ? Courses[2] : LightBasalt * 0.85f, 0.07f);
    }

    public static void Post(Sculptor s, bool living)
    {
        s.Box(Up(-0.9f), 1.25f, 2.15f, 1.25f, living ? Sandstone : Basalt * 1.2f, 0.13f, 0.92f, 0.92f);
        s.Box(Up(1.22f), 0.72f, living ? 0.34f : 0.6f, 0.72f, living ? Gold : Rust * 1.5f, 0.05f, living ? 0.55f : 0.15f,
            living ? 0.55f : 0.15f);
    }

    /// <summary>
    /// Two slabs of a step, together one metre wide and deep until a ramp stretches them. Their worn front edge catches the light, and
    /// their back lies in the shade of the next step. The origin is on top.
    /// </summary>
    public static void Step(Sculptor s, bool living)
    {
        const float Joint = 0.011f;
        const float Edge = 0.13f;
        const float Shade = 0.22f;
        var stone = living ? new Tone(0x4A3C2A, 0x8F7B5F) : new Tone(0x272128, 0x6F6566);
        var worn = living ? new Tone(0x7A674E, 0xC4B088) : new Tone(0x4A4148, 0xA39894);
        s.Box(At(0, -0.52f, 0), 1, 0.5f, 0.98f, stone.Between(0, 0.1f), 0);
        foreach (var (middle, width, light) in new[] { (-0.23f, 0.54f, 1.05f), (0.27f, 0.46f, 0.93f) })
        {
            var slab = At(middle, 0, 0);
            s.Box(At(0, -0.14f, Edge / 2 - 0.5f) * slab, width - Joint, 0.14f, Edge, worn * light, 0);
            s.Sheet(slab, width - Joint, Edge - 0.5f, 0.5f - Shade, stone.High * light, stone.High * (light * 0.92f));
            s.Sheet(slab, width - Joint, 0.5f - Shade, 0.5f, stone.High * (light * 0.92f), stone.Low * light);
        }
    }

    /// <summary>A worn stone whose top just clears the water. Its origin is on the surface.</summary>
    public static void SteppingStone(Sculptor s, bool living) => s.Prism(
        Stretch(1.25f, 1, 0.95f) * Up(-0.3f), 6, 0.95f, 0.8f, 0.42f, living ? new Tone(0x46584E, 0x949A84) : Rock * 0.45f, 0.07f);
}
