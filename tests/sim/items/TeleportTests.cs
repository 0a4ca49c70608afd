namespace Kelvo.Sim.Tests;

public sealed class TeleportTests : ItemTest
{
    private readonly BuildingUnit tower;
    private readonly float channel = Def(ItemNames.TpScroll).Value("AbilityChannelTime", 1);

    public TeleportTests()
    {
        UseRealMap(preGame: 1000);
        var towers = BuildingUnit.AllBuildings.Where(building => building is { Kind: BuildingKind.Tower, Team: Team.Radiant });
        tower = towers.MinBy(building => building.Position.Flat().Length())!;
    }

    [Fact]
    public void Teleports_to_one_place_queue_up_and_each_uses_a_scroll()
    {
        foreach (float delay in new[] { 0, 2, 2.5f })
        {
            var hero = StartTeleport(tower.Position);

            Assert.Equal(channel + delay, RunUntil(() => !hero.Orders.IsCasting), 0.1f);
            Assert.InRange(hero.DistanceTo(tower), tower.HullRadius, 600);
            Assert.Null(hero.Items.Tp);
        }
    }

    [Fact]
    public void A_root_breaks_the_teleport_and_the_scroll_is_lost()
    {
        var hero = StartTeleport(tower.Position);
        Run(1);

        hero.AddModifier(new ItemRoot(""), null, null, 0.5f);
        Run(channel);

        Assert.True(hero.Items is { InShop: true, Tp: null });
        Assert.Null(hero.Find<TeleportingModifier>());
    }

    [Fact]
    public void Selling_the_scroll_during_its_channel_gives_no_free_trip()
    {
        var hero = StartTeleport(tower.Position);
        int gold = hero.Gold;

        hero.Controller!.Execute(GameCommand.Sell(Inventory.TpSlot));
        Run(channel + 1);

        Assert.Equal((true, gold), (hero.Items.InShop, hero.Gold));
    }

    [Fact]
    public void With_boots_the_hero_follows_a_creep_and_keeps_the_scroll()
    {
        var creep = Creep(Team.Radiant);
        creep.Position = KelvoNav.NearestWalkable(-tower.Position * 0.2f);
        var hero = StartTeleport(creep.Position, TravelBootsLogic.Boots);
        creep.Position = KelvoNav.NearestWalkable(tower.Position + At(400));

        RunUntil(() => !hero.Orders.IsCasting);

        Assert.InRange(hero.DistanceTo(creep), 0, 200);
        Assert.Equal(1, hero.Items.Tp!.Charges);
    }

    [Fact]
    public void Who_teleports_home_for_his_new_boots_has_a_scroll_afterwards()
    {
        var hero = ServerMap.SpawnHero("npc_kelvo_hero_axe", Team.Radiant, tower.Position);
        hero.Gold = 5000;
        hero.Items.Buy(Def(TravelBootsLogic.Boots));
        Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.Teleport()));

        RunUntil(() => hero.Items.Has(TravelBootsLogic.Boots));

        Assert.True(hero.Items.Tp is { Charges: 1, CooldownLeft: > 0 });
    }

    private static HeroUnit StartTeleport(Vector3 point, string bought = ItemNames.TpScroll)
    {
        var hero = ServerMap.SpawnHero("npc_kelvo_hero_axe", Team.Radiant, ServerMap.Spawn(Team.Radiant, 0));
        hero.Gold = 5000;
        hero.Items.Buy(Def(bought));
        Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.Teleport(point)));
        return hero;
    }
}
