namespace Kelvo.Data;

/// <summary>The recommended items of each hero by stage of the match.</summary>
public static class ItemBuilds
{
    private const string RecipePrefix = "item_recipe_";

    private static Json? builds;

    /// <summary>A new list of the items of the given stages; a recipe stands for the item it makes.</summary>
    public static List<string> For(string hero, params ReadOnlySpan<string> stages)
    {
        builds ??= GameData.ReadOrEmpty("itembuilds");
        var items = new List<string>();
        foreach (string stage in stages)
        {
            foreach (var entry in builds.Block(hero).ArrayOrEmpty(stage).Items)
            {
                string name = entry.Text ?? "";
                items.Add(name.StartsWith(RecipePrefix, StringComparison.Ordinal) ? ItemDef.Prefix + name[RecipePrefix.Length..] : name);
            }
        }

        return items;
    }

    internal static void Unload() => builds = null;
}
