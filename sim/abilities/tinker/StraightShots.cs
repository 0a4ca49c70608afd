namespace Kelvo.Sim;

/// <summary>Robots or missiles that go straight on until they meet somebody or have run their range.</summary>
public sealed class StraightShots(Action<Unit> burst)
{
    private readonly List<Shot> shots = [];

    public int Count => shots.Count;

    public void Add(Course course, int effect) => shots.Add(new Shot(course, effect));

    /// <summary>Moves each by one step; it bursts on the nearest of the obstacles whose hull is within its reach.</summary>
    public void Advance(float speed, float range, float reach, List<Unit> obstacles)
    {
        float step = MathF.Max(1, speed) * SimTime.Dt;
        for (int i = shots.Count - 1; i >= 0 && i < shots.Count; i--)
        {
            var shot = shots[i] with { Travelled = shots[i].Travelled + step };
            var hit = FirstHit(shot.Course.At(shot.Travelled), reach, obstacles);
            if (hit is null && shot.Travelled < range)
            {
                shots[i] = shot;
                continue;
            }
            shots.RemoveAt(i);
            SimFx.Release(shot.Effect, immediate: hit is not null);
            if (hit is not null)
                burst(hit);
        }
    }

    public void Clear()
    {
        foreach (var shot in shots)
            SimFx.Release(shot.Effect);
        shots.Clear();
    }

    private static Unit? FirstHit(Vector3 point, float reach, List<Unit> obstacles)
    {
        var nearest = new BestUnit();
        foreach (var unit in obstacles)
        {
            if (unit.IsAlive && unit.WithinRadius(point, reach))
                nearest.Offer(unit, KelvoUnits.FlatMetresSquared(unit.Position, point));
        }
        return nearest.Unit;
    }

    private readonly record struct Shot(Course Course, int Effect, float Travelled = 0);
}
