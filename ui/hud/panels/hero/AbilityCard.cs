using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// An ability on the hero sheet, with its level pips and its "+". It keeps only the definition and looks the mirror up each time:
/// mirrors are made anew, with other indexes, whenever the hero's abilities change places.
/// </summary>
internal sealed class AbilityCard
{
    private const int ManyPips = 7;
    private const float IconSize = 104;
    private const float RimSize = 114;
    private const float IconRise = 42;

    private readonly MobileHud hud;
    private readonly UiRect pips;
    private readonly UiRect plus;
    private (int Lit, int Count)? shownPips;

    public AbilityCard(MobileHud hud, UiRect parent, AbilityDef def, Rect place)
    {
        this.hud = hud;
        Def = def;
        var card = Pos(Panel(parent, def.Name, "card", raycast: true).Rect, place.X, place.Y, place.Width, place.Height);
        card.Add<HudHoldTip>().Show = () => MobileTooltip.ShowAbility(Slot, card);

        var icon = Img(card, "Icon", SpellIcon(Slot) ?? S("btn_fill"));
        MaskRound(icon);
        Center(icon.Rect, IconSize, IconSize, 0, IconRise);
        Center(Img(card, "Rim", Slot?.Passive == true ? "rim_grey" : "rim").Rect, RimSize, RimSize, 0, IconRise);
        Center(Fitted(Txt(card, "Name", KelvoText.AbilityName(def), 22, Ink, font: Semi), 17).Rect, place.Width - 16, 54, 0, -46);
        pips = Center(Line(Rect(card, "Pips"), 6, align: TextAlign.MiddleCenter).Rect, place.Width, 20, 0, -88);
        plus = Pin(Panel(card, "Plus", "plus", raycast: true).Rect, Anchor.TR, 64, 64, -4, -4);
        OnClick(plus, Learn);
    }

    public AbilityDef Def { get; }

    private AbilityMirror? Slot
    {
        get
        {
            foreach (var slot in hud.Hero.Abilities)
            {
                if (slot.Def == Def)
                    return slot;
            }
            return null;
        }
    }

    public void Refresh()
    {
        var hero = hud.Hero;
        var slot = Slot;
        plus.SetActive(hero.CanLearn(slot));
        int count = Def.Is(AbilityBehavior.Innate) ? 0 : Def.MaxLevelFor(hero);
        int lit = (slot?.Level ?? 0) + Def.ScepterBonusLevels(hero);
        if (shownPips == (lit, count))
            return;
        shownPips = (lit, count);
        Clear(pips);
        int size = count < ManyPips ? 20 : 16;
        for (int i = 0; i < count; i++)
            Prefer(Img(pips, "Pip", i < lit ? "pip_on" : "pip_off").Rect, size, size);
    }

    private void Learn()
    {
        if (Slot is { } slot)
            GameClient.Send(GameCommand.Learn(slot.Index));
    }
}
