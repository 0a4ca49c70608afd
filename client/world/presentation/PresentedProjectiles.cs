using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>Flies the projectiles on the client. Each follows its target and waits there until the simulation ends it.</summary>
internal sealed class PresentedProjectiles
{
    // The control points that a projectile's effect reads.
    private const int StartPoint = 0;
    private const int TargetPoint = 1;
    private const int SpeedPoint = 2;
    private const int FirstTargetPoint = 3;
    private const int MuzzlePoint = 9;

    /// <summary>Metres above the feet at which a model without a hit point is struck.</summary>
    private const float DefaultHitHeight = 1.2f;

    private const float MinTurnSquared = 1e-6f;

    private readonly List<Shot> shots = new(128);

    public void Launch(in SimEvent e)
    {
        var muzzle = ClientWorld.Get(e.Entity) is { Visible: true } source
            ? source.Attachment(string.IsNullOrEmpty(e.Attachment) ? Attachments.Attack1 : e.Attachment)
            : null;
        var start = muzzle?.Position ?? e.Pos;
        var goal = HitPoint(ClientWorld.Get(e.Target), start);
        var effect = KelvoFx.Create(e.Name, start, Maths.LookRotation(goal == start ? Vector3.UnitZ : goal - start));
        KelvoFx.SetControlPoint(effect, StartPoint, start);
        KelvoFx.SetControlPoint(effect, TargetPoint, goal);
        KelvoFx.SetControlPointValue(effect, SpeedPoint, new Vector3(e.Value * KelvoUnits.FromOstra, 0, 0));
        KelvoFx.SetControlPoint(effect, FirstTargetPoint, goal);
        if (muzzle is not null)
            KelvoFx.SetControlPointEnt(effect, MuzzlePoint, muzzle, true, LocalPresenter.EntityOf(e.Entity));
        else
            KelvoFx.SetControlPoint(effect, MuzzlePoint, start);

        shots.Add(new Shot { Id = e.Id, Effect = effect, Target = e.Target, Position = start, Goal = goal, Speed = e.Value });
    }

    /// <summary>Without a place when that is not seen: the projectile then ends where it was last known to be going.</summary>
    public void End(int id, Vector3 at)
    {
        foreach (ref var shot in CollectionsMarshal.AsSpan(shots))
        {
            if (shot.Id == id)
            {
                shot.Ended = true;
                if (at != default)
                    shot.Goal = at;
            }
        }
    }

    public void Advance(float dt)
    {
        for (int i = shots.Count - 1; i >= 0; i--)
        {
            ref var shot = ref CollectionsMarshal.AsSpan(shots)[i];
            if (!Fly(ref shot, dt) || !shot.Ended)
                continue;

            shot.Effect.Release();
            shots.RemoveAt(i);
        }
    }

    public void Clear()
    {
        shots.ForEach(shot => shot.Effect.Release(immediate: true));
        shots.Clear();
    }

    private static Vector3 HitPoint(ClientEntity? unit, Vector3 fallback) => unit is { Visible: true }
        ? unit.Attachment(Attachments.HitLocation)?.Position ?? unit.ViewPos + Vector3.UnitY * DefaultHitHeight
        : fallback;

    /// <summary>True on arrival. A definition flies by itself at the same speed and is only told where to; a template is carried.</summary>
    private static bool Fly(ref Shot shot, float dt)
    {
        if (!shot.Ended && ClientWorld.Get(shot.Target) is { Alive: true } target)
            shot.Goal = HitPoint(target, shot.Goal);
        KelvoFx.SetControlPoint(shot.Effect, TargetPoint, shot.Goal);

        var remaining = shot.Goal - shot.Position;
        bool arrived = remaining.Length() <= shot.Speed * dt;
        shot.Position = arrived ? shot.Goal : shot.Position + remaining.Normalized() * (shot.Speed * dt);
        if (shot.Effect is { Effect: null, Object: { } carried })
            carried.SetPose(shot.Position, remaining.LengthSquared() > MinTurnSquared ? Maths.LookRotation(remaining) : carried.Rotation);
        return arrived;
    }

    private struct Shot
    {
        public int Id;
        public FxHandle Effect;
        public int Target;
        public Vector3 Position;
        public Vector3 Goal;
        public float Speed;
        public bool Ended;
    }
}
