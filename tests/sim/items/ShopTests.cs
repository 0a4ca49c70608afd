namespace Kelvo.Sim.Tests;

/// <summary>Buying, combining, selling and carrying, on the real map and before the horn, while no gold comes in.</summary>
public sealed class ShopTests : ItemTest
{
    private const float LongPreGame = 100000;

    private readonly HeroUnit hero;
    private readonly Inventory items;
    private readonly CourierUnit courier;

    public ShopTests()
    {
        UseRealMap(LongPreGame);
        hero = ServerMap.SpawnHero("npc_kelvo_hero_axe", Team.Radiant, ServerMap.Spawn(Team.Radiant, 0));
        hero.Orders.autoAcquire = false;
        hero.Gold = 60000;
        MatchServer.AddPlayer(hero, bot: false, null);
        items = hero.Items;
        courier = items.Courier!;
    }

    private Vector3 Away => KelvoNav.NearestWalkable(hero.SpawnPoint - hero.SpawnPoint.Flat().Normalized() * KelvoUnits.U(2500));

    private Vector3 SecretShop =>
        ShopZones.SecretTarget(hero.SpawnPoint, false, out var keeper) ? keeper : throw new InvalidOperationException();

    [Fact]
    public void A_six_item_build_bought_part_by_part_through_the_courier_costs_exactly_its_price()
    {
        string[] build = ["item_power_treads", "item_black_king_bar", "item_greater_crit", "item_assault", "item_manta", "item_heart"];
        hero.Teleport(Away);
        Assert.False(items.InShop);
        foreach (var def in build.Select(Def))
            BuyThroughCourier(def);

        Assert.Equal([.. build.Order()], items.Bag.Select(item => item?.Def.Name).Order());
        Assert.Equal((60000 - items.Bag.Sum(item => item!.Def.Cost), 60000), (hero.Gold, hero.NetWorth));
        Assert.True(items.StashEmpty && courier.Empty);
    }

    [Fact]
    public void Every_recipe_combines_from_any_one_of_its_parts_for_the_rest_of_its_price()
    {
        ShopZones.EasyBuy = true;
        foreach (var def in ItemDef.All.Values.Where(def => def.Purchasable && def.Name != ItemNames.ScepterBlessing))
        {
            foreach (string part in def.Components)
            {
                Array.Clear(items.Bag);
                hero.Gold = def.Cost;
                Assert.True(items.Buy(Def(part)) && items.Buy(def), $"{def} from {part}");
                Assert.Equal((def, 0), (Assert.Single(items.Bag.OfType<Item>()).Def, hero.Gold));
            }
        }
    }

    [Fact]
    public void A_recipe_that_waits_in_the_stash_is_not_bought_again()
    {
        var whole = Def("item_skadi");
        Assert.True(items.Buy(Def(whole.Components[0])));
        hero.Teleport(Away);
        Assert.True(items.Buy(whole));

        Assert.Equal(0, items.PriceFor(whole));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void No_gold_and_no_item_appears_or_vanishes_whatever_the_player_does(int seed)
    {
        var random = new Random(seed);
        var goods = ItemDef.All.Values.Where(KeepsItsWorth).ToArray();
        int expected = Wealth();
        int combined = 0;
        void CountCombining(SimEvent simEvent) => combined += simEvent.Name == "General.Combine" ? 1 : 0;
        SimEvents.Emitted += CountCombining;
        for (int turn = 0; turn < 1500; turn++)
        {
            var upgrades = Possessions().SelectMany(item => item.Def.BuildsInto).Select(Def).Where(KeepsItsWorth);
            var upgrade = Pick([.. upgrades, goods[0]]);
            int action = random.Next(12);
            expected -= action switch
            {
                < 2 => Order(GameCommand.Buy(Pick(goods).Name)),
                < 4 => Order(GameCommand.Buy(upgrade.Name)),
                < 7 => Sell(random.Next(Inventory.TpSlot, 2 * Inventory.Slots)),
                7 => Order(GameCommand.Courier((CourierAbility)random.Next(8))),
                8 => Order(GameCommand.DropItem(random.Next(Inventory.TpSlot, Inventory.Slots), stash: random.Next(4) > 0)),
                9 => MoveTo(Pick([hero.SpawnPoint, Away, SecretShop])),
                10 => Order(GameCommand.Pickup(Scenes.Find<GroundItem>()?.Id ?? 0)),
                _ => random.Next(4) > 0 ? 0 : Die(random.Next(5) > 0 ? hero : courier),
            };
            Step(random.Next(20));
            Assert.True(expected == Wealth(), $"Turn {turn}, action {action}: {Wealth() - expected} gold.");
            Assert.Equal(Possessions().Count(), Possessions().Distinct().Count());
            expected += Refill();
        }

        SimEvents.Emitted -= CountCombining;
        Assert.True(combined >= 10, $"Only {combined} recipes were combined.");

        T Pick<T>(T[] options) => options[random.Next(options.Length)];
    }

    [Fact]
    public void A_purchase_without_room_for_all_its_parts_changes_nothing()
    {
        var def = Def("item_black_king_bar");
        Buy(Def(def.Components[0]));
        while (items.Stash.Count(item => item is null) > 1)
            Buy(Def("item_blink"));

        string?[] before = [.. items.Owned()];
        int gold = hero.Gold;

        Assert.Equal(CommandResult.CantBuy, hero.Controller!.Execute(GameCommand.Buy(def.Name)));
        Assert.Equal(before, items.Owned());
        Assert.Equal(gold, hero.Gold);
    }

    [Fact]
    public void Parts_in_the_stash_complete_a_recipe_in_a_full_bag_on_coming_home()
    {
        var def = Def("item_black_king_bar");
        Buy(Def(def.Components[0]));
        while (items.CanGive(def))
            Buy(Def("item_blink"));

        hero.Teleport(Away);
        Buy(def);
        hero.Teleport(hero.SpawnPoint);
        Run(0.1f);

        Assert.Equal((def, true), (items.Bag[0]!.Def, items.StashEmpty));
    }

    [Fact]
    public void What_a_hero_puts_into_the_stash_stays_there_until_he_comes_home_again()
    {
        Buy(Def("item_blink"));
        Order(GameCommand.DropItem(0, stash: true));
        Buy(Def("item_mitten"));
        Run(1);
        Assert.Equal(("item_mitten", "item_blink"), (items.Bag[0]?.Def.Name, items.Stash[0]?.Def.Name));

        hero.Teleport(Away);
        Run(0.1f);
        hero.Teleport(hero.SpawnPoint);
        Run(0.1f);
        Assert.Equal(("item_blink", true), (items.Bag[1]?.Def.Name, items.StashEmpty));
    }

    [Fact]
    public void Selling_refunds_everything_for_ten_seconds_and_needs_a_shop()
    {
        var blink = Def("item_blink");
        Buy(blink);
        Buy(blink);
        Assert.Equal(0, Sell(0));

        Run(Inventory.FullRefundTime + 1);
        hero.Teleport(Away);
        Assert.Equal(CommandResult.CantSellNoShop, items.SellOrder(items.Bag[1]));
        Kill(hero);
        Assert.Equal(CommandResult.CantSellDead, items.SellOrder(items.Bag[1]));
        hero.RespawnNow();
        Assert.Equal(blink.Cost / 2, Sell(1));
    }

    [Fact]
    public void Scrolls_refused_by_a_full_stash_stay_in_their_slot()
    {
        while (items.Buy(Def("item_blink")))
        {
        }

        var droppableScroll = new ItemDef(ItemNames.TpScroll, Json.Parse("{}"));
        var scrolls = items.Tp = new Item(droppableScroll, hero) { Charges = 3 };

        Assert.Equal(CommandResult.CantMoveToStash, ItemOrders.ToStash(hero, scrolls));
        Assert.Equal((scrolls, 3), (items.Tp, scrolls.Charges));
    }

    [Fact]
    public void Buying_and_returning_travel_boots_makes_no_gold()
    {
        Buy(Def(ItemNames.TpScroll));
        Buy(Def(ItemNames.TpScroll));
        for (int i = 0; i < 3; i++)
        {
            Buy(Def(TravelBootsLogic.Boots));
            items.Sell(items.Bag[0]);
        }

        items.Sell(items.Tp);

        Assert.Equal(60000, hero.Gold);
    }

    [Fact]
    public void Limited_items_run_out_for_one_team_and_come_back()
    {
        var wards = Def(ItemNames.ObserverWard);
        for (int i = 0; i < ShopStock.InitialCount(wards); i++)
            Buy(wards);

        Assert.Equal((false, ShopStock.InitialCount(wards)), (items.CanBuy(wards), ShopStock.Count(Team.Dire, wards)));
        Assert.Equal(KV.Float(wards.Raw, "ItemStockTime"), RunUntil(() => items.CanBuy(wards), limit: 300), 0.1f);
    }

    [Fact]
    public void A_shelf_fills_while_nobody_looks_at_it()
    {
        var rare = new ItemDef("item_rare", Json.Parse("""{ "ItemStockMax": "2", "ItemStockInitial": "0", "ItemStockTime": "2" }"""));
        Run(3);

        Assert.Equal(1, ShopStock.Count(Team.Dire, rare));
    }

    [Fact]
    public void A_stack_is_refunded_as_one_piece()
    {
        Buy(Def("item_flask"));
        Buy(Def("item_flask"));
        items.Sell(Assert.Single(items.Bag.OfType<Item>()));

        Assert.Equal(60000 - Def("item_flask").Cost, hero.Gold);
    }

    [Fact]
    public void A_part_picked_up_from_the_ground_upgrades_the_boots_in_their_slot()
    {
        var whole = Def("item_power_treads");
        Give(hero, whole.Recipe!.Name);
        Give(hero, whole.Components[0]);
        var dropped = GroundItem.Drop(new Item(Def(whole.Components[1]), hero), hero.Position)!;
        hero.Controller!.Execute(GameCommand.Pickup(dropped.Id));
        Run(0.5f);

        Assert.Equal([null, whole, null, null, null, null], items.Bag.Select(item => item?.Def));
    }

    [Fact]
    public void A_courier_takes_its_load_home_when_the_hero_dies_and_keeps_it_through_its_own_death()
    {
        hero.Teleport(Away);
        hero.AddXp(KelvoRules.XpTable[19]);
        Buy(Def("item_blink"));
        courier.Cast(CourierAbility.TakeStashAndDeliver);
        Run(2);
        Kill(hero);
        RunUntil(() => !items.StashEmpty);

        courier.Cast(CourierAbility.TakeStash);
        Step();
        Kill(courier);
        Assert.Equal(CommandResult.Dead, courier.Cast(CourierAbility.Deliver));
        Assert.Equal(145, RunUntil(() => courier.IsAlive, limit: 150), 0.1f);
        Assert.True(courier.HasItemsOf(hero) && courier.FlyingPathing);
    }

    [Fact]
    public void Automatic_delivery_brings_purchases_in_quick_succession_together()
    {
        hero.Teleport(Away);
        courier.Cast(CourierAbility.AutoDeliver);
        foreach (string name in (string[])["item_branches", "item_circlet", "item_javelin"])
        {
            Buy(Def(name));
            Run(1);
        }

        Assert.Equal(2, items.Stash.OfType<Item>().Count());
        RunUntil(() => courier.Empty, limit: 60);
        Assert.Equal(3, items.Bag.OfType<Item>().Count());
    }

    [Fact]
    public void Automatic_delivery_waits_for_the_purchases_in_the_secret_shop()
    {
        hero.Teleport(Away);
        Buy(Def("item_branches"));
        courier.Cast(CourierAbility.AutoDeliver);
        courier.Cast(CourierAbility.GoToSecretShop);
        RunUntil(() => courier.State == CourierState.AtSecretShop, limit: 90);
        Assert.True(items.StashEmpty);

        foreach (string name in (string[])["item_star_ingot", "item_circlet", "item_iron_quilt"])
        {
            Run(6);
            Buy(Def(name));
        }

        RunUntil(() => items.Bag.OfType<Item>().Count() == 4, limit: 120);
    }

    [Fact]
    public void A_courier_that_waits_beside_a_full_bag_never_seems_to_deliver()
    {
        hero.Teleport(Away);
        while (items.Give(Def("item_ghost"))) { }
        Buy(Def("item_branches"));
        courier.Cast(CourierAbility.AutoDeliver);
        RunUntil(() => courier.State == CourierState.Delivering);
        RunUntil(() => courier.State == CourierState.Idle, limit: 60);

        for (int step = 0; step < SimTime.Rate; step++)
        {
            Step();
            Assert.Equal(CourierState.Idle, courier.State);
        }
    }

    [Fact]
    public void The_courier_also_delivers_what_a_teammate_gave()
    {
        var gift = new Item(Def("item_flask"), Hero("lina"));
        items.PutInStash(gift);
        hero.Teleport(Away);
        Deliver();

        Assert.Same(gift, items.Bag[0]);
    }

    /// <summary>Wards merge into a dispenser without a price, boots of travel trade the scrolls in, and upgrades are eaten.</summary>
    private static bool KeepsItsWorth(ItemDef def) => def.Purchasable && !def.Name.Contains("ward_") && !def.Name.Contains("travel_boots")
        && !def.Name.Contains("ultimate_scepter_2") && def.Name != ItemNames.Shard;

    private static int Pieces(Item item) => item.Def.Stackable ? item.Charges / item.Def.InitialCharges : 1;

    private static int Worth(Item item) => item.Def.Cost * Pieces(item);

    private IEnumerable<Item> Possessions() => items.Bag.Concat(items.Stash).Concat(courier.Items).Append(items.Tp).OfType<Item>();

    private int Wealth() => hero.Gold + Possessions().Sum(Worth)
        + Scenes.FindAll<GroundItem>().Sum(ground => ground.Item is null ? ground.Def.Cost : Worth(ground.Item));

    private void Buy(ItemDef def) => Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.Buy(def.Name)));

    private void BuyThroughCourier(ItemDef def)
    {
        if (def.Components.Count > 0)
            BuyThroughCourier(Def(def.Components[0]));

        if (items.PartsNeedSecret(def))
        {
            Assert.Equal(CommandResult.NeedSecretShop, hero.Controller!.Execute(GameCommand.Buy(def.Name)));
            courier.Cast(CourierAbility.GoToSecretShop);
            RunUntil(() => courier.State == CourierState.AtSecretShop, limit: 90);
        }

        Buy(def);
        Deliver();
    }

    private void Deliver()
    {
        courier.Cast(CourierAbility.TakeStashAndDeliver);
        RunUntil(() => items.StashEmpty && courier.Empty, limit: 120);
    }

    // The actions of the random player. Each gives the gold that the rules say it loses.
    private int Order(GameCommand command)
    {
        hero.Controller!.Execute(command);
        return 0;
    }

    private int Sell(int slot)
    {
        var item = items.ItemAt(slot);
        bool fullRefund = SimTime.Now - item?.BoughtAt <= Inventory.FullRefundTime;
        if (hero.Controller!.Execute(GameCommand.Sell(slot)) != CommandResult.Ok)
            return 0;

        return Worth(item!) - (fullRefund ? item!.Def.Cost : item!.Def.Cost / 2);
    }

    private int MoveTo(Vector3 place)
    {
        hero.Teleport(place);
        return 0;
    }

    private int Die(Unit unit)
    {
        int loss = unit == hero && hero.IsAlive ? Math.Min(hero.NetWorth / 40, hero.UnreliableGold) : 0;
        Kill(unit);
        return loss;
    }

    private int Refill()
    {
        int missing = Math.Max(0, 10000 - hero.Gold);
        hero.AddGold(missing);
        return missing;
    }
}
