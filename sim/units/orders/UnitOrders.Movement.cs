namespace Kelvo.Sim;

// Walking. The rules are the walker's; here they meet the unit's states, its attack and its animation.
public sealed partial class UnitOrders
{
    private Walker walker;
    private bool stepping;

    private Flight Flight => unit switch
    {
        { FlyingPathing: false } => Flight.None,
        HeroUnit or IllusionUnit => Flight.Hero,
        _ => Flight.Free,
    };

    /// <summary>What the unit walks towards has changed.</summary>
    public void NewLeg() => walker.NewLeg();

    public Vector3 SnapToGround(Vector3 p) => KelvoHeight.Snap(p);

    /// <summary>One step's worth of walking in a direction, at a speed in game units per second.</summary>
    public void Step(Vector3 d, float speed)
    {
        if (unit.MotionControlled)
            return;
        SyncYaw();
        var position = unit.Position;
        Show(walker.Step(ref position, d, PaceAt(speed)), position);
    }

    /// <summary>One step's worth of walking towards a place, straight or along a path.</summary>
    public void Travel(Vector3 goal)
    {
        if (fixedFacing || unit.MotionControlled)
            return;
        SyncYaw();
        var position = unit.Position;
        Show(walker.Travel(ref position, goal, PaceAt(unit.MoveSpeed)), position);
    }

    /// <summary>Which way another's hull pushes the unit: past that hull, if that is where it is going.</summary>
    internal Vector3 GiveWay(Unit other, Vector3 away) => IsMoving && LeadsPast(other) ? walker.SlipPast(away) : away;

    private Pace PaceAt(float speed) => new(unit.Team, speed, TurnRate, SimTime.Now)
    {
        Flight = Flight,
        Rooted = unit.IsRooted || !unit.Def.CanMove,
        Steered = Current == Order.Direction,
    };

    private bool LeadsPast(Unit other)
    {
        if (Target is { } target)
            return target != other;
        return Current == Order.Direction || KelvoUnits.Flat(MovePoint, other.Position) > unit.HullRadius + other.HullRadius;
    }

    /// <summary>False once the unit has arrived.</summary>
    private bool WalkToMovePoint()
    {
        var pace = PaceAt(unit.MoveSpeed);
        if (walker.HasArrived(unit.Position, MovePoint, pace))
            return false;
        Travel(MovePoint);
        if (Current != Order.AttackMove && !unit.MotionControlled && walker.HasNoWay)
            MovePoint = walker.SettleFor(unit.Position, MovePoint, pace);
        return true;
    }

    private void Show(Stride stride, Vector3 position)
    {
        if (stride == Stride.None)
            return;
        stepping = true;
        CancelWindup();
        backswingEnd = 0;
        if (stride == Stride.Walked)
        {
            unit.Position = position;
            IsMoving = true;
        }
        Hold(Pose.Run, Activities.Run);
    }
}
