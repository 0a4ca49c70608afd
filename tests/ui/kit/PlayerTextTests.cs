using System.Text.RegularExpressions;

namespace Kelvo.Ui.Tests;

/// <summary>Reads the texts of the playable heroes and of the shop as they are composed for the player.</summary>
public sealed partial class PlayerTextTests
{
    private static readonly bool[] ScepterAndShard = [true, false];

    /// <summary>What the texts count, as it stands after 2 and after 5.</summary>
    private static readonly (string Few, string Many)[] Counted =
    [
        ("глотка", "глотков"), ("души", "душ"), ("единицы", "единиц"), ("залпа", "залпов"), ("заряда", "зарядов"), ("звезды", "звёзд"),
        ("искорки", "искорок"), ("места", "мест"), ("паучка", "паучков"), ("раза", "раз"), ("ступени", "ступеней"), ("удара", "ударов"),
    ];

    public PlayerTextTests() => GameData.Load();

    [Fact]
    public void No_text_shows_a_raw_key_a_placeholder_or_a_zero()
    {
        Assert.Empty(Texts().Concat(UnitNames()).Where(text => Flaw().IsMatch(text)).Distinct());
    }

    [Fact]
    public void Words_agree_with_the_numbers_before_them()
    {
        var wrong =
            from count in Texts().SelectMany(text => Count().Matches(text))
            let word = count.Groups["word"].Value
            from forms in Counted
            where word == forms.Few || word == forms.Many
            where MenuTexts.Plural(int.Parse(count.Groups["number"].Value), word, forms.Few, forms.Many) != word
            select count.Value;

        Assert.Empty(wrong.Distinct());
    }

    [Fact]
    public void Every_tooltip_says_how_its_ability_is_used()
    {
        Assert.All(HeroPool.Ported().Select(Mirror), hero => Assert.All(hero.Abilities.Where(ability => ability.Def!.Visible), ability =>
            Assert.StartsWith("СПОСОБНОСТЬ: ", KelvoText.Ability(ability.Def!, 1, hero).Target.FirstOrDefault())));
    }

    [Fact]
    public void Every_ability_that_takes_two_drags_says_so()
    {
        var abilities = HeroPool.Ported().SelectMany(name => GameData.Hero(name)!.Abilities).Select(name => GameData.Ability(name)!);

        Assert.All(abilities.Where(ability => ability.Is(AbilityBehavior.VectorTargeting)), ability =>
            Assert.Contains("тянут дважды", KelvoText.TextOf(ability, "Description") + KelvoText.TextOf(ability, "shard_description")));
    }

    [Fact]
    public void Every_refusal_of_an_ability_has_a_text()
    {
        var keys = GameData.Abilities!.Members.Select(ability => AbilityRegistry.CastErrorKey(ability.Key)).OfType<string>();

        Assert.All(keys, key => Assert.NotEqual(key, GameData.Localize(key)));
    }

    /// <summary>Latin letters other than Roman numerals, a lone zero, a doubled or stray sign, or the gap of a lost number.</summary>
    [GeneratedRegex(@"(?![IV]+\b)[A-Za-z_{}$]|(?<![\d.,]|/\s)0(?![\d.,]\d|\d|\s/)|%%|(?<!\d ?)%|[-+](?:[-+]| [к%])|\S  +\S")]
    private static partial Regex Flaw();

    /// <summary>A whole number, perhaps an adjective, and a word, unless the words before ask for another case.</summary>
    [GeneratedRegex(@"(?<!\b(?:до|после|к|из|от)\s|[\d.,])(?<number>\d+)\s(?:\w+[ыи]х\s)?(?<word>\w+)", RegexOptions.IgnoreCase)]
    private static partial Regex Count();

    [GeneratedRegex("</?(b|i|color)(=#[0-9a-fA-F]+)?>")]
    private static partial Regex Markup();

    private static string Plain(string text) => Markup().Replace(text, "");

    private static IEnumerable<string> Texts() =>
        HeroPool.Ported().SelectMany(TextsOfHero).Concat(ItemDef.All.Values.SelectMany(TextsOfItem)).Select(Plain);

    private static IEnumerable<string> UnitNames() => GameData.Units!.Members
        .Where(unit => !unit.Key.EndsWith("_base"))
        .Select(unit => GameData.Unit(unit.Key)!.LocalizedName);

    private static IEnumerable<string> TextsOfItem(ItemDef item) => item.IsRecipe
        ? [item.LocalizedName]
        : [$"{item.LocalizedName}: {MobileTooltip.ItemText(item)}", KelvoText.TextOf(item, "Lore")];

    private static HeroMirror Mirror(string name)
    {
        var hero = new HeroMirror { Npc = name, Def = GameData.Hero(name) };
        hero.Abilities.AddRange(hero.Def!.Abilities.Except(hero.Def.Talents)
            .Select((ability, index) => new AbilityMirror(hero, index, GameData.Ability(ability))));
        return hero;
    }

    private static IEnumerable<string> TextsOfHero(string name)
    {
        var hero = Mirror(name);
        var abilities = hero.Abilities.Select(ability => ability.Def);
        List<string> texts = [hero.Def!.LocalizedName, .. hero.Def.Talents.Select(talent => KelvoText.TalentName(abilities, talent))];
        var named = hero.Abilities.Select(ability => ability.Def!).Where(ability => ability.Name != "generic_hidden");
        foreach (bool upgraded in (bool[])[false, true])
        {
            hero.HasScepter = upgraded;
            hero.HasShard = upgraded;
            texts.AddRange(ScepterAndShard.SelectMany(scepter => UpgradeTexts(hero, scepter)));
            texts.AddRange(named.SelectMany(ability => Tooltips(ability, hero)));
        }
        return texts;
    }

    private static IEnumerable<string> UpgradeTexts(HeroMirror hero, bool scepter) =>
        from id in (scepter ? hero.Def!.ScepterChoiceIds : hero.Def!.ShardChoiceIds).DefaultIfEmpty()
        from ability in hero.Abilities
        let choices = scepter ? hero.Def!.ScepterChoices : hero.Def!.ShardChoices
        where id == 0 || choices.Any(choice => choice.Id == id && choice.Ability == ability.Def!.Name)
        select KelvoText.UpgradeDescription(ability, scepter, new KelvoText.UpgradePreview(hero, scepter, id));

    private static IEnumerable<string> Tooltips(AbilityDef ability, HeroMirror hero) =>
        from level in Enumerable.Range(0, ability.MaxLevel + 1)
        let tip = KelvoText.Ability(ability, level, hero)
        select string.Join('\n', [tip.Name, .. tip.Target, tip.Description, tip.Attributes, tip.Cooldown, tip.Mana, tip.Lore]);
}
