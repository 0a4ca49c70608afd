namespace Kelvo.Data;

public static partial class GameData
{
    private static readonly List<(Json Target, string Key, Json? Previous)> overridden = [];

    /// <summary>Lays an addon's scalar keys over abilities, items and units, in place of any earlier addon.</summary>
    public static void ApplyAddonOverrides(Json? abilityDocument, Json? unitDocument)
    {
        Load();
        RevertAddonOverrides();
        foreach (var (name, entry) in abilityDocument.BlockOrEmpty("KELVOAbilities").Members)
            Override(ItemDef.Get(name)?.Raw ?? Abilities.Block(name), entry);

        foreach (var (name, entry) in unitDocument.BlockOrEmpty("KELVOUnits").Members)
            Override(HasUnit(name) ? Unit(name)?.Raw : null, entry);

        RereadDefinitions();
    }

    public static void RevertAddonOverrides()
    {
        if (overridden.Count == 0)
            return;

        for (int i = overridden.Count - 1; i >= 0; i--)
        {
            var (target, key, previous) = overridden[i];
            if (previous is not null)
            {
                target.Set(key, previous);
            }
            else
            {
                target.Remove(key);
            }
        }

        overridden.Clear();
        RereadDefinitions();
    }

    private static void Override(Json? target, Json entry)
    {
        if (target is null || !entry.IsObject)
            return;

        foreach (var (key, value) in entry.Members)
        {
            if (!value.IsObject)
            {
                overridden.Add((target, key, target[key]?.Clone()));
                target.Set(key, value.Clone());
            }
        }
    }

    /// <summary>Definitions keep what they read from their blocks, so they must be told when a block has changed.</summary>
    private static void RereadDefinitions()
    {
        foreach (var unit in unitCache.Values)
            unit.ClearCache();

        foreach (var ability in abilityCache.Values.Concat(ItemDef.All.Values))
            ability.ReadKeys();
    }
}
