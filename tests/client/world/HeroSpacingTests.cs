namespace Kelvo.Client.Tests;

public sealed class HeroSpacingTests : ClientWorldFixture
{
    private const float NarrowestMissile = 75;

    [Fact]
    public void Heroes_in_one_place_are_shown_beside_each_other_and_step_back_when_they_part()
    {
        Vector3[] places = [default, new(0.1f, 0, 0.1f), new(0.2f, 0, -0.2f)];
        Send(MyHero(), Row(2, 0, EntityKind.Hero) with { Pos = places[1] }, Row(3, 0, EntityKind.Hero) with { Pos = places[2] });
        Wait(1);
        ClientEntity[] heroes = [ClientWorld.Me!, ClientWorld.Get(2)!, ClientWorld.Get(3)!];
        Assert.Equal(places, heroes.Select(hero => hero.ViewPos));
        Assert.All([(0, 1), (0, 2), (1, 2)], pair => Assert.True(Vector3.Distance(Shown(pair.Item1), Shown(pair.Item2)) > 2.5f));
        Assert.All(heroes, hero => Assert.InRange(KelvoUnits.Flat(hero.FigurePos, hero.ViewPos), 0, hero.HullRadius + NarrowestMissile));

        Send(MyHero(), Row(2, -20, EntityKind.Hero), Row(3, 20, EntityKind.Hero));
        Wait(5);
        Assert.Equal([0, -20, 20], heroes.Select(hero => hero.FigurePos.X));

        Send(MyHero(), Row(2, 5, EntityKind.Hero), Row(3, 20, EntityKind.Hero));
        Wait(5);
        Assert.Equal(default, Shown(0));
        Assert.True(Shown(1).X > 5.5f);

        const float Moment = 0.1f;
        Send(MyHero(), Row(2, 20, EntityKind.Hero), Row(3, 0.5f, EntityKind.Hero));
        Wait(Moment);
        Assert.True(Shown(2).X > 2.5f);

        Vector3 Shown(int hero) => heroes[hero].View!.Position;
    }
}
