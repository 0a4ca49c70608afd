namespace Kelvo.Engine.Tests;

public class GaitTests
{
    [Fact]
    public void Whatever_touches_the_ground_goes_backward_at_the_stride_of_the_move()
    {
        var treads = Resources.List(Figure.Folder).Select(path => Resources.Load<Figure>(path)!)
            .SelectMany(figure => figure.Recipe.Activities.Where(entry => entry.Move.Treads).Select(entry => (figure, entry.Move)))
            .ToList();

        Assert.NotEmpty(treads);
        Assert.All(treads, tread =>
        {
            var (figure, move) = tread;
            var gait = Gait.Measure(figure.Recipe, figure.Pieces[0].Mesh, move);
            Assert.True(gait is { Speed: > 1, Slip: < 0.2f, Depth: > -0.05f and < 0.1f }, $"{figure.Name}: {gait}");
            Assert.Equal(gait.Speed, move.Stride, 0.01f);
        });
    }
}
