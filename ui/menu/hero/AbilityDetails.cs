using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The panel that describes an ability, the talents or the upgrades of a hero. It is as high as its text, within limits.</summary>
internal sealed class AbilityDetails
{
    private const float LowestHeight = 150;
    private const float Padding = 18;
    private const float TalentHeight = 50;
    private const float FadeSeconds = 0.15f;

    private readonly HeroDef hero;
    private readonly OpacityGroup panel;
    private readonly UiRect list;
    private readonly float greatestHeight;

    public AbilityDetails(UiRect column, HeroDef hero, float top, float bottom)
    {
        this.hero = hero;
        greatestHeight = bottom - top;
        panel = Pos(Panel(column, "Description").Rect, 0, top, LoadoutTab.ColumnWidth, greatestHeight).Add<OpacityGroup>();
        list = Scroll(Fill(MobileUi.Rect(panel.Rect, "Inner"), 26, Padding, 10, Padding), spacing: 8, rightPadding: 16);
    }

    public void ShowAbility(AbilityDef ability, bool innate)
    {
        Begin(KelvoText.AbilityName(ability));
        if (innate)
            Paragraph(list, Caps("KELVO_InnateAbilityTag", "Врождённая способность"), 19, HeroPage.Light, Semi);
        if (KelvoText.Description(ability, MenuHeroContext.Instance) is { Length: > 0 } description)
            Paragraph(list, description, 21, DescriptionInk, Regular);
        End();
    }

    public void ShowTalents()
    {
        Begin(L("KELVO_StatBranch_TooltipTitle", "Древо талантов"));
        foreach (var (tier, level) in KelvoRules.TalentLevels.Index().Reverse())
        {
            var row = MobileUi.Rect(list, $"Tier{tier}");
            Line(row, spacing: 10, align: TextAlign.MiddleCenter);
            AddTalent(row, 2 * tier + 1);
            var badge = Prefer(Panel(row, "Level", "btn").Rect, TalentHeight, TalentHeight);
            Fill(Txt(badge, "T", $"{level}", 24, Gold2, font: Heading, shadow: true).Rect);
            AddTalent(row, 2 * tier);
        }

        End();
    }

    public void ShowUpgrades()
    {
        Clear(list);
        AddUpgrades(scepter: true, "item_ultimate_scepter", "KELVO_AbilityTooltip_Aghs_Scepter", hero.ScepterChoices);
        AddUpgrades(scepter: false, "item_aghanims_shard", "KELVO_AbilityTooltip_Aghs_Shard", hero.ShardChoices);
        End();
    }

    private void Begin(string title)
    {
        Clear(list);
        Paragraph(list, title, 28, Gold2, Bold);
    }

    private void End()
    {
        panel.Rect.SetLength(1, Maths.Clamp(list.Height + 2 * Padding + 2, LowestHeight, greatestHeight));
        list.Parent!.Get<ScrollView>()!.JumpTo(0);
        panel.Alpha = 0;
        MenuTween.Fade(panel, 1, FadeSeconds, Curve.EaseIn);
    }

    private void AddTalent(UiRect row, int index)
    {
        var box = Prefer(Img(row, "Talent", "white", A(Color.Black, 0.35f)).Rect, 1, TalentHeight, flexibleWidth: 1);
        string text = index < hero.Talents.Count ? KelvoText.TalentName(HeroWidgets.AbilitiesOf(hero), hero.Talents[index]) : "";
        Fill(Fitted(Txt(box, "T", KelvoText.Html(text), 19, Ink, font: Semi), 13).Rect, left: 8, right: 8);
    }

    private void AddUpgrades(bool scepter, string itemName, string titleKey, List<(int Id, string Ability)> choices)
    {
        var item = ItemDef.Get(itemName);
        var head = MobileUi.Rect(list, scepter ? "Scepter" : "Shard");
        Line(head, spacing: 12);
        Prefer(Img(head, "Icon", item?.IconSprite).Rect, 52, 38);
        Txt(head, "T", L(titleKey, item?.LocalizedName ?? ""), 26, Ink, TextAlign.MiddleLeft);

        int linesBefore = list.Children.Count;
        foreach (var choice in choices.GroupBy(choice => choice.Id, choice => GameData.Ability(choice.Ability)))
        {
            Paragraph(list, KelvoText.OptionTitle(choice.Key), 21, Gold2, Semi);
            foreach (var ability in choice.OfType<AbilityDef>())
                AddUpgrade(ability, scepter, choice.Key);
        }

        foreach (var ability in choices.Count == 0 ? HeroWidgets.AbilitiesOf(hero) : [])
            AddUpgrade(ability, scepter, choice: 0);
        if (list.Children.Count == linesBefore)
            Paragraph(list, L("KELVO_AbilityTooltip_No_Aghs_Upgrade_Found", "Нет улучшений"), 21, HeroPage.Light, Regular);
    }

    private void AddUpgrade(AbilityDef ability, bool scepter, int choice)
    {
        var context = MenuHeroContext.Upgraded(scepter, choice);
        bool isNew = ability.Raw.Int(scepter ? "IsGrantedByScepter" : "IsGrantedByShard") == 1;
        string text = isNew
            ? KelvoText.Description(ability, context)
            : KelvoText.UpgradeDescription(ability, 1, scepter, context);
        if (text.Length == 0)
            return;

        var row = MobileUi.Rect(list, ability.Name);
        Line(row, spacing: 14, align: TextAlign.UpperLeft);
        Prefer(Img(row, "Icon", SpellIcon(ability.Texture) ?? HeroIcon(hero.Name)).Rect, 60, 60);
        var texts = RestOfLine(row, "Text", spacing: 2);
        string kind = isNew
            ? L("KELVO_AbilityTooltip_Aghs_New_Ability", "Новая способность")
            : L("KELVO_AbilityTooltip_Upgrade", "Улучшение");
        Paragraph(texts, $"{KelvoText.AbilityName(ability)}  {Colored(kind, HeroPage.Light)}", 22, Gold2, Bold);
        Paragraph(texts, text, 20, DescriptionInk, Regular);
    }
}
