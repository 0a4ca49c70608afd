using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>What stands under the hero on the pick page: its name, its abilities, and the buttons that take it or any hero.</summary>
internal sealed class PickHeroPanel
{
    private const int MostAbilities = 6;
    private const float IconSize = 84;
    private const float IconGap = 14;
    private const float RandomSize = 92;

    private static readonly Color AbilityRim = new(0.84f, 0.73f, 0.5f, 0.35f);

    private readonly Label name;
    private readonly UiRect abilities;
    private readonly Button lockIn;
    private readonly UiRect random;

    public PickHeroPanel(UiRect page, MenuStage stage, Action lockedIn, Action pickedAtRandom)
    {
        Root = MobileUi.Rect(page, "Hero");
        Fill(MenuRotator.Create(Root, stage), bottom: 330);
        var plate = Pin(Panel(Root, "Plate", "pill").Rect, Anchor.BC, 400, 62, 0, 236);
        name = Fitted(Txt(plate, "Name", "", 46, Ink, font: Heading, shadow: true), 30);
        Fill(name.Rect, 16, 0, 16);
        abilities = BottomStrip(MobileUi.Rect(Root, "Abilities"), 136, IconSize);
        lockIn = GreenButton(Root, "Pick", L("KELVO_Hero_Selection_LOCKIN", "ВЫБРАТЬ"), 46, lockedIn);
        Pin(lockIn.Rect, Anchor.BC, 560, 116);
        random = Pin(RingButton(Root, "Random", RandomSize, "ico_dice", pickedAtRandom), Anchor.BR, RandomSize, RandomSize, 0, 12);
    }

    public UiRect Root { get; }

    public void AllowLockIn(bool on) => SetGreen(lockIn, on);

    public void ShowChoosing(bool choosing, bool offersRandom)
    {
        abilities.SetActive(choosing);
        lockIn.SetActive(choosing);
        random.SetActive(choosing && offersRandom);
    }

    public void Show(string hero)
    {
        name.Text = KelvoText.HeroName(hero);
        Clear(abilities);
        AbilityDef[] shown = [.. HeroWidgets.AbilitiesOf(GameData.Hero(hero)).Where(HeroWidgets.IsOnBar).Take(MostAbilities)];
        foreach (var (index, ability) in shown.Index())
        {
            float rimSize = IconSize + (ability.IsUltimate ? 8 : 6);
            var rim = Img(abilities, ability.Name, "white", ability.IsUltimate ? Gold2 : AbilityRim).Rect;
            Center(rim, rimSize, rimSize, dx: (index - (shown.Length - 1) / 2f) * (IconSize + IconGap));
            Center(Img(rim, "Bg", "white", Color.Black).Rect, IconSize + 4, IconSize + 4);
            Center(Img(rim, "Icon", SpellIcon(ability.Texture) ?? HeroIcon(hero)).Rect, IconSize, IconSize);
        }
    }
}
