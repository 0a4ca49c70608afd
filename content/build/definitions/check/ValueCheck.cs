using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Compares the values that definitions have with those that the simulation's classes ask for.</summary>
public sealed class ValueCheck : DefinitionCheck
{
    public const string MeantKey = "ItemCommonValuesMeant";

    protected override void Check()
    {
        var asked = AskedValues.OfSimulation;
        foreach (var (name, block) in All.AbilitiesAndItems)
        {
            foreach (var request in asked.By(name).DistinctBy(request => request.Key))
            {
                Require(
                    AbilityDef.TopLevelValues.Contains(request.Key) || request.Definitions.Any(other => Writes(other, request.Key)),
                    block,
                    $"{request.Asker.Name} asks {name} for the value \"{request.Key}\", which nobody wrote. Write \"0\" if that is meant.");
            }

            if (asked.HasClass(name) || (All.Items[name] is not null && KV.Int(block, "ItemCost") > 0))
                CheckAllRead(name, block, asked);
            if (All.Items[name] is not null && ItemStats.CountsCommonKeys(Definitions.ItemOf(name, block)))
                CheckNotCarried(name, block, asked);
        }
    }

    private bool Writes(string definition, string key) =>
        Definitions.ValueOf(All.Abilities[definition] ?? All.Items[definition], key) is not null;

    /// <summary>An active that reads "bonus_armor" would give that armour all the time too.</summary>
    private void CheckNotCarried(string name, Json block, AskedValues asked)
    {
        string[] meant = (block.Str(MeantKey) ?? "").Split(' ');
        foreach (var request in asked.By(name).DistinctBy(request => request.Key).Where(request => Writes(name, request.Key)))
        {
            Require(
                !asked.CommonItemKeys.Contains(request.Key) || meant.Contains(request.Key),
                Definitions.ValueOf(block, request.Key)!,
                $"{request.Asker.Name} asks for \"{request.Key}\", which {name} also gives while it is only carried. "
                + $"Rename the value, or list it under \"{MeantKey}\" if that is meant.");
        }
    }

    private void CheckAllRead(string name, Json block, AskedValues asked)
    {
        foreach (var (key, value) in Definitions.ValuesOf(block))
            Require(AbilityDef.TopLevelValues.Contains(key) || asked.MayRead(name, key), value,
                $"Nothing reads the value \"{key}\" of {name}.");
    }
}
