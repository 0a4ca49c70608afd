namespace Kelvo.Sim;

/// <summary>Pushes apart units whose hulls overlap. Moving units yield more than standing ones; buildings never move.</summary>
[SurvivesWorld]
internal static class UnitSeparation
{
    private const float MovingWeight = 1;
    private const float StandingWeight = 0.35f;
    private const float SameSpotDistance = 1e-4f;
    private const float MinShiftSquared = 1e-10f;

    // The pair test reads only these three, several bodies per instruction.
    private static float[] xs = [];
    private static float[] zs = [];
    private static float[] radii = [];
    private static Body[] bodies = [];

    [ClearAtWorldStart]
    private static void ForgetUnits() => Array.Clear(bodies);

    public static void Run()
    {
        int count = Collect();
        for (int i = 0; i < count; i++)
            PushFromLaterBodies(i, count);

        foreach (var body in bodies.AsSpan(0, count))
        {
            if (body.Shift.LengthSquared() >= MinShiftSquared)
                Shift(body.Unit, body.Shift);
        }
    }

    /// <summary>Where the ground lets it. The unit goes up and down a slope with the ground, and stays as far above it as before.</summary>
    public static void Shift(Unit unit, Vector3 by)
    {
        var from = unit.Position;
        var to = from + by;
        if (!KelvoNav.StepOpen(from, to, Team.None))
            return;

        to.Y += KelvoHeight.Sample(to) - KelvoHeight.Sample(from);
        unit.Position = to;
    }

    private static int Collect()
    {
        if (bodies.Length < Unit.All.Count)
        {
            bodies = new Body[BitOperations.RoundUpToPowerOf2((uint)Unit.All.Count)];
            xs = new float[bodies.Length + Vector<float>.Count];
            zs = new float[xs.Length];
            radii = new float[xs.Length];
        }

        int count = 0;
        foreach (var unit in Unit.All)
        {
            if (!unit.IsAlive || unit.NoUnitCollision)
                continue;

            var position = unit.Position;
            xs[count] = position.X;
            zs[count] = position.Z;
            radii[count] = KelvoUnits.U(unit.HullRadius);
            bodies[count++] = new Body { Unit = unit, Weight = WeightOf(unit) };
        }

        return count;
    }

    private static float WeightOf(Unit unit)
    {
        if (unit is BuildingUnit)
            return 0;
        return unit.Orders.IsMoving ? MovingWeight : StandingWeight;
    }

    private static void PushFromLaterBodies(int i, int count)
    {
        var x = new Vector<float>(xs[i]);
        var z = new Vector<float>(zs[i]);
        var radius = new Vector<float>(radii[i]);
        for (int first = i + 1; first < count; first += Vector<float>.Count)
        {
            var dx = new Vector<float>(xs, first) - x;
            var dz = new Vector<float>(zs, first) - z;
            var reach = new Vector<float>(radii, first) + radius;
            if (!Vector.LessThanAny(dx * dx + dz * dz, reach * reach))
                continue;

            for (int k = first; k < Math.Min(count, first + Vector<float>.Count); k++)
                PushApart(i, k);
        }
    }

    private static void PushApart(int i, int k)
    {
        float dx = xs[k] - xs[i];
        float dz = zs[k] - zs[i];
        float reach = radii[i] + radii[k];
        float squared = dx * dx + dz * dz;
        if (squared >= reach * reach)
            return;

        float distance = MathF.Sqrt(squared);
        var direction = distance > SameSpotDistance
            ? new Vector3(dx / distance, 0, dz / distance)
            : new Vector3(SimRandom.Value - 0.5f, 0, SimRandom.Value - 0.5f).Normalized();
        float weights = bodies[i].Weight + bodies[k].Weight;
        if (weights <= 0)
            return;

        float overlap = reach - distance;
        bodies[i].Shift += WayOut(i, k, -direction) * (overlap * bodies[i].Weight / weights);
        bodies[k].Shift += WayOut(k, i, direction) * (overlap * bodies[k].Weight / weights);
    }

    private static Vector3 WayOut(int body, int other, Vector3 away)
    {
        var unit = bodies[body].Unit;
        bool passes = unit.Orders.IsMoving && unit.Orders.LeadsPast(bodies[other].Unit);
        return passes ? Walker.PushedPast(away, unit.Object.Forward) : away;
    }

    private struct Body
    {
        public Unit Unit;
        public float Weight;
        public Vector3 Shift;
    }
}
