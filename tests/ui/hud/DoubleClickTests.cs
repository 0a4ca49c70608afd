namespace Kelvo.Ui.Tests;

/// <summary>Many people click twice where once is enough, and the second click falls on whatever the first has brought about.</summary>
public sealed class DoubleClickTests : HudInputTest
{
    private const string Body = "Overlays/Shop/Sheet/Body/";

    private static readonly Vector2 OpenGround = new(700, 450);

    [Theory]
    [InlineData("Shop", "Overlays/Shop")]
    [InlineData("Menu", "Overlays/Settings")]
    [InlineData("Level", "Overlays/Hero")]
    [InlineData("Ping", "Overlays/Map")]
    [InlineData("Minimap/Expand", "Overlays/Map")]
    [InlineData("TopBar", "Overlays/Score")]
    [InlineData("Madstone", "Overlays/NeutralPicker")]
    [InlineData("Chat", "ChatWheel")]
    [InlineData("Courier", "Hud/CourierPanel")]
    public void What_it_opens_stays_open(string button, string opened)
    {
        DoubleClick(CentreOf(button));

        Assert.True(At(opened).ActiveSelf);
        Assert.Empty(Sent);
    }

    [Theory]
    [InlineData("shop")]
    [InlineData("hero")]
    [InlineData("map")]
    [InlineData("score")]
    [InlineData("settings")]
    public void What_lies_under_a_panel_that_it_closes_is_not_meant(string panel)
    {
        Hud.OpenScreen(panel);
        var close = Hud.Overlays.Children.Single(sheet => sheet.ActiveSelf).Object.FindDeep("Close")!.Get<UiRect>()!;

        DoubleClick(close.ScreenArea.Center);

        Assert.False(Hud.PanelOpen);
        Assert.Empty(Sent);
    }

    [Theory]
    [InlineData("item_flask", 1)]
    [InlineData("item_enchanted_mango", 2)]
    [InlineData("item_cyclone", 1)]
    public void It_uses_two_of_a_thing_only_where_two_do_more_than_one(string item, int uses)
    {
        GiveItem(item);
        DoubleClick(CentreOf("Items/Slot0"));
        Wait(0.5f);

        Assert.Equal(uses, Sent.Count(command => command.Type == CommandType.UseItem));
    }

    [Fact]
    public void It_does_not_use_the_item_that_takes_the_place_of_a_used_one()
    {
        GiveItem("item_enchanted_mango");
        DoubleClick(CentreOf("Items/Slot0"), () =>
        {
            Hero.Items.Sell(Hero.Items.Bag[0]);
            GiveItem("item_faerie_fire");
        });

        Assert.Single(Sent);
    }

    [Fact]
    public void Quick_buy_and_the_shop_sell_one_built_item_but_parts_by_the_handful()
    {
        Hero.AddGold(9999);
        Sync();
        DoubleClick(CentreOf("QuickBuy"));
        Assert.Single(Sent);

        Hud.OpenShop();
        var shop = At("Overlays/Shop").Get<MobileShop>()!;
        foreach (var (item, count) in (ReadOnlySpan<(string, int)>)[("item_magic_wand", 1), ("item_branches", 2)])
        {
            Sent.Clear();
            Wait(0.5f);
            shop.Select(ItemDef.Get(item));
            DoubleClick(At(Body + "Detail/Buy").ScreenArea.Center);
            Assert.Equal(Enumerable.Repeat(GameCommand.Buy(item), count), Sent);
        }
    }

    [Fact]
    public void A_plus_learns_and_does_not_cast_but_two_points_are_spent_at_full_speed()
    {
        var ability = Hud.AbilityButtons[0];
        var plus = ability.Rect.Find("Learn")!;
        DoubleClick(plus.ScreenArea.Center);
        Assert.Equal(Enumerable.Repeat(GameCommand.Learn(ability.Slot.Index), 2), Sent);

        Wait(0.5f);
        Sent.Clear();
        DoubleClick(plus.ScreenArea.Center, () =>
        {
            Hero.Learn(Hero.Abilities[ability.Slot.Index]);
            Sync();
        });
        Wait(0.1f);
        Click(plus.ScreenArea.Center);
        Assert.Equal(GameCommand.Learn(ability.Slot.Index), Assert.Single(Sent));
    }

    [Fact]
    public void On_the_ground_it_is_two_orders_unless_something_waited_for_the_first()
    {
        DoubleClick(OpenGround);
        Assert.Equal([CommandType.Move, CommandType.Move], SentTypes);

        Sent.Clear();
        GiveItem("item_quelling_blade");
        var tree = Trees.All.MinBy(tree => Vector3.Distance(tree.Position, Hero.Position))!;
        Hud.Rig.LookAt(tree.Position);
        Click(CentreOf("Items/Slot0"));
        var trunk = Hud.Rig.Cam.WorldToScreenPoint(tree.Position).AsVector2();
        DoubleClick(trunk);
        Assert.Equal(GameCommand.UseItemOnTree(0, tree.Index), Assert.Single(Sent));

        Wait(0.3f);
        Click(trunk);
        Assert.Equal([CommandType.UseItem, CommandType.Move], SentTypes);
    }

    [Fact]
    public void Whoever_goes_on_clicking_at_the_ground_that_the_chat_wheel_has_left_walks()
    {
        Click(CentreOf("Chat"));
        Wait(0.5f);
        DoubleClick(OpenGround);
        Assert.DoesNotContain(CommandType.Move, SentTypes);

        DoubleClick(OpenGround);
        DoubleClick(OpenGround);
        Assert.Contains(CommandType.Move, SentTypes);
    }

    [Fact]
    public void Whoever_closes_the_chat_wheel_and_then_holds_the_ground_beneath_steers()
    {
        Click(CentreOf("Chat"));
        Wait(0.5f);
        Click(OpenGround);
        Wait(0.16f);
        Post(InputKind.PointerDown, OpenGround);
        Wait(0.3f);
        Assert.DoesNotContain(CommandType.Move, SentTypes);

        Wait(0.2f);
        Assert.Contains(CommandType.Move, SentTypes);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_the_map_it_teleports_and_does_not_walk_away_or_ping(bool rooted)
    {
        GiveItem(ItemNames.TpScroll);
        Hud.Hero.Items.Tp!.CanUse = !rooted;
        Click(CentreOf("Actions/ItemButtons/Tp"));
        DoubleClick(At("Overlays/Map/MapFrame").ScreenArea.Center);

        Assert.All(Sent, command => Assert.Equal(CommandType.Teleport, command.Type));
        Assert.Equal(rooted, Hud.PanelOpen);
        Assert.Equal(rooted ? 2 : 1, Sent.Count);
    }

    [Fact]
    public void It_buys_back_once_and_confirms_a_trinket_once_or_the_second_would_be_refused()
    {
        Hero.AddGold(9999);
        Hero.Kill(default);
        Sync();
        Wait(1.5f);
        DoubleClick(At("Death/Card/Buyback").ScreenArea.Center);
        Assert.Equal(GameCommand.Buyback(), Assert.Single(Sent));

        Sent.Clear();
        Hud.Hero.NeutralTrinkets[0] = Hud.Hero.NeutralEnhancements[0] = "item_flask";
        Hud.Hero.Neutral = new NeutralState { OptionsTier = 0, PendingTier = 0, TrinketCount = 1, EnhancementCount = 1 };
        Click(CentreOf("Madstone"));
        Wait(0.5f);
        const string Picker = "Overlays/NeutralPicker/Sheet/Body/";
        foreach (string card in (ReadOnlySpan<string>)["T0", "E0"])
            Click(At(Picker + card).ScreenArea.Center);
        DoubleClick(At(Picker + "Confirm").ScreenArea.Center);
        Assert.Equal(GameCommand.ChooseNeutral(0, 0, 0), Assert.Single(Sent));
    }

    private static void DoubleClick(Vector2 point, Action? meanwhile = null)
    {
        Click(point);
        meanwhile?.Invoke();
        Wait(0.16f);
        Click(point);
        Wait(0.1f);
    }
}
