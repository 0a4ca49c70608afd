namespace Kelvo.Engine.Tests;

public sealed class ShapeTests
{
    private static readonly Paint White = new(Color.White, Color.White);

    private static readonly Dictionary<string, (Shape Shape, float Volume)> Solids = new()
    {
        ["box"] = (Shapes.Box(new Vector3(1, 2, 3), 0.05f), 6),
        ["lathe drawn downward"] = (Shapes.Lathe(32, [new(1, 2), new(1, 0)]), 2 * MathF.PI),
        ["ball"] = (Shapes.Ball(1, 32), 4.19f),
        ["icosphere"] = (Shapes.Icosphere(1, 3), 4.19f),
        ["gem"] = (Shapes.Gem(1, 3, 4, 0.3f), 2),
        ["tube along x"] = (Shapes.Tube(32, [Vector3.Zero, Vector3.UnitX, 2 * Vector3.UnitX], [1]), 2 * MathF.PI),
        ["tube with a point twice"] = (Shapes.Tube(32, [Vector3.Zero, Vector3.Zero, 2 * Vector3.UnitX], [1]), 2 * MathF.PI),
        ["box that tapers to a point"] = (Shapes.Box(new Vector3(1, 3, 1), 0, taper: Vector2.Zero), 1),
        ["notched plate, clockwise"] = (Shapes.Plate([new(0, 0), new(0, 2), new(1, 1), new(2, 2), new(2, 0)], 1, 0.01f), 3),
        ["ring"] = (Shapes.Ring(2, 0.5f, 32, 32), 9.87f),
        ["sheet"] = (Shapes.Sheet(new SheetForm(2, 2, 5, 0, 0, 0, 4, 4)), 0.35f),
    };

    public static TheoryData<string> Names => [.. Solids.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void A_solid_is_closed_and_faces_outward_also_when_mirrored(string name)
    {
        var (shape, volume) = Solids[name];
        var builder = new MeshBuilder();

        // Away from the origin, a hole or a turned triangle changes the signed volume a lot.
        var vertices = builder.Add(shape, Matrix4x4.CreateScale(-1, 1, 1) * Matrix4x4.CreateTranslation(20, 30, 40), White).ToArray();

        float signed = vertices.Chunk(3).Sum(corners => Vector3.Dot(corners[0].Position, AreaNormal(corners))) / 6;
        Assert.InRange(signed, volume * 0.96f, volume * 1.02f);
        Assert.All(vertices.Chunk(3), corners => Assert.True(Vector3.Dot(corners[0].Normal, AreaNormal(corners)) > 0));
    }

    [Fact]
    public void A_shape_without_height_or_placed_flat_still_faces_up()
    {
        var builder = new MeshBuilder();
        builder.Add(Shapes.Box(new Vector3(1, 0, 1), 0), Matrix4x4.Identity, White);
        builder.Add(Shapes.Gem(1, 2, 4, 0.5f), Matrix4x4.CreateScale(1, 0, 1), White);

        Assert.Equal(2 + 4, builder.Vertices.ToArray().Chunk(3).Count(corners => corners[0].Normal.Y > 0.99f));
    }

    [Fact]
    public void Occlusion_darkens_what_lies_under_a_roof_and_leaves_the_roof_bright()
    {
        var builder = new MeshBuilder();
        builder.Add(Shapes.Box(new Vector3(1, 0.2f, 1), 0), Matrix4x4.CreateTranslation(0, 0.1f, 0), White);
        builder.Add(Shapes.Box(new Vector3(6, 0.2f, 6), 0), Matrix4x4.CreateTranslation(0, 0.6f, 0), White);

        builder.BakeOcclusion(new OcclusionOptions(Reach: 2));

        var upward = builder.Vertices.ToArray().Where(vertex => vertex.Normal.Y > 0.9f).ToLookup(vertex => vertex.Position.Y > 0.5f);
        Assert.All(upward[true], vertex => Assert.Equal(1, vertex.Occlusion));
        Assert.InRange(upward[false].Max(vertex => vertex.Occlusion), 0.1f, 0.4f);
    }

    private static Vector3 AreaNormal(MeshVertex[] corners) =>
        Vector3.Cross(corners[1].Position - corners[0].Position, corners[2].Position - corners[0].Position);
}
