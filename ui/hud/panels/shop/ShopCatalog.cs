namespace Kelvo.Ui;

/// <summary>A button of the shop's left column.</summary>
internal sealed record ShopCategory(string Id, string Key, string Fallback)
{
    public string Title => GameData.Localize(Key, Fallback);
}

/// <summary>Items under one header.</summary>
internal sealed record ShopSection(string Title, IReadOnlyList<ItemDef> Items);

/// <summary>What the shop offers: its categories, the hero's guide and the search.</summary>
internal sealed class ShopCatalog
{
    public static readonly ShopCategory Guide = new("hero", "KELVO_Tooltip_topbar_guide", "Руководство");

    /// <summary>The categories in order; a group without a key has no header.</summary>
    public static readonly (string Key, string Fallback, ShopCategory[] Categories)[] Groups =
    [
        ("", "", [Guide]),
        ("KELVO_Shop_Category_Basics", "ОСНОВНЫЕ",
        [
            Subshop("consumables", "Расходники"),
            Subshop("attributes", "Атрибуты"),
            Subshop("weapons_armor", "Снаряжение"),
            Subshop("misc", "Разное"),
        ]),
        ("KELVO_Shop_Category_Upgrades", "УЛУЧШЕНИЯ",
        [
            Subshop("basics", "Аксессуары"),
            Subshop("support", "Поддержка"),
            Subshop("magics", "Магия"),
            Subshop("defense", "Броня"),
            Subshop("weapons", "Оружие"),
            Subshop("artifacts", "Вооружение"),
        ]),
        ("", "", [Subshop("secretshop", "Потайная лавка")]),
    ];

    private const int EarlyCount = 5;
    private const int CoreCount = 4;
    private const int MaxFound = 60;

    private static readonly string[] StartItems =
    [
        "item_tango", "item_flask", "item_clarity", "item_branches", "item_faerie_fire", "item_circlet", "item_slippers",
            "item_ward_observer",
    ];

    private readonly Json sections = Resources.Json("GameData/shops") ?? Json.NewObject();

    /// <summary>The items with these names that exist and can be bought.</summary>
    public static List<ItemDef> OnSale(IEnumerable<string?> names) =>
        [.. names.Select(ItemDef.Get).OfType<ItemDef>().Where(item => item.Purchasable)];

    public static IEnumerable<ShopSection> GuideFor(IReadOnlyList<string> recommended) =>
    [
        new(GameData.Localize("KELVO_Item_Build_Starting_Items", "Начальные предметы"), OnSale(StartItems)),
        new(GameData.Localize("KELVO_Item_Build_Early_Game", "Ранняя игра"), OnSale(recommended.Take(EarlyCount))),
        new(GameData.Localize("KELVO_Item_Build_Core_Items", "Основные предметы"), OnSale(recommended.Skip(EarlyCount).Take(CoreCount))),
        new(GameData.Localize("KELVO_Item_Build_Late_Items", "Поздняя игра"), OnSale(recommended.Skip(EarlyCount + CoreCount))),
    ];

    /// <summary>The items whose name or alias holds a text, whatever its case.</summary>
    public static ShopSection Search(string query) => new(
        GameData.Localize("KELVO_Shop_Search_Results_Title", "РЕЗУЛЬТАТЫ ПОИСКА"),
        [.. ItemDef.All.Values.Where(item => item is { Purchasable: true, IsRecipe: false } && Matches(item, query)).Take(MaxFound)]);

    public ShopSection SectionOf(ShopCategory category) =>
        new(category.Title, OnSale(sections[category.Id]?.Items.Select(name => name.Text) ?? []));

    private static bool Matches(ItemDef item, string query) =>
        KelvoText.Mentions(item.LocalizedName, query)
        || KelvoText.Mentions(GameData.Localize("KELVO_SearchAlias_Ability_" + item.Name, ""), query);

    private static ShopCategory Subshop(string id, string fallback) => new(id, "KELVO_SUBSHOP_" + id.ToUpperInvariant(), fallback);
}
