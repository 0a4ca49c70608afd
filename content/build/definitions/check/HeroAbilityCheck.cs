using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Finds abilities of heroes that lack a class, a gesture, an icon of their own, a level or an owner.</summary>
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

        var units = All.Heroes.Members.Concat(All.Units.Members);
        var owned = units.SelectMany(unit => Definitions.SlotsOf(unit.Value)).Select(slot => slot.Text).ToHashSet();
        foreach (var (name, ability) in All.Abilities.Members.Where(ability => AbilityRegistry.Has(ability.Key)))
            Require(owned.Contains(name), ability, $"Nobody has {name}: it is no \"Ability1\", \"Ability2\" and so on of a hero.");
    }

    private void CheckAbility(string hero, Json slot, Json ability)
    {
        var behavior = AbilityDef.ParseBehavior(KV.Str(ability, "AbilityBehavior"));
        bool canBeLearned = !behavior.HasFlag(AbilityBehavior.Hidden) && KV.Int(ability, "MaxLevel", 1) > 0;
        Require(AbilityRegistry.Has(slot.Text!) || !canBeLearned, slot,
            $"No class serves the ability \"{slot.Text}\" of {hero}, whom nobody could pick.");

        string icon = KV.Str(ability, "AbilityTextureName", slot.Text!);
        Require(icon == slot.Text || All.Abilities[icon] is null, ability, $"{slot.Text} shows the icon of {icon}.");

        int levels = KV.Int(ability, "MaxLevel", 1);
        var common = ability.Members.Where(entry => AbilityDef.TopLevelValues.Contains(entry.Key));
        foreach (var (key, value) in common.Concat(Definitions.ValuesOf(ability)).Where(entry => entry.Value["levelkey"] is null))
        {
            int written = KV.Levels(value.Text ?? KV.Str(value, "value")).Length;
            Require(written <= 1 || written >= levels, value, $"\"{key}\" has {written} numbers for the {levels} levels of {slot.Text}.");
        }

        if ((behavior & (AbilityBehavior.Passive | AbilityBehavior.Immediate)) != 0)
            return;

        bool takesTime = Definitions.ValueOf(ability, "AbilityCastPoint") is not null || !behavior.HasFlag(AbilityBehavior.NoTarget);
        Require(takesTime && ability["AbilityCastAnimation"] is not null, ability,
            $"{hero} would cast {slot.Text} without moving: it needs AbilityCastPoint and AbilityCastAnimation, or the flag IMMEDIATE.");
    }
}
