namespace Kelvo.Sim;

/// <summary>Digs something up under marked trees; four digs in a row bring each of its four finds once.</summary>
[ItemBehaviour("item_foragers_kit")]
public sealed class ForagersKitLogic : ItemLogic
{
    private const float MinThrow = 128;
    private const float MaxThrow = 256;

    private static readonly string[] Finds = [GoldBagLogic.Name, "item_foragers_health", ForagersStatsLogic.Name, "item_foragers_mana"];

    private readonly List<string> bag = [];

    public override bool HasActive => false;

    public override Modifier CreateIntrinsic() => new ForagersKitPassive(this);

    public void Harvest()
    {
        if (bag.Count == 0)
            bag.AddRange(Finds);
        if (ItemDef.Get(SimRandom.Take(bag)) is not { } def)
            return;

        var find = new Item(def, Owner);
        if (def.Name == GoldBagLogic.Name)
            find.Charges = Whole("gold_amount");
        var aside = Kit.Bearing(SimRandom.Range(0f, 360f)) * KelvoUnits.U(SimRandom.Range(MinThrow, MaxThrow));
        LootLaunch.BeginDrop(find, Owner.Position, Kit.OpenGround(Owner.Position + aside));
        Item.StartCooldown(Item.CooldownTotal);
    }
}

/// <summary>Marks trees near the owner, and digs while it stands by one.</summary>
public sealed class ForagersKitPassive(ForagersKitLogic kit) : ItemPassive
{
    private const float MinDigTime = 0.1f;

    /// <summary>Oldest first.</summary>
    private readonly List<ForagerMark> marks = [];

    private ForagerMark? digging;
    private float digEnd;
    private float nextMark;

    public override float ThinkInterval => 0.25f;

    // Also when the hero is taken out of the world with the kit on it.
    public override void OnCreated() => AtRemoval(() => marks.ForEach(static mark => mark.Destroy()));

    public override void OnThink()
    {
        for (int i = marks.Count - 1; i >= 0; i--)
        {
            if (!marks[i].Tree.Alive || !IsWithin(marks[i].Tree, V("old_destroy_radius")))
                Unmark(marks[i]);
        }

        if (digging is not null)
            Dig(digging);
        else if (Ready && !TryStartDig() && SimTime.Now >= nextMark)
            MarkTrees();
    }

    public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
    {
        if (victim == Parent)
            StopDig();
    }

    private bool IsWithin(Trees.Tree tree, float radius) => KelvoUnits.Flat(tree.Position, Parent.Position) <= radius;

    /// <summary>A third of all trees stand too deep in the wood; a mark there would keep its place for good.</summary>
    private bool CanStandBy(Trees.Tree tree)
    {
        var beside = KelvoNav.NearestWalkable(tree.Position, Parent.Team, Parent.Position);
        return KelvoUnits.Flat(tree.Position, beside) <= V("tree_radius");
    }

    private bool TryStartDig()
    {
        foreach (var mark in marks)
        {
            if (!IsWithin(mark.Tree, V("tree_radius")))
                continue;

            digging = mark;
            digEnd = SimTime.Now + MathF.Max(MinDigTime, V("AbilityChannelTime"));
            Effect = Fx.At("particles/econ/events/fest9/shovel_dig.qpcf", mark.Tree.Position);
            Parent.PlayGesture("ACT_KELVO_GENERIC_CHANNEL_1");
            Parent.PlaySound("item_foragers_kit.harvest");
            return true;
        }

        return false;
    }

    private void Dig(ForagerMark mark)
    {
        bool goesOn = Ready && !Parent.IsStunned && marks.Contains(mark) && IsWithin(mark.Tree, V("tree_radius"));
        if (goesOn && SimTime.Now < digEnd)
            return;

        StopDig();
        if (!goesOn)
            return;

        Unmark(mark);
        kit.Harvest();
    }

    private void StopDig()
    {
        digging = null;
        Fx.Release(ref Effect);
    }

    private void MarkTrees()
    {
        nextMark = SimTime.Now + V("tree_creation_interval");
        int limit = Whole("max_trees");
        if (marks.Count >= limit)
            return;

        float radius = V("radius");
        using var candidates = RentedList<Trees.Tree>.Rent();
        foreach (var tree in Trees.All)
        {
            if (tree.Alive && IsWithin(tree, radius))
                candidates.Add(tree);
        }

        foreach (var mark in marks)
            candidates.Remove(mark.Tree);
        while (marks.Count < limit && candidates.Count > 0)
        {
            var tree = SimRandom.Take(candidates);
            if (CanStandBy(tree))
                marks.Add(Leave(new ForagerMark(tree), tree.Position));
        }
    }

    private void Unmark(ForagerMark mark)
    {
        marks.Remove(mark);
        mark.Destroy();
    }
}

/// <summary>Shows the owner's side a tree under which there is something to dig up.</summary>
public sealed class ForagerMark(Trees.Tree tree) : ThinkerLogic
{
    public Trees.Tree Tree => tree;

    public override void OnCreated() => Effect = Fx.At("particles/items8_fx/foragers_kit_tree_aura.qpcf", Position, onlyTeam: Team);
}
