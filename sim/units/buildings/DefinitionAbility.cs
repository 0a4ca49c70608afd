namespace Kelvo.Sim;

/// <summary>Finds the defense abilities that a building's or siege creep's definition lists.</summary>
internal static class DefinitionAbility
{
    private static readonly string[] Keys = [.. Enumerable.Range(1, 8).Select(i => $"Ability{i}")];

    public static AbilityDef? Find(UnitDef unit, string namePrefix)
    {
        foreach (string key in Keys)
        {
            if (unit.Raw[key]?.Text is { } name && name.StartsWith(namePrefix, StringComparison.Ordinal))
                return GameData.Ability(name);
        }
        return null;
    }
}
