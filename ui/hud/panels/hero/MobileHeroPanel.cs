using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The sheet where the hero is levelled: ability cards, the talent tree, and the scepter and shard upgrades.</summary>
public sealed partial class MobileHeroPanel : MobilePanel
{
    private const float Margin = 30;
    private const float InnerWidth = 1700;
    private const float CardGap = 14;

    private readonly List<AbilityCard> cards = [];
    private UiRect content = null!;
    private Label points = null!;
    private string? builtFor;
    private (int Skill, int Talent)? shownPoints;

    protected override int RefreshEveryFrames => 15;

    private HeroMirror Hero => hud.Hero;

    public static MobileHeroPanel Build(MobileHud hud, UiRect parent)
    {
        var panel = Create<MobileHeroPanel>(hud, parent, "Hero");
        panel.Sheet("", 1760, 1010);
        panel.headNote.Font = Bold;
        panel.headNote.Color = Gold;
        panel.content = Fill(MobileUi.Rect(panel.body, "Content"));
        return panel;
    }

    /// <summary>The noun after a number of talent points.</summary>
    public static string PointsNoun(int count) => (count % 10, count % 100) switch
    {
        (_, >= 11 and <= 14) => "ОЧКОВ",
        (1, _) => "ОЧКО",
        ( >= 2 and <= 4, _) => "ОЧКА",
        _ => "ОЧКОВ",
    };

    public override void Refresh()
    {
        if (!ShowsAbilitiesOf(Hero))
            Rebuild();
        RefreshPoints();
        foreach (var card in cards)
            card.Refresh();
        RefreshTalents();
        RefreshUpgrades();
    }

    private static bool HasCard(AbilityMirror slot) =>
        slot.Def is { } def && (def.Name == HeroDef.AttributeBonus
            || ((slot.Visible || IsReplaced(slot)) && (slot.Learnable || def.Is(AbilityBehavior.Innate))));

    private static bool IsReplaced(AbilityMirror slot) => slot.Owner.Abilities.Exists(other => other.Replaced == slot);

    private bool ShowsAbilitiesOf(HeroMirror hero)
    {
        int matching = 0;
        foreach (var slot in hero.Abilities)
        {
            if (!HasCard(slot))
                continue;
            if (matching == cards.Count || cards[matching].Def != slot.Def)
                return false;
            matching++;
        }
        return builtFor == hero.Npc && matching == cards.Count;
    }

    private void Rebuild()
    {
        builtFor = Hero.Npc;
        Clear(content);
        headTitle.Text = MobileHud.HeroName(Hero.Npc).ToUpperInvariant();
        PlaceNote();
        Header("Abilities", Localize("KELVO_Abilities", "СПОСОБНОСТИ"), 10);
        BuildCards();
        Header("Talents", Localize("KELVO_Glossary_Talents", "Таланты"), 286);
        points = Txt(content, "Points", "", 22, Gold, TextAlign.MiddleRight);
        Pos(points.Rect, Margin, 286, InnerWidth, 30);
        shownPoints = null;
        BuildTalents();
        BuildUpgrades();
    }

    private void Header(string name, string text, float y) =>
        Pos(SectionLabel(content, name, text, TextAlign.MiddleLeft).Rect, Margin, y, 600, 30);

    private void BuildCards()
    {
        var slots = Hero.Abilities.FindAll(HasCard);
        float width = MathF.Floor((InnerWidth + CardGap) / Math.Max(1, slots.Count) - CardGap);
        cards.Clear();
        cards.AddRange(
            slots.Select((slot, i) => new AbilityCard(hud, content, slot.Def!, new Rect(Margin + i * (width + CardGap), 46, width, 226))));
    }

    private void RefreshPoints()
    {
        int skill = Hero.PointsToSpend;
        int talent = Hero.TalentPoints;
        if (!Change(ref shownPoints, (skill, talent)))
            return;
        string levelUp = Localize("KELVO_Hud_Level_Up", "Уровень +{d:points_to_spend}").Replace("{d:points_to_spend}", skill.ToString());
        headNote.Text = skill > 0 ? levelUp.ToUpperInvariant() : "";
        points.Text = talent > 0 ? $"{talent} {PointsNoun(talent)}" : "";
    }
}
