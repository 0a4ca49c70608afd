using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Finds abilities that would silently keep their hero out of the pool, and those that it would cast without moving.</summary>
public sealed class HeroAbilityCheck : DefinitionCheck
{
    protected override void Check()
    {
        foreach (var (hero, block) in All.Heroes.Members.Where(hero => !HeroPool.InProgress.Contains(hero.Key)))
        {
            foreach (var slot in Definitions.SlotsOf(block).Where(slot => !slot.Text!.StartsWith(HeroDef.TalentPrefix)))
            {
                if (All.Abilities[slot.Text!] is { } ability)
                    CheckAbility(hero, slot, ability);
            }
        }
    }

    private void CheckAbility(string hero, Json slot, Json ability)
    {
        var behavior = AbilityDef.ParseBehavior(KV.Str(ability, "AbilityBehavior"));
        bool canBeLearned = !behavior.HasFlag(AbilityBehavior.Hidden) && KV.Int(ability, "MaxLevel", 1) > 0;
        Require(AbilityRegistry.Has(slot.Text!) || !canBeLearned, slot,
            $"No class serves the ability \"{slot.Text}\" of {hero}, whom nobody could pick.");

        if ((behavior & (AbilityBehavior.Passive | AbilityBehavior.Immediate)) != 0)
            return;

        bool takesTime = Definitions.ValueOf(ability, "AbilityCastPoint") is not null || !behavior.HasFlag(AbilityBehavior.NoTarget);
        Require(takesTime && ability["AbilityCastAnimation"] is not null, ability,
            $"{hero} would cast {slot.Text} without moving: it needs AbilityCastPoint and AbilityCastAnimation, or the flag IMMEDIATE.");
    }
}
