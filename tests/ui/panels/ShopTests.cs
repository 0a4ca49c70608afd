namespace Kelvo.Ui.Tests;

public sealed class ShopTests : PanelTest
{
    private const string Body = "Overlays/Shop/Sheet/Body/";

    public ShopTests() => Hud.OpenShop();

    private MobileShop Shop => At("Overlays/Shop").Get<MobileShop>()!;

    [Fact]
    public void A_tile_is_chosen_and_bought_although_gold_arrives_under_the_finger()
    {
        Tap(At(Body + "Grid/Content/Tiles/item_flask/Bg"), whilePressed: () =>
        {
            Hero.AddGold(500);
            Sync();
        });
        Tap(At(Body + "Detail/Buy"));

        Assert.Equal([GameCommand.Buy("item_flask")], Sent);
    }

    [Fact]
    public void One_coin_short_the_shop_says_so_and_sends_nothing()
    {
        var item = ItemDef.Get("item_blink")!;
        Hero.AddGold(item.Cost);
        Hero.SpendGold(Hero.Gold - item.Cost + 1);
        Shop.Select(item);
        Sync();
        Tap(At(Body + "Detail/Buy"));

        Assert.Contains("не хватает 1", TextOf(At(Body + "Detail/List/Content/Head/Price")));
        Assert.Equal("НЕДОСТАТОЧНО ЗОЛОТА", TextOf(At(Body + "Detail/Buy")));
        Assert.Empty(Sent);
    }

    [Fact]
    public void Two_equal_parts_need_two_copies()
    {
        var item = ItemDef.Get("item_buckler")!;
        string twice = item.Components[0];
        GiveItem(twice);
        Shop.Select(item);

        var rows = At(Body + "Detail/List/Content/Parts").Children.Where(row => row.Name == twice);
        Assert.Equal([true, false], rows.Select(row => row.Find("Owned")!.ActiveSelf));
    }

    [Fact]
    public void An_item_whose_parts_are_all_bought_is_not_offered_again()
    {
        var item = ItemDef.Get("item_abyssal_blade")!;
        GiveItem(ItemDef.Get(item.Components[0])!.Components[0]);
        Hero.Position = KelvoHeight.Snap(Vector3.Zero);
        GiveItem(item.Name);
        Shop.Select(item);

        Assert.All(At(Body + "Detail/List/Content/Parts").Children, row => Assert.True(row.Find("Owned")!.ActiveSelf));
        Tap(At(Body + "Detail/Buy"));
        Assert.Empty(Sent);
    }

    [Fact]
    public void What_a_teammate_bought_is_no_part_of_a_recipe_anywhere()
    {
        var goal = ItemDef.Get("item_black_king_bar")!;
        var teammate = MatchServer.Players[1].Hero!;
        foreach (string part in goal.Components)
            Assert.True(Hero.Items.Receive(new Item(ItemDef.Get(part)!, teammate)));
        Hero.AddGold(goal.Cost - Hero.Gold);
        Shop.Select(goal);
        Sync();

        var parts = At(Body + "Detail/List/Content/Parts").Children.SkipLast(1);
        Assert.All(parts, row => Assert.False(row.Find("Owned")!.ActiveSelf));
        Assert.Equal((goal.Cost, false), (Hud.Hero.Items.PriceFor(goal), new QuickBuyPlan(Hud.Hero).Covered(goal.Name)));
        Assert.True(Hero.Items.Buy(goal));
        Assert.Equal(0, Hero.Gold);
        Assert.Single(Hero.Items.Bag, item => item?.Def == goal);
    }

    [Fact]
    public void What_the_courier_is_bringing_stays_marked_as_bought()
    {
        var tile = At(Body + "Grid/Content/Tiles/item_flask/Bg").Get<Image>()!;
        var plain = tile.Sprite;
        Hero.Position = KelvoHeight.Snap(Vector3.Zero);
        GiveItem("item_flask");
        Assert.True(CourierUnit.Of(Hero)!.Put(Hero.Items.Stash[0]));
        Hero.Items.Stash[0] = null;
        Sync();

        Assert.NotEqual(plain, tile.Sprite);
    }

    [Fact]
    public void The_shop_says_that_a_consumed_upgrade_works()
    {
        Shop.Select(ItemDef.Get(ItemNames.Shard));
        Hero.HasShard = true;
        Sync();

        Assert.Contains("Уже действует", TextOf(At(Body + "Detail/List/Content/Head/Price")));
    }

    [Fact]
    public void A_blessing_that_works_is_offered_neither_by_the_shop_nor_by_quick_buy()
    {
        var blessing = ItemDef.Get(ItemNames.ScepterBlessing)!;
        Hero.AddGold(2 * blessing.Cost);
        Hero.Items.Buy(blessing);
        Shop.Select(blessing);
        Sync();

        Tap(At(Body + "Detail/Buy"));
        Assert.Empty(Sent);
        Assert.NotEqual(blessing.Name, new QuickBuyPlan(Hud.Hero) { QuickItem = blessing.Name }.NextRecommended());
    }

    [Fact]
    public void The_item_that_took_a_picked_items_slot_is_not_sold()
    {
        GiveItem("item_mitten");
        int slot = Array.FindIndex(Hero.Items.Bag, item => item?.Def.Name == "item_mitten");
        var sell = At(Body + "Detail/More/Sell");
        Tap(At(Body + "Foot/S" + slot));
        Tap(sell, whilePressed: () =>
        {
            Hero.Items.Sell(Hero.Items.Bag[slot]);
            GiveItem("item_slippers");
        });
        Assert.Empty(Sent);
        Assert.False(sell.ActiveSelf);

        Tap(At(Body + "Foot/S" + slot));
        Tap(sell);
        Assert.Equal([GameCommand.Sell(slot)], Sent);
    }

    [Fact]
    public void The_search_finds_a_name_with_dots_for_whoever_types_none()
    {
        string name = ItemDef.Get("item_power_treads")!.LocalizedName;
        Assert.Contains('ё', name);
        At("Overlays/Shop/Sheet/Head/Search").Get<TextField>()!.Type(name.Replace('ё', 'е'));

        Assert.Equal(["item_power_treads"], At(Body + "Grid/Content/Tiles").Children.Select(tile => tile.Name));
    }

    [Fact]
    public void The_search_ignores_case_and_a_category_ends_it()
    {
        var search = At("Overlays/Shop/Sheet/Head/Search").Get<TextField>()!;
        search.Type(" " + ItemDef.Get("item_blink")!.LocalizedName.ToUpperInvariant());
        Assert.Equal(["item_blink"], At(Body + "Grid/Content/Tiles").Children.Select(tile => tile.Name));

        Tap(At(Body + "Categories/Content/consumables"));
        Assert.Equal("", search.Text);
        Assert.NotNull(At(Body + "Grid/Content/Tiles").Find("item_tango"));
    }
}
