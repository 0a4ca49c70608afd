namespace Kelvo.Sim;

// Where the boss lives: guarding a pit, and the walk to the other one when day and night change.
public sealed partial class RoshanUnit
{
    public const float LairRadius = 600;

    /// <summary>Until this match time the boss stays in the upper pit, also at night.</summary>
    public const float InitialMoveTimer = 899;

    private const float ThinkInterval = 0.2f;
    private const float OtherPitDistance = 400;
    private const float ArrivalDistance = 80;
    private const float HomeDistance = 60;
    private const float InterruptInterval = 1;

    private Pulse thinking = new(ThinkInterval);
    private Vector3 pit;
    private RoshanMoving? moving;
    private bool toMid;
    private float relocateBonus;
    private float lastInterrupt;

    public static Vector3 TopPit { get; private set; }
    public static Vector3 BottomPit { get; private set; }

    /// <summary>The point through which it walks from one pit to the other.</summary>
    public static Vector3 MidPoint { get; private set; }

    public static Vector3 PitNow => KelvoVision.MatchTime < InitialMoveTimer || KelvoVision.IsDay ? TopPit : BottomPit;

    public bool IsRelocating => moving is not null;

    /// <summary>False when the map has no pits.</summary>
    public static bool LoadPits()
    {
        var places = MapData.Misc["roshan"];
        if (PlaceOf(places?["day"]) is not { } day || PlaceOf(places?["night"]) is not { } night)
            return false;

        TopPit = day.Z > night.Z ? day : night;
        BottomPit = day.Z > night.Z ? night : day;
        MidPoint = PlaceOf(places?["mid"]) ?? (day + night) / 2;
        return true;
    }

    private static Vector3? PlaceOf(Json? gameCoordinates) => gameCoordinates?.Items is [var x, var y, var height]
        ? new Vector3(x.AsFloat(), height.AsFloat(), y.AsFloat()) * KelvoUnits.ToOstra
        : null;

    private void Think()
    {
        var due = Kit.OpenGround(PitNow);
        if (IsRelocating)
            Relocate(due);
        else if (KelvoUnits.Flat(pit, due) > OtherPitDistance)
            SetOut();
        else if (!Fight())
            GoHome();
    }

    private void SetOut()
    {
        moving = AddModifier(new RoshanMoving(Value(buffs, "move_pits_slow_resistance")), this, null, -1);
        toMid = true;
        Orders.MoveTo(Kit.OpenGround(MidPoint));
    }

    private void Relocate(Vector3 newPit)
    {
        var goal = toMid ? Kit.OpenGround(MidPoint) : newPit;
        if (KelvoUnits.Flat(Position, goal) >= ArrivalDistance)
        {
            if (Orders.Current != UnitOrders.Order.Move)
                Orders.MoveTo(goal);
        }
        else if (toMid)
        {
            toMid = false;
            Orders.MoveTo(newPit);
        }
        else
        {
            RemoveModifier(moving);
            moving = null;
            relocateBonus = 0;
            pit = newPit;
            Orders.Stop();
        }
    }

    /// <summary>Heroes who hit the boss on its walk only make it hurry.</summary>
    private void Hurry(Unit attacker)
    {
        if (!attacker.IsHero || SimTime.Now - lastInterrupt <= InterruptInterval)
            return;

        lastInterrupt = SimTime.Now;
        relocateBonus += Value(buffs, "move_pits_bonus_speed_per_interrupt");
        relocateBonus = MathF.Min(relocateBonus, Value(buffs, "move_pits_max_bonus_speed"));
    }

    private void GoHome()
    {
        bool away = KelvoUnits.Flat(Position, pit) > HomeDistance;
        bool walking = Orders.Current == UnitOrders.Order.Move;
        if (away && !walking)
            Orders.MoveTo(pit);
        else if (!away && walking)
            Orders.Stop();
        if (!InLair(this))
            Heal(Recovery * ThinkInterval * MaxHealth, this);
    }

    private bool InLair(Unit unit) => KelvoUnits.Flat(unit.Position, pit) <= LairRadius;
}
