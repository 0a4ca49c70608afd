namespace Kelvo.Sim.Tests;

public sealed class RiverTests : SimTest
{
    [Theory]
    [InlineData(1, 0, 0, 150)]
    [InlineData(2, 60, 0, 75)]
    [InlineData(1, 180, 0, 0)]
    [InlineData(3, 0, 0, 0)]
    [InlineData(1, 0, 400, 0)]
    public void The_current_speeds_a_hero_by_how_it_faces(int type, float yaw, float aside, float bonus)
    {
        River(type);
        var hero = Hero("axe", z: aside);
        float plain = hero.MoveSpeed;

        hero.Orders.SetYaw(yaw);
        Step();

        Assert.Equal(plain + bonus, hero.MoveSpeed, 0.1f);
        hero.Position = At(0, 1000);
        Step();
        Assert.Null(hero.Find<PathMoveSpeed>());
    }

    [Fact]
    public void A_creep_is_carried_only_once_a_hero_has_dominated_it()
    {
        River(1);
        var hero = Hero("axe", z: 500);
        var creep = Creep();
        Step();
        Assert.Null(creep.Find<PathMoveSpeed>());

        hero.Items.Give(ItemDef.Get("item_helm_of_the_dominator"));
        hero.Items.Use(hero.Items.Bag[0], target: creep);

        RunUntil(() => creep.Find<PathMoveSpeed>() is not null);
        Assert.Equal(hero, creep.PlayerOwner);
    }

    [Fact]
    public void The_real_river_carries_along_all_of_its_arms()
    {
        UseRealMap(preGame: 600);
        var hero = Hero("axe");
        foreach (var river in MapData.RiverPaths)
        {
            foreach (var (from, to, type) in river.Nodes.Zip(river.Nodes.Skip(1), river.Types))
            {
                hero.Position = KelvoHeight.Snap((from + to) / 2);
                hero.Object.Rotation = Maths.LookRotation((to - from).Flat());
                Run(0.2f);
                Assert.Equal(type is 1 or 2 ? PathMoveSpeed.MaxBonus : 0, hero.Find<PathMoveSpeed>()?.Bonus);
            }
        }
    }

    private static void River(int type) => new SceneObject("River").Add(
        new RiverCurrents([new MapData.RiverPath { Nodes = [At(-1000), At(1000)], Radius = [300, 300], Types = [type] }]));
}
