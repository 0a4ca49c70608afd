namespace Kelvo.Content;

/// <summary>Finds recipes that do not add up or go in circles, lists that name what cannot be bought, and items in no list.</summary>
public sealed class ShopCheck : DefinitionCheck
{
    private Dictionary<string, ItemDef> items = [];

    protected override void Check()
    {
        items = All.Items.Members.Where(item => item.Value.IsObject)
            .ToDictionary(item => item.Key, item => Definitions.ItemOf(item.Key, item.Value));
        foreach (var recipe in items.Values.Where(item => item.IsRecipe))
            CheckRecipe(recipe);

        List<Json> shelved = [.. All.Document("shops").Members.SelectMany(shelf => shelf.Value.Items)];
        var recommended = All.Document("itembuilds").Members.SelectMany(build => build.Value.Members)
            .SelectMany(stage => stage.Value.Items);
        foreach (var entry in shelved.Concat(recommended))
            RequireOnSale(entry.AsString(), entry);

        // One without values is only what another leaves behind.
        string tiers = All.Document("neutral_items").ToString();
        var neutral = items.Values.Where(item => item.IsNeutralActiveDrop || item.IsNeutralPassiveDrop);
        foreach (var item in neutral.Where(item => Definitions.ValuesOf(item.Raw).Any()))
            Require(tiers.Contains($"\"{item.Name}\""), item.Raw, $"{item.Name} is a neutral item, but in no tier of neutral_items.json.");

        foreach (var (name, entry) in All.Heroes.Members.SelectMany(hero => Definitions.MembersOf(hero.Value["Bot"], "Loadout")))
            RequireOnSale(name, entry);

        foreach (var item in items.Values.Where(item => item is { Purchasable: true, IsRecipe: false }))
            Require(shelved.Any(entry => entry.Text == item.Name), item.Raw, $"{item.Name} is on sale, but in no list of the shop.");
    }

    private static IEnumerable<Json> SetsOf(ItemDef recipe) =>
        Definitions.MembersOf(recipe.Raw, "ItemRequirements").Select(set => set.Value);

    private static List<string> PartsOf(Json set) => ItemDef.ParseSet(set.Text).Parts;

    private void CheckRecipe(ItemDef recipe)
    {
        string name = KV.Str(recipe.Raw, "ItemResult", "");
        Require(SetsOf(recipe).Any(), recipe.Raw, $"{recipe.Name} names no parts.");
        if (Find(name, recipe.Raw["ItemResult"] ?? recipe.Raw) is not { } result)
            return;

        foreach (var set in SetsOf(recipe))
        {
            List<ItemDef?> parts = [.. PartsOf(set).Select(part => Find(part, set))];
            int sum = recipe.Cost + parts.Sum(part => part?.Cost ?? 0);
            Require(
                parts.Contains(null) || sum == result.Cost, set, $"Parts and recipe cost {sum} together, but {name} costs {result.Cost}.");
            Require(!PartsOf(set).Any(part => IsMadeOf(part, name, [])), set, $"{name} is a part of itself.");
        }
    }

    private bool IsMadeOf(string item, string part, HashSet<string> seen) => item == part || (seen.Add(item) && items.Values
        .Where(recipe => KV.Str(recipe.Raw, "ItemResult") == item)
        .SelectMany(SetsOf)
        .SelectMany(PartsOf)
        .Any(inner => IsMadeOf(inner, part, seen)));

    private void RequireOnSale(string name, Json node) =>
        Require(Find(name, node) is not { Purchasable: false }, node, $"{name} is not on sale.");

    private ItemDef? Find(string name, Json node) =>
        Require(items.ContainsKey(name), node, $"There is no item \"{name}\".") ? items[name] : null;
}
