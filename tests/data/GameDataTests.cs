namespace Kelvo.Data.Tests;

public sealed class GameDataTests : DataTest
{
    [Theory]
    [InlineData("heroes", null)]
    [InlineData("units", null)]
    [InlineData("abilities", null)]
    [InlineData("items", null)]
    [InlineData("items", """{ "item_blink": { "ItemCo""")]
    [InlineData("units", "[]")]
    [InlineData("localization/kelvo_russian", """{ "token": {} }""")]
    public void A_missing_or_damaged_document_is_named_and_leaves_nothing_half_loaded(string document, string? json)
    {
        Write(document, json);
        Assert.Contains(document, Assert.Throws<GameDataException>(() => GameData.Load()).Message);
        Assert.False(GameData.Loaded);

        Resources.ClearOverrides();
        Assert.NotNull(GameData.Hero("npc_kelvo_hero_axe"));
    }

    [Fact]
    public void A_unit_takes_missing_keys_from_its_ancestors_even_in_a_ring()
    {
        Write("units", """
            {
              "child": { "include_keys_from": "parent", "Own": "child" },
              "parent": { "include_keys_from": "child", "Own": "parent", "Inherited": "parent" }
            }
            """);

        var child = GameData.Unit("child")!.Raw;
        Assert.Equal(("child", "parent"), (KV.Str(child, "Own"), KV.Str(child, "Inherited")));
        Assert.Equal("parent", KV.Str(GameData.Unit("parent")!.Raw, "Own"));
    }

    [Fact]
    public void An_addon_replaces_the_one_before_and_reverts_without_a_trace()
    {
        var blink = ItemDef.Get("item_blink")!;
        int charges = blink.InitialCharges;
        string block = blink.Raw.ToString();

        GameData.ApplyAddonOverrides(Json.Parse("""{ "KELVOAbilities": { "item_blink": { "Added": "1" } } }"""), null);
        GameData.ApplyAddonOverrides(Json.Parse("""{ "KELVOAbilities": { "item_blink": { "ItemInitialCharges": "2" } } }"""), null);
        Assert.Equal((2, null), (blink.InitialCharges, blink.Raw["Added"]));

        GameData.RevertAddonOverrides();
        Assert.Equal((charges, block), (blink.InitialCharges, blink.Raw.ToString()));
    }

    [Theory]
    [InlineData("#TITLE", null, "later")]
    [InlineData("sword", null, "меч")]
    [InlineData("#unknown", null, "unknown")]
    [InlineData("unknown", "fallback", "fallback")]
    public void A_token_finds_its_text_or_what_stands_in_for_it(string token, string? fallback, string text)
    {
        Write("localization/kelvo_russian", """{ "title": "earlier", "sword:n": "#|m|#меч" }""");
        Write("localization/abilities_russian", """{ "Title": "later" }""");
        GameData.Load();

        Assert.Equal(text, GameData.Localize(token, fallback));
    }

    [Fact]
    public void Recipes_link_parts_and_results_both_ways()
    {
        Write("items", """
            {
              "item_a": {}, "item_b": {}, "item_c": {}, "item_whole": {},
              "item_recipe_whole": {
                "ItemRecipe": "1", "ItemCost": "200", "ItemResult": "item_whole",
                "ItemRequirements": { "01": "item_a;item_a;item_b*", "02": "item_c" }
              }
            }
            """);

        var whole = ItemDef.Get("item_whole")!;
        Assert.Equal(["item_a", "item_a", "item_b"], whole.Components);
        Assert.Equal((200, 2, 2), (whole.RecipeCost, whole.RecipeSets.Count, whole.RecipeSets[0].Upgrade));
        Assert.Equal(["item_whole"], ItemDef.Get("item_a")!.BuildsInto);
        Assert.Empty(ItemDef.Get("item_c")!.BuildsInto);
        Assert.All(ItemDef.All.Values.Except([whole]), part => Assert.Equal([whole], part.CombinesInto));
    }
}
