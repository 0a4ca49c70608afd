using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The cards that tell what the scepter and the shard do for this hero.
public sealed partial class MobileHeroPanel
{
    private readonly List<(bool Scepter, Image Card, Image Icon, Label Text)> upgrades = [];
    private readonly ValueWatch<int> levels = new();
    private (bool Scepter, bool Shard, bool ScepterOpen, bool ShardOpen, int ScepterUpgrade, int ShardUpgrade)? shownUpgrades;

    /// <summary>Whether the hero chooses between several scepter (or shard) upgrades.</summary>
    public static bool HasChoices(HeroMirror hero, bool scepter) => ChoiceIds(hero, scepter) is { Count: > 0 };

    public string UpgradeText(bool scepter)
    {
        if (ChoiceIds(Hero, scepter) is not { Count: > 0 } ids)
        {
            return Effects(Hero.Abilities, scepter).FirstOrDefault()
                ?? GrantedAbility(scepter)
                ?? Localize("KELVO_AbilityTooltip_No_Aghs_Upgrade_Found", "Нет улучшений");
        }
        if (ChosenUpgrade(scepter) is not 0 and var chosen)
        {
            List<AbilityMirror> abilities = [];
            KelvoText.UpgradeAbilities(Hero, scepter, chosen, abilities);
            return string.Join(' ', Effects(abilities, scepter).Prepend(Colored(KelvoText.OptionTitle(chosen), Gold2)));
        }
        return string.Join('\n', ids.Select(id =>
            $"{Colored(KelvoText.OptionTitle(id) + ":", Gold2)} {Colored(KelvoText.OptionAbilities(Hero, scepter, id), Ink)}"));
    }

    private static List<int>? ChoiceIds(HeroMirror hero, bool scepter) => scepter ? hero.Def?.ScepterChoiceIds : hero.Def?.ShardChoiceIds;

    private int ChosenUpgrade(bool scepter) => scepter ? Hero.ScepterUpgrade : Hero.ShardUpgrade;

    /// <summary>With the values that the upgrade gives: without it, most of them are zero.</summary>
    private IEnumerable<string> Effects(IEnumerable<AbilityMirror> abilities, bool scepter) =>
        from ability in abilities
        let description = KelvoText.UpgradeDescription(ability, scepter, Upgraded(scepter))
        where description.Length > 0
        select $"{Colored(KelvoText.AbilityName(ability.Def!) + ":", Ink)} {description}";

    private string? GrantedAbility(bool scepter)
    {
        var granted = Hero.Def?.Abilities.Select(GameData.Ability)
            .FirstOrDefault(def => def?.Raw.Str(scepter ? "IsGrantedByScepter" : "IsGrantedByShard") == "1");
        if (granted is null)
            return null;
        string title = Colored($"Новая способность «{KelvoText.AbilityName(granted)}»:", Ink);
        return $"{title} {KelvoText.Description(granted, Upgraded(scepter))}";
    }

    private KelvoText.UpgradePreview Upgraded(bool scepter) => new(Hero, scepter, ChosenUpgrade(scepter));

    private void BuildUpgrades()
    {
        upgrades.Clear();
        shownUpgrades = null;
        BuildUpgrade(scepter: true, ItemDef.Get("item_ultimate_scepter"), "KELVO_AbilityTooltip_Aghs_Scepter", Margin);
        BuildUpgrade(scepter: false, ItemDef.Get("item_aghanims_shard"), "KELVO_AbilityTooltip_Aghs_Shard", 890);
    }

    private void BuildUpgrade(bool scepter, ItemDef? item, string titleKey, float x)
    {
        if (item is null)
            return;
        var card = Panel(content, scepter ? "Scepter" : "Shard", "card", raycast: HasChoices(Hero, scepter));
        OnClick(Pos(card.Rect, x, 762, 840, 118), () => hud.OpenUpgradePicker(scepter));
        var icon = Img(card.Rect, "Icon", item.IconSprite);
        Pos(icon.Rect, 18, 27, 88, 64);
        Pos(Txt(card.Rect, "Title", Localize(titleKey, item.LocalizedName), 25, Ink, TextAlign.UpperLeft).Rect, 124, 8, 690, 32);
        var text = Fitted(Txt(card.Rect, "Text", "", 21, Muted, TextAlign.UpperLeft, Regular), 13);
        Pos(text.Rect, 124, 40, 700, 74);
        upgrades.Add((scepter, card, icon, text));
    }

    private void RefreshUpgrades()
    {
        var state =
            (Hero.HasScepter, Hero.HasShard, Hero.NeedsScepterChoice, Hero.NeedsShardChoice, Hero.ScepterUpgrade, Hero.ShardUpgrade);
        if (!LevelsChanged() & !Change(ref shownUpgrades, state))
            return;
        foreach (var (scepter, card, icon, text) in upgrades)
        {
            var (owned, pending) = scepter ? (Hero.HasScepter, Hero.NeedsScepterChoice) : (Hero.HasShard, Hero.NeedsShardChoice);
            text.Text = UpgradeText(scepter);
            icon.Color = owned ? Color.White : IconDim;
            card.Sprite = HudWidgets.CardFace(chosen: pending, owned);
        }
    }

    /// <summary>The texts name values that depend on the levels of the hero, the abilities and the talents.</summary>
    private bool LevelsChanged()
    {
        levels.Add(Hero.Level);
        foreach (var slot in Hero.Abilities)
            levels.Add(slot.Level);
        for (int index = 0; index < talents.Length; index++)
            levels.Add(Learned(index) ? 1 : 0);
        return levels.Changed();
    }
}
