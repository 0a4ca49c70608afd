using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>How the menu shows heroes and their attributes.</summary>
public static class HeroWidgets
{
    /// <summary>Width over height of a hero's card.</summary>
    public const float CardAspect = 142f / 188f;

    public static Sprite? CardArt(string npc) => PaintedCard(npc) ?? HeroPortrait(npc);

    /// <summary>For when nothing shows that card any more.</summary>
    public static void UnloadCardArt(string npc)
    {
        if (PaintedCard(npc) is not { } card)
            return;

        Resources.Unload(card);
        card.Texture.Dispose();
    }

    /// <summary>A hero's art with its name along the bottom.</summary>
    public static Image HeroCard(UiRect parent, string npc)
    {
        var card = Img(parent, npc, CardArt(npc), raycast: true);
        Fill(Img(card.Rect, "Fade", "m_fade_v").Rect).SetAnchors(Vector2.Zero, new Vector2(1, 0.42f));
        var name = Fitted(Txt(card.Rect, "Name", KelvoText.HeroName(npc), 20, Ink, shadow: true), 12);
        BottomStrip(name.Rect, 6, 32, margin: 8);
        Fill(Img(card.Rect, "Edge", "slot_frame", A(Color.White, 0.5f)).Rect);
        return card;
    }

    /// <summary>The heroes of each primary attribute by name; attributes without heroes are left out.</summary>
    public static List<IGrouping<HeroAttribute, string>> ByAttribute(IEnumerable<string> heroes) =>
    [
        .. heroes.Select(GameData.Hero).OfType<HeroDef>()
            .OrderBy(hero => hero.PrimaryAttribute)
            .ThenBy(hero => hero.LocalizedName, StringComparer.OrdinalIgnoreCase)
            .GroupBy(hero => hero.PrimaryAttribute, hero => hero.Name),
    ];

    /// <summary>A hero's abilities without its talents.</summary>
    public static IEnumerable<AbilityDef> AbilitiesOf(HeroDef? hero) =>
        (hero?.Abilities ?? []).Where(name => !name.StartsWith(HeroDef.TalentPrefix)).Select(GameData.Ability).OfType<AbilityDef>();

    /// <summary>Whether a hero without upgrades shows the ability among its own.</summary>
    public static bool IsOnBar(AbilityDef ability) =>
        ability is { Visible: true, MaxLevel: >= 1 }
        && ability.Raw.Int("OnLearnbar", 1) != 0
        && ability.Raw.Int("IsGrantedByScepter") != 1
        && ability.Raw.Int("IsGrantedByShard") != 1;

    public static Image AttrBadge(UiRect parent, HeroAttribute attribute, float size)
    {
        var badge = Img(parent, "Attr", attribute switch
        {
            HeroAttribute.Strength => "attr_str",
            HeroAttribute.Agility => "attr_agi",
            HeroAttribute.Intellect => "attr_int",
            _ => "attr_all",
        });
        badge.Rect.SizeDelta = new Vector2(size);
        return badge;
    }

    public static string AttrName(HeroAttribute attribute) => attribute switch
    {
        HeroAttribute.Strength => L("KELVO_Hero_Selection_STR", "СИЛА"),
        HeroAttribute.Agility => L("KELVO_Hero_Selection_AGI", "ЛОВКОСТЬ"),
        HeroAttribute.Intellect => L("KELVO_Hero_Selection_INT", "ИНТЕЛЛЕКТ"),
        _ => Caps("KELVO_HeroSelectorCategory_PrimaryAttribute_All", "Универсальные"),
    };

    private static Sprite? PaintedCard(string npc)
    {
        Portraits.Provide();
        return Resources.Load<Sprite>("HeroSelection/" + npc);
    }
}
