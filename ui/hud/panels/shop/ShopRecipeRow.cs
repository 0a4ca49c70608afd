using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One part of a recipe: its picture, name and price, and either a mark that it is owned or a button that buys it.</summary>
internal sealed class ShopRecipeRow
{
    private readonly Image frame;
    private readonly Label price;
    private readonly Label ownedMark;
    private readonly Button buy;

    public ShopRecipeRow(UiRect parent, ItemDef part, string name, Action<ItemDef> select, Action<ItemDef> purchase)
    {
        Part = part;
        var row = Prefer(Rect(parent, part.Name), height: 76);
        frame = ShopTile.Picture(row, part, select).Frame;
        Pos(frame.Rect, 0, 4, 92, 68);
        Pos(Fitted(Txt(row, "Name", name, 23, Ink, TextAlign.MiddleLeft, Semi), 18).Rect, 106, 6, 350, 32);
        price = Txt(row, "Price", "", 22, Gold, TextAlign.MiddleLeft);
        Pos(price.Rect, 106, 38, 330, 30);
        ownedMark = Txt(row, "Owned", "ЕСТЬ", 21, Radiant, TextAlign.MiddleRight);
        Pin(ownedMark.Rect, Anchor.MR, 160, 76, -12);
        buy = MobilePanel.Capsule(row, "Buy", "", gold: true, 21);
        Pin(buy.Rect, Anchor.MR, 160, 56);
        buy.Clicked += () => purchase(part);
    }

    public ItemDef Part { get; }

    /// <param name="offered">Whether it has a button to buy it.</param>
    public void Show(HeroMirror hero, int cost, bool owned, bool offered)
    {
        frame.Sprite = S(owned ? "card_green" : "slot");
        price.Text = Num(cost);
        price.Color = owned ? Dim : Gold;
        ownedMark.SetActive(owned);
        buy.SetActive(offered);
        if (!offered)
            return;
        buy.Once = Part.IsRecipe || Part.Components.Count > 0;
        bool possible = hero.Items.CanBuy(Part);
        string refusal = hero.Gold < hero.Items.PriceFor(Part) ? "МАЛО" : "НЕТ";
        MobilePanel.SetCapsule(buy, possible ? "КУПИТЬ" : refusal, possible, gold: true);
    }
}
