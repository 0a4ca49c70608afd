using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The item shop: categories, a grid of tiles, the selected item's detail, and the hero's bag and stash. Elements are rebuilt only when
/// the player chooses something else; changes of the mirrors restyle them in place, so that a press is never lost to a snapshot.
/// </summary>
public sealed partial class MobileShop : MobilePanel
{
    private const float CategoriesWidth = 340;
    private const float DetailWidth = 680;
    private const float FootHeight = 112;

    private static readonly Vector2 TileSize = new(154, 112);

    private readonly ShopCatalog catalog = new();
    private readonly List<(ShopCategory Category, Image Face)> categoryButtons = [];
    private readonly List<ShopTile> tiles = [];
    private ShopCategory category = ShopCatalog.Guide;
    private string query = "";
    private ItemDef? selected;
    private UiRect grid = null!;
    private ScrollView gridScroll = null!;
    private TextField search = null!;
    private Label gold = null!;
    private HeroDef? guidedHero;
    private readonly ValueWatch<ItemDef?> owned = new();
    private ShopState? shownState;

    // Gold and stock timers change without an event, and a refresh that finds nothing new costs next to nothing.
    protected override int RefreshEveryFrames => 1;

    private HeroMirror Hero => hud.Hero;

    private InventoryMirror Items => hud.Hero.Items;

    public static MobileShop Build(MobileHud hud, UiRect parent)
    {
        var shop = Create<MobileShop>(hud, parent, "Shop");
        shop.Sheet(Caps("KELVO_Shop_Category_Shop", "ЛАВКА"));
        shop.BuildHead();
        shop.BuildCategories();
        shop.grid = Scroll(shop.body, "Grid", out shop.gridScroll, 20, 10);
        Fill(shop.gridScroll.Rect, CategoriesWidth + 20, 0, DetailWidth + 20, FootHeight);
        shop.BuildDetail();
        shop.BuildFoot();
        return shop;
    }

    public override void Refresh()
    {
        if (guidedHero != Hero.Def)
            StartGuide();
        ForgetOwnedIfGone();
        if (OwnedChanged() | Change(ref shownState, State()))
            Restyle();
    }

    /// <summary>Shows an item in the detail column.</summary>
    public void Select(ItemDef? item)
    {
        selectedOwned = null;
        ShowDetailOf(item);
        Restyle();
    }

    /// <summary>Turns a label written in capitals into an ordinary word.</summary>
    private static string Cap(string text) => text.Length > 1 && !text.Any(char.IsLower) ? text[0] + text[1..].ToLowerInvariant() : text;

    private static UiRect TileGrid(UiRect parent, string name, Vector2 cell, Vector2 spacing) =>
        MobileUi.Rect(parent, name).Object.Add(new GridLayout { CellSize = cell, Spacing = spacing }).Rect;

    private bool OwnedChanged()
    {
        for (int slot = 0; slot < footSlots.Count; slot++)
            owned.Add(OwnedIn(slot)?.Def);
        return owned.Changed();
    }

    private ShopState State() => new(
        Hero.Gold, Items.Tp?.Def, Items.InShop, Items.InSecretShop, Items.CanBuySecret, CanDeliver, selectedOwned?.SellPrice, hud.QuickItem,
        selected is null ? 0 : Items.StockCount(selected), selected is null ? 0 : (int)Items.StockNextIn(selected),
        Hero.HasShard, Hero.HasScepter);

    private void StartGuide()
    {
        guidedHero = Hero.Def;
        categoryButtons[0].Face.Rect.Find("Icon")!.Get<Image>()!.Sprite = MobileHud.HeroPortrait(Hero.Npc);
        FillGrid();
        Select(MobileHud.Recommended(Hero.Def).Select(ItemDef.Get).FirstOrDefault(item => item is not null));
    }

    private void BuildHead()
    {
        search = SearchField(head, "Search", Localize("KELVO_Shop_Search_Field_Default", "Поиск предметов"));
        Pin(search.Rect, Anchor.ML, 640, 72, 250);
        search.Changed += text =>
        {
            query = text.Trim();
            FillGrid();
        };

        Fill(headNote.Rect, 920, 0, 370, 0);

        gold = GoldOn(Pin(Panel(head, "Gold", "pill").Rect, Anchor.MR, 220, 62, -130));
    }

    private void BuildCategories()
    {
        var list = Scroll(body, "Categories", out var scroll, 14, 6);
        scroll.Rect.SetAnchors(Vector2.Zero, Vector2.UnitY).SetOffsets(new Vector2(0, FootHeight), new Vector2(CategoriesWidth, 0));
        foreach (var (key, fallback, categories) in ShopCatalog.Groups)
        {
            if (key.Length > 0)
                Prefer(SectionLabel(list, "Header", Localize(key, fallback)).Rect, height: 44);
            foreach (var entry in categories)
                BuildCategoryButton(list, entry);
        }
    }

    private void BuildCategoryButton(UiRect list, ShopCategory entry)
    {
        var face = Panel(list, entry.Id, "card", raycast: true);
        Prefer(face.Rect, height: 64);
        bool isGuide = entry == ShopCatalog.Guide;
        if (isGuide)
            Pos(Img(face.Rect, "Icon").Rect, 12, 12, 71, 40);
        else if (catalog.SectionOf(entry).Items is [var first, ..])
            Pos(Img(face.Rect, "Icon", first.IconSprite).Rect, 12, 12, 55, 40);
        Fill(Fitted(Txt(face.Rect, "T", Cap(entry.Title), 25, Ink, TextAlign.MiddleLeft, Semi), 20).Rect, 96, 0, 8, 0);
        OnClick(face.Rect, () =>
        {
            category = entry;
            query = "";
            search.SetQuietly("");
            FillGrid();
        });
        categoryButtons.Add((entry, face));
    }

    private IEnumerable<ShopSection> Sections()
    {
        if (query.Length > 0)
            return [ShopCatalog.Search(query)];
        return category == ShopCatalog.Guide ? ShopCatalog.GuideFor(MobileHud.Recommended(Hero.Def)) : [catalog.SectionOf(category)];
    }

    private void FillGrid()
    {
        foreach (var (entry, face) in categoryButtons)
            face.Sprite = S(entry == category && query.Length == 0 ? "panel_hi" : "card");
        Clear(grid);
        tiles.Clear();
        foreach (var section in Sections().Where(section => section.Items.Count > 0))
        {
            Prefer(SectionLabel(grid, "Header", section.Title).Rect, height: 36);
            var cells = TileGrid(grid, "Tiles", TileSize + new Vector2(0, 38), new Vector2(18, 10));
            tiles.AddRange(section.Items.Select(item => new ShopTile(cells, item, TileSize, Select)));
        }
        if (tiles.Count == 0)
            Prefer(Txt(grid, "Nothing", "Ничего не найдено", 26, Muted, font: Regular).Rect, height: 120);
        gridScroll.JumpTo(0);
        Restyle();
    }

    private void Restyle()
    {
        gold.Text = Num(Hero.Gold);
        headNote.Text = Items.InShop ? "" : "Вы далеко от лавки: покупки ждут в тайнике, пошлите за ними курьера.";
        foreach (var tile in tiles)
        {
            bool owned = Items.Has(tile.Item.Name, true) || Items.CourierItems.Contains(tile.Item.Name) || IsConsumed(tile.Item);
            bool affordable = Hero.Gold >= Items.PriceFor(tile.Item) && Items.StockCount(tile.Item) > 0;
            tile.Show(affordable, owned, tile.Item == selected);
        }

        RestyleDetail();
        RestyleFoot();
    }

    /// <summary>All that the sheet shows besides the items in the bag and the stash.</summary>
    private readonly record struct ShopState(
        int Gold, ItemDef? Scroll, bool InShop, bool InSecretShop, bool CanBuySecret, bool CanDeliver, int? SellPrice, string? QuickItem,
        int Stock, int NextIn, bool HasShard, bool HasScepter);
}
