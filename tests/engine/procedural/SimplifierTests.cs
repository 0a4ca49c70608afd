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
}
