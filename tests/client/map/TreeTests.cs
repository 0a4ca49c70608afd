namespace Kelvo.Client.Tests;

public sealed class TreeTests : MapFixture
{
    private const int First = 1000;

    private int Standing => Instances(name => !name.EndsWith("/stump"));

    private int Stumps => Instances(name => name.EndsWith("/stump"));

    [Fact]
    public void A_cut_tree_falls_leaves_a_stump_and_grows_back()
    {
        var tree = KelvoTrees.All[First];
        int all = Standing;
        LookAt(tree.Position);

        KelvoTreeFx.Cut(First);
        KelvoTreeFx.Cut(First);
        Assert.Equal((all - 1, 1, 1), (Standing, Stumps, KelvoTreeFx.FallCount));

        KelvoTreeFx.Tick(10);
        KelvoTreeFx.Regrow(First);
        KelvoTreeFx.Tick(0.1f);
        Assert.Equal((all, 0, 0), (Standing, Stumps, KelvoTreeFx.FallCount));
        Assert.InRange(tree.Shown.M22, 0.01f, tree.Matrix.M22 * 0.9f);

        KelvoTreeFx.Tick(1);
        Assert.Contains(tree.Matrix, tree.Cell!.Matrices);
    }

    [Fact]
    public void A_tree_cut_while_it_grows_leaves_nothing_standing()
    {
        int all = Standing;
        LookAt(KelvoTrees.All[First].Position);
        KelvoTreeFx.Cut(First);
        KelvoTreeFx.Regrow(First);
        KelvoTreeFx.Tick(0.2f);

        KelvoTreeFx.Cut(First);
        KelvoTreeFx.Tick(1);

        Assert.Equal((all - 1, 1), (Standing, Stumps));
    }

    [Theory]
    [InlineData(KelvoQualityLevel.Low, true, 2)]
    [InlineData(KelvoQualityLevel.High, true, 6)]
    [InlineData(KelvoQualityLevel.High, false, 0)]
    public void Only_a_few_trees_in_view_fall_at_once(KelvoQualityLevel level, bool inView, int falls)
    {
        KelvoQuality.Apply(level);
        var place = KelvoTrees.All[First].Position;
        LookAt(inView ? place : -place);

        foreach (var (index, _) in KelvoTrees.All.Index().OrderBy(entry => Vector3.Distance(entry.Item.Position, place)).Take(10))
            KelvoTreeFx.Cut(index);

        Assert.Equal((10, falls), (Stumps, KelvoTreeFx.FallCount));
    }

    [Fact]
    public void A_planted_tree_is_drawn_and_found_but_does_not_outlive_its_match()
    {
        int all = Standing;
        var place = new Vector3(-40, 3, -40);
        KelvoTempTrees.Sync([(Trees.TempIndexBase, place), (Trees.TempIndexBase + 1, -place)]);
        KelvoTempTrees.Sync([(Trees.TempIndexBase, place)]);
        Assert.Equal(all + 1, Standing);
        Assert.Equal(Trees.TempIndexBase, KelvoTempTrees.Nearest(place + Vector3.UnitX, 2, out _));

        var next = MapScene.Build();
        next.SetUpShadows();
        Assert.Equal(-1, KelvoTempTrees.Nearest(place, 2, out _));

        KelvoTempTrees.Add(Trees.TempIndexBase, place);
        Assert.Contains(next.Renderer.Batches.SelectMany(batch => batch.Cells).SelectMany(cell => cell.Matrices),
            matrix => matrix.Translation == place);
    }
}
