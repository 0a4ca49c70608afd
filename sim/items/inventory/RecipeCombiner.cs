namespace Kelvo.Sim;

/// <summary>Finds a complete recipe among a hero's own items and assembles it.</summary>
internal static class RecipeCombiner
{
    /// <summary>Assembles the first complete recipe and gives the place of the result; null when there is none.</summary>
    public static ItemPlace? CombineOnce(HeroUnit hero, List<ItemPlace> places)
    {
        using var parts = RentedList<ItemPlace>.Rent();
        foreach (var key in places)
        {
            if (key.Item is not { } keyItem || keyItem.Purchaser != hero)
                continue;

            foreach (var result in keyItem.Def.CombinesInto)
            {
                if (result.Name == ItemNames.WardDispenser || result.RecipeConsumesCharges)
                    continue;

                foreach (var set in result.RecipeSets)
                {
                    if (Match(key, result, set, places, parts))
                        return Assemble(hero, result, parts, set.Upgrade >= 0 ? parts[set.Upgrade] : key);
                }
            }
        }

        return null;
    }

    /// <summary>Fills <paramref name="parts"/> with one place for each needed name, the key among them.</summary>
    private static bool Match(ItemPlace key, ItemDef result, ItemDef.RecipeSet set, List<ItemPlace> places, List<ItemPlace> parts)
    {
        parts.Clear();
        int needed = set.Parts.Count + (result.Recipe is { Cost: > 0 } ? 1 : 0);
        for (int i = 0; i < needed; i++)
        {
            string name = i < set.Parts.Count ? set.Parts[i] : result.Recipe!.Name;
            var part = key.Item!.Def.Name == name && !parts.Contains(key) ? key : FindUnused(name, key.Item.Purchaser, places, parts);
            if (part is null)
                return false;

            parts.Add(part.Value);
        }

        return parts.Contains(key);
    }

    private static ItemPlace? FindUnused(string name, HeroUnit? purchaser, List<ItemPlace> places, List<ItemPlace> used)
    {
        foreach (var place in places)
        {
            if (place.Item is { } item && item.Def.Name == name && item.Purchaser == purchaser && !used.Contains(place))
                return place;
        }

        return null;
    }

    private static ItemPlace Assemble(HeroUnit hero, ItemDef def, List<ItemPlace> parts, ItemPlace destination)
    {
        var result = new Item(def, hero) { PurchasedWhileDead = true };
        int maxCharges = def.Has("max_charges") ? Maths.RoundEven(def.Value("max_charges", 1)) : int.MaxValue;
        foreach (var place in parts)
        {
            var part = place.Item!;
            if (result.RequiresCharges && part.RequiresCharges && result.Charges < part.Charges)
                result.Charges = Math.Min(part.Charges, maxCharges);

            result.BoughtAt = Math.Min(result.BoughtAt, part.BoughtAt);
            result.PurchasedWhileDead &= part.PurchasedWhileDead;
            result.Used |= part.Used;
            place.Item = null;
        }

        destination.Item = result;
        return destination;
    }
}
