namespace Kelvo.Sim;

/// <summary>A summoned unit that takes its hero's squad commands.</summary>
public interface ISquadUnit
{
    HeroUnit? SquadOwner { get; }
}

/// <summary>The units a hero commands besides itself: illusions, controllable summons and dominated creeps.</summary>
public static class Squad
{
    /// <summary>Seconds between the decisions of a unit that is left to itself.</summary>
    public const float DecisionInterval = 0.3f;

    private const float FollowDistance = 350;
    private const float LeashDistance = 1200;

    private static readonly Dictionary<HeroUnit, int> manualCounts = [];
    private static int countedAtTick = -1;

    public static HeroUnit? OwnerOf(Unit? u)
    {
        var owner = u switch
        {
            IllusionUnit illusion => illusion.OwnBrain ? null : illusion.Owner,
            ISquadUnit summon => summon.SquadOwner,
            _ => u?.Find<HelmDominated>()?.Master,
        };
        return owner?.Team == u?.Team ? owner : null;
    }

    /// <summary>Fills the list with the hero's living squad and returns it.</summary>
    public static List<Unit> Collect(HeroUnit? hero, List<Unit> list)
    {
        list.Clear();
        foreach (var unit in Unit.All)
        {
            if (hero is not null && unit != hero && unit.IsAlive && OwnerOf(unit) == hero)
                list.Add(unit);
        }
        return list;
    }

    /// <summary>Passes a move, stop or attack command on; each unit that takes it stays under manual control.</summary>
    public static CommandResult Order(HeroUnit hero, GameCommand command)
    {
        using var squad = RentedList<Unit>.Rent();
        if (Collect(hero, squad).Count == 0 || !command.IsSquadOrder)
            return CommandResult.Failed;

        // Whoever finds no enemy near him helps the hero, when both are told to attack.
        bool both = (command.Flags & GameCommand.FlagSquadAndHero) != 0;
        var heroFoe = both && CurrentFoe(hero) is { } foe && hero.IsEnemy(foe) ? foe : null;
        bool anyObeyed = false;
        foreach (var unit in squad)
        {
            if (!Obey(unit, command, heroFoe))
                continue;
            unit.SquadManual = true;
            anyObeyed = true;
        }
        return anyObeyed ? CommandResult.Ok : CommandResult.NoTarget;
    }

    /// <summary>Ends manual control and calls the squad back.</summary>
    public static CommandResult Follow(HeroUnit hero)
    {
        using var squad = RentedList<Unit>.Rent();
        foreach (var unit in Collect(hero, squad))
        {
            unit.SquadManual = false;
            if (hero.IsAlive)
                unit.Orders.MoveTo(hero.Position);
        }
        return squad.Count == 0 ? CommandResult.Failed : CommandResult.Ok;
    }

    /// <summary>How many of the hero's units are under manual control; counted once per step for all heroes.</summary>
    public static int ManualCount(HeroUnit? hero)
    {
        if (countedAtTick != SimTime.Tick)
        {
            Reset();
            countedAtTick = SimTime.Tick;
            foreach (var unit in Unit.All)
            {
                if (unit.SquadManual && unit.IsAlive && OwnerOf(unit) is { } owner)
                    manualCounts[owner] = manualCounts.GetValueOrDefault(owner) + 1;
            }
        }
        return hero is null ? 0 : manualCounts.GetValueOrDefault(hero);
    }

    /// <summary>The nearest enemy the unit could attack within its acquisition plus attack range.</summary>
    public static Unit? Nearest(Unit u)
    {
        Unit? nearest = null;
        float limit = u.AcquisitionRange + u.AttackRange;
        foreach (var other in Unit.All)
        {
            if (u.DistanceTo(other) is var distance && distance < limit && u.Orders.CanTarget(other))
            {
                nearest = other;
                limit = distance;
            }
        }
        return nearest;
    }

    /// <summary>Sends the unit at the enemy its owner attacks; false when there is none for it.</summary>
    public static bool JoinAttack(Unit unit, HeroUnit owner) =>
        owner.Orders.Target is { IsAlive: true } target && unit.IsEnemy(target) && KelvoVision.Visible(target, unit.Team)
        && unit.Orders.Join(owner.Orders, target);

    /// <summary>Keeps the unit near its owner, letting it finish a fight that is not too far off.</summary>
    public static void Escort(Unit unit, HeroUnit owner)
    {
        float distance = unit.DistanceTo(owner);
        if (unit.Orders is { Current: UnitOrders.Order.Attack, Target.IsAlive: true } && distance <= LeashDistance)
            return;
        if (distance > FollowDistance && owner.IsAlive)
            unit.Orders.MoveTo(owner.Position);
        else if (unit.Orders.Current == UnitOrders.Order.Move)
            unit.Orders.Stop();
    }

    [ClearAtWorldStart]
    private static void Reset()
    {
        manualCounts.Clear();
        countedAtTick = -1;
    }

    private static bool Obey(Unit unit, GameCommand command, Unit? heroFoe)
    {
        switch (command.Type)
        {
            case CommandType.Attack:
                return TryAttack(unit, Entities.Get<Unit>(command.A), inPassing: false);
            case CommandType.AttackAuto:
                return TryAttack(unit, CurrentFoe(unit) ?? Nearest(unit) ?? heroFoe, inPassing: true);
            case CommandType.Move:
                unit.Orders.MoveTo(command.V);
                return true;
            case CommandType.MoveDir:
                unit.Orders.MoveDirection(command.V);
                return true;
            default:
                unit.Orders.Stop();
                return true;
        }
    }

    private static Unit? CurrentFoe(Unit unit) =>
        unit.Orders is { Current: UnitOrders.Order.Attack, Target: { IsAlive: true } target } ? target : null;

    private static bool TryAttack(Unit unit, Unit? target, bool inPassing)
    {
        if (!unit.Def.CanAttack || target is not { IsAlive: true } || !unit.CanAttack(target) || !KelvoVision.Visible(target, unit.Team))
            return false;
        unit.Orders.Attack(target, inPassing);
        return true;
    }
}
