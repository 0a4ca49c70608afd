using static Kelvo.Sim.Tests.SketchedMap;

namespace Kelvo.Sim.Tests;

public sealed class NavigationTests : SimTest
{
    [Fact]
    public void A_path_goes_round_a_wall_in_straight_clear_legs()
    {
        Use("...#...",
            "...#...",
            "...#...",
            ".......");
        var path = Path(Centre(0, 0), Centre(6, 0));
        Assert.Equal(Centre(6, 0), path[^1]);
        Assert.InRange(path.Count, 2, 4);
        Assert.All(path.Prepend(Centre(0, 0)).Zip(path), leg => Assert.True(KelvoNav.LineClear(leg.First, leg.Second)));
    }

    [Fact]
    public void Nothing_slips_between_cells_that_touch_at_a_corner()
    {
        Use(".#",
            "#.");
        Assert.False(KelvoNav.StepOpen(Centre(0, 0), Centre(1, 1)));
        Assert.Empty(Path(Centre(0, 0), Centre(1, 1)));
        Assert.True(KelvoNav.StepOpen(Centre(1, 0), Centre(1, 1)));
    }

    [Fact]
    public void The_nearest_open_cell_is_found_from_far_inside_closed_ground_and_from_outside_the_map()
    {
        Use("." + new string('#', 40));
        Assert.Equal(0, KelvoUnits.Flat(Centre(0, 0), KelvoNav.NearestWalkable(Centre(35, 0))), 0.01f);
        Assert.Equal(0, KelvoUnits.Flat(Centre(0, 0), KelvoNav.NearestWalkable(new Vector3(-1e20f, 0, 1e20f))), 0.01f);
    }

    [Fact]
    public void Blockers_count_and_a_base_is_closed_only_to_its_enemies()
    {
        Use(".........");
        int first = KelvoNav.AddTempBlocker(Centre(1, 0), 10);
        int second = KelvoNav.AddTempBlocker(Centre(1, 0), 10);
        KelvoNav.RemoveTempBlocker(first);
        KelvoNav.RemoveTempBlocker(first);
        Assert.False(KelvoNav.Walkable(Centre(1, 0)));
        KelvoNav.RemoveTempBlocker(second);
        Assert.True(KelvoNav.Walkable(Centre(1, 0)));

        KelvoNav.AddBaseBlocker(Centre(5, 0), 0, Team.Radiant);
        Assert.True(KelvoNav.LineClear(Centre(0, 0), Centre(8, 0), Team.Radiant));
        Assert.False(KelvoNav.LineClear(Centre(0, 0), Centre(8, 0), Team.Dire));
    }

    [Fact]
    public void Who_keeps_asking_for_a_way_through_a_wall_waits_before_it_and_goes_on_when_it_falls()
    {
        Use("............");
        var hero = Hero("axe", x: 32, z: 32);
        int wall = KelvoNav.AddTempBlocker(Centre(6, 0), 10);
        Insist(3);
        Assert.Equal(Centre(5, 0).X, hero.Position.X, KelvoUnits.U(10));

        KelvoNav.RemoveTempBlocker(wall);
        Insist(3);
        Assert.Equal(Centre(11, 0).X, hero.Position.X, KelvoUnits.U(10));

        void Insist(float seconds)
        {
            for (float left = seconds; left > 0; left -= 0.1f)
            {
                hero.Orders.MoveTo(Centre(11, 0));
                Run(0.1f);
            }
        }
    }

    [Fact]
    public void A_cut_tree_opens_its_cells_and_grows_back_only_when_the_hero_has_left()
    {
        Use("............", "............");
        Trees.Init([At(Cell, Cell)]);
        var hero = Hero("axe", x: 250, z: 32);
        Assert.False(KelvoNav.Walkable(Centre(0, 0)));
        Trees.Cut(Trees.All[0], regrow: 1);
        Run(3);
        Assert.True(KelvoNav.Walkable(Centre(0, 0)));

        hero.Position = Centre(11, 0);
        Run(Trees.RegrowRetry + 0.1f);
        Assert.False(KelvoNav.Walkable(Centre(1, 1)));
    }

    [Fact]
    public void Ground_in_the_middle_of_a_wood_opens_only_when_a_way_leads_there()
    {
        Use("########", "......##", "......##", "########");
        Trees.Init([At(3 * Cell, 2 * Cell), At(5 * Cell, 2 * Cell)]);
        Trees.Cut(Trees.All[1]);
        Assert.False(KelvoNav.Walkable(Centre(5, 1)));
        Assert.Equal(Centre(1, 1), KelvoNav.NearestWalkable(Centre(5, 1)));

        Trees.Cut(Trees.All[0]);
        Assert.True(KelvoNav.Walkable(Centre(5, 1)));
        Assert.NotEmpty(Path(Centre(0, 1), Centre(5, 1)));
    }

    [Fact]
    public void Holes_in_the_height_field_take_the_nearest_known_height()
    {
        Use("^????.");
        Assert.Equal([128, 128, 128, 128, 0, 0, 0], Enumerable.Range(-1, 7).Select(x => KelvoHeight.Ground((x + 0.5f) * Cell, 1)));
        Use("??");
        Assert.False(KelvoHeight.Ready);
    }

    private static List<Vector3> Path(Vector3 from, Vector3 to)
    {
        List<Vector3> waypoints = [];
        KelvoNav.Path(from, to, Team.None, waypoints);
        return waypoints;
    }
}
