namespace Kelvo.Sim;

/// <summary>Finds the defense abilities that a building's or siege creep's definition lists.</summary>
internal static class DefinitionAbility
{
    public static AbilityDef? Find(UnitDef unit, string namePrefix)
    {
        foreach (string name in unit.Abilities)
        {
            if (name.StartsWith(namePrefix, StringComparison.Ordinal))
                return GameData.Ability(name);
        }
        return null;
    }
}
