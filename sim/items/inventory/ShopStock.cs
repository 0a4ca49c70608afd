namespace Kelvo.Sim;

/// <summary>The stock that each team's shop has of the limited items; it refills on a timer.</summary>
public static class ShopStock
{
    private static readonly Dictionary<(Team Team, string Item), Shelf> shelves = [];

    [ClearAtWorldStart]
    public static void Reset() => shelves.Clear();

    public static bool Limited(ItemDef def) => def.StockMax > 0;

    public static int InitialCount(ItemDef def) => def.StockInitial;

    /// <summary>Seconds until the item first goes on sale.</summary>
    public static float OpensIn(ItemDef def) => Math.Max(0, OpensAt(def) - SimTime.Now);

    /// <summary>The pieces in stock; <see cref="int.MaxValue"/> for an unlimited item.</summary>
    public static int Count(Team team, ItemDef def)
    {
        if (!Limited(def))
            return int.MaxValue;
        return OpensIn(def) > 0 ? 0 : Restocked(team, def).Count;
    }

    /// <summary>Seconds until the next piece arrives; 0 when the stock is full.</summary>
    public static float NextIn(Team team, ItemDef def)
    {
        if (!Limited(def))
            return 0;

        if (OpensIn(def) is > 0 and var wait)
            return wait;

        var shelf = Restocked(team, def);
        return shelf.Count < def.StockMax ? Math.Max(0, shelf.NextAt - SimTime.Now) : 0;
    }

    public static void Take(Team team, ItemDef def)
    {
        if (Limited(def))
            Restocked(team, def).Count--;
    }

    /// <summary>The simulation time of the opening.</summary>
    private static float OpensAt(ItemDef def) => def.InitialStockTime is > 0 and var opens
        ? Math.Max(0, (GameWorld.Instance?.StartTime ?? 0) + opens - GameWorld.PreGameTime)
        : 0;

    private static Shelf Restocked(Team team, ItemDef def)
    {
        int max = def.StockMax;
        float interval = def.StockTime;
        if (!shelves.TryGetValue((team, def.Name), out var shelf))
            shelves[(team, def.Name)] = shelf = new Shelf { Count = InitialCount(def), NextAt = OpensAt(def) + interval };

        while (shelf.Count < max && SimTime.Now >= shelf.NextAt)
        {
            shelf.Count++;
            shelf.NextAt += interval;
        }

        if (shelf.Count >= max)
            shelf.NextAt = SimTime.Now + interval;

        return shelf;
    }

    private sealed class Shelf
    {
        public int Count;
        public float NextAt;
    }
}
