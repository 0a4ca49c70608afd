namespace Kelvo.Sim;

/// <summary>
/// The behaviour of an item. It answers the targeting questions from the definition and adds the hooks that only items have.
/// </summary>
public abstract class ItemLogic : AbilityLogic
{
    /// <summary>How far beyond the cast range a tree is looked for, in game units.</summary>
    public const float TreeSearch = 400;

    private const float TreeAimRadius = 60;
    private const float TreeApproachFraction = 0.8f;

    /// <summary>The tree that the current cast aims at.</summary>
    public Trees.Tree? TargetTree;

    public static IReadOnlyCollection<string> Names => ItemRegistry.Factories.Keys;

    public Item Item => (Item)Slot;

    public new ItemDef Def => Item.Def;

    public Inventory Inv => Owner.Items;

    public virtual bool HasActive => Def.Active;

    public virtual bool TargetsTree => Def.Is(AbilityBehavior.UnitTarget) && (Def.TypeMask & TargetType.Tree) != 0;

    public virtual bool CanTargetTree => TargetsTree;

    public virtual bool ResetToggleOnRespawn => true;

    /// <summary>An icon shown in place of the definition's.</summary>
    public virtual string? IconOverride => null;

    /// <summary>The number that the owner sees on the item.</summary>
    public virtual int ShownCharges => Item.Charges;

    public override float HealthCost => V("AbilityHealthCost");

    public override bool NeedsTarget => Def.Is(AbilityBehavior.UnitTarget) && !TargetsTree
        && !Def.Is(AbilityBehavior.NoTarget | AbilityBehavior.OptionalUnitTarget | AbilityBehavior.Point);

    public override bool AllowSelfTarget => !Def.Is(AbilityBehavior.Point) && !TargetsTree
        && ((DefinedForAllies && (Def.TypeMask == TargetType.None || (Def.TypeMask & TargetType.Hero) != 0))
            || Def.Is(AbilityBehavior.OptionalUnitTarget));

    public override bool CanTargetAllies => DefinedForAllies;

    public override bool CastableWhileStunned => Def.Is(AbilityBehavior.IgnorePseudoQueue);

    public override AimShape Aim
    {
        get
        {
            if (TargetsTree)
                return new AimShape(AimKind.Point, CastRange, TreeAimRadius);
            if (Def.Is(AbilityBehavior.Point))
                return new AimShape(AimKind.Point, CastRange);
            return NeedsTarget ? new AimShape(AimKind.Unit, CastRange) : default;
        }
    }

    /// <summary>The aimed ground point, within the cast range.</summary>
    protected Vector3 CastPoint => AimPoint(CastRange);

    /// <summary>The target of the cast while it lives, else the owner.</summary>
    protected Unit ChosenUnit => Target is { IsAlive: true } ? Target : Owner;

    private Predicate<Trees.Tree> CanGetAt => field ??= tree => GroundBeside(tree) is not null;

    private bool DefinedForAllies => (Def.TeamMask & TargetTeam.Friendly) != 0;

    public static bool Has(string name) => ItemRegistry.Factories.ContainsKey(name);

    /// <summary>Creates the behaviour of an item; null for one that only gives statistics.</summary>
    public static ItemLogic? Create(Item item)
    {
        var logic = ItemRegistry.Factories.GetValueOrDefault(item.Def.Name)?.Invoke();
        logic?.Slot = item;
        return logic;
    }

    /// <summary>A test of the target beyond the definition's filter.</summary>
    public virtual UnitFilterResult CastFilterTarget(Unit target) => UnitFilterResult.Success;

    /// <summary>The text key that explains why <see cref="TargetFilter"/> rejects the target; null for no reason of its own.</summary>
    public virtual string? CastFilterError(Unit target) => null;

    public Trees.Tree? PickTree(Vector3 aim) => TreeNear(AimReference(aim), CastRange + TreeSearch);

    /// <summary>The standing tree nearest to a point, within game units, that the owner can get at.</summary>
    public Trees.Tree? TreeNear(Vector3 point, float distance) => Trees.Nearest(point, KelvoUnits.U(distance), CanGetAt);

    /// <summary>Open ground from which the item reaches the tree, on the owner's side of it if there is some; else null.</summary>
    public Vector3? GroundBeside(Trees.Tree tree)
    {
        float reach = CastRange;
        var towardsOwner = ItemFx.Heading(tree.Position, Owner.Position, Vector3.UnitZ) * KelvoUnits.U(reach * TreeApproachFraction);
        foreach (var wish in (ReadOnlySpan<Vector3>)[Owner.Position, tree.Position + towardsOwner, tree.Position])
        {
            var ground = KelvoNav.NearestWalkable(wish, Owner.Team, Owner.Position);
            if (KelvoUnits.Flat(ground, tree.Position) <= reach)
                return ground;
        }

        return null;
    }

    /// <summary>The permanent modifier that the owner carries while the item is equipped.</summary>
    public virtual Modifier? CreateIntrinsic() => null;

    public virtual void OnEquip() { }

    public virtual void OnUnequip() { }

    /// <summary>The purchase or combination that made the item has been committed.</summary>
    public virtual void OnPurchased() { }

    public virtual void OnItemOwnerDied(DamageInfo killingBlow, bool reincarnating) { }

    /// <summary>Crafting chose this neutral item again, so it stays.</summary>
    public virtual void OnKeptThroughCraft() { }

    public override bool TargetFilter(Unit target) =>
        UnitFilter.Check(Owner, target, Def) == UnitFilterResult.Success && CastFilterTarget(target) == UnitFilterResult.Success;

    public override Unit? PickTarget(Vector3 aim)
    {
        bool aimed = AimShape.IsAimed(aim);
        Unit? self = AllowSelfTarget && TargetFilter(Owner) ? Owner : null;
        if (self is not null && !aimed)
            return self;

        var reference = AimReference(aim);
        bool prefersEnemies = !aimed && (Def.TeamMask & (TargetTeam.Enemy | TargetTeam.Custom)) != 0;
        var best = new BestUnit();
        foreach (var unit in Unit.All)
        {
            if (unit.IsAlive && unit != Owner && Owner.DistanceTo(unit) <= Slot.CastRangeTo(unit) + TargetScore.CastTolerance
                && Owner.CanPickOut(unit) && TargetFilter(unit))
            {
                float distance = KelvoUnits.Flat(unit.Position, reference);
                best.Offer(unit, TargetScore.ForCast(distance, unit.LooksLikeHero, !prefersEnemies || Owner.IsEnemy(unit)));
            }
        }

        return best.Unit ?? self;
    }

    public void SpendCharge() => Inv.Consume(Item);

    /// <summary>The spell-block check of a targeted item; true when the item must do nothing.</summary>
    public bool Absorbed(Unit? target) => target is not null && target != Owner && target.TriggerSpellAbsorb(Owner, Slot);

    protected static UnitFilterResult Allow(bool allowed, UnitFilterResult failure = UnitFilterResult.FailCustom) =>
        allowed ? UnitFilterResult.Success : failure;

    /// <summary>Whether magic takes hold of the unit.</summary>
    protected static bool CanAffect(Unit target) => target is { IsAlive: true, Invulnerable: false, IsMagicImmune: false };

    /// <summary>The same, except that an ally's immunity does not keep help away.</summary>
    protected bool CanReach(Unit target) =>
        target is { IsAlive: true, Invulnerable: false } && !(target.IsMagicImmune && Owner.IsEnemy(target));

    /// <summary>Refuses an enemy whom no debuff reaches: the item would be spent on him for nothing.</summary>
    protected UnitFilterResult SpareImmune(Unit target) =>
        Allow(!Owner.IsEnemy(target) || !target.IsDebuffImmune, UnitFilterResult.FailMagicImmuneEnemy);

    /// <summary>Sends a tracking projectile from the owner's hand.</summary>
    protected void Launch(Unit target, float speed, string effect, Action onHit) => Kit.Throw(Owner, target, speed, effect, onHit);

    /// <summary>Gives an ally one new item; false when it has no room.</summary>
    protected static bool HandOver(HeroUnit ally, string itemName)
    {
        bool taken = ally.Items.Receive(new Item(ItemDef.Get(itemName)!, ally));
        if (taken)
            SimFx.Alert(OverheadAlertType.ItemReceived, ally, 1, ally.Team);

        return taken;
    }

    /// <summary>Takes the item out of the inventory for good.</summary>
    protected void RemoveItem()
    {
        Inv.Remove(Item);
        Inv.Notify();
    }

    private Vector3 AimReference(Vector3 aim) => Owner.Position + (AimShape.IsAimed(aim) ? aim.Flat() * KelvoUnits.U(CastRange) : default);
}
