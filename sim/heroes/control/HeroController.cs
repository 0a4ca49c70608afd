namespace Kelvo.Sim;

/// <summary>Turns the commands of a player or a bot into what the hero beside it does.</summary>
public sealed partial class HeroController : SimComponent
{
    public AttackPriority AttackPriority;

    private HeroUnit hero = null!;

    public HeroController()
    {
        onPhaseDone = OnPhaseDone;
        onPhaseInterrupted = OnPhaseInterrupted;
        onChannelDone = () => EndChannel(interrupted: false);
        onChannelInterrupted = () => EndChannel(interrupted: true);
    }

    protected override SimPhase Phase => SimPhase.Think;

    public static bool Finite(Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);

    public CommandAnswer Execute(GameCommand command) => command.Type switch
    {
        _ when !Finite(command.V) || !Finite(command.V2) => CommandResult.Failed,
        CommandType.Learn => Learn(command.A),
        CommandType.LearnTalent => LearnTalent(command.A),
        CommandType.Glyph => Ordered(Glyph.Use(hero.Team), OrderCode.Glyph, CommandResult.GlyphCooldown),
        CommandType.Buyback => Answer(hero.Buyback(), CommandResult.CantBuyback),
        CommandType.ChooseUpgrade => Answer(hero.ChooseUpgrade(command.B != 0, command.A), CommandResult.Failed),
        CommandType.SquadFollow => Squad.Follow(hero),
        CommandType.Buy => Buy(ItemDef.Get(command.S)),
        CommandType.Sell => Sell(hero.Items.ItemAt(command.A)),
        CommandType.Courier => CommandCourier(command),
        CommandType.CraftNeutral => NeutralItems.Craft(hero),
        CommandType.ChooseNeutral => NeutralItems.Choose(hero, command.A, command.B, command.Flags),
        _ when command.IsSquadOrder && Has(command, GameCommand.FlagsSquadAny) => OrderSquad(command),
        _ => ExecuteOrder(command),
    };

    public Vector3 SnapToGround(Vector3 point) => hero.Orders.SnapToGround(point);

    public void MoveTo(Vector3 point)
    {
        if (hero.IsAlive)
        {
            pending = default;
            hero.Orders.MoveTo(point);
        }
    }

    public void Steer(Vector3 direction)
    {
        if (hero.IsAlive)
            hero.Orders.MoveDirection(direction);
    }

    public void AttackUnit(Unit target, bool inPassing = false)
    {
        if (hero.IsAlive)
            hero.Orders.Attack(target, inPassing);
    }

    /// <summary>
    /// Attacks the best enemy nearby by <see cref="AttackPriority"/>. An enemy whom the hero fights already stays his target, now by order,
    /// and is only given up for a hero.
    /// </summary>
    public bool Attack()
    {
        if (!hero.IsAlive)
            return false;

        if (hero.Orders is not { Current: UnitOrders.Order.Attack, Target: { IsAlive: true } current }
            || !hero.IsEnemy(current) || !KelvoVision.Visible(current, hero.Team))
        {
            return TryAttack(BestEnemy(), inPassing: true);
        }

        bool wantsHero = AttackPriority == AttackPriority.Heroes && !current.LooksLikeHero;
        return TryAttack(wantsHero && BestEnemy() is { LooksLikeHero: true } enemyHero ? enemyHero : current, inPassing: true);
    }

    public bool LastHit() => TryAttack(WeakestCreep(deny: false));

    public bool Deny() => TryAttack(WeakestCreep(deny: true));

    protected override void OnCreate() =>
        hero = Object.Get<HeroUnit>() ?? throw new InvalidOperationException("A hero controller needs a hero on its object.");

    private static bool Has(GameCommand command, int flags) => (command.Flags & flags) != 0;

    private static CommandResult Answer(bool ok, CommandResult failure) => ok ? CommandResult.Ok : failure;

    private CommandResult Ordered(bool ok, int order, CommandResult failure) => Ordered(Answer(ok, failure), order);

    /// <summary>Tells the hero's modifiers of the order when it succeeded.</summary>
    private CommandResult Ordered(CommandResult result, int order)
    {
        if (result == CommandResult.Ok)
            hero.NotifyOrder(order);

        return result;
    }

    private CommandResult Learn(int index)
    {
        if (AbilityAt(index) is not { } slot || !hero.CanLearn(slot))
            return CommandResult.CantLearn;

        hero.Learn(slot);
        return Ordered(CommandResult.Ok, OrderCode.Learn);
    }

    private CommandResult LearnTalent(int index)
    {
        if (!hero.CanLearnTalent(index))
            return CommandResult.CantLearn;

        hero.LearnTalent(index);
        return Ordered(CommandResult.Ok, OrderCode.Learn);
    }

    private AbilitySlot? AbilityAt(int index) => index >= 0 && index < hero.Abilities.Count ? hero.Abilities[index] : null;

    private CommandAnswer OrderSquad(GameCommand command)
    {
        if (!Has(command, GameCommand.FlagSquadAndHero))
            return Squad.Order(hero, command);

        var own = ExecuteOrder(command);
        var squad = Squad.Order(hero, command);
        return squad == CommandResult.Ok ? squad : own;
    }

    private CommandAnswer ExecuteOrder(GameCommand command) => command.Type switch
    {
        _ when !hero.IsAlive => CommandResult.Dead,
        CommandType.Move or CommandType.MoveDir or CommandType.Stop => Walk(command),
        CommandType.Attack => OrderAttack(Entities.Get<Unit>(command.A)),
        CommandType.AttackAuto => OrderAutoAttack((AttackPriority)command.A),
        CommandType.LastHit => Answer(LastHit(), CommandResult.NoCreeps),
        CommandType.Deny => Answer(Deny(), CommandResult.NoDenyTarget),
        CommandType.Cast => OrderCast(command),
        CommandType.UseItem => OrderItemUse(command),
        CommandType.Taunt => OrderTaunt(command.A),
        CommandType.Teleport => OrderTeleport(command),
        CommandType.DropItem => OrderDrop(command),
        CommandType.GiveItem => OrderGive(command),
        CommandType.Pickup => OrderPickup(Entities.Get<IPickup>(command.A)),
        CommandType.Interact => OrderInteraction(Entities.Get<MapObject>(command.A)),
        _ => CommandResult.Failed,
    };

    private CommandResult Walk(GameCommand command)
    {
        switch (command.Type)
        {
            case CommandType.Move:
                MoveTo(command.V);
                break;
            case CommandType.MoveDir:
                Steer(command.V);
                break;
            default:
                hero.Orders.Stop();
                break;
        }

        return CommandResult.Ok;
    }

    private CommandResult OrderAttack(Unit? target, bool inPassing = false)
    {
        if (!Exists(target) || !target.IsAlive || !KelvoVision.Visible(target, hero.Team))
            return CommandResult.NoTarget;

        if (hero.CanAttack(target))
        {
            AttackUnit(target, inPassing);
            return CommandResult.Ok;
        }

        if (target == hero || target.Team != hero.Team)
            return CommandResult.NoTarget;

        // An attack order on an ally is how a player sheds the attention of creeps and towers.
        CreepAggro.DeAggro(hero);
        hero.Orders.Stop();
        return CommandResult.Ok;
    }

    private CommandResult OrderAutoAttack(AttackPriority priority)
    {
        AttackPriority = priority;
        return Answer(Attack(), CommandResult.NoTarget);
    }

    private CommandResult OrderTaunt(int id)
    {
        // Cosmetics are each player's own setting; a dedicated server has none and leaves the choice to the player's game.
        bool allowed = CosmeticsDef.Enabled || MatchServer.Hooks is not null;
        return allowed && TauntDef.Get(TauntDef.Owner(hero.Def.Name, hero.Appearance), id) is { } taunt
            ? Answer(hero.Taunt(taunt), CommandResult.TauntCooldown)
            : CommandResult.Failed;
    }

    private bool TryAttack(Unit? target, bool inPassing = false)
    {
        if (target is null)
            return false;

        AttackUnit(target, inPassing);

        // Whoever is just jumping away doesn't run back to whom the button has found here.
        if (hero.Orders.IsCasting)
            hero.Orders.IsToldSinceCast = false;
        return true;
    }

    private Unit? BestEnemy()
    {
        float reach = hero.AcquisitionRange + hero.AttackRange;
        var best = new BestUnit();
        foreach (var unit in Unit.All)
        {
            if (hero.IsEnemy(unit) && CanReach(unit, reach) && hero.CanAttack(unit))
                best.Offer(unit, TargetScore.ForAttack(AttackPriority, hero.DistanceTo(unit), unit.Health, unit.LooksLikeHero));
        }

        return best.Unit;
    }

    private Unit? WeakestCreep(bool deny)
    {
        float reach = hero.AcquisitionRange + hero.AttackRange;
        var best = new BestUnit();
        foreach (var unit in Unit.All)
        {
            if (unit is CreepUnit && CanReach(unit, reach) && (deny ? hero.CanDeny(unit) : hero.IsEnemy(unit)))
                best.Offer(unit, unit.Health);
        }

        return best.Unit;
    }

    private bool CanReach(Unit unit, float reach) => unit.IsAlive && hero.DistanceTo(unit) <= reach && KelvoVision.Visible(unit, hero.Team);
}
