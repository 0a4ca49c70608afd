namespace Kelvo.Sim;

// The start of a cast: gates, automatic targeting, walking into range and the cast point.
public sealed partial class HeroController
{
    private const float ChaseInterval = 0.2f;
    private const float MinAimFraction = 0.02f;

    private readonly Action onPhaseDone;
    private readonly Action onPhaseInterrupted;
    private PendingCast pending;
    private float nextChase;

    /// <summary>The slot whose cast point is running.</summary>
    private AbilitySlot? phaseSlot;

    private enum Targeting
    {
        Ready,
        Refused,
        Approaching,
    }

    /// <summary>The hero is walking into range of a cast.</summary>
    public bool HasPendingCast => pending.Slot is not null;

    /// <summary>Whom it is following for that.</summary>
    public Unit? PendingTarget => pending.Target;

    /// <summary>True when the cast began, finished at once or turned into a walk towards its target.</summary>
    public bool StartCast(
        AbilitySlot? slot,
        Vector3 aim,
        Unit? target = null,
        Vector3? point = null,
        Vector3 secondDirection = default,
        bool alternative = false,
        Trees.Tree? tree = null)
    {
        if (slot is not { Removed: false, IsReady: true, Visible: true } || !MayStart(slot))
            return false;

        var cast = new CastRequest { Slot = slot, Aim = aim, Target = target, Point = point, Tree = tree };
        AimPlainTap(ref cast);
        hero.NotifyOrder(OrderCodeOf(slot.Def, cast.Target));
        float castPoint = slot.Def.CastPoint(slot.Level, hero);
        if (slot.Logic is { } logic)
        {
            castPoint = logic.CastPointOnCast(castPoint);
            logic.AimVector = cast.Aim;
            logic.Target = null;
            logic.AimWorld = cast.Point;
            logic.AimVectorDir = secondDirection;
            logic.AltCast = alternative;
            var targeting = ResolveTarget(logic, ref cast);
            if (targeting != Targeting.Ready)
            {
                logic.ResetAim();
                return targeting == Targeting.Approaching;
            }
        }

        BeginPhase(cast, castPoint / hero.CastSpeed);
        return true;
    }

    /// <summary>Ends whatever stage of a cast the slot is in: the walk, the cast point or the channel.</summary>
    public void CancelCast(AbilitySlot slot)
    {
        if (pending.Slot == slot)
            EndApproach();

        if (phaseSlot == slot || channelSlot == slot)
            hero.Orders.InterruptCast();
    }

    public override void SimTick()
    {
        if (pending is not { Slot: { } slot } cast || HasToWait(slot))
            return;

        if (!hero.IsAlive || hero.Orders.Current != UnitOrders.Order.Move)
        {
            pending = default;
        }
        else if (!slot.IsReady || IsLost(cast))
        {
            // Nobody walks on to a corpse, or without the mana. Who is only out of sight is followed to where he was last seen.
            if (!slot.IsReady || cast.Target is { IsAlive: false })
                hero.Orders.Stop();
            pending = default;
            OrderAttack(cast.Foe, hero.Orders.AttacksInPassing);
        }
        else if (cast.Target is not null ? InCastRange(slot, cast.Target) : InRangeOf(slot, cast.Tree?.Position ?? cast.Point))
        {
            EndApproach();
            Resume(cast);
        }
        else if (SimTime.Now >= nextChase)
        {
            Chase();
        }
    }

    private static int OrderCodeOf(AbilityDef def, Unit? target)
    {
        bool point = def.Is(AbilityBehavior.Point);
        if (def.Is(AbilityBehavior.UnitTarget) && (target is not null || !point))
            return OrderCode.CastOnUnit;

        return point ? OrderCode.CastAtPoint : OrderCode.CastNoTarget;
    }

    private static bool NeedsApproach(AbilitySlot item) => !item.Def.Is(AbilityBehavior.Overshoot) && item.Def.CastRange(1, null) > 0;

    private bool StunStops(AbilitySlot slot) => hero.IsStunned && slot.Logic?.CastableWhileStunned != true;

    private bool FearStops(AbilitySlot slot) =>
        hero.IsFeared && slot.Def.Is(AbilityBehavior.Channelled) && slot.Value("AbilityChannelTime") > 0;

    /// <summary>
    /// Who is stunned, hexed, taunted or afraid on his way to a cast goes on with it afterwards, also when his target comes into range
    /// meanwhile.
    /// </summary>
    private bool HasToWait(AbilitySlot slot) =>
        StunStops(slot) || FearStops(slot) || hero.IsHexed || hero.Orders.IsWalkPutOff;

    private bool RootStops(AbilitySlot slot) => slot.Def.Is(AbilityBehavior.RootDisables) && hero.IsRooted;

    private bool MayStart(AbilitySlot slot)
    {
        var def = slot.Def;
        bool taunted = hero.TauntedBy is not null;
        bool hindered = slot.IsItem ? taunted && !def.Is(AbilityBehavior.Immediate) : taunted || hero.IsSilenced;
        bool busy = hero.Orders.IsCasting
            && (!def.Is(AbilityBehavior.IgnoreChannel) || def.Is(AbilityBehavior.Channelled) || slot == phaseSlot);
        return hero.IsAlive && !hindered && !busy && !StunStops(slot) && !FearStops(slot) && !RootStops(slot);
    }

    private void AimPlainTap(ref CastRequest cast)
    {
        bool plainTap = cast.Target is null && cast.Tree is null && cast.Point is null && !AimShape.IsAimed(cast.Aim);
        if (!plainTap || cast.Slot.IsItem || cast.Slot.Logic?.PickTapTarget() is not { } found)
            return;

        if (cast.Slot.Def.Is(AbilityBehavior.UnitTarget))
        {
            cast.Target = found;
        }
        else
        {
            cast.Point = found.Position;
            cast.Aim = AimToward(cast.Slot, found.Position);
        }
    }

    private Targeting ResolveTarget(AbilityLogic logic, ref CastRequest cast)
    {
        var item = logic as ItemLogic;
        item?.TargetTree = null;
        if (!logic.NeedsTarget && logic.CastFiltered)
        {
            castFiltered = true;
            return Targeting.Refused;
        }

        var targeting = Targeting.Ready;
        if (item is not null && AimsAtTree(item, cast))
        {
            targeting = ResolveTree(item, ref cast);
        }
        else if (AimsAtUnit(logic, cast.Target))
        {
            targeting = ResolveUnit(logic, ref cast);
        }

        return targeting == Targeting.Ready ? ResolvePoint(logic, cast) : targeting;
    }

    private bool AimsAtTree(ItemLogic item, in CastRequest cast)
    {
        bool onUnit = cast.Target is not null && cast.Target != hero && item.TargetFilter(cast.Target);
        return (item.TargetsTree && !onUnit) || (cast.Tree is not null && item.CanTargetTree);
    }

    private bool AimsAtUnit(AbilityLogic logic, Unit? target)
    {
        if (logic.NeedsTarget || target is null)
            return logic.NeedsTarget;

        return logic is ItemLogic item
            ? item.Def.Is(AbilityBehavior.UnitTarget | AbilityBehavior.OptionalUnitTarget) || item.TargetsTree
            : target != hero && logic.Def.Is(AbilityBehavior.UnitTarget);
    }

    private Targeting ResolveTree(ItemLogic item, ref CastRequest cast)
    {
        var found = cast.Tree is { } named ? item.TreeNear(named.Position, ItemLogic.TreeSearch) : item.PickTree(cast.Aim);
        if (found is not { } tree)
            return Targeting.Refused;

        if (!InRangeOf(cast.Slot, tree.Position))
            return Approach(new PendingCast(cast.Slot, Tree: tree, Point: item.GroundBeside(tree) ?? tree.Position));

        item.TargetTree = tree;
        cast.Aim = (tree.Position - hero.Position).Flat();
        return Targeting.Ready;
    }

    private Targeting ResolveUnit(AbilityLogic logic, ref CastRequest cast)
    {
        if ((cast.Target ?? logic.PickTarget(cast.Aim)) is not { } target)
            return Targeting.Refused;

        if (target != hero && cast.Slot.CastRangeTo(target) > 0 && !InCastRange(cast.Slot, target))
            return Approach(new PendingCast(cast.Slot, target));

        logic.Target = target;
        cast.Aim = (target.Position - hero.Position).Flat();
        cast.FaceUnit = target == hero ? null : target;
        return Targeting.Ready;
    }

    private Targeting ResolvePoint(AbilityLogic logic, in CastRequest cast)
    {
        var slot = cast.Slot;
        if (!slot.Def.Is(AbilityBehavior.Point))
            return Targeting.Ready;

        if (slot.IsItem && cast.Target is not null && logic.TargetFilter(cast.Target))
            logic.Target = cast.Target;

        bool limited = slot.IsItem
            ? NeedsApproach(slot)
            : !logic.AltCast && !slot.Def.Is(AbilityBehavior.Overshoot) && slot.CastRange > 0;
        return limited && cast.Point is { } point && !InRangeOf(slot, point)
            ? Approach(new PendingCast(slot, Point: point))
            : Targeting.Ready;
    }

    private void BeginPhase(in CastRequest cast, float castPoint)
    {
        var slot = cast.Slot;
        var logic = slot.Logic;
        bool facing = AimShape.IsAimed(cast.Aim) && (!slot.IsItem || slot.CastRangeTo(logic?.Target) > 0);
        bool needsPhase = slot.Def.Is(AbilityBehavior.Immediate) ? facing && !slot.IsItem : facing || castPoint > 0;
        bool busy = hero.Orders.IsCasting;
        if (needsPhase)
        {
            logic?.OnPhaseStart();
        }
        else if (!busy && logic is not null)
        {
            hero.Orders.PlayInstantCast(logic.ShowsInstantCast ? slot.Def.CastAnimation : logic.CastActivity);
        }

        if (!needsPhase || busy)
        {
            Complete(slot);
            return;
        }

        if (HasPendingCast)
            EndApproach();
        phaseSlot = slot;
        string? activity = slot.IsItem ? null : logic?.CastActivity ?? slot.Def.CastAnimation;
        var face = facing ? cast.Aim : Vector3.Zero;
        float rate = CastAnimRate(slot, castPoint);
        hero.Orders.BeginCast(castPoint, activity, onPhaseDone, onPhaseInterrupted, face, slot.IsItem, rate, facing ? cast.FaceUnit : null);
    }

    private void OnPhaseDone()
    {
        var slot = phaseSlot!;
        phaseSlot = null;
        Complete(slot);
    }

    private void OnPhaseInterrupted()
    {
        var logic = phaseSlot!.Logic;
        phaseSlot = null;
        logic?.OnPhaseInterrupted();
        logic?.ResetAim();
    }

    private Targeting Approach(PendingCast cast)
    {
        if (hero.Orders.IsCasting)
            return Targeting.Refused;

        pending = cast with { Foe = hero.Orders.OrderedTarget ?? pending.Foe };
        Chase();
        return Targeting.Approaching;
    }

    /// <summary>Forgets the pending cast and ends the walk to it. An attack that the walk has interrupted goes on.</summary>
    private void EndApproach()
    {
        var foe = hero.Orders.OrderedTarget ?? pending.Foe;
        pending = default;
        hero.Orders.Stop();
        OrderAttack(foe, hero.Orders.AttacksInPassing);
    }

    private void Chase()
    {
        nextChase = SimTime.Now + ChaseInterval;
        hero.Orders.MoveTo(pending.Target?.Position ?? pending.Point);
    }

    private void Resume(PendingCast cast)
    {
        if (cast.Target is null && cast.Tree is null)
        {
            TryCastAt(cast.Slot, cast.Point);
        }
        else
        {
            StartCast(cast.Slot, Vector3.Zero, cast.Target, tree: cast.Tree);
        }
    }

    private bool IsLost(PendingCast cast) => cast.Target is { } target
        ? !Exists(target) || !target.IsAlive || !KelvoVision.Visible(target, hero.Team)
        : cast.Tree is { Alive: false };

    private bool InRangeOf(AbilitySlot slot, Vector3 point) => KelvoUnits.Flat(hero.Position, point) <= slot.CastRange;

    private bool InCastRange(AbilitySlot slot, Unit target) => hero.DistanceTo(target) <= slot.CastRangeTo(target) + target.HullRadius;

    /// <summary>The aim whose direction leads to the point and whose length is the fraction of the range it lies at.</summary>
    private Vector3 AimToward(AbilitySlot slot, Vector3 point)
    {
        var direction = FlatDirection(point - hero.Position);
        float reference = slot.Logic?.Aim.Distance is > 0 and var distance ? distance : slot.CastRange;
        return reference > 0 ? direction * Math.Clamp(KelvoUnits.Flat(hero.Position, point) / reference, MinAimFraction, 1) : direction;
    }

    /// <summary>Large models animate slower, and a shortened cast point speeds the animation up to match.</summary>
    private float CastAnimRate(AbilitySlot slot, float castPoint)
    {
        float rate = (slot.Logic?.PlaybackRateOverride ?? 1) / MathF.Sqrt(Math.Max(0.01f, hero.EntityModelScale));
        return castPoint > 0 ? rate * Math.Max(0.1f, slot.Def.CastPoint(slot.ValueLevel, hero) / castPoint) : rate;
    }

    /// <summary>
    /// A cast that waits until the hero is in range of its target, tree or point. The point of a tree is the ground beside it, chosen
    /// once: seen from the way there, another side may look nearer, and the hero would go to and fro.
    /// </summary>
    private readonly record struct PendingCast(AbilitySlot? Slot, Unit? Target = null, Trees.Tree? Tree = null, Vector3 Point = default)
    {
        /// <summary>Whom the player had told the hero to attack; afterwards that goes on.</summary>
        public Unit? Foe { get; init; }
    }

    /// <summary>A cast while its aim is being worked out.</summary>
    private struct CastRequest
    {
        public AbilitySlot Slot;
        public Vector3 Aim;
        public Unit? Target;
        public Vector3? Point;
        public Trees.Tree? Tree;
        public Unit? FaceUnit;
    }
}
