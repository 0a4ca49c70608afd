namespace Kelvo.Ui;

// The texts of scepter and shard options.
public static partial class KelvoText
{
    /// <summary>Replaces the list's content by the hero's abilities that an option upgrades.</summary>
    public static void UpgradeAbilities(HeroMirror? hero, bool scepter, int id, List<AbilityMirror> into)
    {
        into.Clear();
        if (hero?.Def is null)
            return;
        foreach (var choice in scepter ? hero.Def.ScepterChoices : hero.Def.ShardChoices)
        {
            if (choice.Id == id && hero.Abilities.Find(ability => ability.Def?.Name == choice.Ability) is { } upgraded)
                into.Add(upgraded);
        }
    }

    public static string UpgradeDescription(AbilityMirror ability, bool scepter, IValueContext? context) =>
        ability.Def is { } def ? UpgradeDescription(def, Math.Max(1, ability.Level), scepter, context) : "";

    public static string UpgradeDescription(AbilityDef def, int level, bool scepter, IValueContext? context) =>
        FillRich(TextOf(def, scepter ? "scepter_description" : "shard_description"), def, context, level).Trim();

    public static string OptionTitle(int id) =>
        GameData.Localize("KELVO_ChooseUpgrade_OptionText", "Вариант {d:option_index}").Replace("{d:option_index}", id.ToString());

    public static string OptionAbilities(HeroMirror? hero, bool scepter, int id)
    {
        List<AbilityMirror> abilities = [];
        UpgradeAbilities(hero, scepter, id, abilities);
        return string.Join(" + ", abilities.Select(ability => AbilityName(ability.Def!)));
    }

    /// <summary>Answers as the hero would with one scepter or shard option taken.</summary>
    public sealed class UpgradePreview(HeroMirror hero, bool scepter, int id) : IValueContext
    {
        public int HeroLevel => hero.Level;

        public bool HasScepter => scepter || hero.HasScepter;

        public bool HasShard => !scepter || hero.HasShard;

        public string? Facet => hero.Facet;

        public int ScepterUpgrade => scepter ? id : hero.ScepterUpgrade;

        public int ShardUpgrade => scepter ? hero.ShardUpgrade : id;

        public bool HasTalent(string talent) => hero.HasTalent(talent);

        public int LevelKeyLevel(string levelKey) =>
            hero.Abilities.Find(ability => AbilityDef.IsLevelKeyOf(ability.Def?.Name, levelKey)) is { Def: { } def } found
                ? found.Level + def.ScepterBonusLevels(this)
                : 0;
    }
}
