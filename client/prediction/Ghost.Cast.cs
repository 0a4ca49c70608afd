namespace Kelvo.Client;

// The phases of a cast. As on the server, the hero's order waits for a cast point and then goes on; an approach or a channel ends it.
// A channel lasts until an order or the server ends it.
internal sealed partial class Ghost
{
    /// <summary>In ticks. Replays take the yaw from the server, so a turn that never ends is one that the server does not make.</summary>
    private const int LongestTurn = 20;

    private void BeginCast(in CastPlan plan)
    {
        now.Walker.NewLeg();
        now.Plan = plan;
        bool mustApproach = plan.Range > 0 && Living(plan.Target) is { } target && KelvoUnits.Flat(now.Pos, target.ViewPos) > plan.Range;
        now.Phase = mustApproach ? CastPhase.Approach : CastPhase.Turn;
        now.CastEnd = Tick + LongestTurn;
        now.CastTolerance = null;
    }

    /// <summary>The server has let the hero go earlier than it was expected to.</summary>
    public void Release(int tick) => At(tick).Phase = CastPhase.None;

    private Stride GoOnCasting()
    {
        if (now.Phase == CastPhase.Held)
            return Stride.None;

        var target = Living(now.Plan.Target);
        if (target is null && now.Plan.Target != 0 && now.Phase < CastPhase.Point)
        {
            EndCast(stopAnimation: true);
            return Stride.None;
        }

        if (now.Phase == CastPhase.Approach && KelvoUnits.Flat(now.Pos, target!.ViewPos) > now.Plan.Range)
        {
            now.Order = GhostOrder.None;
            return now.Walker.Travel(ref now.Pos, target.ViewPos, Pace);
        }

        var face = target is null ? now.Plan.Face : target.ViewPos - now.Pos;
        if (now.Plan.Facing)
            now.Walker.FaceTowards(face);
        if (now.Phase < CastPhase.Point)
            TurnToCast(face);
        else if (now.Phase == CastPhase.Point && now.CastEnd <= Tick)
            FinishPoint();
        return Stride.None;
    }

    private void TurnToCast(Vector3 face)
    {
        if (now.Phase == CastPhase.Approach)
            now.CastEnd = Tick + LongestTurn;
        now.Phase = CastPhase.Turn;
        now.CastTolerance ??= now.Walker.Tolerance(face, TurnRate);
        if (now.Plan.Facing && !now.Walker.IsFacing(face, now.CastTolerance.Value))
        {
            if (now.CastEnd <= Tick)
                EndCast(stopAnimation: true);
            return;
        }

        BeginPhase(CastPhase.Point, now.Plan.Point, now.Plan.Activity);
        if (now.CastEnd <= Tick)
            FinishPoint();
    }

    private void FinishPoint()
    {
        if (now.Plan.Hold > 0)
        {
            BeginPhase(CastPhase.Held, now.Plan.Hold, null);
        }
        else if (now.Plan.Channel > 0)
        {
            string? activity = now.Plan.ChannelActivity == now.Plan.Activity ? null : now.Plan.ChannelActivity;
            now.Order = GhostOrder.None;
            BeginPhase(CastPhase.Channel, now.Plan.Channel, activity);
        }
        else
        {
            if (now.Plan.EndsAttack && now.Order == GhostOrder.Chase)
                SetCourse(now.V == default ? GhostOrder.None : GhostOrder.Direction, now.V, target: 0);
            EndCast(stopAnimation: false);
        }
    }

    private void BeginPhase(CastPhase phase, float ticks, string? activity)
    {
        now.Phase = phase;
        now.CastEnd = Tick + ticks;
        if (activity is not null)
            shown.StartCast(me, now.Plan, phase, Tick, replaying);
    }

    private void EndCast(bool stopAnimation)
    {
        now.Phase = CastPhase.None;
        if (stopAnimation && !replaying && !shown.IsAttack)
            shown.Stop();
    }
}
