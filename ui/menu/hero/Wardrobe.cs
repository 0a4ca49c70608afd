using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The looks and taunts of a hero. A tap stores the choice and shows it on the stage.</summary>
internal sealed class Wardrobe
{
    private const float RowHeight = 102;
    private const float TextLeft = 158;
    private const float FlashSeconds = 0.2f;

    private static readonly Vector2 IconSize = new(116, 78);
    private static readonly Color Common = Color.Hex(0xb0c3d9);

    private readonly List<(Image Face, Func<bool> IsChosen)> rows = [];
    private readonly MenuUi menu;
    private readonly string hero;
    private readonly UiRect looks;
    private readonly UiRect taunts;
    private string? tauntOwner;

    public Wardrobe(UiRect parent, MenuUi menu, string hero)
    {
        this.menu = menu;
        this.hero = hero;
        Root = Panel(parent, "Right").Rect;
        var list = Scroll(Fill(MobileUi.Rect(Root, "Inner"), 22, 10, 22, 20));
        looks = Column(MobileUi.Rect(list, "Looks"), spacing: 10).Rect;
        taunts = Column(MobileUi.Rect(list, "Taunts"), spacing: 10).Rect;

        var cosmetics = CosmeticsDef.For(hero);
        AddTitle(looks, L("KELVO_HeroLoadout_FullSets", "Наборы"));
        AddLook(0, L("KELVO_Loadout_CosmeticGroup_Default", "Классика"), rarity: null, icon: null);
        foreach (var set in cosmetics?.Sets ?? [])
            AddLook(set.Id, set.Name ?? "", set.Rarity, set.Icon);
        if (cosmetics?.Personas.Count > 0)
            AddTitle(looks, L("KELVO_Loadout_CosmeticGroup_Persona", "Личность"));
        foreach (var persona in cosmetics?.Personas ?? [])
            AddLook(persona.Id, persona.Name, persona.Rarity, persona.Icon);
        ListTaunts();
        MarkChoices(animate: false);
    }

    public UiRect Root { get; }

    private int Worn => CosmeticsDef.Worn(hero);

    public static float WidthOn(float pageWidth) => Math.Clamp(0.3f * pageWidth, 560, 740);

    private static void AddTitle(UiRect list, string text)
    {
        var title = GroupTitle(list, text);
        title.Align = TextAlign.LowerLeft;
        Prefer(title.Rect, height: 38);
    }

    private void AddLook(int id, string title, string? rarity, string? icon) =>
        AddRow(looks, title, rarity, IconOf("CosmeticIcons/", icon), () => Worn == id, () =>
        {
            Settings.SetInt(CosmeticsDef.WornKeyPrefix + hero, id);
            menu.ShowHero(hero, force: true);
            ListTaunts();
        });

    // A persona may have taunts of its own.
    private void ListTaunts()
    {
        string owner = TauntDef.Owner(hero, Worn);
        if (owner == tauntOwner)
            return;

        tauntOwner = owner;
        Clear(taunts);
        rows.RemoveAll(row => !Exists(row.Face));
        if (TauntDef.For(owner).Count > 0)
            AddTitle(taunts, TauntDef.SlotTitle(owner));
        foreach (var taunt in TauntDef.For(owner))
        {
            var icon = IconOf("TauntIcons/", taunt.Icon);
            AddRow(taunts, taunt.Title, taunt.Rarity, icon, () => TauntDef.Worn(hero, Worn) == taunt, () =>
            {
                Settings.SetInt(TauntDef.WornKeyPrefix + owner, taunt.Id);
                menu.Stage.PlayTaunt(taunt);
            });
        }
    }

    private Sprite? IconOf(string folder, string? name) =>
        (name is null ? null : Resources.Load<Sprite>(folder + name)) ?? HeroPortrait(hero);

    private void AddRow(UiRect list, string title, string? rarityKey, Sprite? icon, Func<bool> isChosen, Action choose)
    {
        var rarity = CosmeticsDef.RarityOf(rarityKey);
        var color = rarity?.Color is { } hex ? Hex(hex) : Common;
        var face = Panel(list, title, "m_row", raycast: true);
        var row = Prefer(face.Rect, height: RowHeight);
        Pin(Img(row, "Stripe", "white", color).Rect, Anchor.ML, 6, RowHeight - 16, 1);
        var window = Pin(MobileUi.Rect(row, "Icon"), Anchor.ML, IconSize.X, IconSize.Y, 22);
        window.Add<ClipRect>();
        Cover(window, icon, IconSize);

        var name = Fitted(Txt(row, "Name", title, 25, Ink, TextAlign.MiddleLeft), 18);
        Fill(name.Rect, TextLeft, 14, 18, rarity?.Name is null ? 14 : 50);
        if (rarity?.Name is not null)
            Fill(Txt(row, "Rarity", rarity.Name, 19, color, TextAlign.MiddleLeft, Semi).Rect, TextLeft, 54, 18, 18);

        rows.Add((face, isChosen));
        OnClick(row, () =>
        {
            choose();
            MarkChoices(animate: true);
        });
    }

    private void MarkChoices(bool animate)
    {
        foreach (var (face, isChosen) in rows)
        {
            var sprite = S(isChosen() ? "m_row_on" : "m_row");
            if (animate && isChosen() && face.Sprite != sprite)
            {
                face.Color = A(Color.White, 0.4f);
                MenuTween.Tint(face, Color.White, FlashSeconds, Curve.Ease);
            }

            face.Sprite = sprite;
        }
    }
}
