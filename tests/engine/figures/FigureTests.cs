namespace Kelvo.Engine.Tests;

public sealed class FigureTests : IDisposable
{
    private const string Puppet = """
        bones root 0,0,0; arm_l<root 1,2,0; hand_l<arm_l 1,1,0; head<root 0,3,0
        hand_l 0,0,0 | ball .1 n4 | FFFFFF>FFFFFF | both
        move raise length2
          arm: 0 0 0 0 | .5 0 0 90 | 1 0 0 90
        move swing
          arm ~ -90, 0, 0
          @head ~ 0, 2(1+t)-up(cos(p/2))*2, 0
        play raise for RAISE
        play swing for SWING
        """;

    private readonly Figure puppet = Figure.Read("puppet", Figure.Bake("puppet", Puppet));

    public void Dispose() => Scenes.Clear(includeKept: true);

    [Theory]
    [InlineData("tail 0,0,0 | ball .1 n4 | FFFFFF", "no bone tail")]
    [InlineData("head 0,0,0 | ball .1 n4 q3 | FFFFFF", "Unknown option q")]
    [InlineData("head 0,0,0 | box 1,1 b.1 | FFFFFF", "3 numbers")]
    [InlineData("head 0,0,0 | cone 1 | FFFFFF", "Unknown shape")]
    [InlineData("head: .5 0 0 0 | .2 1 1 1", "must rise")]
    [InlineData("head ~ sin(p, 0, 0", "not closed")]
    [InlineData("head ~ 1/t, 0, 0", "no value")]
    [InlineData("head 0,0,0 | tube n4 r.1 0,1,0 0,1,0 | FFFFFF", "no surface")]
    [InlineData("head 0,0,0 | sheet 1,1,1 bow0 out0 jag0 0x4 | FFFFFF", "whole number")]
    [InlineData("bones arm_r<root 0,0,0", "arm_r already")]
    [InlineData("height 0", "above 0")]
    [InlineData("amend swing beat40", "from 0 to 1")]
    [InlineData("play dance for IDLE", "no move dance")]
    public void A_mistake_is_reported_with_its_line(string line, string complaint)
    {
        var failure = Assert.Throws<LineFormatException>(() => new FigureRecipe($"{Puppet}\n{line}\n"));

        Assert.Equal(10, failure.Line);
        Assert.Contains(complaint, failure.Message);
    }

    [Fact]
    public void A_replaced_colour_that_no_part_has_is_reported()
    {
        var failure = Assert.Throws<LineFormatException>(() => new FigureRecipe($"recolor 123456 FFFFFF\n{Puppet}"));

        Assert.Contains("123456", failure.Message);
    }

    [Fact]
    public void The_left_hand_is_on_the_figures_left_both_arms_move_alike_and_the_mesh_follows()
    {
        var player = Build(puppet.Clips());

        player.CrossFade(player["RAISE"]!, 0);
        FrameLoop.Run(0.3f);
        Assert.Equal(1.057f, Place(player, "hand_l").Y, 0.002f);
        player["RAISE"]!.Time = 5;
        player.Sample();

        AssertNear(new Vector3(-2, 2, 0), Place(player, "hand_l"));
        AssertNear(new Vector3(2, 2, 0), Place(player, "hand_r"));
        Assert.Equal(2.1f, ((SkinnedMeshRenderer)player.CulledWith!).BakeMesh().Bounds.Max.X, 0.01f);
    }

    [Fact]
    public void A_cross_fade_ends_the_old_clip_and_a_masked_layer_moves_only_its_bones()
    {
        var player = Build(puppet.Clips());
        var raise = player["raise"]!;
        var swing = player["swing"]!;
        player.CrossFade(raise, 0);
        player.CrossFade(swing, 0.2f);
        FrameLoop.Run(0.1f);
        Assert.Equal((0.5f, 0.5f), (raise.Weight, swing.Weight));
        FrameLoop.Run(0.15f);
        Assert.False(raise.Enabled);

        swing.Time = 1;
        raise.Time = 2;
        raise.Layer = 5;
        raise.AddMixingTransform(player.Object.FindDeep("arm_l")!);
        raise.Blend(1, 0);
        player.Sample();

        AssertNear(new Vector3(-2, 2, 0), Place(player, "hand_l"));
        AssertNear(new Vector3(1, 2, 1), Place(player, "hand_r"));
        AssertNear(new Vector3(0, 7, 0), Place(player, "head"));
    }

    [Fact]
    public void A_clip_without_length_shows_its_first_pose()
    {
        var player = Build([puppet.Clips()[0] with { Length = 0 }]);
        player["RAISE"]!.Wrap = WrapMode.Loop;
        player.CrossFade(player["RAISE"]!, 0);

        FrameLoop.Run(0.1f);

        AssertNear(new Vector3(-1, 1, 0), Place(player, "hand_l"));
    }

    [Fact]
    public void Every_vertex_of_the_baked_figures_and_models_has_a_place_and_a_direction()
    {
        var figures = Resources.List(Figure.Folder.TrimEnd('/')).Select(path => Resources.Load<Figure>(path)!).ToList();
        Assert.NotEmpty(figures);
        Assert.All(figures.SelectMany(figure => figure.Pieces).Select(piece => piece.Mesh), mesh =>
            Assert.True(mesh.GetVertices<MeshVertex>().ToArray().All(vertex => IsSound(vertex.Position, vertex.Normal)), mesh.Name));
        Assert.Empty(Resources.Load<BakedProps>(BakedProps.Path)!.Models
            .Where(model => !model.Vertices.All(vertex => IsSound(vertex.Position, vertex.Normal))).Select(model => model.Name));

        static bool IsSound(Vector3 position, Vector3 normal) => float.IsFinite(position.Length()) && Math.Abs(normal.Length() - 1) < 0.01f;
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(int.MaxValue / 16)]
    public void A_count_that_the_file_cannot_hold_is_refused_before_room_is_made_for_it(int count)
    {
        using var reader = new BinaryReader(new MemoryStream([.. BitConverter.GetBytes(count), 1, 2, 3]));
        Assert.Throws<InvalidDataException>(() => reader.ReadArray<MeshVertex>());
    }

    private static Vector3 Place(AnimationPlayer player, string bone) => player.Object.FindDeep(bone)!.Position;

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"{actual}");

    private AnimationPlayer Build(List<AnimationClip> clips) => puppet.Build(new SceneObject("Puppet"), clips);
}
