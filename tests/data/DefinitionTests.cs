namespace Kelvo.Data.Tests;

/// <summary>The store, on small documents of its own.</summary>
public sealed class DefinitionTests : IDisposable
{
    public DefinitionTests()
    {
        Log.ConsoleLevel = LogLevel.Error;
        GameData.Unload();
    }

    public void Dispose()
    {
        Resources.ClearOverrides();
        GameData.Unload();
        MapData.Unload();
    }

    private static void Document(string name, string json) =>
        Resources.Override(GameData.Folder + name, System.Text.Encoding.UTF8.GetBytes(json.Replace('\'', '"')));

    [Fact]
    public void Every_shipped_definition_can_be_built()
    {
        GameData.Load();

        Assert.All(GameData.Abilities!.Members, entry => Assert.NotNull(GameData.Ability(entry.Key)));
        Assert.All(GameData.Units!.Members, entry => Assert.NotNull(GameData.Unit(entry.Key)));
        Assert.All(GameData.Heroes!.Members.SelectMany(entry => GameData.Hero(entry.Key)!.Abilities), name =>
            Assert.NotNull(GameData.Ability(name)));
        Assert.All(ItemDef.All.Values.SelectMany(item => item.Components), part => Assert.NotNull(ItemDef.Get(part)));
        Assert.Equal(NeutralItemsDef.Tiers, NeutralItemsDef.All.Count);
        Assert.All(ChatWheelDef.DefaultWheel, id => Assert.NotNull(ChatWheelDef.Get(id)));
        Assert.NotNull(TauntDef.Default("npc_kelvo_hero_axe"));
        Assert.NotEmpty(TalkerDef.For("npc_kelvo_hero_axe", "TLK_KELVO_KILL"));
        Assert.True(MapData.Load());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("{'item_a': ")]
    [InlineData("[]")]
    public void A_missing_or_damaged_document_is_named_and_nothing_counts_as_loaded(string? items)
    {
        Resources.Override("GameData/items", items is null ? null : System.Text.Encoding.UTF8.GetBytes(items));

        var failure = Assert.Throws<GameDataException>(() => GameData.Load());

        Assert.Contains("GameData/items", failure.Message);
        Assert.False(GameData.Loaded);
    }

    [Fact]
    public void A_damaged_table_of_neutral_items_counts_as_missing()
    {
        Document("neutral_items", "{'neutral_tiers': ");

        Assert.Empty(NeutralItemsDef.All);
    }

    [Fact]
    public void Damaged_looks_cost_only_the_looks()
    {
        foreach (string name in (string[])["cosmetics", "taunts", "loadout_portraits"])
            Document(name, "{'hero': ");

        Assert.Equal((null, null, null), (CosmeticsDef.For("hero"), TauntDef.Default("hero"), GameData.LoadoutPortrait("hero")));
    }

    [Fact]
    public void A_damaged_map_names_the_file_and_the_key()
    {
        Document("map_server", "{'trees': [[1, 2]], 'buildings': [], 'lanes': [], 'creeps': [], 'camps': [], 'spawns': {}}");
        MapData.Unload();

        var failure = Assert.Throws<GameDataException>(() => MapData.Load());

        Assert.Contains("map_server", failure.Message);
        Assert.Contains("trees", failure.Message);
        Assert.False(MapData.Loaded);
    }

    [Fact]
    public void A_unit_takes_keys_from_its_ancestors_then_from_the_base_and_ignores_bare_numbers()
    {
        Document("units", """
            {'npc_kelvo_units_base': {'StatusHealth': '1', 'MovementSpeed': '100'},
             'parent': {'include_keys_from': 'child', 'StatusHealth': '2', 'AttackRange': '5'},
             'child': {'include_keys_from': 'parent', 'AttackRange': '7', 'MovementSpeed': 300}}
            """);

        var child = GameData.Unit("child")!;

        Assert.Equal((2, 7, 100), (child.BaseHealth, child.AttackRange, child.MoveSpeed));
    }

    [Fact]
    public void An_addon_shows_at_once_and_leaves_no_trace_when_applied_twice_and_reverted()
    {
        Document("units", "{'u': {'StatusHealth': '10'}}");
        Document("items", "{'item_a': {'ItemCost': '5'}}");
        var unit = GameData.Unit("u")!;
        var item = ItemDef.Get("item_a")!;
        var items = Json.Parse("""{"KELVOAbilities": {"item_a": {"ItemSellable": "0"}}}""");
        var units = Json.Parse("""{"KELVOUnits": {"u": {"StatusHealth": "99"}}}""");

        GameData.ApplyAddonOverrides(items, units);
        GameData.ApplyAddonOverrides(items, units);
        Assert.Equal((99, false), (unit.BaseHealth, item.Sellable));

        GameData.RevertAddonOverrides();
        Assert.Equal((10, true), (unit.BaseHealth, item.Sellable));
        Assert.False(item.Raw.Has("ItemSellable"));
    }

    [Theory]
    [InlineData("'ItemCost': '5'", true)]
    [InlineData("'ItemCost': '0'", false)]
    [InlineData("'ItemStockMax': '2'", true)]
    [InlineData("'ItemCost': '5', 'ItemStockMax': '2', 'ItemPurchasable': '0'", false)]
    public void An_item_is_on_sale_when_it_has_a_price_or_a_stock(string keys, bool onSale)
    {
        Document("items", $"{{'item_a': {{{keys}}}}}");

        Assert.Equal(onSale, ItemDef.Get("item_a")!.Purchasable);
    }

    [Fact]
    public void Recipes_link_parts_and_results_through_every_requirement_set()
    {
        Document("items", """
            {'item_a': {}, 'item_b': {}, 'item_c': {}, 'item_x': {},
             'item_recipe_x': {'ItemRecipe': '1', 'ItemCost': '30', 'ItemResult': 'item_x',
                               'ItemRequirements': {'01': 'item_a; item_b*', '02': 'item_c;item_c'}}}
            """);

        var result = ItemDef.Get("item_x")!;

        Assert.Equal(["item_a", "item_b"], result.Components);
        Assert.Equal([1, -1], result.RecipeSets.Select(set => set.Upgrade));
        Assert.Equal(30, result.RecipeCost);
        Assert.Empty(ItemDef.Get("item_c")!.BuildsInto);
        Assert.Equal([result], ItemDef.Get("item_c")!.CombinesInto);
        Assert.Equal([result], result.Recipe!.CombinesInto);
    }

    [Theory]
    [InlineData("#PLAIN", null, "text")]
    [InlineData("noun", null, "name")]
    [InlineData("#absent", null, "absent")]
    [InlineData("absent", "fallback", "fallback")]
    public void Texts_are_found_in_any_case_and_lose_their_grammar_marker(string token, string? fallback, string expected)
    {
        Document("localization/kelvo_russian", "{'plain': 'earlier', 'noun:n': '#|m|#name'}");
        Document("localization/hero_demo_russian", "{'plain': 'text'}");
        GameData.Load();

        Assert.Equal(expected, GameData.Localize(token, fallback));
    }

    [Theory]
    [InlineData(0, false, 1)]
    [InlineData(1, false, 2)]
    [InlineData(7, false, 2)]
    [InlineData(0, true, 3)]
    public void The_best_fitting_clip_is_picked_by_weight(int seed, bool hasted, float seconds)
    {
        Document("model_sequences", """
            {'m': {'run': [{'mods': [], 'duration': 1}, {'mods': ['haste'], 'duration': 3}, {'mods': [], 'weight': 3, 'duration': 2}]}}
            """);

        Assert.Equal(seconds, GameData.SequenceDuration("m", "run", hasted ? ["haste"] : null, seed));
    }

    [Theory]
    [InlineData(">0.5, <=1", null, 1f, true)]
    [InlineData(">0.5, <=1", null, 0.5f, false)]
    [InlineData(">0.5", "0.75", null, false)]
    [InlineData("Axe", "axe", null, true)]
    [InlineData("Axe", null, null, false)]
    [InlineData("!=dead", null, null, true)]
    public void Speech_criteria_compare_numbers_and_texts(string expression, string? text, float? number, bool matches) =>
        Assert.Equal(
            matches, new TalkerCriterion("key", expression, 1)
                .Match(text is not null || number is not null, text, number ?? 0, number is not null));
}
