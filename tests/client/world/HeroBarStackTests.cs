namespace Kelvo.Client.Tests;

public sealed class HeroBarStackTests : ClientWorldFixture
{
    private const float Distance = 10;

    private readonly HeroBarStack bars = new(new Vector2(2, 1));

    [Fact]
    public void Bars_that_would_cross_rise_one_above_the_other_and_come_down_when_their_heroes_part()
    {
        Send(MyHero(), Row(2, kind: EntityKind.Hero), Row(3, kind: EntityKind.Hero), Row(4, kind: EntityKind.Hero));

        Assert.Equal([0, 0.1f, 1, 2], Heights((2, new(0.5f, 0.4f)), (3, new(0, 0)), (4, new(-1, 0.3f)), (MyId, new(5, 0.1f))));
        Assert.Equal([0, 0.3f, 0.4f], Heights((2, new(2.5f, 0.4f)), (3, new(0, 0)), (4, new(-2.5f, 0.3f))));
    }

    private float[] Heights(params (int Hero, Vector2 Place)[] heroes)
    {
        bars.Clear();
        foreach (var (hero, place) in heroes)
            bars.Add(ClientWorld.Get(hero)!, new Vector3(place, -Distance), Matrix4x4.Identity);

        bars.Arrange(Vector3.UnitY, dt: 1);
        return [.. bars.Bars.ToArray().Select(bar => MathF.Round(bar.Anchor.Y, 3)).Order()];
    }
}
