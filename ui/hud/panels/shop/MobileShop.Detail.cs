using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The right column: the selected item, its recipe, what it builds into, and the buttons.
public sealed partial class MobileShop
{
    private const float DetailMargin = 24;
    private const float DetailTextX = 176;
    private const float DetailTextWidth = 456;
    private const int MaxBuildsInto = 10;
    private const string AlreadyWorks = "Уже действует";

    private static readonly Vector2 SmallTileSize = new(104, 76);

    private readonly List<ShopRecipeRow> partRows = [];
    private ShopRecipeRow? recipeRow;
    private UiRect detail = null!;
    private ScrollView detailScroll = null!;
    private Image detailIcon = null!;
    private Label detailName = null!;
    private Label detailPrice = null!;
    private Label detailBody = null!;
    private Label partsLabel = null!;
    private Label intoLabel = null!;
    private UiRect parts = null!;
    private UiRect into = null!;
    private Button buy = null!;
    private Button quick = null!;
    private Button sell = null!;

    private bool CanSell => selectedOwned is { Def.Sellable: true, SellPrice: > 0 };

    private static string SecretShopName => Localize("KELVO_SHOP_NAME_SECRET", "ПОТАЙНАЯ ЛАВКА");

    /// <summary>Asks for the selected item, if it can be bought at this moment.</summary>
    public void Buy() => Buy(selected);

    private void Buy(ItemDef? item)
    {
        if (item is not null && Items.CanBuy(item))
            GameClient.Send(GameCommand.Buy(item.Name));
    }

    private void BuildDetail()
    {
        detail = MobileUi.Rect(body, "Detail").SetAnchors(Vector2.UnitX, Vector2.One)
            .SetOffsets(new Vector2(-DetailWidth, FootHeight), Vector2.Zero);
        Img(detail, "Divider", "white", A(Gold2, 0.15f)).Rect.SetAnchors(Vector2.Zero, Vector2.UnitY)
            .SetOffsets(Vector2.Zero, new Vector2(2, 0));
        var list = Scroll(detail, "List", out detailScroll, DetailMargin, 12);
        Fill(detailScroll.Rect, bottom: 230);

        var top = Prefer(MobileUi.Rect(list, "Head"), height: 116);
        detailIcon = Img(top, "Icon");
        Pos(detailIcon.Rect, 0, 4, TileSize.X, TileSize.Y);
        detailName = Fitted(Txt(top, "Name", "", 38, Ink, TextAlign.MiddleLeft, Heading, shadow: true), 24);
        Pos(detailName.Rect, DetailTextX, 2, DetailTextWidth, 52);
        detailPrice = Fitted(Txt(top, "Price", "", 30, Gold, TextAlign.UpperLeft, shadow: true), 24);
        Pos(detailPrice.Rect, DetailTextX, 56, DetailTextWidth, 68);

        partsLabel = SectionLabel(list, "PartsLabel", Localize("KELVO_SHOP_REQUIREMENTS", "КОМПОНЕНТЫ РЕЦЕПТА"));
        Prefer(partsLabel.Rect, height: 32);
        parts = Column(MobileUi.Rect(list, "Parts"), 6).Rect;
        detailBody = Txt(list, "Body", "", 25, Ink, TextAlign.UpperLeft, Regular);
        intoLabel = SectionLabel(list, "IntoLabel", "Входит в состав");
        Prefer(intoLabel.Rect, height: 40);
        into = TileGrid(list, "Into", SmallTileSize + new Vector2(0, 30), new Vector2(12, 8));
        BuildDetailButtons();
    }

    private void BuildDetailButtons()
    {
        buy = Capsule(detail, "Buy", "", gold: true, 32);
        BottomStrip(buy.Rect, 120, 96, DetailMargin);
        buy.Clicked += Buy;

        var pair = BottomStrip(MobileUi.Rect(detail, "More"), 30, 76, DetailMargin);
        Line(pair, 16).ExpandHeight = true;
        quick = Capsule(pair, "Quick", "", gold: false, 25);
        Prefer(quick.Rect, flexibleWidth: 1);
        quick.Clicked += () =>
        {
            hud.QuickItem = selected?.Name;
            Refresh();
        };
        sell = Capsule(pair, "Sell", Localize("KELVO_InventoryMenu_Sell", "Продать"), gold: false, 25);
        Prefer(sell.Rect, flexibleWidth: 1);
        sell.Clicked += Sell;
    }

    private void ShowDetailOf(ItemDef? item)
    {
        selected = item;
        detail.SetActive(item is not null);
        if (item is null)
            return;
        detailIcon.Sprite = item.IconSprite;
        detailName.Text = item.LocalizedName;
        detailScroll.JumpTo(0);

        // Parts and consumables are bought by the handful.
        buy.Once = item.Components.Count > 0 || item.Name == ItemNames.Shard;

        Clear(parts);
        partRows.Clear();
        partRows.AddRange(item.Components.Select(ItemDef.Get).OfType<ItemDef>()
            .Select(part => new ShopRecipeRow(parts, part, part.LocalizedName, Select, Buy)));
        recipeRow = item.RecipeCost > 0
            ? new ShopRecipeRow(parts, item.Recipe ?? item, Localize("KELVO_Tooltip_ability_item_recipe", "Рецепт"), Select, Buy)
            : null;
        partsLabel.SetActive(partRows.Count > 0);
        parts.SetActive(partRows.Count > 0);

        Clear(into);
        foreach (var whole in ShopCatalog.OnSale(item.BuildsInto).Take(MaxBuildsInto))
            new ShopTile(into, whole, SmallTileSize, Select).Show(affordable: true, owned: false, selected: false);
        intoLabel.SetActive(into.Children.Count > 0);
        into.SetActive(into.Children.Count > 0);
    }

    private void RestyleDetail()
    {
        if (selected is not { } item)
            return;
        int price = hud.QuickBuy.Plan.PartsHaveToMeet(item.Name) ? 0 : Items.PriceFor(item);
        detailPrice.Text = PriceLine(item, price);
        detailBody.Text = BodyText(item, price);
        RestyleRecipe(item);

        string? refusal = Refusal(item, price);
        buy.SetActive(item.Purchasable);
        SetCapsule(buy, refusal ?? Localize("KELVO_SHOP_DETAILS_PURCHASE", "Купить предмет"), refusal is null, gold: true);
        SetCapsule(quick, Localize("KELVO_SHOP_SETQUICKBUY", "Задать быструю покупку"), hud.QuickItem != item.Name, gold: false);
        sell.SetActive(CanSell);
    }

    /// <summary>Each owned item counts for one part only. A part whose own parts are all there costs nothing more.</summary>
    private void RestyleRecipe(ItemDef item)
    {
        var plan = hud.QuickBuy.Plan;
        List<string?> unclaimed = [.. Items.Owned(), .. Items.CourierItems];
        foreach (var row in partRows)
        {
            bool owned = unclaimed.Remove(row.Part.Name) || plan.PartsHaveToMeet(row.Part.Name);
            row.Show(Hero, Items.PriceFor(row.Part), owned, offered: !owned);
        }
        if (recipeRow is null)
            return;
        bool ownsRecipe = unclaimed.Remove(recipeRow.Part.Name);
        recipeRow.Show(Hero, item.RecipeCost, ownsRecipe, offered: !ownsRecipe && plan.PriceWithCourier(item) == item.RecipeCost);
    }

    private string? Refusal(ItemDef item, int price)
    {
        // A scepter beside its blessing still gives its attributes.
        if (IsConsumed(item) && item.Name != ItemNames.Scepter)
            return AlreadyWorks;
        if (hud.QuickBuy.Plan.PartsHaveToMeet(item.Name))
            return "Все части куплены";
        if (Items.StockCount(item) < 1)
            return Localize("kelvo_hud_error_item_out_of_stock", "Предмет отсутствует в лавке");
        if (NeedsSecretShop(item) && !Items.CanBuySecret)
            return Localize("KELVO_Shop_Item_Error_Need_SecretShop", "Доступен в потайной лавке");
        return Hero.Gold < price ? Localize("KELVO_Shop_Item_Error_Cant_Afford", "Недостаточно золота") : null;
    }

    private bool NeedsSecretShop(ItemDef item) => item.SecretShop || Items.PartsNeedSecret(item);

    private string PriceLine(ItemDef item, int price)
    {
        string cost = item.Cost > 0 ? Num(item.Cost) : "";
        string deficit = item.Purchasable && Hero.Gold < price ? "  " + Colored($"не хватает {Num(price - Hero.Gold)}", Deficit) : "";
        return SupplyNote(item) is { } note ? $"{cost}{deficit}\n<size=22>{note}</size>" : cost + deficit;
    }

    private bool IsConsumed(ItemDef item) => hud.QuickBuy.Plan.IsConsumed(item.Name);

    private string? SupplyNote(ItemDef item)
    {
        if (IsConsumed(item))
            return Colored(AlreadyWorks, Radiant);
        if (hud.QuickBuy.Plan.CourierBringsPartOf(item) && !hud.QuickBuy.Plan.PartsHaveToMeet(item.Name))
            return Colored("Часть у курьера: с ней дешевле", Deficit);
        if (ShopStock.Limited(item))
            return StockNote(item);
        return NeedsSecretShop(item) ? SecretShopNote() : null;
    }

    private string StockNote(ItemDef item)
    {
        int count = Items.StockCount(item);
        float nextIn = Items.StockNextIn(item);
        string stock = Localize("KELVO_HUD_Shop_StockAmount", "Кол-во: {u:stock_amount}").Replace("{u:stock_amount}", count.ToString());
        string restock =
            Localize("KELVO_HUD_Shop_Restock", "Нет ещё {s:restock_time}").Replace("{s:restock_time}", $"{MinutesAndSeconds((int)nextIn)}");
        return (count < 1 && nextIn > 0 ? Colored(restock, Deficit) + "  " : "") + Colored(stock, Lumaro.Current);
    }

    private string SecretShopNote() => Items switch
    {
        { InSecretShop: true } => Colored(SecretShopName, Lumaro.CostToComplete),
        { CanBuySecret: true } => Colored($"{Localize("npc_kelvo_courier", "Курьер")} — {SecretShopName}", Lumaro.CostToComplete),
        _ => Colored(Localize("KELVO_GameItems_AvailableAtSecretShop", "Можно найти в потайной лавке"), Lumaro.Current),
    };

    private string BodyText(ItemDef item, int price)
    {
        string missing =
            Localize("KELVO_HUD_Shop_Item_Complete", "Нужно золота: {u:cost_to_complete}").Replace("{u:cost_to_complete}", Num(price));
        string sellPrice = Localize("KELVO_HUD_Item_Tooltip_Sell_Price", "Цена при продаже: {u:sell_price}");
        string lore = KelvoText.Html(KelvoText.TextOf(item, "Lore"));
        string[] paragraphs =
        [
            item.Purchasable && price < item.Cost ? Colored($"<b>{missing}</b>", Lumaro.CostToComplete) : "",
            MobileTooltip.ItemText(item),
            lore.Length > 0 ? Colored($"<i>{lore}</i>", Muted) : "",
            CanSell ? Colored(sellPrice.Replace("{u:sell_price}", Num(selectedOwned!.SellPrice)), Muted) : "",
        ];
        return string.Join("\n\n", paragraphs.Where(paragraph => paragraph.Length > 0));
    }
}
