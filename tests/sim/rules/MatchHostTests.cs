using System.Runtime.CompilerServices;

namespace Kelvo.Sim.Tests;

public sealed class MatchHostTests : ItemTest
{
    [Fact]
    public void A_match_without_its_map_does_not_start()
    {
        ExpectErrors();

        Assert.Throws<MatchStartException>(() => MatchHost.Start(new MatchConfig { Humans = [Seat("axe", Team.Radiant)] }));
        Assert.Empty(Unit.All);
    }

    [Fact]
    public void A_duel_is_lost_with_the_second_death()
    {
        var config = new MatchConfig { Mode = MatchMode.Mid1v1, Humans = [Seat("axe", Team.Radiant), Seat("axe", Team.Dire)] };
        UseRealMap();
        MatchHost.Start(config);
        var loser = config.Humans[0].Unit!;
        var winner = config.Humans[1].Unit!;
        var ancient = BuildingUnit.AllBuildings.Single(building => building is { Kind: BuildingKind.Ancient, Team: Team.Radiant });

        Kill(loser, winner);
        Assert.True(ancient.IsAlive);
        loser.RespawnNow();
        Kill(loser, winner);
        Assert.False(ancient.IsAlive);
    }

    [Fact]
    public void A_second_match_has_full_shops_no_old_timers_and_the_same_outcome()
    {
        string first = PlayShortMatch();

        Assert.Equal(first, PlayShortMatch());
    }

    [Fact]
    public void Nothing_keeps_the_units_of_a_finished_match_alive()
    {
        List<WeakReference> units = [ReflectASpell(), .. ListeningUnits(), .. UnitsOfAShortMatch()];
        NewWorld();
        Step();
        GC.Collect();

        Assert.Empty(units.Select(unit => (unit.Target as Unit)?.Object.Name).OfType<string>());
    }

    private static HumanSeat Seat(string hero, Team team) => new() { Hero = HeroDef.NamePrefix + hero, Team = team };

    /// <summary>Touches everything that outlives a hero: stock, the tome count, the teleport queue and first blood.</summary>
    private string PlayShortMatch()
    {
        var config = new MatchConfig { PreGame = 0, Humans = [Seat("axe", Team.Radiant)] };
        config.Lineup = BotLineup.Pick([(config.Humans[0].Hero, Team.Radiant)], HeroPool.Ported(), _ => 0);
        UseRealMap(seed: 5);
        MatchHost.Start(config);
        var hero = config.Humans[0].Unit!;
        var wards = Def(ItemNames.ObserverWard);
        Assert.Equal(ShopStock.InitialCount(wards), ShopStock.Count(hero.Team, wards));
        while (hero.Items.Buy(wards))
        {
        }

        Use(hero, Give(hero, "item_tome_of_knowledge"));
        hero.Items.Buy(Def(ItemNames.TpScroll));
        hero.Controller!.Execute(GameCommand.Teleport(Vector3.Zero));
        float teleportTime = RunUntil(() => !hero.Orders.IsCasting);
        Kill(MatchServer.Players[^1].Hero!, hero);
        Run(100);
        var units = Unit.All.Select(unit => $"{unit.Position} {unit.Health} {unit.Mana}");
        var heroes = Unit.All.OfType<HeroUnit>().Select(unit => $"{unit.NetWorth} {unit.Xp}");
        return string.Join('\n', [$"{teleportTime} {ShopStock.NextIn(hero.Team, wards)}", .. heroes, .. units]);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<WeakReference> UnitsOfAShortMatch()
    {
        PlayShortMatch();
        return [.. Unit.All.Select(unit => new WeakReference(unit))];
    }

    /// <summary>Units whose passives listen to what happens everywhere.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> ListeningUnits()
    {
        var heroes = HeroPool.Ported().Select(name => ServerMap.SpawnHero(name, Team.Radiant, At(5000))).ToList();
        heroes.ForEach(hero => hero.Abilities.ForEach(slot => slot.SetLevel(1)));
        return [new(Creep(x: -5000, name: "npc_kelvo_creep_goodguys_flagbearer")), .. heroes.Select(hero => new WeakReference(hero))];
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference ReflectASpell()
    {
        var hero = Hero("pudge", level: 20);
        var enemy = Hero("lion", Team.Dire, x: 300, level: 20);
        Give(hero, "item_urn_of_shadows");
        Use(hero, Give(hero, "item_lotus_orb"));
        Use(enemy, Give(enemy, "item_sheepstick"), hero);
        Assert.True(enemy.IsHexed);
        return new WeakReference(hero);
    }
}
