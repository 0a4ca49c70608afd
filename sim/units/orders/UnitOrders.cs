using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

/// <summary>Holds a unit's current order and decides in every step what the unit does about it.</summary>
public sealed partial class UnitOrders : SimComponent
{
    public enum Order
    {
        Idle,
        Move,
        Direction,
        Attack,
        AttackMove,
    }

    /// <summary>An idle unit looks for targets by itself.</summary>
    public bool autoAcquire = true;

    /// <summary>The unit never turns and never travels.</summary>
    public bool fixedFacing;

    private Unit unit = null!;

    /// <summary>Where the player's stick points while he holds it. The unit runs there whenever it has nothing else to do.</summary>
    private Vector3 direction;

    /// <summary>Where the stick pointed when the unit last ran by it.</summary>
    private Vector3 followed;

    private Vector3? orderedPoint;
    private float passingUntil;

    /// <summary>What the unit was told before or during a taunt: where to go, or whom to attack.</summary>
    private (Vector3? Goal, Unit? Prey)? putOff;

    private bool wasFeared;

    public Order Current { get; set; }
    public Unit? Target { get; set; }

    /// <summary>The unit walked in this step.</summary>
    public bool IsMoving { get; set; }

    /// <summary>
    /// The destination of a move or attack-move: the ordered point, or open ground next to it. In a player's attack it is where the target
    /// was last seen.
    /// </summary>
    public Vector3 MovePoint { get; private set; }

    /// <summary>The last attack that was ordered was one in passing, whatever the unit does now.</summary>
    public bool AttacksInPassing => passingUntil < float.MaxValue;

    /// <summary>Where the held stick leads a unit that is carried; zero without one, or when the unit has been sent to a place.</summary>
    public Vector3 StickDirection => Current == Order.Move ? default : direction;

    protected override SimPhase Phase => SimPhase.Orders;

    public static bool Valid([NotNullWhen(true)] Unit? t) => t is { IsAlive: true, IsActiveAndEnabled: true };

    /// <summary>A taunt keeps a player's unit from where it was told to go, for now.</summary>
    public bool IsWalkPutOff => putOff?.Goal is not null;

    /// <summary>
    /// Whether the move that was ordered to this very point is still on, however its destination has been adjusted. A taunt interrupts it.
    /// </summary>
    public bool IsWalkingTo(Vector3 point) => (Current == Order.Move ? orderedPoint : putOff?.Goal) == point;

    /// <summary>The same, or such a move has ended near enough and nothing else has come up since.</summary>
    public bool IsBoundFor(Vector3 point, bool nearEnough) =>
        IsWalkingTo(point) || (nearEnough && Current == Order.Idle && orderedPoint == point);

    public void MoveTo(Vector3 p)
    {
        Take(OrderCode.MoveToPoint);
        BreakChannel();
        orderedPoint = p;
        p = walker.Destination(unit.Position, p, PaceAt(unit.MoveSpeed));
        if (Current != Order.Move || Vector3.DistanceSquared(p, MovePoint) > 1e-8f)
            NewLeg();
        MovePoint = p;
        BeginWalk(Order.Move);
    }

    /// <summary>Walks that way, also after other orders, until a zero direction ends it.</summary>
    public void MoveDirection(Vector3 d)
    {
        d = d.Flat();
        if (d.LengthSquared() < 1e-4f)
        {
            direction = followed = default;
            if (Current == Order.Direction)
                Current = Order.Idle;
            return;
        }
        direction = Vector3.Normalize(d);
        bool busy = IsChanneling || IsTaunting || Current is not (Order.Idle or Order.Direction);
        if (!busy || KelvoTurn.CallsAway(direction, followed))
            FollowStick();
    }

    /// <summary>A deliberate attack: it sticks to its target and draws or sheds the aggro of creeps.</summary>
    /// <param name="inPassing">A held stick leads the unit on once nobody repeats the order and no blow is due.</param>
    public void Attack(Unit? target, bool inPassing = false)
    {
        if (target is not { IsAlive: true })
            return;
        Take(OrderCode.AttackUnit);
        if (!unit.CanAttack(target))
            return;
        if (target.Team == unit.Team)
            CreepAggro.DeAggro(unit);
        if (unit.LooksLikeHero && target.LooksLikeHero)
            CreepAggro.Draw(unit);
        passingUntil = inPassing ? SimTime.Now + KelvoRules.PassingAttackTime : float.MaxValue;
        BeginAttack(target, automatic: false);
    }

    /// <summary>An attack whose target a better one may replace.</summary>
    public void AttackAuto(Unit? target)
    {
        if (target is { IsAlive: true } && unit.CanAttack(target))
            BeginAttack(target, automatic: true);
    }

    /// <summary>
    /// Attacks whom the leader attacks. In a fight that nobody told the leader to begin, the unit stays around it; false where it doesn't
    /// go at all.
    /// </summary>
    public bool Join(UnitOrders leader, Unit target)
    {
        Vector3? place = leader is { post: null, putOff: null } ? null : (leader.unit.Position + target.Position) / 2;
        post = place;
        if (LeadsAstray(target))
            return false;

        Attack(target);
        post = place;
        return true;
    }

    /// <summary>Walks to the point and fights whatever it meets; only another order ends it.</summary>
    public void AttackMove(Vector3 p)
    {
        Take(OrderCode.AttackMove);
        BreakChannel();
        post = null;
        MovePoint = Walker.OpenGoal(unit.Position, p, PaceAt(unit.MoveSpeed));
        Current = Order.AttackMove;
        SetTarget(Valid(Target) ? Target : null);
    }

    public void Stop()
    {
        BreakChannel();
        BecomeIdle();
        post = null;
        GiveUpBlow();
        tauntEnd = 0;
        NewLeg();
    }

    /// <summary>Stops for a jump, but for an order that was given during its cast: that is meant for the time after it.</summary>
    public void StopToJump()
    {
        if (IsToldSinceCast)
            NewLeg();
        else
            Stop();
    }

    public void DropAttackOn(Unit who)
    {
        if (Target != who)
            return;
        if (Current == Order.Attack)
        {
            Stop();
        }
        else if (Current == Order.AttackMove)
        {
            CancelWindup();
            Target = null;
        }
    }

    public void OnDeath()
    {
        InterruptCast();
        CancelWindup();
        BecomeIdle();
        direction = followed = default;
        IsMoving = false;
        walker.StopTurning();
        NewLeg();
        Play(Pose.Die, Activities.Die);
    }

    public void OnRespawn()
    {
        pose = Pose.None;
        NextAttack = 0;
        PlayIdle();
    }

    public override void SimTick()
    {
        if (unit is not { IsAlive: true, Def: not null })
            return;
        SyncYaw();
        NoteTracks();
        Think();
        if (!unit.IsStunned)
            Turn();
    }

    protected override void OnCreate() => unit = Object.Get<Unit>()!;

    private void Take(int order)
    {
        unit.NotifyOrder(order);
        IsToldSinceCast = true;
    }

    private void FollowStick()
    {
        Take(OrderCode.MoveInDirection);
        BreakChannel();
        if (Current != Order.Direction || Vector3.DistanceSquared(direction, followed) >= 1e-10f)
            NewLeg();
        followed = direction;
        BeginWalk(Order.Direction);
    }

    private void BecomeIdle()
    {
        Current = Order.Idle;
        Target = null;
        orderedPoint = null;
    }

    private void BeginWalk(Order order)
    {
        Current = order;
        Target = null;
        post = null;
        GiveUpBlow();
    }

    /// <summary>For another order. Nobody gets out of the blow that a taunt demands by giving one after the other.</summary>
    private void GiveUpBlow()
    {
        if (!WindingUp || WindupTarget != unit.TauntedBy)
            CancelWindup();
    }

    private void BeginAttack(Unit target, bool automatic)
    {
        autoTarget = automatic;
        post = null;
        putOff = null;
        if (Current == Order.Attack && Target == target)
            return;
        BreakChannel();
        Current = Order.Attack;
        SetTarget(target);
        if (OrderedTarget is not null)
            MovePoint = unit.Position;
    }

    private void SetTarget(Unit? target)
    {
        Target = target;
        attackTolerance = null;
        NewLeg();
    }

    private void Think()
    {
        IsMoving = false;
        stepping = false;
        if (SufferStun() || ContinueCast() || ContinueTauntAnimation() || ObeyTauntOrFear() || ContinueWindup())
            return;
        CarryOutOrder();
        if (!stepping && !WindingUp && SimTime.Now >= backswingEnd)
            PlayIdle();
    }

    private bool SufferStun()
    {
        if (!unit.IsStunned)
            return false;
        tauntEnd = 0;
        attackTolerance = null;
        InterruptCast();
        CancelWindup();
        if (unit.KeepsActivity)
            pose = Pose.Stun;
        else
            Hold(Pose.Stun, Activities.Disabled);
        return true;
    }

    /// <summary>A taunt replaces the order and outranks fear. True while the unit flees.</summary>
    private bool ObeyTauntOrFear()
    {
        var taunter = unit.TauntedBy;
        if (taunter is null)
        {
            ReturnFromTaunt();
        }
        else if (Current != Order.Attack || Target != taunter)
        {
            bool wasTold = post is null && !(direction != default && AttacksInPassing);
            var told = (Current == Order.Move ? orderedPoint : null, Current == Order.Attack && wasTold ? Target : null);
            Attack(taunter, inPassing: true);
            putOff = ServesPlayer() ? told : null;
        }

        bool feared = taunter is null && unit.IsFeared;
        if (feared != wasFeared)
            NewLeg();
        wasFeared = feared;
        if (!feared)
            return false;
        CancelWindup();
        var threat = unit.FearPoint ?? unit.FearSource?.Position;
        Step(threat is { } place ? unit.Position - place : Object.Forward, unit.MoveSpeed);
        return true;
    }

    /// <summary>Nobody has told a player's unit to run after the taunter.</summary>
    private void ReturnFromTaunt()
    {
        // Who was told nothing finishes the blow that he has begun.
        if (WindingUp && direction == default && putOff == (null, null))
            return;

        if (putOff is { } told && Current == Order.Attack)
        {
            Stop();
            if (told.Goal is { } goal)
                MoveTo(goal);
            else
                Attack(told.Prey);
        }

        putOff = null;
    }

    private void CarryOutOrder()
    {
        if (direction != default && (Current == Order.Idle || HasAttackedInPassing()))
            FollowStick();
        switch (Current)
        {
            case Order.Idle:
                AcquireWhileIdle();
                break;
            case Order.Move:
                if (!WalkToMovePoint())
                    Current = Order.Idle;
                break;
            case Order.Direction:
                Step(direction, unit.MoveSpeed);
                break;
            case Order.Attack:
                PursueTarget();
                break;
            case Order.AttackMove:
                AdvanceFighting();
                break;
        }
    }

    private bool HasAttackedInPassing()
    {
        if (Current != Order.Attack || SimTime.Now < passingUntil || unit.TauntedBy is not null)
            return false;

        bool blowIsDue = unit.Def.CanAttack && !unit.IsDisarmed && SimTime.Now >= NextAttack
            && Valid(Target) && KelvoVision.Visible(Target, unit.Team) && InAttackRange(Target);
        return !blowIsDue;
    }

    private void PursueTarget()
    {
        if (FollowsTracks() || AwaitsTaunter())
            return;

        if (!Valid(Target) || !KelvoVision.Visible(Target, unit.Team) || !unit.CanAttack(Target) || LeadsAstray(Target))
            Target = null;
        else if (autoTarget && BetweenAttacks)
            Retarget();

        if (Target is null)
            Current = Order.Idle;
        else
            Chase(Target);
    }

    private void NoteTracks()
    {
        if (OrderedTarget is { } prey && KelvoVision.Visible(prey, unit.Team))
            MovePoint = prey.Position;
    }

    /// <summary>Out of sight, whom the player wants attacked is followed as far as the place where he was last seen.</summary>
    private bool FollowsTracks() =>
        Valid(OrderedTarget) && !KelvoVision.Visible(OrderedTarget, unit.Team) && WalkToMovePoint();

    /// <summary>Whoever gave up a taunter he cannot attack, as on higher ground, would forget what he had been told.</summary>
    private bool AwaitsTaunter() => putOff is not null && !CanTarget(Target);

    private void AdvanceFighting()
    {
        if (!Valid(Target))
            Target = null;
        if (BetweenAttacks)
            Retarget();
        if (Target is null)
            WalkToMovePoint();
        else
            Chase(Target);
    }
}
