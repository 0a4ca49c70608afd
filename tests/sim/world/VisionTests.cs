using static Kelvo.Sim.Tests.SketchedMap;

namespace Kelvo.Sim.Tests;

public sealed class VisionTests : SimTest
{
    [Theory]
    [InlineData(0, 8, FowViewerType.Ground, false)]
    [InlineData(8, 0, FowViewerType.Ground, true)]
    [InlineData(0, 8, FowViewerType.Flying, true)]
    [InlineData(3, 5, FowViewerType.Ground, true)]
    public void High_ground_is_hidden_from_below_except_right_beside_the_viewer(int from, int to, FowViewerType type, bool seen)
    {
        Use("....^^^^^^");
        var grid = new CellSet();
        new VisionMap().Cast(grid, null, Centre(from, 0), 1000, type);
        Assert.Equal(seen, grid[VisionMap.Index(Centre(to, 0))]);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    [InlineData(0, 1)]
    [InlineData(1, -1)]
    public void A_tree_hides_what_stands_behind_it_until_it_is_cut(int dx, int dz)
    {
        Hero("axe");
        var behind = Creep(x: 640 * dx, z: 640 * dz);
        var opposite = Creep(x: -640 * dx, z: -640 * dz);
        Trees.Init([At(320 * dx, 320 * dz)]);
        UseFog();
        Assert.False(KelvoVision.Visible(behind, Team.Radiant));
        Assert.True(KelvoVision.Visible(opposite, Team.Radiant));

        Trees.Cut(Trees.All[0]);
        Run(0.2f);
        Assert.True(KelvoVision.Visible(behind, Team.Radiant));
    }

    [Fact]
    public void Who_strikes_a_hero_out_of_the_fog_is_seen_from_blow_to_blow()
    {
        var striker = Hero("axe", x: 300);
        var hero = Hero("lina", Team.Dire);
        new TestModifier { Sight = -90 }.On(hero);
        UseFog();
        Assert.False(KelvoVision.Visible(striker, Team.Dire));

        for (int blow = 0; blow < 3; blow++)
        {
            striker.Orders.PerformAttack(hero, striker.Orders.BeginRecord(hero, secondary: false));
            Run(1.7f);
            Assert.True(KelvoVision.Visible(striker, Team.Dire));
        }

        Run(0.4f);
        Assert.False(KelvoVision.Visible(striker, Team.Dire));

        // As a wisp's partner strikes with her, from any distance.
        striker.Orders.PerformAttack(hero);
        Assert.False(KelvoVision.Visible(striker, Team.Dire));
    }

    [Fact]
    public void Vision_that_outlives_its_world_starts_over_with_the_next()
    {
        UseFog();
        KelvoVision.Reveal(At(3000), 200, 100, Team.Radiant);
        Run(5);
        World.Object.DestroyNow();
        var next = new SceneObject("GameWorld").Add<GameWorld>();
        next.Manual = true;
        Hero("axe");
        next.Step();

        Assert.Equal((true, false), (KelvoVision.VisibleAt(At(0), Team.Radiant), KelvoVision.VisibleAt(At(3000), Team.Radiant)));
    }

    [Fact]
    public void Night_shortens_sight_and_a_revealed_spot_runs_out()
    {
        var hero = Hero("axe");
        var dusk = At((hero.Def.DayVision + hero.Def.NightVision) / 2);
        UseFog();
        Assert.True(KelvoVision.VisibleAt(dusk, Team.Radiant));
        World.StartTime = -VisionMap.DayLength;
        Run(0.2f);
        Assert.False(KelvoVision.VisibleAt(dusk, Team.Radiant));

        KelvoVision.Reveal(dusk, 200, 1, Team.Radiant);
        Run(0.5f);
        Assert.Equal((true, false), (KelvoVision.VisibleAt(dusk, Team.Radiant), KelvoVision.VisibleAt(dusk, Team.Dire)));
        Run(0.7f);
        Assert.False(KelvoVision.VisibleAt(dusk, Team.Radiant));
    }
}
