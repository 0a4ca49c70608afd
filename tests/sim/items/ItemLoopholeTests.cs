namespace Kelvo.Sim.Tests;

public sealed class ItemLoopholeTests : ItemTest
{
    [Theory]
    [InlineData("item_dust")]
    [InlineData("item_faerie_fire")]
    [InlineData("item_refresher")]
    public void A_fresh_copy_is_not_ready_sooner(string name)
    {
        var hero = Hero("lion", level: 20);
        var first = Give(hero, name);
        Use(hero, first);
        hero.Items.Sell(hero.Items.Holds(first) ? first : null);
        Assert.True(Give(hero, name).CooldownLeft > 1);
    }

    [Theory]
    [InlineData("item_mekansm")]
    [InlineData("item_bottle")]
    [InlineData("item_tango")]
    public void What_was_used_is_not_returned_for_the_whole_price(string name)
    {
        var hero = Hero("lion");
        var friend = Hero("axe", x: 100);
        var item = Give(hero, name);
        Assert.Equal(item.Def.Cost, hero.Items.SellPrice(item));
        Use(hero, item, item.Def.Name == "item_tango" ? friend : null);
        item.Charges = item.Def.InitialCharges;
        Assert.Equal(item.Def.Cost / 2, hero.Items.SellPrice(item));
    }

    [Fact]
    public void The_teleport_cooldown_outlasts_the_last_scroll()
    {
        UseRealMap(preGame: 1000);
        var hero = Hero("lion");
        hero.SpawnPoint = hero.Position = ServerMap.Spawn(hero.Team, 0);
        hero.Items.Buy(Def(ItemNames.TpScroll));
        Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.Teleport(hero.SpawnPoint)));
        RunUntil(() => hero.Items.Tp is null);
        hero.Items.Buy(Def(ItemNames.TpScroll));
        Assert.True(hero.Items.Tp!.CooldownLeft > 60);
    }

    [Fact]
    public void The_complimentary_scroll_goes_with_the_travel_boots()
    {
        var hero = Hero("lion");
        hero.RefundGold(10_000);
        Assert.True(hero.Items.Buy(Def(TravelBootsLogic.Boots)));
        Run(1);
        Assert.NotNull(hero.Items.Tp);
        hero.Items.Sell(hero.Items.Bag.Concat(hero.Items.Stash).Single(item => item?.Logic is TravelBootsLogic));
        Step();
        Assert.Null(hero.Items.Tp);
    }

    [Theory]
    [InlineData("item_assault")]
    [InlineData("item_shivas_guard")]
    [InlineData("item_bloodstone")]
    public void A_hostile_aura_spares_the_debuff_immune(string name)
    {
        var plain = Hero("axe", Team.Dire, 200);
        var immune = Hero("axe", Team.Dire, -200);
        new TestModifier { Immune = true }.On(immune);
        Give(Hero("lion"), name);
        Run(1);
        Assert.NotNull(plain.Find<ItemAuraBuff>());
        Assert.Null(immune.Find<ItemAuraBuff>());
    }

    [Fact]
    public void One_tap_of_the_wind_waker_lifts_the_enemy()
    {
        var hero = Hero("lion");
        var enemy = Hero("axe", Team.Dire, 300);
        Assert.Same(enemy, Give(hero, "item_wind_waker").Logic!.PickTarget(Vector3.Zero));
    }

    [Fact]
    public void A_skeleton_earns_for_its_owner_but_breaks_no_potion()
    {
        var owner = Hero("skeleton_king");
        var skeleton = SkeletonUnit.Spawn(owner, null, owner.Position, null)!;
        Assert.Equal((owner, true, false), (Rewards.Credit(skeleton), owner.Owns(skeleton), ItemFx.IsPlayerSource(skeleton)));
    }
}
