namespace Kelvo.Data;

public sealed partial class ItemDef
{
    private static Dictionary<string, ItemDef>? all;

    /// <summary>Every item by name, in the order of the items document.</summary>
    public static IReadOnlyDictionary<string, ItemDef> All => Registry;

    private static Dictionary<string, ItemDef> Registry => all ??= BuildRegistry();

    public static ItemDef? Get(string? name) => name is not null && Registry.TryGetValue(name, out var item) ? item : null;

    internal static void Unload() => all = null;

    private static Dictionary<string, ItemDef> BuildRegistry()
    {
        GameData.Load();
        var items = new Dictionary<string, ItemDef>();
        foreach (var (name, raw) in GameData.Items!.Members)
        {
            if (raw.IsObject)
                items[name] = new ItemDef(name, raw);
        }

        foreach (var recipe in items.Values)
        {
            if (recipe.IsRecipe && items.TryGetValue(KV.Str(recipe.Raw, "ItemResult", ""), out var result))
            {
                result.LinkComponents(recipe, items);
                result.LinkRecipeSets(recipe, items);
            }
        }

        return items;
    }

    private static void AddOnce<T>(List<T>? list, T entry)
    {
        if (list?.Contains(entry) == false)
            list.Add(entry);
    }

    /// <summary>An item with several recipes keeps the last one that lists parts, or else the first.</summary>
    private void LinkComponents(ItemDef recipe, Dictionary<string, ItemDef> items)
    {
        Recipe ??= recipe;
        if (KV.Str(recipe.Raw.Block("ItemRequirements"), "01") is not { } firstSet)
            return;

        foreach (string part in ParseSet(firstSet).Parts)
        {
            Components.Add(part);
            AddOnce(items.GetValueOrDefault(part)?.BuildsInto, Name);
        }

        Recipe = recipe;
        RecipeCost = recipe.Cost;
    }

    private void LinkRecipeSets(ItemDef recipe, Dictionary<string, ItemDef> items)
    {
        if (KV.Flag(recipe.Raw, "IsObsolete"))
            return;

        foreach (var (_, text) in recipe.Raw.BlockOrEmpty("ItemRequirements").Members)
        {
            var set = ParseSet(text.Text);
            foreach (string part in set.Parts)
                AddOnce(items.GetValueOrDefault(part)?.CombinesInto, this);

            if (set.Parts.Count > 0)
                RecipeSets.Add(set);
        }

        if (recipe.Cost >= 1 && RecipeSets.Count > 0)
            AddOnce(recipe.CombinesInto, this);
    }

    /// <summary>Parses parts such as "item_a*; item_b", where a star marks the one that is upgraded.</summary>
    public static RecipeSet ParseSet(string? text)
    {
        var set = new RecipeSet();
        foreach (string piece in KV.Pieces(text, ';'))
        {
            if (piece.EndsWith('*'))
                set.Upgrade = set.Parts.Count;

            set.Parts.Add(piece.TrimEnd('*'));
        }

        return set;
    }
}
