namespace Kelvo.Sim;

/// <summary>The map's trees and the planted ones: which stand, which were cut and when they grow back.</summary>
public static class Trees
{
    public const float RegrowTime = 180;
    public const float RegrowRetry = 1;

    /// <summary>A unit this close, in game units beyond its hull, keeps a tree from growing back.</summary>
    public const float TreeRadius = 64;

    /// <summary>The same distance for units that a player controls.</summary>
    public const float RegrowPlayerRadius = 250;

    public const int MaxSoundsPerCut = 3;
    public const int TempIndexBase = 1 << 20;
    public const string CutSound = "Tree.CutDown";
    public const string GrowSound = "Tree.GrowBack";

    /// <summary>The map's trees in the order of their indices, then the temporary ones.</summary>
    public static readonly List<Tree> All = [];

    private static readonly List<Tree> temps = [];
    private static readonly List<Tree> cut = [];
    private static int nextTemp;

    public static event Action? Changed;

    public static void Init(IEnumerable<Vector3> positions)
    {
        All.Clear();
        temps.Clear();
        cut.Clear();
        nextTemp = 0;
        foreach (var position in positions)
            All.Add(new Tree { Index = All.Count, Position = position });
        Changed?.Invoke();
    }

    /// <summary>The nearest standing tree closer than <paramref name="maxDistance"/> metres, of those that suit.</summary>
    public static Tree? Nearest(Vector3 point, float maxDistance, Predicate<Tree>? suits = null)
    {
        Tree? nearest = null;
        float best = maxDistance * maxDistance;
        foreach (var tree in All)
        {
            float squared = KelvoUnits.FlatMetresSquared(tree.Position, point);
            if (tree.Alive && squared < best && suits?.Invoke(tree) != false)
            {
                nearest = tree;
                best = squared;
            }
        }

        return nearest;
    }

    /// <summary>Cuts the standing trees within <paramref name="radius"/> metres and returns their number.</summary>
    public static int CutInRadius(Vector3 point, float radius, float regrow = RegrowTime)
    {
        int count = 0;
        for (int i = All.Count - 1; i >= 0; i--)
        {
            if (All[i].Alive && KelvoUnits.FlatMetresSquared(All[i].Position, point) <= radius * radius)
                Fell(All[i], regrow, withSound: count++ < MaxSoundsPerCut);
        }

        if (count > 0)
            Changed?.Invoke();
        return count;
    }

    public static void Cut(Tree? tree, float regrow = RegrowTime)
    {
        if (tree is not { Alive: true })
            return;

        Fell(tree, regrow, withSound: true);
        Changed?.Invoke();
    }

    public static Tree CreateTemp(
        Vector3 position, float duration, bool specialConsume = false, bool sameTeamOnly = false, Team planterTeam = Team.Neutral)
    {
        var tree = AddTemp(TempIndexBase + nextTemp++, position, SimTime.Now + duration);
        tree.SpecialConsume = specialConsume;
        tree.SameTeamOnly = sameTeamOnly;
        tree.PlanterTeam = planterTeam;
        Grow(tree);
        Changed?.Invoke();
        return tree;
    }

    public static Tree? ByIndex(int index)
    {
        if (index >= 0 && index < All.Count && All[index].Index == index)
            return All[index];

        foreach (var tree in temps)
        {
            if (tree.Index == index)
                return tree;
        }

        return null;
    }

    public static bool CanPlaceAt(Vector3 position) => KelvoNav.Walkable(position, Team.None);

    /// <summary>Whether a unit stands too close for the tree to grow back.</summary>
    public static bool Occupied(Tree tree)
    {
        foreach (var unit in Unit.All)
        {
            if (!unit.IsAlive || unit is BuildingUnit)
                continue;

            float gap = KelvoUnits.Flat(unit.Position, tree.Position) - unit.HullRadius;
            if (gap < TreeRadius || (gap < RegrowPlayerRadius && PlayerControlled(unit)))
                return true;
        }

        return false;
    }

    public static bool PlayerControlled(Unit? unit) =>
        unit is HeroUnit or IllusionUnit or CourierUnit || (unit is not null && Squad.OwnerOf(unit) is not null);

    public static void Tick()
    {
        if (ExpireTemps() | RegrowCut())
            Changed?.Invoke();
    }

    /// <summary>Applies the server's word about one tree to a client's copy of the registry.</summary>
    public static void Mirror(int index, bool alive, Vector3 position)
    {
        var tree = ByIndex(index);
        if (tree is null ? !alive || index < TempIndexBase : tree.Alive == alive)
            return;

        tree ??= AddTemp(index, position, float.MaxValue);
        tree.Alive = alive;
        if (tree.IsTemp && !alive)
            RemoveTemp(tree);
        Changed?.Invoke();
    }

    private static bool ExpireTemps()
    {
        int before = temps.Count;
        for (int i = temps.Count - 1; i >= 0; i--)
        {
            if (temps[i].ExpireAt <= SimTime.Now)
                Fell(temps[i], 0, withSound: false);
        }

        return temps.Count != before;
    }

    private static bool RegrowCut()
    {
        int before = cut.Count;
        for (int i = cut.Count - 1; i >= 0; i--)
        {
            var tree = cut[i];
            if (tree.RegrowAt > SimTime.Now)
                continue;

            if (Occupied(tree))
            {
                tree.RegrowAt = SimTime.Now + RegrowRetry;
                continue;
            }

            cut.RemoveAt(i);
            Grow(tree);
        }

        return cut.Count != before;
    }

    private static Tree AddTemp(int index, Vector3 position, float expireAt)
    {
        var tree = new Tree { Index = index, Position = position, IsTemp = true, ExpireAt = expireAt };
        All.Add(tree);
        temps.Add(tree);
        return tree;
    }

    private static void RemoveTemp(Tree tree)
    {
        All.Remove(tree);
        temps.Remove(tree);
    }

    private static void Fell(Tree tree, float regrow, bool withSound)
    {
        tree.Alive = false;
        tree.RegrowAt = SimTime.Now + regrow;
        if (tree.IsTemp)
            RemoveTemp(tree);
        else
            cut.Add(tree);

        SimEvents.Emit(new SimEvent { Kind = SimEventKind.TreeCut, Id = tree.Index, Pos = tree.Position });
        if (withSound)
            SimFx.Sound(CutSound, tree.Position);
    }

    private static void Grow(Tree tree)
    {
        tree.Alive = true;
        SimEvents.Emit(new SimEvent { Kind = SimEventKind.TreeRegrow, Id = tree.Index, Pos = tree.Position });
        SimFx.Sound(GrowSound, tree.Position);
    }

    [ClearAtWorldStart]
    private static void Clear() => Init([]);

    /// <summary>One tree of the map, or a temporary one that an item or ability planted.</summary>
    public sealed class Tree
    {
        public int Index;
        public Vector3 Position;
        public bool Alive = true;
        public float RegrowAt;
        public bool IsTemp;
        public float ExpireAt;

        /// <summary>Eating this tree has twice the effect.</summary>
        public bool SpecialConsume;

        /// <summary>The doubled effect is only for <see cref="PlanterTeam"/>.</summary>
        public bool SameTeamOnly;

        public Team PlanterTeam;
    }
}
