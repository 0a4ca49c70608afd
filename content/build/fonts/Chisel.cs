/*
 * Replaces the curves of a finely flattened contour by few straight cuts. Cut first finds the hard
 * points, which stay where they are, and CutRun then treats each stretch between two of them.
 * TangentsBetween picks the points at which a stretch passes a multiple of 45 degrees, and Meet
 * turns neighbouring tangents into corners. A contour without hard points is treated as one closed
 * ring of tangents.
 */
namespace Kelvo.Content;

/// <summary>
/// Cuts letters as if with a chisel: every curve becomes the polygon of its tangents at multiples of 45 degrees, so that an O turns
/// into an octagon of full height and straight strokes stay. Lengths are thousandths of the font size.
/// </summary>
internal static class Chisel
{
    private const float HardTurn = 22;
    private const float StraightLength = 46;
    private const float TangentStep = 45;
    private const float CrowdedTangent = 14;
    private const float ParallelSine = 0.1f;
    private const float MergeDistance = 12;

    public static Outline Cut(Outline finelyFlattened) => new(finelyFlattened.Contours.Select(Cut));

    private static Vector2[] Cut(Vector2[] contour)
    {
        // A long edge makes both its ends hard, so a straight stroke becomes a run of one edge and
        // survives unchanged.
        int[] hard = [.. Enumerable.Range(0, contour.Length).Where(i => IsHard(contour, i))];
        List<Vector2> corners = [];
        if (hard.Length == 0)
        {
            // One index past the length brings the walk back over point 0, so that no turn of the
            // ring is missed.
            var tangents = TangentsBetween(contour, 0, contour.Length + 1);
            corners.AddRange(tangents.Select((tangent, i) => Meet(tangent, tangents[(i + 1) % tangents.Count])));
        }
        // The last run wraps round to the first hard point, and a single hard point gives one run
        // round the whole contour.
        for (int i = 0; i < hard.Length; i++)
            corners.AddRange(CutRun(contour, hard[i], i + 1 < hard.Length ? hard[i + 1] : hard[0] + contour.Length));
        return Outline.WithoutRepeats(corners, MergeDistance);
    }

    /// <summary>
    /// The end point is not returned, because the next run begins with it.
    /// </summary>
    private static IEnumerable<Vector2> CutRun(Vector2[] contour, int start, int end)
    {
        var first = new Tangent(At(contour, start), Edge(contour, start).Normalized());
        var last = new Tangent(At(contour, end), Edge(contour, end - 1).Normalized());
        if (end - start == 1)
            return [first.Point];

        // Only neighbours crowd each other: a long curve, as in a 6, comes back to the direction that it began with.
        var between = TangentsBetween(contour, start, end).SkipWhile(line => Near(line, first));
        Tangent[] lines = [first, .. between.Reverse().SkipWhile(line => Near(line, last)).Reverse(), last];
        return [first.Point, .. lines.Zip(lines.Skip(1), Meet)];
    }

    private static List<Tangent> TangentsBetween(Vector2[] contour, int start, int end)
    {
        List<Tangent> tangents = [];
        float heading = Outline.Turn(Vector2.UnitX, Edge(contour, start));
        for (int i = start + 1; i < end; i++)
        {
            float next = heading + Outline.Turn(Edge(contour, i - 1), Edge(contour, i));
            // The heading adds up without wrapping. From 40 to 50 degrees the floor gives 45,
            // which exceeds 40, so a tangent is set; from 45 to 50 it does not exceed 45, so a
            // multiple that was reached exactly is not counted twice.
            float passed = MathF.Floor(Math.Max(heading, next) / TangentStep) * TangentStep;
            if (passed > Math.Min(heading, next))
                tangents.Add(new Tangent(At(contour, i), Maths.Heading(passed)));
            heading = next;
        }
        return tangents;
    }

    private static Vector2 Meet(Tangent a, Tangent b)
    {
        var middle = (a.Point + b.Point) / 2;
        float sine = Vector2.Cross(a.Direction, b.Direction);
        if (Math.Abs(sine) < ParallelSine)
            return middle;
        var crossing = a.Point + a.Direction * Vector2.Cross(b.Point - a.Point, b.Direction) / sine;
        // Nearly parallel tangents can cross far outside the letter. For points 100 apart, a
        // crossing more than 0.9 × 100 + 10 = 100 from their middle gives way to the middle.
        return Vector2.Distance(crossing, middle) > 0.9f * Vector2.Distance(a.Point, b.Point) + 10 ? middle : crossing;
    }

    private static bool Near(Tangent a, Tangent b) => Math.Abs(Outline.Turn(a.Direction, b.Direction)) < CrowdedTangent;

    private static bool IsHard(Vector2[] contour, int i) =>
        Math.Abs(Outline.Turn(Edge(contour, i - 1), Edge(contour, i))) > HardTurn
        || Math.Max(Edge(contour, i - 1).Length(), Edge(contour, i).Length()) > StraightLength;

    private static Vector2 At(Vector2[] contour, int i) => contour[(i + contour.Length) % contour.Length];

    private static Vector2 Edge(Vector2[] contour, int i) => At(contour, i + 1) - At(contour, i);

    private readonly record struct Tangent(Vector2 Point, Vector2 Direction);
}
