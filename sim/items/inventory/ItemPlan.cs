namespace Kelvo.Sim;

/// <summary>Works out what is still to be bought for an item, given the names of the items held.</summary>
public static class ItemPlan
{
    /// <summary>
    /// Fills <paramref name="buys"/> and gives its price. Bit i of <paramref name="used"/> says that owned entry i counts.
    /// </summary>
    public static int Purchases(ItemDef def, IReadOnlyList<string?> owned, List<ItemDef> buys, ref int used)
    {
        buys.Clear();
        used = 0;
        CollectParts(def, owned, buys, ref used);
        int price = 0;
        foreach (var part in buys)
            price += part.Cost;

        return price;
    }

    public static int Price(ItemDef def, IReadOnlyList<string?> owned, ref int used)
    {
        using var buys = RentedList<ItemDef>.Rent();
        return Purchases(def, owned, buys, ref used);
    }

    /// <summary>Whether any part of the item is owned. If none is, the item is bought whole.</summary>
    private static bool CollectParts(ItemDef def, IReadOnlyList<string?> owned, List<ItemDef> buys, ref int used)
    {
        int start = buys.Count;
        var recipe = def.RecipeCost > 0 ? def.Recipe : null;
        bool ownsRecipe = recipe is not null && TakeOwned(recipe.Name, owned, ref used);
        bool partlyOwned = ownsRecipe;
        foreach (string name in def.Components)
        {
            if (ItemDef.Get(name) is { } part)
                partlyOwned |= TakeOwned(name, owned, ref used) || CollectParts(part, owned, buys, ref used);
        }

        if (!partlyOwned)
        {
            buys.RemoveRange(start, buys.Count - start);
            buys.Add(def);
        }
        else if (recipe is not null && !ownsRecipe)
        {
            buys.Add(recipe);
        }

        return partlyOwned;
    }

    private static bool TakeOwned(string name, IReadOnlyList<string?> owned, ref int used)
    {
        for (int i = 0; i < owned.Count; i++)
        {
            if (owned[i] == name && (used & (1 << i)) == 0)
            {
                used |= 1 << i;
                return true;
            }
        }

        return false;
    }
}
