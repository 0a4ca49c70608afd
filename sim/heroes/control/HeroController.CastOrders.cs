namespace Kelvo.Sim;

// Checks of the cast and item commands, and the reason given for each refusal.
public sealed partial class HeroController
{
    /// <summary>How far beyond the cast range a command may aim, in game units.</summary>
    private const float CommandTolerance = 300;

    /// <summary>The last cast start was refused by the behaviour's own filter.</summary>
    private bool castFiltered;

    public bool TryCast(AbilitySlot? slot, Vector3 aim, Unit? target = null) => StartCast(slot, aim, target);

    public bool TryCastAt(
        AbilitySlot? slot, Vector3 point, Unit? target = null, Vector3 secondDirection = default, bool alternative = false) =>
        slot is not null && StartCast(slot, AimToward(slot, point), target, point, FlatDirection(secondDirection), alternative);

    public bool UseItem(
        Item? item, Vector3 aim, Unit? target = null, Vector3? point = null, bool alternative = false, Trees.Tree? tree = null)
    {
        if (CheckItem(item) != CommandResult.Ok)
            return false;

        return point is { } at
            ? TryCastAt(item, at, target, Vector3.Zero, alternative)
            : StartCast(item, aim, target, null, Vector3.Zero, alternative, tree);
    }

    /// <summary>Why the item cannot be used now, or <see cref="CommandResult.Ok"/>.</summary>
    public CommandResult CheckItem(Item? item) => item switch
    {
        null => CommandResult.Failed,
        { Passive: true } => CommandResult.Passive,
        _ when !hero.IsAlive => CommandResult.Dead,
        _ when hero.IsMuted => CommandResult.Muted,
        _ when StunStops(item) => CommandResult.Disabled,
        _ when RootStops(item) => CommandResult.Rooted,
        { CooldownLeft: > 0 } => CommandResult.Cooldown,
        { Affordable: false } => CommandResult.NoMana,
        { HasChargesToUse: false } => CommandResult.NoCharges,
        { Logic.CanCast: false } => CommandResult.CastError,
        { IsReady: false } => CommandResult.Failed,
        _ => CommandResult.Ok,
    };

    public bool CanStartItem(Item? item) => item is not null && CheckItem(item) == CommandResult.Ok && MayStart(item);

    private static Vector3 FlatDirection(Vector3 v) => ItemFx.Heading(Vector3.Zero, v, Vector3.Zero);

    private static bool IsPlainTap(GameCommand command) => !Has(command, GameCommand.FlagPoint) && !AimShape.IsAimed(command.V);

    private CommandResult OrderCast(GameCommand command)
    {
        if (AbilityAt(command.A) is not { EffectiveLevel: > 0, Passive: false, Visible: true } slot)
            return CommandResult.Failed;

        // Who clicks twice means the cast that is under way.
        if (slot == phaseSlot)
            return CommandResult.Ok;

        bool atPoint = Has(command, GameCommand.FlagPoint);
        var check = slot switch
        {
            _ when StunStops(slot) => CommandResult.Disabled,
            _ when hero.IsSilenced => CommandResult.Silenced,
            _ when RootStops(slot) => CommandResult.Rooted,
            { CooldownLeft: > 0 } => CommandResult.Cooldown,
            { Affordable: false } => CommandResult.NoMana,
            { Logic.CanCast: false } => CommandResult.CastError,
            _ => Answer(!atPoint || InPointRange(slot, command.V), CommandResult.Failed),
        };
        if (check != CommandResult.Ok)
            return check;

        bool alternative = Has(command, GameCommand.FlagAlt);
        var named = Entities.Get<Unit>(command.B);
        var target = named is not null && ValidTarget(slot, named) ? named : null;
        if (slot.Logic?.AllowSelfTarget == true && (alternative || (target is null && IsPlainTap(command))))
            target = hero;
        if (target is null && PickInsteadOf(named, slot.Logic, command.V) is { } other && other != hero)
            return CommandResult.NoTarget;

        castFiltered = false;
        bool started = atPoint
            ? TryCastAt(slot, command.V, target, command.V2, alternative)
            : StartCast(slot, command.V, target, null, FlatDirection(command.V2), alternative);
        return started ? CommandResult.Ok : RefusalOf(slot);
    }

    private CommandAnswer OrderItemUse(GameCommand command)
    {
        var item = hero.Items.ItemAt(command.A);
        if (item is not null && item == phaseSlot)
            return CommandResult.Ok;

        var check = CheckItem(item);
        if (check != CommandResult.Ok || item?.Logic is not { } logic)
            return check;

        bool atPoint = Has(command, GameCommand.FlagPoint);
        if (atPoint && item.Def.Is(AbilityBehavior.Point) && !NeedsApproach(item) && !InPointRange(item, command.V))
            return CommandResult.Failed;

        bool onTree = Has(command, GameCommand.FlagTree);
        bool alternative = Has(command, GameCommand.FlagAlt);
        var tree = onTree && Trees.ByIndex(command.B) is { Alive: true } standing ? standing : null;
        var named = onTree ? null : Entities.Get<Unit>(command.B);
        var target = named is not null && ValidItemTarget(logic, named) ? named : null;
        if (logic.AllowSelfTarget && (alternative || (target is null && IsPlainTap(command))) && logic.TargetFilter(hero))
            target = hero;

        castFiltered = false;
        bool rejected = named is { IsAlive: true } && KelvoVision.Visible(named, hero.Team) && !logic.TargetFilter(named);
        bool leavesOnlyOthers = target is null && PickInsteadOf(named, logic, command.V) is not null;
        if (!leavesOnlyOthers && UseItem(item, atPoint ? Vector3.Zero : command.V, target, atPoint ? command.V : null, alternative, tree))
            return CommandResult.Ok;

        // The client's choice of a target is only a suggestion, so the item objects to it only when no other was found.
        string? reason = rejected && MayStart(item) ? logic.CastFilterError(named!) : null;
        return reason is null ? RefusalOf(item) : new CommandAnswer(CommandResult.CastError, reason);
    }

    /// <summary>
    /// Who would be taken instead of a unit that can't be, although nobody who aims at that one means him. Who aims at a hero means a hero
    /// of that side, and who aims at an enemy's creep means an enemy.
    /// </summary>
    private Unit? PickInsteadOf(Unit? named, AbilityLogic? logic, Vector3 aim)
    {
        if (named is null || logic is not { NeedsTarget: true } || logic.PickTarget(aim) is not { } other)
            return null;

        bool meansHero = named.LooksLikeHero && (logic.Def.TypeMask & TargetType.Hero) != 0;
        bool sameSide = hero.IsEnemy(other) == hero.IsEnemy(named);
        bool isMeant = meansHero ? sameSide && other.LooksLikeHero : sameSide || !hero.IsEnemy(named);
        return isMeant ? null : other;
    }

    /// <summary>Why a cast that passed the checks of its command did not start.</summary>
    private CommandResult RefusalOf(AbilitySlot slot) => slot.Logic switch
    {
        _ when !MayStart(slot) =>
            hero.TauntedBy is not null || hero.IsFeared || hero.Orders.IsChanneling ? CommandResult.Disabled : CommandResult.Failed,
        _ when castFiltered => CommandResult.CastError,
        ItemLogic { TargetsTree: true } => CommandResult.NoTree,
        { NeedsTarget: true } => CommandResult.NoTarget,
        _ => CommandResult.Failed,
    };

    private bool InPointRange(AbilitySlot slot, Vector3 point)
    {
        float range = slot.Logic?.CastRangeAt(point, slot.CastRange) ?? slot.CastRange;
        return range <= 0 || slot.Def.Is(AbilityBehavior.Overshoot) || KelvoUnits.Flat(hero.Position, point) <= range + CommandTolerance;
    }

    private bool ValidTarget(AbilitySlot slot, Unit target)
    {
        if (!target.IsAlive || target is WardUnit || !KelvoVision.Visible(target, hero.Team)
            || (target is BuildingUnit && !slot.Def.TargetType.Contains("BUILDING")))
        {
            return false;
        }

        bool enemy = hero.IsEnemy(target);
        if (slot.Def.TargetTeam.Contains("ENEMY") && !enemy && (slot.Logic?.CanTargetAllies != true || target == hero))
            return false;

        return (!slot.Def.TargetTeam.Contains("FRIENDLY") || target.Team == hero.Team)
            && CanStillTarget(slot, target)
            && slot.Logic?.TargetFilter(target) != false
            && hero.DistanceTo(target) <= slot.CastRange + CommandTolerance;
    }

    private bool ValidItemTarget(ItemLogic logic, Unit target)
    {
        if (!target.IsAlive || !KelvoVision.Visible(target, hero.Team) || !logic.TargetFilter(target))
            return false;

        float range = logic.Slot.CastRangeTo(target);
        return (range <= 0 && logic.Def.Is(AbilityBehavior.Point)) || hero.DistanceTo(target) <= range + CommandTolerance;
    }
}
