namespace Kelvo.Ui;

/// <summary>What the hero should buy next: the item pinned in the shop, or else the first of its build that it lacks.</summary>
public sealed class QuickBuyPlan(HeroMirror hero)
{
    private const int DeepestPart = 4;

    private readonly List<string> missing = new(8);
    private HeroDef? buildOf;
    private List<string> build = [];

    /// <summary>The item that the player pinned in the shop; it goes before the recommended ones.</summary>
    public string? QuickItem { get; set; }

    /// <summary>The hero's build, or else the finished items of the loadout that its bot buys.</summary>
    public static List<string> Recommended(HeroDef? hero)
    {
        if (hero is null)
            return [];

        List<string> build = [.. ItemBuilds.For(hero.Name, "early", "mid", "late")];
        if (build.Count > 0)
            return build.FindAll(name => ItemDef.Get(name) is not null);

        var loadout = hero.Raw["Bot"]?["Loadout"] ?? Json.NewObject();
        bool IsGoal(string name, string flags) => !name.StartsWith("item_recipe") && !flags.Contains("ITEM_CONSUMABLE")
            && (flags.Contains("ITEM_DERIVED") || (flags.Contains("ITEM_CORE") && ItemDef.Get(name)?.BuildsInto.Any(loadout.Has) != true));
        return [.. loadout.Members.Where(entry => IsGoal(entry.Key, entry.Value.AsString())).Select(entry => entry.Key)];
    }

    public string? NextRecommended()
    {
        if (!string.IsNullOrEmpty(QuickItem) && !Covered(QuickItem))
            return QuickItem;

        if (buildOf != hero.Def)
        {
            buildOf = hero.Def;
            build = Recommended(hero.Def);
        }

        foreach (string name in build)
        {
            if (!Covered(name))
                return name;
        }
        return null;
    }

    /// <summary>
    /// Whether the hero has the item, by itself, built into a bigger one, on its way, in parts that have to meet, or consumed for good.
    /// </summary>
    public bool Covered(string id) => (id == ItemNames.Scepter && hero.HasScepter) || (id == ItemNames.Shard && hero.HasShard)
        || hero.Items.Tp?.Def?.Name == id || AnyContains(hero.Items.Owned(), id) || AnyContains(hero.Items.CourierItems, id)
        || PartsHaveToMeet(id);

    /// <summary>The shop does not count what the courier carries, so buying the item now would buy that part a second time.</summary>
    public bool CourierBringsPartOf(ItemDef goal)
    {
        foreach (string? carried in hero.Items.CourierItems)
        {
            if (carried is not null && Contains(goal, carried, DeepestPart))
                return true;
        }
        return false;
    }

    /// <summary>The first part that is missing; null when the item has no parts.</summary>
    public NextPart? QuickPart(ItemDef goal)
    {
        if (goal.Components.Count == 0)
            return null;

        int total = goal.Components.Count + (goal.RecipeCost > 0 ? 1 : 0);
        var lacking = PartsNotAtHand(goal);
        int number = total - lacking.Count + 1;
        return lacking.Count > 0 && ItemDef.Get(lacking[0]) is { IsRecipe: false } part
            ? new NextPart(part, number, total, IsRecipe: false)
            : new NextPart(goal, number, total, IsRecipe: true);
    }

    private static bool AnyContains(string?[] items, string id)
    {
        foreach (string? item in items)
        {
            if (Contains(ItemDef.Get(item), id, DeepestPart))
                return true;
        }
        return false;
    }

    private static bool Contains(ItemDef? item, string id, int depth)
    {
        if (item is null || item.Name == id)
            return item is not null;

        for (int i = 0; depth > 0 && i < item.Components.Count; i++)
        {
            if (Contains(ItemDef.Get(item.Components[i]), id, depth - 1))
                return true;
        }
        return false;
    }

    /// <summary>What neither bag nor stash holds, the recipe last. The list is only good until the next call.</summary>
    private List<string> PartsNotAtHand(ItemDef goal)
    {
        missing.Clear();
        missing.AddRange(goal.Components);
        if (goal.RecipeCost > 0)
            missing.Add(goal.Recipe!.Name);
        foreach (string? item in hero.Items.Owned())
            missing.Remove(item ?? "");
        return missing;
    }

    /// <summary>Whether every part is bought, but some still lie at home or with the courier.</summary>
    private bool PartsHaveToMeet(string id)
    {
        if (ItemDef.Get(id) is not { Components.Count: > 0 } goal)
            return false;

        var lacking = PartsNotAtHand(goal);
        foreach (string? carried in hero.Items.CourierItems)
            lacking.Remove(carried ?? "");
        return lacking.Count == 0;
    }

    /// <summary>What to buy next towards an item that is too dear as a whole.</summary>
    /// <param name="Item">The part, or the whole item when only its recipe is missing.</param>
    /// <param name="Number">Its place among all parts, from 1 to <paramref name="Total"/>.</param>
    public readonly record struct NextPart(ItemDef Item, int Number, int Total, bool IsRecipe);
}
