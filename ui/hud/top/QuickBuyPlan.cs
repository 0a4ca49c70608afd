namespace Kelvo.Ui;

/// <summary>What the hero should buy next: the item pinned in the shop, or else the first of its build that it lacks.</summary>
public sealed class QuickBuyPlan(HeroMirror hero)
{
    private const int DeepestPart = 4;

    /// <summary>What the hero has kept of the build. If it is gone, it was sold to make room.</summary>
    private readonly HashSet<string> had = [];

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
        if (buildOf != hero.Def)
        {
            buildOf = hero.Def;
            build = Recommended(hero.Def);
            had.Clear();
        }

        // A wish that came true doesn't come back when the item is sold.
        if (Keeps(QuickItem))
            QuickItem = null;
        string? next = string.IsNullOrEmpty(QuickItem) || Covered(QuickItem) ? null : QuickItem;
        foreach (string name in build)
        {
            if (Keeps(name))
                had.Add(name);
            else if (!had.Contains(name) && !Covered(name) && !WearsOtherBoots(name))
                next ??= name;
        }
        return next;
    }

    /// <summary>
    /// Whether the hero has the item, by itself, built into a bigger one, on its way, in parts that have to meet, or consumed for good.
    /// </summary>
    public bool Covered(string id) => (id == ItemNames.Scepter && hero.HasScepter) || IsConsumed(id)
        || hero.Items.Tp?.Def?.Name == id || AnyContains(hero.Items.Owned(), id) || AnyContains(hero.Items.CourierItems, id)
        || PartsHaveToMeet(id);

    /// <summary>Whether the item's upgrade works for good without taking a slot.</summary>
    public bool IsConsumed(string id) => id switch
    {
        ItemNames.Shard => hero.HasShard,
        ItemNames.Scepter or ItemNames.ScepterBlessing => hero.HasScepter && !hero.Items.Has(ItemNames.Scepter),
        _ => false,
    };

    /// <summary>What would have to be paid if the courier had delivered all that it carries.</summary>
    public int PriceWithCourier(ItemDef goal)
    {
        using var held = RentedList<string?>.CopyOf(hero.Items.Owned());
        held.AddRange(hero.Items.CourierItems);
        int used = 0;
        return ItemPlan.Price(goal, held, ref used);
    }

    /// <summary>The shop does not count what the courier carries, so buying the item now would buy that part a second time.</summary>
    public bool CourierBringsPartOf(ItemDef goal) => PriceWithCourier(goal) < hero.Items.PriceFor(goal);

    /// <summary>Whether every part is bought, but some still lie at home or with the courier.</summary>
    public bool PartsHaveToMeet(string id) => ItemDef.Get(id) is { Components.Count: > 0 } goal && PriceWithCourier(goal) == 0;

    /// <summary>The first part that is missing; null when the item has no parts.</summary>
    public NextPart? QuickPart(ItemDef goal)
    {
        if (goal.Components.Count == 0)
            return null;

        using var held = RentedList<string?>.CopyOf(hero.Items.Owned());
        int total = goal.Components.Count + (goal.RecipeCost > 0 ? 1 : 0);
        int lacking = goal.RecipeCost > 0 && !held.Contains(goal.Recipe!.Name) ? 1 : 0;
        ItemDef? next = null;
        foreach (string name in goal.Components)
        {
            if (!held.Remove(name) && !PartsHaveToMeet(name))
            {
                lacking++;
                next ??= ItemDef.Get(name);
            }
        }
        return new NextPart(next ?? goal, total - lacking + 1, total, IsRecipe: next is null);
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

        if (item.Name == ItemNames.WardDispenser)
            return id is ItemNames.ObserverWard or ItemNames.SentryWard;

        for (int i = 0; depth > 0 && i < item.Components.Count; i++)
        {
            if (Contains(ItemDef.Get(item.Components[i]), id, depth - 1))
                return true;
        }
        return false;
    }

    /// <summary>A second pair adds no speed. Boots that the build names earlier, or that grow into these, are no hindrance.</summary>
    private bool WearsOtherBoots(string id)
    {
        if (ItemDef.Get(id) is not { IsBoots: true } boots)
            return false;

        foreach (var worn in ItemDef.Get("item_felt_boots")!.CombinesInto)
        {
            if (Covered(worn.Name) && !Contains(boots, worn.Name, DeepestPart)
                && build.IndexOf(worn.Name, 0, build.IndexOf(id)) < 0)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Whether the hero has the item, or a bigger one made of it, and can no longer give it back for its whole price.</summary>
    private bool Keeps(string? id)
    {
        for (int slot = 0; id is not null && slot < 2 * InventoryMirror.Slots; slot++)
        {
            if (hero.Items.ItemAt(slot) is { Own: true, Def: { } def } item && item.SellPrice <= def.Cost / 2
                && Contains(def, id, DeepestPart))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>What to buy next towards an item that is too dear as a whole.</summary>
    /// <param name="Item">The part, or the whole item when only its recipe is missing.</param>
    /// <param name="Number">Its place among all parts, from 1 to <paramref name="Total"/>.</param>
    public readonly record struct NextPart(ItemDef Item, int Number, int Total, bool IsRecipe);
}
