namespace Kelvo.Sim;

/// <summary>A neutral creep's mind: stand at home, fight whoever disturbs the camp, give up when led too far away.</summary>
public sealed partial class NeutralAI : SimComponent
{
    public const float HomeRadius = 400;

    private const float FleeLeashTime = 3;
    private const float FleeRecheck = 3;
    private const float FleeDistance = 700;
    private const float ArriveDistance = 8;
    private const float BrainMin = 0.75f;
    private const float BrainMax = 1.25f;

    /// <summary>Seconds that a creep keeps chasing outside <see cref="HomeRadius"/>, by its camp's leash kind.</summary>
    public static readonly float[] LeashTimes = [4, 2.1f, 5, 2.3f, 3.2f, 3];

    public Vector3 home;
    public Quaternion homeRotation;
    public int leashType = 1;

    /// <summary>At home and not fighting.</summary>
    public bool IsCamped;

    /// <summary>A camp mate was hit by somebody it cannot fight.</summary>
    public bool WantsToFlee;

    private CreepUnit unit = null!;
    private Unit? target;
    private bool fleeMode;
    private bool fleeMoving;
    private bool movingHome;
    private float? outsideUntil;
    private float fleeCheckAt;
    private float nextBrain;

    public bool InAggro { get; private set; }
    public Unit? AggroTarget => InAggro && target is { IsAlive: true } ? target : null;

    protected override SimPhase Phase => SimPhase.Think;

    private UnitOrders Orders => unit.Orders;

    public static NeutralAI? Of(Unit? unit) => unit?.Object.Get<NeutralAI>() is { IsActiveAndEnabled: true } ai ? ai : null;

    public void Init(int leash)
    {
        leashType = leash;
        home = unit.Position;
        homeRotation = Object.Rotation;
        Orders.autoAcquire = false;
    }

    public void SetHome(Vector3 position, Quaternion rotation)
    {
        home = position;
        homeRotation = rotation;
        IsCamped = true;
        ScheduleBrain();
    }

    public override void SimTick()
    {
        if (!unit.IsAlive || unit.Team != Team.Neutral)
            return;

        if (unit.NeutralSpells.Count > 0 && SimTime.Now >= nextBrain)
        {
            ScheduleBrain();
            foreach (var spell in unit.NeutralSpells)
                spell.NeutralAIThink();
        }

        float fromHome = KelvoUnits.Flat(unit.Position, home);
        if (Orders.IsCasting || (unit.CastPending && !(InAggro && LeashRanOut(fromHome))))
            return;

        if (InAggro)
        {
            UpdateAggro(fromHome);
        }
        else
        {
            UpdateHome(fromHome);
        }
    }

    protected override void OnCreate() => unit = Object.Get<CreepUnit>()!;

    private void ScheduleBrain() => nextBrain = SimTime.Now + SimRandom.Range(BrainMin, BrainMax);

    private void UpdateHome(float fromHome)
    {
        if (unit.TauntedBy is not null || WantsToFlee)
        {
            EnterAggro(flee: unit.TauntedBy is null);
        }
        else if (fromHome > HomeRadius)
        {
            IsCamped = false;
            GoHome();
        }
        else
        {
            IsCamped = true;
            GuardCamp(fromHome);
        }
    }

    private void GuardCamp(float fromHome)
    {
        if (KelvoVision.IsDay && FindProximity(ProximityDay) is { } intruder)
        {
            CallForHelp(unit, intruder);
            EnterAggro(flee: false);
        }
        else if (ValidAlert is { } alert && CanTarget(alert))
        {
            EnterAggro(flee: false);
        }
        else if (!TryCast(fromCamp: true))
        {
            Settle(fromHome);
        }
    }

    private void Settle(float fromHome)
    {
        // After a stack the homes overlap, so a walk home may end beside it.
        bool walkHasEnded = movingHome && Orders.Current != UnitOrders.Order.Move;
        if (fromHome > (walkHasEnded ? Walker.CrowdedGoalRadius : ArriveDistance))
        {
            GoHome();
            return;
        }

        StopAttacking();
        if (!Orders.IsMoving && Object.Rotation != homeRotation)
            Orders.FaceYaw(KelvoTurn.FromOstra(Maths.YawOf(homeRotation)));
    }

    private void EnterAggro(bool flee)
    {
        ClearFight();
        InAggro = true;
        fleeMode = flee;
        fleeCheckAt = SimTime.Now + FleeRecheck;
        IsCamped = false;
    }

    private void UpdateAggro(float fromHome)
    {
        if (LeashRanOut(fromHome))
        {
            ExitToHome();
            GoHome();
            return;
        }

        target = unit.TauntedBy ?? target;
        if (CanTarget(target))
        {
            AttackTarget();
            TryCast(fromCamp: false);
        }
        else if (!fleeMoving || Orders.Current != UnitOrders.Order.Move)
        {
            FindNextMove(fromHome);
        }
    }

    private bool LeashRanOut(float fromHome)
    {
        if (fromHome > HomeRadius)
        {
            WantsToFlee = false;
            outsideUntil ??= SimTime.Now + (fleeMode ? FleeLeashTime : LeashTimes[Math.Clamp(leashType, 0, LeashTimes.Length - 1)]);
            return SimTime.Now >= outsideUntil && unit.TauntedBy is null;
        }

        outsideUntil = null;
        if (fleeMode && SimTime.Now >= fleeCheckAt)
        {
            target = null;
            fleeMoving = false;
            fleeCheckAt = SimTime.Now + FleeRecheck;
        }

        return false;
    }

    private void FindNextMove(float fromHome)
    {
        fleeMoving = false;
        target = PickTarget();
        if (target is not null)
        {
            AttackTarget();
        }
        else if (WantsToFlee)
        {
            Orders.MoveTo(unit.Position + (Vector3.UnitX.RotatedY(SimRandom.Range(0f, 360f)) * KelvoUnits.U(FleeDistance)));
            fleeMoving = true;
            movingHome = false;
        }
        else if (fromHome < HomeRadius)
        {
            ExitToHome();
        }
        else
        {
            GoHome();
        }
    }

    private void AttackTarget()
    {
        if (target is not null && (Orders.Current != UnitOrders.Order.Attack || Orders.Target != target))
        {
            Orders.Attack(target);
            movingHome = false;
        }
    }

    private void ExitToHome()
    {
        ClearFight();
        StopAttacking();
    }

    private void ClearFight()
    {
        unit.CancelPendingCast();
        target = null;
        InAggro = fleeMode = fleeMoving = false;
        outsideUntil = null;
    }

    private void StopAttacking()
    {
        if (Orders.Current == UnitOrders.Order.Attack)
            Orders.Stop();
    }

    private void GoHome()
    {
        if (!movingHome || Orders.Current != UnitOrders.Order.Move)
        {
            Orders.MoveTo(home);
            movingHome = true;
        }
    }

    private bool TryCast(bool fromCamp)
    {
        foreach (var spell in unit.NeutralSpells)
        {
            if (spell.CastByNeutralAI && spell.NeutralAIWantsCast && TryCast(spell, fromCamp))
                return true;
        }

        return false;
    }

    /// <summary>A camped creep casts at nobody, and sleeps at night.</summary>
    private static bool TryCast(NeutralAbility spell, bool fromCamp) => spell.NeutralAICastType switch
    {
        AbilityBehavior.UnitTarget => !fromCamp && spell.NeutralAITarget is { IsAlive: true } aim && spell.NeutralAICast(aim),
        AbilityBehavior.NoTarget => (!fromCamp || KelvoVision.IsDay) && spell.NeutralAICast(null),
        _ => false,
    };
}
