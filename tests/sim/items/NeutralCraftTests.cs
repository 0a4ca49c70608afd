namespace Kelvo.Sim.Tests;

public sealed class NeutralCraftTests : ItemTest
{
    private readonly HeroUnit hero;
    private readonly HeroUnit ally;

    public NeutralCraftTests()
    {
        hero = Player("axe", x: 320);
        ally = Player("lina", x: 5000);
        SetClock(NeutralItemsDef.Get(0)!.StartTime);
    }

    private NeutralPlayer Own => NeutralItems.Of(hero);

    private static IEnumerable<GroundItem> Lying => Pickups.All.OfType<GroundItem>().Where(item => item.Available);

    [Fact]
    public void The_last_creep_of_a_camp_drops_a_bundle_that_flies_to_its_killer_and_is_shared()
    {
        var creeps = Camp(3);
        Kill(creeps[0], hero);
        Kill(creeps[1], hero);
        Assert.Empty(Lying);

        Kill(creeps[2], hero);
        var bundle = Assert.Single(Lying);
        Run(LootLaunch.LaunchTime / 2);
        Assert.True(bundle.Position.Y > KelvoUnits.U(250));
        Run(LootLaunch.LaunchTime);

        Assert.Empty(Lying);
        Assert.Equal(bundle.Item!.Value("madstone_primary"), Own.Current);
        Assert.Equal(bundle.Item.Value("madstone_secondary"), NeutralItems.Of(ally).Current);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_camp_of_golems_drops_one_bundle_whenever_their_shards_die(bool shardsFirst)
    {
        var golems = Camp(2, "mud_golem");
        foreach (var golem in golems)
        {
            Kill(golem, hero);
            if (shardsFirst)
                KillShards();
        }
        KillShards();

        Assert.Contains(Unit.All, unit => unit.Def.Name == MudGolemRockDestroy.Shard);
        Assert.Single(Lying);

        void KillShards() => Unit.All.FindAll(unit => unit.Def.Name == MudGolemRockDestroy.Shard).ForEach(shard => Kill(shard, hero));
    }

    [Fact]
    public void Changing_the_enhancement_keeps_the_share_of_health()
    {
        Wear(hero, "item_enhancement_brawny");
        hero.Health = hero.MaxHealth / 2;

        ChooseFrom("item_kobold_cup", "item_enhancement_vital");

        Assert.Equal(0.5f, hero.Health / hero.MaxHealth, 0.001f);
    }

    [Fact]
    public void Nothing_drops_before_the_first_tier_or_for_a_team_at_its_limit()
    {
        SetClock(World.MatchTime - 10);
        Kill(Camp(1)[0], hero);

        SetClock(World.MatchTime + 20);
        Own.Acquired = NeutralItems.Of(ally).Acquired = NeutralItems.Limit;
        Kill(Camp(1)[0], hero);

        Assert.Empty(Lying);
    }

    [Fact]
    public void What_the_collector_has_no_room_for_goes_to_its_allies()
    {
        Own.Acquired = NeutralItems.Limit - 1;

        Kill(Camp(1)[0], hero);
        Run(1);

        Assert.Equal((1, 4, 5), (Own.Current, NeutralItems.Of(ally).Current, Own.Found));
    }

    [Fact]
    public void A_contested_bundle_falls_to_the_ground_where_the_enemy_may_take_it()
    {
        var rival = Player("lion", x: -700, Team.Dire);
        Kill(Camp(1)[0], hero);
        Run(2);
        Assert.Single(Lying);

        rival.Orders.MoveTo(Vector3.Zero);
        RunUntil(() => NeutralItems.Of(rival).Current > 0);
        Assert.Equal(0, Own.Current);
    }

    [Fact]
    public void Tiers_are_crafted_in_turn_offer_the_worn_trinket_again_and_the_last_one_grows_dearer()
    {
        Assert.Equal(CommandResult.Failed, Execute(GameCommand.CraftNeutral()));
        NeutralItems.Give(Own, 1000, hero);

        for (int craft = 0; craft < 6; craft++)
        {
            int tier = NeutralItems.CraftTier(Own);
            var def = NeutralItemsDef.Get(tier)!;
            string? worn = hero.Items.Neutral?.Def.Name;
            int before = Own.Current;

            Assert.Equal(CommandResult.Ok, Execute(GameCommand.CraftNeutral()));
            Assert.Equal(def.CraftCost + (craft == 5 ? def.RecraftCost : 0), before - Own.Current);
            Assert.Equal(def.TrinketOptions, Own.Trinkets[tier]!.Distinct().Count());
            Assert.True(worn is null || worn == Own.Trinkets[tier]![^1]);
            Assert.Equal(tier == 4, NeutralItems.CanCraft(Own));

            Assert.Equal(CommandResult.Failed, Execute(GameCommand.ChooseNeutral(tier, def.TrinketOptions, 0)));
            Assert.Equal(CommandResult.Ok, Execute(GameCommand.ChooseNeutral(tier, 0, 1)));
            Assert.Equal(CommandResult.NeutralTierChosen, Execute(GameCommand.ChooseNeutral(tier, 1, 0)));
            Assert.Equal(Own.Trinkets[tier]![0], hero.Items.Neutral!.Def.Name);
            Assert.Equal(def.EnhancementLevel(Own.Enhancements[tier]![1]), hero.Items.NeutralPassive!.Level);
            Assert.Single(hero.Modifiers.OfType<Enchantment>());
        }
    }

    [Theory]
    [InlineData("item_dormant_curio", "item_kobold_cup", 2)]
    [InlineData("item_weighted_dice", "item_kobold_cup", 1)]
    public void The_curio_makes_the_next_trinket_stronger(string worn, string chosen, int level)
    {
        Wear(hero, worn);

        ChooseFrom(chosen, "item_enhancement_vital");

        Assert.Equal(level, hero.Items.Neutral!.Level);
    }

    [Fact]
    public void A_bauble_that_is_kept_strengthens_the_enhancement_more()
    {
        var bauble = Wear(hero, "item_enchanters_bauble");
        float plain = hero.HealthRegen;

        ChooseFrom(bauble.Def.Name, "item_enhancement_vital");

        float factor = 1 + (V(bauble, "enchantment_bonus_base") + V(bauble, "enchantment_bonus_growth")) / 100;
        Assert.Same(bauble, hero.Items.Neutral);
        Assert.Equal(factor * V(hero.Items.NeutralPassive!, "health_regen"), hero.HealthRegen - plain, 0.001f);
    }

    private static HeroUnit Player(string name, float x, Team team = Team.Radiant) =>
        MatchServer.AddPlayer(Hero(name, team, x), bot: false, link: null).Hero!;

    private static Unit[] Camp(int size, string kind = "kobold")
    {
        var camp = new NeutralCamps.Camp();
        for (int i = 0; i < size; i++)
        {
            var creep = Creep(Team.Neutral, name: NeutralSpawnTable.Prefix + kind);
            creep.Camp = camp;
            camp.Units.Add(creep);
        }

        return [.. camp.Units];
    }

    private CommandResult Execute(GameCommand command) => hero.Controller!.Execute(command).Result;

    private void ChooseFrom(string trinket, string enhancement)
    {
        Own.Trinkets[0] = [trinket];
        Own.Enhancements[0] = [enhancement];
        Assert.Equal(CommandResult.Ok, Execute(GameCommand.ChooseNeutral(0, 0, 0)));
    }
}
