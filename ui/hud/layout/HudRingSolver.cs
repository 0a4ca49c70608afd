namespace Kelvo.Ui;

/// <summary>
/// Finds places for the action buttons on arcs around the attack button, clear of each other and of the rest of the HUD.
/// It works on the design canvas, y down; angle 180 is left of the attack button, 90 above it, and arcs run clockwise.
/// </summary>
public sealed class HudRingSolver
{
    private const float Gap = 16f;
    private const float Edge = 12f;
    private const float TopReserve = 112f;
    private const float Step = 0.5f;
    private const float MainFrom = 192f;
    private const float MoreD = 92f;
    private const float CancelD = 168f;

    private static readonly float[] Shrink = [1f, 0.92f, 0.85f];
    private static readonly float[] MainRadii = [264f, 280f, 300f, 320f, 340f];
    private static readonly float[] MainEnds = [60f, 30f];
    private static readonly Arc[] Rings = [new(456f, 210f, 52f), new(636f, 150f, 92f), new(636f, 178f, 150f), new(808f, 140f, 96f)];

    /// <summary>Distances from the right and the top edge.</summary>
    private static readonly Vector2[] CancelSpots =
        [new(620f, 236f), new(680f, 400f), new(760f, 256f), new(820f, 420f), new(900f, 300f), new(1000f, 236f)];

    private readonly List<Button> placed = [];
    private readonly Button more = new(MoreD);

    public Vector2 Attack { get; set; }

    public float AttackD { get; set; }

    /// <summary>The safe area.</summary>
    public Rect Area { get; set; }

    /// <summary>What to keep clear of.</summary>
    public List<Rect> Rects { get; } = [];

    /// <summary>How many buttons found no place.</summary>
    public int Overflow { get; private set; }

    /// <summary>The centre of the button that leads to those without a place.</summary>
    public Vector2 More => more.Centre;

    public Vector2 Cancel { get; private set; }

    /// <summary>The main buttons always get a place, on top of other things if need be; the passing ones take what is left.</summary>
    public void Solve(IReadOnlyList<Button> main, Button teleport, IEnumerable<Button> outer, IEnumerable<Button> passing)
    {
        placed.ForEach(static button => button.Placed = false);
        placed.Clear();
        Put(new Button(AttackD), Attack, 1f);
        if (!MainEnds.Any(end => MainRadii.Any(radius => TryRing(main, new Arc(radius, MainFrom, end)))))
            Force(main);

        List<Button> leftovers = PlaceInSpiral(teleport, 300, 560, 10, 100, 20) ? [.. outer] : [teleport, .. outer];
        List<Button> later = [.. passing];
        foreach (var ring in Rings)
            FillRing(leftovers, ring);
        foreach (var ring in Rings)
            FillRing(later, ring);

        Overflow = leftovers.Count + later.Count;
        if (Overflow > 0)
            PlaceMore();

        Vector2[] spots = [.. CancelSpots.Select(spot => new Vector2(Area.XMax - spot.X, Area.Y + spot.Y))];
        Cancel = spots.FirstOrDefault(spot => Fits(spot, CancelD), spots[0]);
    }

    /// <summary>Lets everything grow away from the attack button, and lifts it.</summary>
    public void Grow(float scale, float lift)
    {
        foreach (var button in placed)
        {
            button.Centre = Attack + (button.Centre - Attack) * scale - new Vector2(0f, lift);
            button.Scale *= scale;
        }
    }

    public void Put(Button button, Vector2 centre, float factor)
    {
        button.Centre = centre;
        button.Scale = factor;
        button.Placed = true;
        placed.Add(button);
    }

    /// <summary>Sends what one of these buttons half covers, except the attack button, to the nearest free spot.</summary>
    public void MakeRoom(Button[] moved)
    {
        // A finger finds a button anywhere in its square.
        bool IsUnder(Button button) => moved.Any(other =>
        {
            var apart = Vector2.Abs(other.Centre - button.Centre);
            return MathF.Max(apart.X, apart.Y) < MathF.Max(other.Radius, button.Radius);
        });
        foreach (var button in placed.Skip(1).Except(moved).Where(IsUnder).ToArray())
        {
            placed.Remove(button);
            var spots = from distance in Enumerable.Range(1, 60)
                        from angle in Enumerable.Range(0, 36)
                        select button.Centre + 10f * distance * Maths.Heading(10f * angle);
            Put(button, spots.FirstOrDefault(spot => Fits(spot, 2f * button.Radius), button.Centre), button.Scale);
        }
    }

    private Vector2 At(float radius, float angle) => Attack + radius * Maths.Heading(-angle);

    private bool Fits(Vector2 centre, float diameter)
    {
        float half = diameter / 2f;
        if (centre.X - half < Area.X + Edge || centre.X + half > Area.XMax - Edge
            || centre.Y - half < Area.Y + TopReserve || centre.Y + half > Area.YMax - Edge)
            return false;

        foreach (var other in placed)
        {
            if (Vector2.Distance(other.Centre, centre) < half + other.Radius + Gap)
                return false;
        }
        foreach (var rect in Rects)
        {
            if (Vector2.Distance(Vector2.Clamp(centre, rect.Min, rect.Max), centre) < half + Gap)
                return false;
        }
        return true;
    }

    /// <summary>Puts the button on the first free spot of the arc and returns its angle; null when there is none.</summary>
    private float? PlaceOne(Button button, Arc arc, float factor, float step = Step)
    {
        for (float angle = arc.From; angle >= arc.To; angle -= step)
        {
            if (Fits(At(arc.Radius, angle), button.D * factor))
            {
                Put(button, At(arc.Radius, angle), factor);
                return angle;
            }
        }
        return null;
    }

    /// <summary>All or none. With <paramref name="inOrder"/> each button's search goes on where the one before landed.</summary>
    private bool PlaceAll(IReadOnlyList<Button> buttons, Arc arc, float factor, bool inOrder)
    {
        int before = placed.Count;
        foreach (var button in buttons)
        {
            if (PlaceOne(button, arc, factor) is not { } angle)
            {
                placed[before..].ForEach(undone => undone.Placed = false);
                placed.RemoveRange(before, placed.Count - before);
                return false;
            }
            if (inOrder)
                arc = arc with { From = angle };
        }
        return true;
    }

    private bool TryRing(IReadOnlyList<Button> buttons, Arc arc) => Shrink.Any(factor => PlaceAll(buttons, arc, factor, inOrder: true));

    private void FillRing(List<Button> leftovers, Arc ring)
    {
        if (!Shrink.Any(factor => PlaceAll(leftovers, ring, factor, inOrder: false)))
            leftovers.ForEach(button => PlaceOne(button, ring, 1f));
        leftovers.RemoveAll(button => button.Placed);
    }

    private bool PlaceInSpiral(Button button, int innermost, int outermost, int radiusStep, float from, float to)
    {
        for (int radius = innermost; radius <= outermost; radius += radiusStep)
        {
            if (PlaceOne(button, new Arc(radius, from, to), 1f, step: 1f) is not null)
                return true;
        }
        return false;
    }

    private void Force(IReadOnlyList<Button> buttons)
    {
        float radius = MainRadii[0];
        float angle = MainFrom;
        for (int i = 0; i < buttons.Count; i++)
        {
            if (i > 0)
                angle -= 2f * MathF.Asin(MathF.Min(1f, (buttons[i - 1].D + buttons[i].D) * Shrink[^1] / (4f * radius))) * Maths.Rad2Deg;
            Put(buttons[i], At(radius, angle), Shrink[^1]);
        }
    }

    private void PlaceMore()
    {
        if (!Rings.Any(ring => TryRing([more], ring)) && !PlaceInSpiral(more, 260, 900, 20, 200, 40))
            Put(more, At((AttackD + MoreD) / 2f + Gap, 180f), 1f);
    }

    /// <summary>A round button of diameter <paramref name="d"/> and where it went.</summary>
    public sealed class Button(float d)
    {
        public float D { get; } = d;

        public Vector2 Centre { get; internal set; }

        public float Scale { get; internal set; }

        public bool Placed { get; internal set; }

        public float Radius => D * Scale / 2f;
    }

    private readonly record struct Arc(float Radius, float From, float To);
}
