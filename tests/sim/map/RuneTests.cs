namespace Kelvo.Sim.Tests;

public sealed class RuneTests : SimTest
{
    private static RuneSpawner Spawner()
    {
        var spawner = new SceneObject("Runes").Add<RuneSpawner>();
        spawner.spots.AddRange([new("power", At(0)), new("power", At(1000)), new("bounty", At(2000))]);
        return spawner;
    }

    private static RuneType[] Lying() => [.. RuneObject.All.OrderBy(rune => rune.Spot).Select(rune => rune.Type)];

    [Fact]
    public void Bounties_give_way_to_water_and_then_to_one_power_rune()
    {
        Spawner();
        Run(1);
        Assert.Equal([RuneType.Bounty, RuneType.Bounty, RuneType.Bounty], Lying());

        Run(240);
        Assert.Equal([RuneType.Water, RuneType.Water, RuneType.Bounty, RuneType.Bounty], Lying());

        Run(120);
        Assert.Equal([true, false, false], Lying().Select(Runes.IsPower));
    }

    [Fact]
    public void Every_seven_power_runes_hold_each_kind_and_none_follows_itself()
    {
        var spawner = Spawner();

        RuneType[] drawn = [.. Enumerable.Range(0, 7 * 30).Select(_ => spawner.NextPower())];

        Assert.All(drawn.Chunk(7), round => Assert.Equal(Runes.PowerRunes, round.Order()));
        Assert.All(drawn.Zip(drawn.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void A_bounty_pays_the_whole_team_by_the_time_it_appeared()
    {
        HeroUnit[] heroes = [Hero("axe"), Hero("lina", x: 9000), Hero("lion", Team.Dire)];
        int before = heroes[0].Gold;

        Runes.Activate(heroes[0], RuneType.Bounty, createdAt: 480);

        Assert.Equal([52, 52, 0], heroes.Select(hero => hero.Gold - before));
    }

    [Fact]
    public void A_rune_goes_into_an_empty_bottle_and_works_at_once_when_there_is_none()
    {
        var hero = Hero("axe");
        hero.Items.Give(ItemDef.Get("item_bottle"));

        foreach (var type in (RuneType[])[RuneType.Haste, RuneType.DoubleDamage])
        {
            Runes.Order(hero, RuneSpawner.Create(hero.Position + At(500), type));
            RunUntil(() => RuneObject.All.Count == 0);
        }

        Assert.Equal(RuneType.Haste, hero.Items.Get("item_bottle")!.StoredRune);
        Assert.Equal(RuneType.DoubleDamage, Assert.Single(hero.Modifiers.OfType<RuneModifier>()).Rune);
    }

    [Fact]
    public void A_bottled_rune_does_not_go_off_while_its_hero_channels_or_is_dead()
    {
        var hero = Hero("axe");
        hero.Items.Give(ItemDef.Get("item_bottle"));
        Runes.Pickup(hero, RuneSpawner.Create(hero.Position, RuneType.Illusion));
        var bottle = hero.Items.Get("item_bottle")!;
        bottle.StoredRuneExpires = SimTime.Now;

        hero.Orders.BeginChannel(2, null, null, null, null);
        Run(1);
        Assert.True(hero.Orders.IsChanneling);
        Kill(hero);
        Run(1);
        Assert.Equal(RuneType.Illusion, bottle.StoredRune);

        hero.RespawnNow();
        RunUntil(() => bottle.StoredRune is null);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(100)]
    public void Who_is_stunned_beside_a_rune_takes_it_only_afterwards(float distance)
    {
        var hero = Hero("axe");
        hero.AddModifier(new StunModifier(), null, null, 1);

        Runes.Order(hero, RuneSpawner.Create(At(distance), RuneType.Haste));
        Run(0.9f);
        Assert.Single(RuneObject.All);
        RunUntil(() => RuneObject.All.Count == 0, limit: 0.5f);
    }

    [Fact]
    public void The_shield_takes_half_the_heros_health_and_lets_the_rest_through()
    {
        var hero = Hero("axe");
        Runes.Activate(hero, RuneType.Shield);

        hero.TakeDamage(new DamageInfo(null, null, (hero.MaxHealth / 2) + 100, DamageType.Pure));

        Assert.Equal(hero.MaxHealth - 100, hero.Health, 1);
        Assert.Null(hero.Find<RuneShield>());
    }

    [Fact]
    public void Invisibility_fades_in_and_ends_with_an_attack_and_the_illusion_rune_brings_two()
    {
        var hero = Hero("axe");
        Runes.Activate(hero, RuneType.Invisibility);
        Assert.Equal(RuneInvisibility.Fade, RunUntil(() => hero.Invisible), 1);

        hero.Orders.Attack(Creep(x: 100));
        RunUntil(() => !hero.Invisible, limit: 2);

        Runes.Activate(hero, RuneType.Illusion);
        Run(0.5f);
        Assert.Equal(2, Unit.All.OfType<IllusionUnit>().Count());
    }

    [Fact]
    public void Who_splits_at_a_rune_goes_where_he_is_sent_before_his_illusions_appear()
    {
        var hero = Hero("axe");
        Runes.Activate(hero, RuneType.Illusion);
        Step();

        hero.Controller!.Execute(GameCommand.MoveTo(At(-1000)));

        RunUntil(() => hero.Position.X < At(-900).X);
    }
}
