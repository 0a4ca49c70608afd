using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Finds names of abilities, talents, units, heroes and items that stand for nothing.</summary>
public sealed class ReferenceCheck : DefinitionCheck
{
    protected override void Check()
    {
        foreach (var (_, unit) in All.Units.Members.Concat(All.Heroes.Members))
        {
            RequireNamed(unit["include_keys_from"], All.Units, "unit");
            foreach (var slot in Definitions.SlotsOf(unit))
                RequireNamed(slot, All.Abilities, "ability");
        }

        foreach (var (name, unit) in All.Units.Members)
        {
            if (IsCreep(name))
                CheckCreep(name, unit);
        }

        foreach (var (name, hero) in All.Heroes.Members)
            CheckHero(name, hero);

        RequireKeys(All.Document("itembuilds"), All.Heroes, "hero");
        RequireKeys(All.Document("bot_roles"), All.Heroes, "hero");
        RequireKeys(All.Document("loading_tips")["heroes"], All.Heroes, "hero");
        foreach (var (_, tier) in Definitions.MembersOf(All.Document("neutral_items"), "neutral_tiers"))
        {
            foreach (var choices in Definitions.MembersOf(tier, "enhancements").Select(group => group.Value).Append(tier["items"]))
                RequireKeys(choices, All.Items, "item");
        }
    }

    /// <summary>The units that get their abilities from <see cref="CreepPassives"/>; the others have classes of their own.</summary>
    private static bool IsCreep(string unit) =>
        unit.StartsWith(NeutralSpawnTable.Prefix) || unit.Contains("_creep_") || unit.Contains("_siege")
        || unit is WildkinTornado.Tornado or DarkTrollRaiseDead.Skeleton;

    private void CheckCreep(string creep, Json block)
    {
        foreach (var slot in Definitions.SlotsOf(block).Where(slot => All.Abilities[slot.Text!] is not null))
            Require(CreepPassives.Knows(slot.Text!), slot, $"No class serves the ability \"{slot.Text}\" of {creep}.");
    }

    private void CheckHero(string hero, Json block)
    {
        HashSet<string> own = [.. Definitions.SlotsOf(block).Select(slot => slot.Text!)];
        HashSet<string> changingTalents = [];
        foreach (var (_, learned) in Definitions.MembersOf(block["Bot"], "Build"))
            RequireOwn(learned.Text, learned);

        foreach (var ability in own.Select(name => All.Abilities[name]).OfType<Json>())
        {
            RequireOwn(KV.Str(ability, "LinkedAbility"), ability["LinkedAbility"]);
            foreach (var (key, entry) in Definitions.ValuesOf(ability).SelectMany(value => value.Value.Members))
            {
                if (key == "levelkey")
                {
                    Require(
                        own.Any(name => AbilityDef.IsLevelKeyOf(name, entry.Text)), entry, $"\"{entry.Text}\" names no ability of {hero}.");
                }
                else if (Definitions.IsTalent(key) && AbilityValue.ParseBonus(key, "").Kind == BonusKind.Talent)
                {
                    RequireOwn(key, entry);
                    changingTalents.Add(key);
                }
            }
        }

        foreach (string talent in own.Where(Definitions.IsTalent).Except(changingTalents))
        {
            if (All.Abilities[talent] is { } definition)
                Require(Definitions.ValueOf(definition, "value") is not null, definition,
                    $"The talent {talent} has no value and changes none.");
        }

        void RequireOwn(string? ability, Json? node)
        {
            if (ability is { Length: > 0 })
                Require(own.Contains(ability), node!, $"{hero} has no ability or talent \"{ability}\".");
        }
    }

    private void RequireNamed(Json? reference, Json document, string kind)
    {
        if (reference?.Text is { } name)
            Require(document[name] is not null, reference, $"There is no {kind} \"{name}\".");
    }

    private void RequireKeys(Json? block, Json document, string kind)
    {
        foreach (var (name, entry) in (block ?? Json.NewObject()).Members)
            Require(document[name] is not null, entry, $"There is no {kind} \"{name}\".");
    }
}
