using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The starting items that can be bought before the match, and the gold that is left for them.</summary>
internal sealed class StrategyShop
{
    private const int Across = 3;
    private const float GoldHeight = 62;
    private const float ShopTop = 80;
    private const float HeadHeight = 68;
    private const float ColumnGap = 22;
    private const float Padding = 16;
    private const float TileGap = 12;
    private const float PriceHeight = 28;
    private const float TileAspect = 88f / 64f;
    private const float ErrorSeconds = 2;

    private static readonly Color TooDear = new(0.45f, 0.45f, 0.45f);

    private static readonly (string Id, string Title)[] Shops =
        [("pregame_consumables", "Расходники"), ("pregame_attributes", "Атрибуты"), ("pregame_accessories", "Аксессуары")];

    private readonly List<(ItemDef Item, Image Icon, Label Price)> tiles = [];
    private readonly List<GridLayout> grids = [];
    private readonly UiRect shop;
    private readonly Label goldText;
    private readonly Label error;
    private float errorUntil;
    private int gold;

    public StrategyShop(UiRect parent, Action<string> buy)
    {
        Root = Fill(MobileUi.Rect(parent, "Strategy"));
        goldText = GoldOn(Pos(Panel(Root, "Gold", "pill").Rect, 0, 0, 240, GoldHeight));
        error = Txt(Root, "Error", "", 26, Danger, TextAlign.MiddleLeft, Semi);
        Pos(error.Rect, 264, 0, 700, GoldHeight);

        shop = MobileUi.Rect(Root, "Shop");
        var stock = Resources.Json("GameData/shops");
        foreach (var (index, (id, title)) in Shops.Index())
        {
            var column = EqualColumn(Panel(shop, id).Rect, index, Shops.Length, ColumnGap);
            var heading = Txt(column, "Title", Caps("kelvo_pregame_shop_" + id, title), 24, Gold2, TextAlign.MiddleLeft, Heading);
            TopStrip(heading.Rect, 12, 44, Padding);
            var list = Fill(MobileUi.Rect(column, "Items"), Padding, HeadHeight, Padding, Padding);
            grids.Add(list.Object.Add(new GridLayout { Columns = Across, Spacing = new Vector2(TileGap, TileGap + PriceHeight) }));
            foreach (var item in (stock?[id]?.Items ?? []).Select(name => ItemDef.Get(name.AsString())).OfType<ItemDef>())
                AddTile(list, item, buy);
        }

        WhenResized(Root, Fit);
    }

    public UiRect Root { get; }

    public void ShowGold(int amount)
    {
        gold = amount;
        goldText.Text = Num(amount);
        foreach (var (item, icon, price) in tiles)
        {
            icon.Color = item.Cost > amount ? TooDear : Color.White;
            price.Color = item.Cost > amount ? Dim : Gold;
        }
    }

    public void ShowRefusal(RulesCommand command, CommandResult result)
    {
        errorUntil = Time.Unscaled + ErrorSeconds;
        error.Text = result switch
        {
            CommandResult.CantBuy when ItemDef.Get(command.S)?.Cost > gold => L("kelvo_hud_error_not_enough_gold", "Недостаточно золота"),
            CommandResult.CantSell => L("kelvo_hud_error_cant_sell_item", "Невозможно продать"),
            CommandResult.InventoryFull => L("kelvo_hud_error_cant_purchase_inventory_full", "Нет места"),
            _ => L("kelvo_hud_error_item_out_of_stock", "Нет в наличии"),
        };
    }

    public void Tick()
    {
        if (Time.Unscaled >= errorUntil)
            error.Text = "";
    }

    // The tiles share the width, and the panels are as high as the fullest needs.
    private void Fit()
    {
        float column = (Root.Width - (Shops.Length - 1) * ColumnGap) / Shops.Length;
        float width = (column - 2 * Padding - (Across - 1) * TileGap) / Across;
        var tile = new Vector2(width, width / TileAspect);
        grids.ForEach(grid => grid.CellSize = tile);
        int rows = Maths.Ceil(grids.Max(grid => grid.Rect.Children.Count) / (float)Across);
        TopStrip(shop, ShopTop, HeadHeight + rows * (tile.Y + TileGap + PriceHeight) + Padding);
    }

    private void AddTile(UiRect list, ItemDef item, Action<string> buy)
    {
        var tile = Pressable(Panel(list, item.Name, "slot", raycast: true).Rect, () => buy(item.Name));
        var icon = Img(tile.Rect, "I", item.IconSprite);
        Fill(icon.Rect, 3, 3, 3, 3);
        tile.Target = icon;
        var price = Txt(tile.Rect, "Price", Num(item.Cost), 21, Gold);
        BottomStrip(price.Rect, -PriceHeight - 2, PriceHeight);
        tiles.Add((item, icon, price));
    }
}
