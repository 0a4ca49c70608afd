namespace Kelvo.Engine.Tests;

public sealed class SimplifierTests
{
    [Fact]
    public void Each_level_of_a_ball_is_smaller_closed_and_about_as_round_as_it_says()
    {
        var builder = new MeshBuilder();
        builder.Add(Shapes.Icosphere(1, 3), Matrix4x4.Identity, new Paint(Color.White, Color.White));
        var mesh = builder.ToMesh();
        var levels = MeshSimplifier.LevelsOf(mesh);
        mesh.SetSimplerLevels(levels);

        Assert.InRange(levels[^1].Indices.Length, 12, mesh.IndexCount / 10);
        Assert.Same(mesh, mesh.Within(levels[0].Error / 2));
        Assert.All(levels, level =>
        {
            var triangles = level.Indices.Select(mesh.GetPosition).Chunk(3).ToList();
            var edges = triangles.SelectMany(corners => corners.Select((from, i) => (From: from, To: corners[(i + 1) % 3]))).ToHashSet();
            Assert.Equal(level.Indices.Length, mesh.Within(level.Error).IndexCount);
            Assert.All(edges, edge => Assert.Contains((edge.To, edge.From), edges));
            Assert.All(triangles, corners => Assert.InRange(((corners[0] + corners[1] + corners[2]) / 3).Length(), 1 - level.Error, 1));
        });
    }

    [Fact]
    public void A_lit_rim_is_not_drawn_down_into_the_dark_below_it()
    {
        var bell = Shapes.Lathe(9, [new(0.95f, 0), new(1, 0.14f), new(0.92f, 0.25f), new(0.42f, 1.15f)]);
        var builder = new MeshBuilder();
        builder.Add(bell.ToneBy(point => point.Y > 0 ? 1 : 0), Matrix4x4.Identity, new Paint(Color.Black, Color.White));
        var mesh = builder.ToMesh();
        var colors = mesh.GetVertices<MeshVertex>().ToArray();

        var levels = MeshSimplifier.LevelsOf(mesh);

        Assert.NotEmpty(levels);
        foreach (int[] corners in levels.SelectMany(level => level.Indices.Chunk(3)))
        {
            var places = Array.ConvertAll(corners, mesh.GetPosition);
            if (Vector3.Cross(places[1] - places[0], places[2] - places[0]).Y > 0)
                Assert.All(corners, corner => Assert.Equal(Color.White, colors[corner].Color));
        }
    }
}
