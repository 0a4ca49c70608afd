using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>Finds missing names, descriptions and value labels, and placeholders that name no value.</summary>
public sealed partial class TextCheck : DefinitionCheck
{
    private const string Tooltip = "KELVO_Tooltip_ability_";
    private const string BonusPrefix = "bonus_";

    private static readonly string[] Upgrades = ["scepter", "shard"];
    private static readonly string[] Descriptions = ["Description", "scepter_description", "shard_description"];

    private readonly Dictionary<string, Json> texts = new(StringComparer.OrdinalIgnoreCase);

    protected override void Check()
    {
        foreach (var (token, text) in All.Texts.Members.Where(text => text.Value.Text is { Length: > 0 }))
            Require(texts.TryAdd(token, text), text, $"The text \"{token}\" is written twice: case does not tell tokens apart.");

        foreach (var (name, unit) in All.Heroes.Members.Concat(All.Units.Members).Where(unit => !IsTemplate(unit.Key)))
            RequireText(name, unit);

        foreach (var (name, block) in All.AbilitiesAndItems.Where(entry => !IsNameless(entry.Key)))
        {
            RequireText(Tooltip + name, block);
            CheckPlaceholders(name, block);
        }

        foreach (var (name, item) in All.Items.Members)
            CheckItem(name, item);

        foreach (var (_, hero) in All.Heroes.Members)
            CheckHero([.. Definitions.SlotsOf(hero).Select(slot => slot.Text!).Where(name => All.Abilities[name] is not null)]);
    }

    private static bool IsTemplate(string unit) => unit.EndsWith("_base", StringComparison.Ordinal);

    /// <summary>The attribute bonus is named by the interface, and the filler of an empty slot is never shown.</summary>
    private static bool IsNameless(string ability) => ability is HeroDef.AttributeBonus or "generic_hidden";

    private static bool GrowsByLevel(Json value) => KV.Levels(value.Text ?? KV.Str(value, "value")).Distinct().Count() > 1;

    /// <summary>Both "%key%" and "{s:key}"; the key is empty for "%%", a percent sign.</summary>
    [GeneratedRegex(@"%(?<key>\w*)%|\{s:(?<key>\w+)\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"\$(\w+)")]
    private static partial Regex Variable();

    private static IEnumerable<string> KeysIn(Json? text) =>
        Placeholder().Matches(text?.Text ?? "").Select(match => match.Groups["key"].Value).Where(key => key != "");

    private static string WithoutBonus(string key) =>
        key.StartsWith(BonusPrefix, StringComparison.Ordinal) ? key[BonusPrefix.Length..] : key;

    private Json? TextOf(string name, string part) => texts.GetValueOrDefault($"{Tooltip}{name}_{part}");

    private void RequireText(string token, Json node) => Require(texts.ContainsKey(token), node, $"The text \"{token}\" is missing.");

    private void CheckPlaceholders(string name, Json block)
    {
        foreach (var text in Descriptions.Select(part => TextOf(name, part)).OfType<Json>())
        {
            foreach (string key in KeysIn(text))
            {
                var upgraded = Definitions.ValueOf(block, WithoutBonus(key));
                bool known =
                    Definitions.ValueOf(block, key) is not null || Upgrades.Any(kind => upgraded?[$"special_bonus_{kind}"] is not null);
                Require(known, text, $"The placeholder \"{key}\" names no value of {name}.");
            }
        }
    }

    private void CheckItem(string name, Json item)
    {
        if (AskedValues.OfSimulation.By(name).Any(request => !Variable().IsMatch(TextOf(name, request.Key)?.Text ?? "")))
            RequireText($"{Tooltip}{name}_Description", item);

        foreach (var (key, value) in Definitions.ValuesOf(item))
        {
            if (TextOf(name, key) is { } label && Variable().Match(label.Text!) is { Success: true } variable)
            {
                RequireText("kelvo_ability_variable_" + variable.Groups[1].Value, label);
            }
            else if (KV.Int(item, "ItemCost") > 0 && AskedValues.OfSimulation.IsItemStatistic(name, key) && value.Text != "0")
            {
                // An item's tooltip leaves out every label without a "$".
                string complaint = $"The label \"{Tooltip}{name}_{key}\" must be like \"+$armor\", or a description must show the value.";
                Require(IsDescribed(name, key), TextOf(name, key) ?? value, complaint);
            }
        }
    }

    private void CheckHero(List<string> abilities)
    {
        foreach (string name in abilities.Where(name => !IsNameless(name)))
        {
            if (Definitions.IsTalent(name))
            {
                CheckTalent(name, abilities);
            }
            else
            {
                CheckHeroAbility(name, All.Abilities[name]!);
            }
        }

        foreach (string upgrade in Upgrades)
            CheckUpgrade(upgrade, abilities);
    }

    private void CheckTalent(string talent, List<string> abilities)
    {
        var text = texts.GetValueOrDefault(Tooltip + talent);
        foreach (string key in KeysIn(text))
        {
            bool known = Definitions.ValueOf(All.Abilities[talent], key) is not null
                || abilities.Any(ability => Definitions.ValueOf(All.Abilities[ability], WithoutBonus(key))?[talent] is not null);
            Require(known, text!, $"The placeholder \"{key}\" names no value that {talent} changes.");
        }
    }

    private void CheckHeroAbility(string name, Json block)
    {
        RequireText($"{Tooltip}{name}_Description", block);
        foreach (var (key, value) in Definitions.ValuesOf(block))
        {
            if (GrowsByLevel(value) && !AbilityDef.TopLevelValues.Contains(key) && AskedValues.OfSimulation.Asks(name, key))
                RequireShown(name, key, value);
        }
    }

    /// <summary>An upgrade may change several abilities; one of them must tell of it.</summary>
    private void CheckUpgrade(string upgrade, List<string> abilities)
    {
        var change = abilities.SelectMany(name => Definitions.ValuesOf(All.Abilities[name])).SelectMany(value => value.Value.Members)
            .FirstOrDefault(entry => entry.Key.Contains(upgrade, StringComparison.OrdinalIgnoreCase)).Value;
        bool told = abilities.Any(name => TextOf(name, upgrade + "_description") is not null);
        Require(change is null || told, change!, $"None of the hero's abilities has a text \"{Tooltip}…_{upgrade}_description\".");
    }

    private void RequireShown(string name, string key, Json value) => Require(
        TextOf(name, key) is not null || IsDescribed(name, key),
        value,
        $"The label \"{Tooltip}{name}_{key}\" is missing, and no description shows the value.");

    private bool IsDescribed(string name, string key) => Descriptions.Any(part => KeysIn(TextOf(name, part)).Contains(key));
}
