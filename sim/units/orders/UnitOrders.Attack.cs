namespace Kelvo.Sim;

// The attack cycle: closing in, the wind-up and the timer.
public sealed partial class UnitOrders
{
    private AttackRecord? windupRecord;
    private float attackStart;
    private float backswingEnd;
    private (float NextAttack, float BackswingEnd) beforeWindup;

    /// <summary>The facing tolerance, fixed once for each approach.</summary>
    private float? attackTolerance;

    public Unit? WindupTarget { get; private set; }
    public float WindupEnd { get; private set; }
    public float NextAttack { get; private set; }
    public bool BetweenAttacks => !WindingUp && SimTime.Now >= NextAttack;
    public Unit? AttackingTarget => WindupTarget ?? (Current is Order.Attack or Order.AttackMove ? Target : null);

    private bool WindingUp => WindupTarget is not null;
    private float AttackInterval => KelvoRules.AttackInterval(unit.BaseAttackTime, unit.AttackSpeed);

    public void StartAttack(Unit t)
    {
        float now = SimTime.Now;
        float attackSpeed = unit.AttackSpeed;
        WindupTarget = t;
        beforeWindup = (NextAttack, backswingEnd);
        WindupEnd = now + KelvoRules.ScaledAttackPoint(unit.Def.AttackPoint, attackSpeed);
        // A cycle that ended within the last step keeps its rhythm, so the step length does not slow attacks down.
        attackStart = NextAttack > 0 && now - NextAttack < SimTime.Dt ? NextAttack : now;
        NextAttack = attackStart + AttackInterval;
        backswingEnd = NextAttack;

        TakeWindupRecord()?.End();
        var record = BeginRecord(t, secondary: false);
        windupRecord = record;
        if (unit.LooksLikeHero && t.LooksLikeHero && unit.IsEnemy(t))
            CreepAggro.Draw(unit);
        unit.PlaySound(AttackSounds.Of(unit)?.PreAttack);

        string activity = AttackActivity(t, record);
        float rate = attackSpeed / 100;
        Play(Pose.Attack, activity, rate, AttackSpeedModifiers(attackSpeed));
        if (ClipLength(activity) is > 0 and var clip)
            backswingEnd = now + clip / rate;
    }

    /// <summary>Abandons a wind-up as if it had never begun.</summary>
    public void CancelWindup()
    {
        if (WindingUp)
            (NextAttack, backswingEnd) = beforeWindup;
        WindupTarget = null;
        TakeWindupRecord()?.End();
    }

    public void ResetAttackTimer()
    {
        NextAttack = SimTime.Now;
        backswingEnd = SimTime.Now;
    }

    /// <summary>Applies a change of attack speed to the running cycle.</summary>
    public void RecalcAttackTimer()
    {
        NextAttack = attackStart + AttackInterval;
        backswingEnd = MathF.Min(backswingEnd, NextAttack);
    }

    private AttackRecord? TakeWindupRecord()
    {
        var record = windupRecord;
        windupRecord = null;
        return record;
    }

    private void Chase(Unit t)
    {
        var toTarget = t.Position - unit.Position;
        if (!unit.Def.CanAttack)
        {
            Step(toTarget, unit.MoveSpeed);
            return;
        }
        if (!InAttackRange(t))
        {
            attackTolerance = null;
            Travel(t.Position);
            return;
        }

        attackTolerance ??= Tolerance(toTarget);
        bool facing = IsFacing(toTarget, attackTolerance.Value);
        FaceTowards(toTarget);
        if (facing && SimTime.Now >= NextAttack && !unit.IsDisarmed && unit.CanAttack(t))
            StartAttack(t);
    }

    private bool ContinueWindup()
    {
        if (WindupTarget is not { } t)
            return false;
        bool holds = Valid(t) && !unit.IsDisarmed && KelvoVision.Visible(t, unit.Team) && unit.CanAttack(t)
            && GapTo(t) <= unit.AttackRange + unit.Def.AttackRangeBuffer;
        if (!holds)
        {
            CancelWindup();
            return false;
        }

        FaceTowards(t.Position - unit.Position);
        if (SimTime.Now >= WindupEnd)
        {
            WindupTarget = null;
            PerformAttack(t, TakeWindupRecord());
        }
        return true;
    }

    private string[]? AttackSpeedModifiers(float attackSpeed) =>
        Activities.AttackSpeedModifier(unit.Def, attackSpeed) is { } variant ? Activities.Intern([variant]) : null;

    private string AttackActivity(Unit t, AttackRecord record)
    {
        if (record.CritPct > 100 && ClipLength(Activities.CritAttack) > 0)
            return Activities.CritAttack;
        foreach (var m in unit.With(ModifierTrait.AttackActivity))
        {
            if (m.AttackActivity(t) is { } activity && ClipLength(activity) > 0)
                return activity;
        }
        return Activities.Attack;
    }
}
