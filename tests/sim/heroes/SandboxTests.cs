namespace Kelvo.Sim.Tests;

public sealed class SandboxTests : SimTest
{
    private const string Axe = "npc_kelvo_hero_axe";

    private MatchServer.Player player = null!;

    public SandboxTests() => Start(MatchMode.Demo, HeroDemo.AddonMap);

    public static TheoryData<string> Heroes => [.. HeroPool.Ported()];

    private HeroUnit Own => player.Hero!;

    [Fact]
    public void Outside_the_sandbox_every_action_fails_and_nothing_of_an_earlier_one_is_left()
    {
        var ward = ItemDef.Get("item_ward_observer")!;
        int sandboxStock = ShopStock.Count(Team.Radiant, ward);
        float sandboxCourier = Own.Items.Courier!.MoveSpeed;
        foreach (var action in (DemoAction[])[DemoAction.AllVision, DemoAction.FreeSpells, DemoAction.Night, DemoAction.Pause])
            Do(action);
        Do(DemoAction.TimeScale, 1);

        Start(MatchMode.BotsSolo, MapData.Default);

        Assert.All(Enum.GetValues<DemoAction>(), action => Assert.False(Do(action, npc: Axe)));
        Assert.Equal(1, Time.Scale);
        Assert.Equal(DemoFlags.LaneCreeps | DemoFlags.XpGain | DemoFlags.Regen | DemoFlags.Towers, HeroDemo.Flags);
        Assert.True(ShopStock.Count(Team.Radiant, ItemDef.Get(ward.Name)!) < sandboxStock);
        Assert.True(Own.Items.Courier!.MoveSpeed < sandboxCourier);
        Assert.False(ShopZones.EasyBuy);
    }

    [Theory]
    [InlineData(DemoAction.SpawnAlly, 0, "npc_kelvo_hero_base")]
    [InlineData(DemoAction.ChangeHero, 0, HeroUnit.TargetDummyName)]
    [InlineData(DemoAction.ChangeHero, 0, null)]
    [InlineData(DemoAction.SpawnUnit, 0, "npc_kelvo_roshan")]
    [InlineData(DemoAction.SpawnRune, 7, null)]
    [InlineData(DemoAction.Remove, 0, null)]
    [InlineData(DemoAction.Invulnerable, 1, null)]
    [InlineData((DemoAction)26, 0, null)]
    public void What_the_sandbox_does_not_offer_is_refused(DemoAction action, int target, string? npc) =>
        Assert.False(Do(action, target, npc));

    [Fact]
    public void A_side_holds_five_heroes_and_a_removed_one_makes_room()
    {
        for (int i = 0; i < 5; i++)
            Assert.True(Do(DemoAction.SpawnEnemy, npc: Axe));
        Assert.False(Do(DemoAction.SpawnEnemy, npc: Axe));

        Assert.True(Do(DemoAction.Remove, Spawned()[0]));
        Assert.True(Do(DemoAction.SpawnEnemy, npc: Axe));
    }

    [Fact]
    public void Purchases_are_free_and_the_dummy_outlives_any_blow_also_after_a_reset()
    {
        int gold = Own.Gold;
        MatchServer.Execute(player.Id, GameCommand.Buy("item_rapier"));
        Assert.True(Own.Items.Has("item_rapier"));
        Assert.Equal(gold, Own.Gold);

        Do(DemoAction.SpawnDummy);
        Do(DemoAction.Reset, Spawned()[0]);
        var dummy = Entities.Get<HeroUnit>(Assert.Single(Spawned()))!;
        dummy.TakeDamage(new DamageInfo(Own, null, 1e6f, DamageType.Pure));
        Assert.True(dummy.IsAlive);
    }

    [Fact]
    public void An_enemy_to_practise_on_can_be_hurt_again_after_a_death()
    {
        Do(DemoAction.SpawnEnemy, npc: Axe);
        var enemy = Entities.Get<HeroUnit>(Assert.Single(Spawned()))!;
        Own.Position = enemy.Position + new Vector3(6, 0, 0);
        Kill(enemy, Own);
        Run(5);

        enemy.TakeDamage(new DamageInfo(Own, null, 100, DamageType.Pure));
        Assert.True(enemy.Health < enemy.MaxHealth);
    }

    [Fact]
    public void The_courier_starts_healthy_and_changes_sides_with_its_owner_as_illusions_do()
    {
        var courier = Own.Items.Courier!;
        Assert.Equal(courier.MaxHealth, courier.Health);
        IllusionUnit.Conjure(Own, 1, 60, 100, 100);
        Do(DemoAction.SwapTeam);
        Assert.Equal(Team.Dire, Unit.All.OfType<IllusionUnit>().Single().Team);
        Run(5);
        Assert.Equal((Team.Dire, true, courier.MaxHealth), (courier.Team, courier.InHomeShop, courier.Health));
    }

    [Fact]
    public void Speed_goes_in_steps_and_waits_for_the_end_of_a_pause()
    {
        float[] steps = [0.1f, 0.2f, 0.4f, 0.6f, 0.8f, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
        Assert.Equal([.. steps[1..], 10], steps.Select(speed => HeroDemo.TimeScaleStep(speed, 1)));
        Assert.Equal([0.1f, .. steps[..^1]], steps.Select(speed => HeroDemo.TimeScaleStep(speed, -1)));

        Do(DemoAction.Pause);
        Do(DemoAction.TimeScale, 1);
        Assert.Equal(0, Time.Scale);
        Do(DemoAction.Pause);
        Assert.Equal(2, Time.Scale);
    }

    [Fact]
    public void Waves_march_without_disturbing_the_practice_ground_and_go_when_switched_off()
    {
        Do(DemoAction.SpawnEnemy, npc: Axe);
        Do(DemoAction.SpawnUnit, npc: MeleeCreep);
        var enemy = Entities.Get<Unit>(Spawned()[0])!;
        Own.Orders.autoAcquire = false;
        Run(40);
        Assert.Contains(Unit.All, unit => unit is CreepUnit { IsLaneCreep: true } && unit.Health < unit.MaxHealth);
        Assert.Equal(enemy.MaxHealth, enemy.Health);

        Do(DemoAction.LaneCreeps);
        Run(31);

        Assert.DoesNotContain(Unit.All, unit => unit is CreepUnit { IsLaneCreep: true });
        Assert.Equal(2, Spawned().Count);
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void A_hero_that_is_replaced_or_removed_in_the_middle_of_everything_leaves_nothing_behind(string name)
    {
        Do(DemoAction.LaneCreeps);
        Do(DemoAction.FreeSpells);
        Do(DemoAction.SpawnDummy);
        var dummy = Entities.Get<Unit>(Spawned()[0])!;
        for (int lastCast = 0; lastCast < GameData.Hero(name)!.Abilities.Except(GameData.Hero(name)!.Talents).Count(); lastCast++)
        {
            bool replace = lastCast % 2 == 0;
            Assert.True(Do(replace ? DemoAction.ChangeHero : DemoAction.SpawnAlly, npc: name));
            var hero = replace ? Own : Entities.Get<HeroUnit>(Spawned()[^1])!;
            KeepBusy(hero, dummy, lastCast);

            Assert.True(replace ? Do(DemoAction.ChangeHero, npc: Axe) : Do(DemoAction.Remove, hero.Id));
            Run(3);

            Assert.Equal(
                [Own, dummy, Own.Items.Courier!],
                Unit.All.Where(unit => unit is not (BuildingUnit or CreepUnit)).ToHashSet());
            Assert.DoesNotContain(Unit.All.SelectMany(unit => unit.Modifiers), modifier => modifier.Caster == hero);
            Assert.Empty(Scenes.FindAll<ModifierThinker>());
        }
    }

    /// <summary>Auras, illusions, a delivery, and every ability up to one, which is still under way at the end.</summary>
    private void KeepBusy(HeroUnit hero, Unit target, int lastCast)
    {
        foreach (var gift in (DemoAction[])[DemoAction.MaxLevel, DemoAction.Scepter, DemoAction.Shard])
            Do(gift, hero.Id);
        hero.Items.Give(ItemDef.Get("item_assault"));
        hero.Items.Give(ItemDef.Get("item_radiance"));
        hero.Items.Courier!.Items[0] = new Item(ItemDef.Get("item_branches")!, hero);
        hero.Controller!.Execute(GameCommand.Courier(CourierAbility.Deliver));
        IllusionUnit.Conjure(hero, 1, 60, 100, 100);
        for (int slot = 0; slot <= lastCast; slot++)
        {
            hero.Controller.Execute(GameCommand.CastAt(slot, target.Position, target.Id));
            Run(0.7f);
        }
    }

    private static List<int> Spawned()
    {
        List<int> ids = [];
        HeroDemo.WriteUnits(ids);
        return ids;
    }

    private bool Do(DemoAction action, int target = 0, string? npc = null) =>
        HeroDemo.Handle(player, GameCommand.Demo(action, target, npc)) == CommandResult.Ok;

    private void Start(MatchMode mode, string map)
    {
        NewWorld(map: map);
        var seat = new HumanSeat { Hero = Axe, Team = Team.Radiant };
        MatchHost.Start(new MatchConfig { Mode = mode, PreGame = 0, Humans = [seat] });
        player = seat.Player!;
    }
}
