namespace Kelvo.Client;

// Closing in on a target and swinging at it.
internal sealed partial class Ghost
{
    private const float DefaultAttackRange = 150;
    private const float DefaultAttackPoint = 0.3f;

    // How to show a chase whose prey may have turned or stopped meanwhile. `bench chase` tells what other numbers cost.
    private const float TrustInCourse = 0.5f;
    private const float DoubtfulPace = 0.3f;

    /// <summary>The server's swing differs from the predicted one by less than a tick's rounding.</summary>
    private const float NegligibleShift = 0.25f;

    /// <summary>Moves the rhythm of the attacks, in the states since that swing too, so that no replay undoes it.</summary>
    public void ShiftNextAttack(int swing, float ticks)
    {
        if (MathF.Abs(ticks) < NegligibleShift)
            return;

        for (int tick = Math.Max(swing, Tick - Memory); tick <= Tick; tick++)
        {
            if (At(tick).NextAttack == now.NextAttack)
                At(tick).NextAttack += ticks;
        }

        now.NextAttack += ticks;
    }

    /// <summary>The server swung at that tick by itself; the next swing must wait.</summary>
    public void NoteForeignSwing(int swing)
    {
        float next = swing + rhythm.IntervalTicks(me);
        for (int tick = Math.Max(swing, Tick - Memory); tick <= Tick; tick++)
            At(tick).NextAttack = MathF.Max(At(tick).NextAttack, next);
        now.NextAttack = MathF.Max(now.NextAttack, next);
    }

    private bool Within(ClientEntity target, float beyondReach = 0) => Within(target, target.ViewPos, beyondReach);

    private bool Within(ClientEntity target, Vector3 place, float beyondReach = 0)
    {
        var hero = GameClient.Hero;
        float range = hero.Id == me.Id && hero.AttackRange > 0 ? hero.AttackRange : me.Def?.AttackRange ?? DefaultAttackRange;
        return KelvoUnits.Flat(now.Pos, place) <= range + me.HullRadius + target.HullRadius + beyondReach;
    }

    private bool HasAttackedInPassing()
    {
        if (now.Order != GhostOrder.Chase || now.V == default || Tick < now.PassingUntil)
            return false;

        bool blowIsDue = Living(now.Target) is { } target && Within(target) && now.NextAttack <= Tick;
        return !blowIsDue;
    }

    private Stride Chase(ClientEntity target)
    {
        if (!Within(target))
        {
            now.AttackTolerance = null;
            return now.Walker.Travel(ref now.Pos, target.ViewPos, Pace);
        }

        if (Escapes(target))
        {
            now.AttackTolerance = null;
            return now.Walker.Travel(ref now.Pos, target.ViewPos, Pace with { Speed = me.MoveSpeed * DoubtfulPace });
        }

        var toTarget = target.ViewPos - now.Pos;
        now.AttackTolerance ??= now.Walker.Tolerance(toTarget, TurnRate);
        bool facing = now.Walker.IsFacing(toTarget, now.AttackTolerance.Value);
        now.Walker.FaceTowards(toTarget);
        if (facing && now.NextAttack <= Tick)
            StartSwing();
        return Stride.None;
    }

    /// <summary>The world is shown late: who is in reach there and runs away has probably left it by now.</summary>
    private bool Escapes(ClientEntity target)
    {
        if (target.Activity != Activities.Run || Vector3.Dot(target.Velocity, target.ViewPos - now.Pos) <= 0)
            return false;

        float seconds = (Tick - ShownTick) * SimTime.Dt;
        return !Within(target, target.ViewPos + target.Velocity * (seconds * TrustInCourse));
    }

    private void StartSwing()
    {
        float attackSpeed = rhythm.AttackSpeed(me);
        now.WindupEnd = Tick + KelvoRules.ScaledAttackPoint(me.Def?.AttackPoint ?? DefaultAttackPoint, attackSpeed) / SimTime.Dt;
        now.NextAttackBefore = now.NextAttack;

        // A cycle that ended within the last tick keeps its rhythm.
        float cycleStart = Tick - now.NextAttack < 1 ? now.NextAttack : Tick;
        now.NextAttack = cycleStart + rhythm.IntervalTicks(me);
        if (!replaying || !shown.HasSwingNear(Tick))
            shown.StartSwing(me, Tick, attackSpeed);
    }

    /// <summary>True when the wind-up took up this tick.</summary>
    private bool GoOnWindingUp()
    {
        if (now.WindupEnd is not { } end)
            return false;

        if (now.Order != GhostOrder.Chase || Living(now.Target) is not { } target || !Within(target, me.Def?.AttackRangeBuffer ?? 0))
        {
            BreakOffAttack();
            if (!replaying && shown.IsAttack)
                shown.Stop();
            return false;
        }

        now.Walker.FaceTowards(target.ViewPos - now.Pos);
        if (end <= Tick)
            now.WindupEnd = null;
        return true;
    }

    private void BreakOffAttack()
    {
        if (now.WindupEnd is not null)
            now.NextAttack = now.NextAttackBefore;
        now.WindupEnd = null;
        now.AttackTolerance = null;
    }
}
