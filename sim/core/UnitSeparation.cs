namespace Kelvo.Sim;

/// <summary>
/// Pushes apart units whose hulls overlap. Moving units yield more than standing ones, and slip past them; buildings never move.
/// </summary>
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
            if (body.Shift.LengthSquared() < MinShiftSquared)
                continue;

            var from = body.Unit.Position;
            var to = from + body.Shift;
            if (!KelvoNav.StepOpen(from, to, Team.None))
                continue;

            // Up and down a slope with the ground, and as far above it as before.
            to.Y += KelvoHeight.Sample(to) - KelvoHeight.Sample(from);
            body.Unit.Position = to;
        }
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
        bodies[i].Shift += bodies[i].Unit.Orders.GiveWay(bodies[k].Unit, -direction) * (overlap * bodies[i].Weight / weights);
        bodies[k].Shift += bodies[k].Unit.Orders.GiveWay(bodies[i].Unit, direction) * (overlap * bodies[k].Weight / weights);
    }

    private struct Body
    {
        public Unit Unit;
        public float Weight;
        public Vector3 Shift;
    }
}
