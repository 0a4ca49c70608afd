/*
 * Defines shapes as functions from a point to a tone, with x and y from -1 to 1 and y up, and null
 * where the shape is absent. CutoutSheet calls them for several points of each texel and from
 * several threads, so they keep no state and depend on their arguments alone. Most build a
 * distance, an angle or an outline test from the helpers at the end, and many let Steps turn a
 * distance into tones. The position in All is the cell number in the atlas, and the method names
 * become the names that other code looks shapes up by.
 */
using static System.MathF;

namespace Kelvo.Content;

/// <summary>
/// The shapes that effects are cut from, like felt and folded paper. Each has two or three hard tones, so that one tint and
/// some overbright give it a hot core, a body and a dark rim.
/// </summary>
internal static class AtlasShapes
{
    // Ropes always show the first cell.
    private static readonly Cutout[] All =
    [
        Band, Wing, Ring, Burst, Star, Shard, Chip, Flame, Leaf, Plus, Crescent, Streak, Drop, Puff, Tooth, Stitch,
        Chevron, Flake, Soul, Link, Coin, Spiral, Crack, Disc, Panel, Cross, Vine, Spike, Blade, Tongue, Hook, Feather,
    ];

    /// <summary>
    /// The order decides which cell a shape is drawn into, and Names must keep the same order to
    /// point at the right one.
    /// </summary>
    public static IReadOnlyList<Cutout> Cutouts => All;

    /// <summary>
    /// Static initialisers run from top to bottom, so All has to stay above this. Renaming a
    /// shape's method renames the shape.
    /// </summary>
    public static IReadOnlyList<string> Names { get; } = [.. All.Select(cutout => cutout.Method.Name.ToLowerInvariant())];

    /// <summary>The patterns of ropes, by name. Each repeats from top to bottom.</summary>
    public static IReadOnlyDictionary<string, Cutout> Strips { get; } =
        new Cutout[] { Bolt, Chain, Stitches, Teeth, Cord }.ToDictionary(cutout => cutout.Method.Name.ToLowerInvariant());

    /// <summary>
    /// Shrinking x to a fifth lets the dash reach 0.9 to each side, while in y it ends at 0.54 and
    /// leaves a gap before the next repeat.
    /// </summary>
    private static float? Stitches(float x, float y) => Steps(LineDistance(x * 0.2f, y, [0, -.36f, 0, .36f]), 0.12f, 1, 0.18f, 0.8f);

    /// <summary>A strand that winds once round a cable.</summary>
    private static float? Cord(float x, float y) => Steps((x + y + 2) / 2 % 1, 0.14f, 0.45f, 0.5f, 0.78f, 1.1f, 1);

    /// <summary>One tooth, which on a ring points inward.</summary>
    private static float? Teeth(float x, float y)
    {
        if (!InPolygon(x, y, [.9f, -.42f, .9f, .42f, -.9f, 0]))
            return null;
        return y < 0 ? 1 : 0.76f;
    }

    private static float? Bolt(float x, float y)
    {
        // The line runs past both edges so that repeats join: the corner (-.3, .66) returns 2
        // lower as (-.3, -1.34), and (.55, -.62) returns 2 higher as (.55, 1.38).
        float distance = LineDistance(x, y, [-.3f, -1.34f, .1f, -1, .55f, -.62f, -.5f, -.1f, .3f, .2f, -.3f, .66f, .1f, 1, .55f, 1.38f]);
        return Steps(distance, 0.085f, 1, 0.18f, 0.52f);
    }

    /// <summary>One link from the front and one from the side.</summary>
    private static float? Chain(float x, float y) =>
        Steps(LineDistance(x * 0.6f, Abs(y), [0, .5f, 0, 1.5f]), 0.07f, 1, 0.15f, 0.6f) ?? Link(x * 0.72f, y * 1.25f);

    /// <summary>
    /// The tone ignores y, so the band has no end at the top or bottom of its cell.
    /// </summary>
    private static float? Band(float x, float y) => Steps(Abs(x), 0.42f, 1, 0.9f, 0.6f);

    /// <summary>
    /// Abs(x) mirrors two circles to the other side. Each distance is divided by its circle's
    /// radius, so 1 is the edge of both and Min joins them.
    /// </summary>
    private static float? Wing(float x, float y) =>
        Steps(Min(Length(Abs(x) - 0.48f, y - 0.3f) / 0.46f, Length(Abs(x) - 0.36f, y + 0.36f) / 0.34f), 0.6f, 1, 1, 0.66f);

    private static float? Ring(float x, float y)
    {
        float r = Length(x, y);
        float t = Atan2(y, x);
        // True beyond the hole, whose wavy rim lies between 0.727 and 0.823. Whole-number factors
        // of the angle let the waves close after a full turn.
        bool inside = r > 0.775f + 0.03f * Cos(11 * t) + 0.018f * Sin(5 * t + 1);
        return inside ? Steps(r, 0.84f, 0.58f, 0.89f, 0.8f, 0.93f + 0.008f * Sin(14 * t), 1) : null;
    }

    private static float? Burst(float x, float y)
    {
        float turns = Turns(x, y) * 11;
        // Each of the 11 sectors has its spike in the middle and falls to 0.46 at its borders,
        // where neighbours therefore meet. Sector 0 reaches 0.7 and sector 1 about 0.98.
        float edge = float.Lerp(0.7f + 0.28f * Scatter((int)turns % 11), 0.46f, Abs(turns % 1 * 2 - 1));
        return Steps(Length(x, y) / edge, 0.46f, 1, 0.74f, 0.8f, 1, 0.5f);
    }

    /// <summary>
    /// An exponent below 1 bends the sides inward: the points reach about 0.95 on the axes, but the
    /// diagonal only about 0.27 in x and y.
    /// </summary>
    private static float? Star(float x, float y) => Steps(Pow(Abs(x), 0.56f) + Pow(Abs(y), 0.56f), 0.62f, 1, 0.8f, 0.84f, 0.97f, 0.62f);

    private static float? Shard(float x, float y)
    {
        if (!InPolygon(x, y, [0, .95f, .3f, .3f, .24f, -.4f, .02f, -.95f, -.24f, -.46f, -.3f, .22f]))
            return null;
        // A slightly leaning ridge and the height 0.24 divide the shard into four facets,
        // brightest at the upper left.
        if (x < 0.04f + 0.04f * y)
            return y > 0.24f ? 1 : 0.84f;
        return y > 0.24f ? 0.74f : 0.48f;
    }

    /// <summary>
    /// The facets are sectors around (0.06, 0.1). The last sliver, from 0.98 to a full turn, takes
    /// 0.6 like the first sector, so that the two form one facet across the jump from 1 to 0.
    /// </summary>
    private static float? Chip(float x, float y) =>
        InPolygon(x, y, [-.72f, .28f, -.2f, .76f, .52f, .62f, .8f, .02f, .4f, -.62f, -.42f, -.66f])
        ? Steps(Turns(x - 0.06f, y - 0.1f), 0.135f, 0.6f, 0.31f, 0.86f, 0.46f, 1, 0.66f, 0.74f, 0.98f, 0.46f) ?? 0.6f
        : null;

    private static float? Flame(float x, float y)
    {
        // s is the height within the tongue from 0 to 1. The exponent 0.52 puts the widest place
        // at about a quarter of the height, and the bend grows with the square of s.
        static bool Lick(float x, float s, float width, float bend) =>
            s is > 0 and < 1 && Abs(x - bend * s * s) < width * Pow(Sin(PI * Pow(s, 0.52f)), 0.9f);
        static bool Inside(float x, float rise) =>
            Lick(x, rise / 1.88f, 0.5f, 0.1f) || Lick(x - 0.16f, rise / 1.22f, 0.4f, 0.42f) || Lick(x + 0.16f, rise / 1.02f, 0.38f, -0.36f);

        float rise = y + 0.9f;
        if (!Inside(x, rise))
            return null;
        // The same outline 2.4 times smaller, raised by 0.2 / 2.4, or about 0.08, above the foot.
        // The brightest layer is tested first because the larger ones cover it too.
        if (Inside(x * 2.4f, rise * 2.4f - 0.2f))
            return 1;
        return Inside(x * 1.4f, rise * 1.4f - 0.08f) ? 0.74f : 0.42f;
    }

    private static float? Leaf(float x, float y)
    {
        // Two circles of radius 1.06 overlap in a lens, 0.44 wide to each side and about 0.86 high
        // each way.
        if (Length(Abs(x) + 0.62f, y) > 1.06f)
            return null;
        if (Abs(x) < 0.035f)
            return 0.52f;
        return x < 0 ? 1 : 0.7f;
    }

    private static float? Plus(float x, float y)
    {
        static bool Inside(float x, float y, float inset) => Max(Abs(x), Abs(y)) < 0.86f - inset && Min(Abs(x), Abs(y)) < 0.32f - inset;
        if (!Inside(x, y, 0))
            return null;
        // The face is inset by 0.08 and moved 0.04 to the upper left, which leaves a rim of 0.04
        // there and 0.12 at the lower right.
        return Inside(x + 0.04f, y - 0.04f, 0.08f) ? 1 : 0.6f;
    }

    /// <summary>
    /// A circle around (0, -0.5) bites out all but the top of the disc; at x = 0 the part from 0.48
    /// to 0.93 remains.
    /// </summary>
    private static float? Crescent(float x, float y) =>
        Length(x, y + 0.5f) < 0.98f ? null : Steps(Length(x, y), 0.68f, 0.5f, 0.81f, 0.8f, 0.93f, 1);

    private static float? Streak(float x, float y)
    {
        float s = (y + 0.95f) / 1.9f;
        // Zero up to s = 6/7, then rising to 1, so that the square root below rounds off the wide
        // upper end.
        float head = Max(s * 7 - 6, 0);
        return s is > 0 and < 1 ? Steps(Abs(x) / (0.72f * Pow(s, 1.1f) * Sqrt(1 - head * head)), 0.36f, 1, 0.68f, 0.8f, 1, 0.52f) : null;
    }

    private static float? Drop(float x, float y)
    {
        // At y = -0.1 the circle and the cone are both about 0.5 wide to each side, so the outline
        // passes from one to the other without a step.
        static bool Inside(float x, float y) => Length(x, y + 0.36f) < 0.56f || (y > -0.1f && Abs(x) < 0.48f * (0.94f - y));
        if (!Inside(x, y))
            return null;
        return Inside((x + 0.08f) / 0.68f, (y + 0.1f) / 0.68f) ? 1 : 0.66f;
    }

    private static float? Puff(float x, float y)
    {
        static bool Inside(float x, float y) =>
            Length(x + .4f, y + .12f) < .46f || Length(x - .38f, y + .16f) < .48f || Length(x, y - .26f) < .54f
            || Length(x + .05f, y + .3f) < .5f || Length(x - .48f, y - .2f) < .3f;
        if (!Inside(x, y))
            return null;
        // The same cloud at 0.8 of its size, moved to the upper left, leaves the darker tone
        // mainly at the lower right.
        return Inside((x + 0.09f) / 0.8f, (y - 0.12f) / 0.8f) ? 0.92f : 0.6f;
    }

    private static float? Tooth(float x, float y)
    {
        if (!InPolygon(x, y, [-.92f, -.62f, .92f, -.62f, 0, .9f]))
            return null;
        if (y < -0.4f)
            return 0.56f;
        return x < 0 ? 1 : 0.72f;
    }

    private static float? Stitch(float x, float y)
    {
        if (LineDistance(x, y, [-.62f, 0, .62f, 0]) > 0.3f)
            return null;
        // Diagonal stripes, each a quarter of its period. Adding 4 keeps the value positive, since
        // the remainder of a negative number would be negative.
        if ((x - y + 4) * 2.4f % 1 < 0.25f)
            return 0.74f;
        return y > -0.1f ? 1 : 0.84f;
    }

    private static float? Chevron(float x, float y)
    {
        // How far the point lies below the roof-shaped upper edge, measured straight down; at x =
        // 0 the chevron runs from 0.58 to -0.02.
        float depth = 0.58f - y - 0.85f * Abs(x);
        return depth > 0 && Abs(x) < 0.8f ? Steps(depth, 0.2f, 1, 0.4f, 0.82f, 0.6f, 0.58f) : null;
    }

    private static float? Flake(float x, float y)
    {
        // Folds the direction into the 60 degrees around the nearest arm: 70 degrees becomes 10.
        // One arm with its twigs then serves for all six.
        var (sin, cos) = SinCos((Turns(x, y) * 6 + 0.5f) % 1 * Tau / 6 - Tau / 12);
        float r = Length(x, y);
        float along = r * cos;
        float across = r * sin;
        bool arm = along < 0.94f && Abs(across) < 0.135f - 0.05f * along;
        bool twig = LineDistance(along, Abs(across), [.5f, 0, .7f, .24f]) < 0.06f;
        if (r < 0.26f)
            return 1;
        if (!arm && !twig)
            return null;
        return across > 0 ? 0.96f : 0.72f;
    }

    private static float? Soul(float x, float y)
    {
        // 0 at y = 0.34, where the tail begins inside the head, and 1 at y = -0.92.
        float s = (0.34f - y) / 1.26f;
        bool Tail(float width, float end) => s > 0 && s < end && Abs(x - 0.26f * s * Sin(3.4f * s)) < width * Pow(1 - s / end, 0.75f);
        // The eyes lie within the body, so they must be tested before it.
        bool isEye = Length((Abs(x) - 0.2f) / 0.1f, (y - 0.36f) / 0.14f) < 1;
        if (isEye)
            return 0.06f;
        if (Length(x + 0.03f, y - 0.4f) < 0.4f || Tail(0.34f, 0.8f))
            return y > 0.3f ? 1 : 0.86f;
        return Length(x, y - 0.36f) < 0.56f || Tail(0.56f, 1) ? 0.5f : null;
    }

    private static float? Link(float x, float y)
    {
        // The distance from an oval line around the link's hole: negative towards the hole,
        // positive outward. Chain draws this shape too, so a change here shows in that strip.
        float off = LineDistance(x, y, [0, -.4f, 0, .4f]) - 0.42f;
        if (Abs(off) > 0.155f)
            return null;
        if (off < -0.07f)
            return 0.56f;
        return x < 0 ? 1 : 0.74f;
    }

    /// <summary>
    /// The diamond comes first and hides the disc beneath it; the disc's rim is bright on its upper
    /// left half.
    /// </summary>
    private static float? Coin(float x, float y) =>
        Steps(Abs(x) + Abs(y), 0.4f, x < 0 ? 1 : 0.8f, 0.48f, 0.48f) ?? Steps(Length(x, y), 0.74f, 0.72f, 0.92f, y > x ? 1 : 0.66f);

    private static float? Spiral(float x, float y)
    {
        const float Pitch = 0.32f;
        // The turns along the spiral at the arm nearest to this point. At (0.5, 0) that is 1,
        // where the arm has radius 0.44, so the point is 0.06 off and gets 0.62.
        float winding = Turns(x, y) + Round((Length(x, y) - 0.12f) / Pitch - Turns(x, y));
        return winding is < 0 or > 2.3f ? null : Steps(Abs(Length(x, y) - 0.12f - Pitch * winding), 0.05f, 1, 0.1f, 0.62f);
    }

    private static float? Crack(float x, float y)
    {
        float nearest = float.MaxValue;
        for (int i = 0; i < 8; i++)
        {
            var (sin, cos) = SinCos((i + 0.5f * Scatter(i + 20)) * Tau / 8);
            float s = (x * cos + y * sin) / (0.7f + 0.26f * Scatter(i));
            // The distance from a ray that is bowed to one side by up to 0.077, most at s = 0.55.
            float across = y * cos - x * sin - 0.14f * (Scatter(i + 7) - 0.5f) * Min(s, 1.1f - s) * 2;
            // Dividing by the half-width, which shrinks towards the tip, makes 1 the edge
            // everywhere. The limit s < 1 also keeps the divisor above zero.
            nearest = s is > -0.05f and < 1 ? Min(nearest, Abs(across) / (0.12f * (1 - s))) : nearest;
        }
        return Steps(nearest, 0.5f, 1, 1, 0.42f);
    }

    private static float? Disc(float x, float y) => Steps(Length(x, y), 0.84f, 0.7f, 0.9f, 0.86f);

    /// <summary>A six-sided frame around a pane that is hatched to let the unit behind show through.</summary>
    private static float? Panel(float x, float y)
    {
        // The distance to the sides of a hexagon with flat top and bottom and corners at left and
        // right.
        float reach = Max(Abs(y), Abs(x) * 0.866f + Abs(y) * 0.5f);
        if (reach >= 0.7f)
            return Steps(reach, 0.83f, 1);
        float hatching = y - x > 0.45f ? 0.5f : 0.24f;
        // A stripe repeats about every three texels of a cell, and the wider stripes at the upper
        // left make that part denser.
        return (x + y + 4) * 42 % 1 < hatching ? 1 : null;
    }

    /// <summary>
    /// The rising stroke is tried first, so it passes over the falling one.
    /// </summary>
    private static float? Cross(float x, float y) =>
        Steps(LineDistance(x, y, [-.6f, -.6f, .6f, .6f]), 0.1f, 1, 0.2f, 0.8f)
        ?? Steps(LineDistance(x, y, [-.6f, .6f, .6f, -.6f]), 0.1f, 0.8f, 0.2f, 0.6f);

    private static float? Vine(float x, float y)
    {
        float s = Atan2(y + 0.64f, x) / PI;
        float off = Length(x, y + 0.64f) - 0.77f;
        float width = 0.02f + 0.14f * Sin(PI * s);
        // 0 at the vine's outer edge and 1 at a thorn's tip, 0.24 further out.
        float thorn = (off - width) / 0.24f;
        if (s < 0)
            return null;
        if (Abs(off) < width)
            return off > 0 ? 0.86f : 0.52f;
        bool mayHaveThorn = thorn is > 0 and < 1 && s is > 0.14f and < 0.86f;
        // Of seven periods along the arc the limits on s leave five thorns, which narrow to a
        // point and lean as they rise.
        return mayHaveThorn && Abs((s * 7 + 0.3f * thorn) % 1 - 0.5f) < 0.22f * (1 - thorn) ? 1 : null;
    }

    /// <summary>
    /// The quotient is constant along lines from (0.06, 0.97), so the facets run together at the
    /// tip. That point lies just above the outline, which keeps the divisor positive.
    /// </summary>
    private static float? Spike(float x, float y) => InPolygon(x, y, [-.46f, -.96f, .46f, -.96f, .36f, -.4f, .06f, .96f, -.3f, -.3f])
        ? Steps((x - 0.06f) / (0.97f - y), -0.08f, 1, 0.06f, 0.76f, 9, 0.46f)
        : null;

    private static float? Blade(float x, float y)
    {
        bool head = y > -0.38f && Abs(x) < 0.17f + 0.62f * Pow(Min((y + 0.38f) / 0.8f, 1), 1.7f);
        // The arc of 0.94 trims the flared head, and a point beyond it is empty. The handle shows
        // only below the head, which is wider.
        if (head)
            return Steps(Length(0.86f * x, y + 0.1f), 0.75f, x < 0 ? 0.86f : 0.66f, 0.79f, 0.62f, 0.94f, 1);
        if (Abs(x) >= 0.115f || y is <= -0.97f or >= 0)
            return null;
        return x < 0 ? 0.5f : 0.34f;
    }

    private static float? Tongue(float x, float y)
    {
        static bool Tip(float x, float s, float width) => s is > 0 and < 1 && Abs(x - 0.14f * s * s) < width * (1 - Pow(s, 1.5f));
        // Each tip shrinks towards its own foot, so all three keep a core of their own at the
        // smaller scales.
        bool Inside(float scale) =>
            Tip((x + 0.52f) / scale, (y + 0.86f) / 0.96f / scale, 0.36f) || Tip((x - 0.02f) / scale, (y + 0.86f) / 1.74f / scale, 0.44f)
            || Tip((x - 0.52f) / scale, (y + 0.86f) / 1.15f / scale, 0.36f);
        if (Inside(0.35f))
            return 1;
        if (Inside(0.65f))
            return 0.76f;
        return Inside(1) ? 0.44f : null;
    }

    private static float? Hook(float x, float y)
    {
        // The lower half circle ends at x = 0.52, where the shank begins. Above it, 9 stands for a
        // distance beyond both limits.
        float bend = y < -0.28f ? Abs(Length(x - 0.02f, y + 0.28f) - 0.5f) / 0.17f : 9;
        float shank = LineDistance(x, y, [.52f, -.28f, .52f, .5f]) / 0.15f;
        float eye = Abs(Length(x - 0.52f, y - 0.7f) - 0.17f) / 0.09f;
        return InPolygon(x, y, [-.66f, -.3f, -.3f, .3f, -.26f, -.3f])
            ? 1
            : Steps(Min(bend, Min(shank, eye)), 0.55f, x < 0 ? 0.84f : 1, 1, 0.56f);
    }

    private static float? Feather(float x, float y)
    {
        float s = (y + 0.95f) / 1.9f;
        // The quill is a shallow curve: x is -0.1 at the middle and 0.06 at both ends.
        float off = x - (0.64f * (s - 0.5f) * (s - 0.5f) - 0.1f);
        if (s is <= 0 or >= 1 || Abs(off) > 0.36f * Pow(Sin(PI * Pow(s, 0.7f)), 0.7f))
            return null;
        if (Abs(off) < 0.035f)
            return 0.46f;
        // Thin notches every 0.2 that climb away from the quill on both sides; adding 2 keeps the
        // remainder positive.
        if ((y - Abs(off) + 2) % 0.2f < 0.025f)
            return 0.6f;
        return off < 0 ? 1 : 0.74f;
    }

    private static float Length(float x, float y) => Sqrt(x * x + y * y);

    /// <summary>The direction of a point, from 0 to 1 anticlockwise.</summary>
    private static float Turns(float x, float y) => (Atan2(y, x) / Tau + 1) % 1;

    /// <summary>A fixed irregular number from 0 to 1.</summary>
    private static float Scatter(int index) => (index * index * 0.37f + index * 0.618f) % 1;

    /// <summary>The tone after the first limit that the value is below, from pairs of limit and tone.</summary>
    private static float? Steps(float value, params ReadOnlySpan<float> limitsAndTones)
    {
        for (int i = 0; i < limitsAndTones.Length; i += 2)
        {
            // The limits must rise, because the first hit wins: 0.5 with 0.42, 1, 0.9, 0.6 gives
            // 0.6. A value equal to a limit goes on to the next pair.
            if (value < limitsAndTones[i])
                return limitsAndTones[i + 1];
        }
        return null;
    }

    private static float LineDistance(float x, float y, ReadOnlySpan<float> corners)
    {
        float nearest = float.MaxValue;
        for (int i = 2; i < corners.Length; i += 2)
        {
            var start = new Vector2(corners[(i - 2)..]);
            var along = new Vector2(corners[i..]) - start;
            var offset = new Vector2(x, y) - start;
            // The clamp holds the nearest point on the segment, which gives strokes round ends.
            // Two equal corners in a row would divide zero by zero.
            nearest = Min(nearest, (offset - along * Math.Clamp(Vector2.Dot(offset, along) / along.LengthSquared(), 0, 1)).Length());
        }
        return nearest;
    }

    private static bool InPolygon(float x, float y, ReadOnlySpan<float> corners)
    {
        bool inside = false;
        for (int i = 0; i < corners.Length; i += 2)
        {
            var a = new Vector2(corners[i..]);
            var b = new Vector2(corners[((i + 2) % corners.Length)..]);
            // Counts the edges that cross the height y to the right of the point; an odd number
            // means inside. A level edge fails the first test, so its zero height is never divided
            // by.
            inside ^= a.Y > y != b.Y > y && x < a.X + (y - a.Y) / (b.Y - a.Y) * (b.X - a.X);
        }
        return inside;
    }
}
