namespace Kelvo.Sim.Tests;

public sealed class InventoryTests : ItemTest
{
    private readonly HeroUnit hero;

    public InventoryTests() => hero = Hero("pudge");

    [Theory]
    [InlineData("item_swift_blink", "item_phase_boots", "item_travel_boots")]
    [InlineData("item_travel_boots", "item_phase_boots", "item_swift_blink")]
    public void The_fastest_boots_count_once_and_other_speed_adds_in_any_order(params string[] bag)
    {
        float before = hero.MoveSpeed;
        foreach (string name in bag)
            Give(hero, name);

        float expected = Speed("item_travel_boots") + Speed("item_swift_blink");
        Assert.Equal(before + expected, hero.MoveSpeed, 0.01f);

        static float Speed(string item) => Def(item).Value("bonus_movement_speed", 1) + Def(item).Value("bonus_movement", 1);
    }

    [Fact]
    public void A_cooldown_group_covers_items_that_arrive_while_it_runs()
    {
        var blink = Give(hero, "item_blink");
        Use(hero, blink, point: At(500));

        Assert.Equal(blink.CooldownEnd, Give(hero, "item_swift_blink").CooldownEnd);
        Assert.Equal(500, KelvoUnits.Flat(hero.Position, Vector3.Zero), 50f);
    }

    [Fact]
    public void A_given_item_is_walked_over_and_works_only_for_its_purchaser_unless_it_is_shareable()
    {
        var ally = Hero("lina", x: 700);
        float own = hero.MaxHealth;
        float allied = ally.MaxHealth;
        var heart = Give(hero, "item_heart");
        Assert.Equal(CommandResult.CantGiveToEnemy, ItemOrders.Give(hero, heart, Hero("lion", Team.Dire, z: 2000)));

        hero.Controller!.Execute(GameCommand.GiveItem(0, ally.Id));
        hero.Controller.Execute(GameCommand.MoveTo(At(-300)));
        RunUntil(() => hero.WithinRadius(At(-300), 0));
        Assert.True(hero.Items.Holds(heart));

        Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(GameCommand.GiveItem(0, ally.Id)));
        RunUntil(() => ally.Items.Holds(heart));

        Assert.Equal((own, allied), (hero.MaxHealth, ally.MaxHealth));
        Assert.Equal(CommandResult.CantSell, ally.Items.SellOrder(heart));

        ally.Controller!.Execute(GameCommand.GiveItem(0, hero.Id));
        RunUntil(() => hero.Items.Holds(heart));
    }

    [Fact]
    public void A_stack_that_builds_an_item_waits_while_that_has_no_room()
    {
        var lily = Def("item_famango");
        var greatLily = Def("item_great_famango");
        var stack = Give(hero, lily.Name);
        while (hero.Items.Give(Def("item_blink")))
        {
        }

        stack.Charges = 3;
        lily.BuildsInto.Add(greatLily.Name);
        greatLily.Components.AddRange([lily.Name, lily.Name, lily.Name]);
        try
        {
            hero.Items.Give(lily);
            Assert.Equal(4, stack.Charges);

            hero.Items.Remove(hero.Items.Bag[1]);
            hero.Items.Give(lily);
            Assert.Equal((2, greatLily), (stack.Charges, hero.Items.Bag[1]?.Def));
        }
        finally
        {
            lily.BuildsInto.Clear();
            greatLily.Components.Clear();
        }
    }

    [Fact]
    public void The_gem_and_the_rapier_drop_on_a_real_death_only()
    {
        Give(hero, ItemNames.Gem);
        Give(hero, RapierLogic.Name);
        Give(hero, ItemNames.Aegis);

        Kill(hero);
        Assert.Empty(Scenes.FindAll<GroundItem>());
        hero.RespawnNow();
        Kill(hero);

        Assert.Equal([ItemNames.Gem, RapierLogic.Name], Scenes.FindAll<GroundItem>().Select(ground => ground.Def.Name).Order());
        Assert.Empty(hero.Items.Equipped);
    }
}
