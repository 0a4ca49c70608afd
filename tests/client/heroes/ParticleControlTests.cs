namespace Kelvo.Client.Tests;

public sealed class ParticleControlTests : TemplateEffectFixture
{
    private static readonly Vector3 Far = new(6, 0, 8);

    private readonly SceneObject root;

    public ParticleControlTests() => root = new SceneObject("effect");

    [Fact]
    public void A_path_drives_a_part_until_the_game_takes_its_point_over_and_again_after_a_restart()
    {
        var rider = new SceneObject("rider", root).Add(new KelvoParticleControl { ControlPoint = 3, ProvidedCpMask = 1 << 3 });
        var driver = root.Add(new KelvoParticleControl { Driver = new PathDriver { FirstCp = 3, Children = [rider.Object] } });
        driver.SetPoint(1, Far);
        FrameLoop.Run(0.25f);
        AssertNear(Far / 4, rider.Object.Position);

        rider.SetPoint(3, Vector3.One);
        FrameLoop.Run(0.25f);
        AssertNear(Vector3.One, rider.Object.Position);

        rider.ResetPoints();
        FrameLoop.Run(0.25f);
        AssertNear(Far * 0.75f, rider.Object.Position);
    }

    [Fact]
    public void A_point_that_carries_numbers_sizes_the_particles_and_moves_nothing()
    {
        var emitter = root.Add<KelvoFxEmitter>();
        var control = root.Add(new KelvoParticleControl
        {
            ControlPoint = 2,
            ValueCpMask = 1 << 2,
            RadiusCp = 2,
            RadiusComponent = 2,
            RadiusRemap = new Vector4(0, 16, 1, 3),
            SpinCp = 2,
            SpinPerSpeed = 0.5f,
        });

        control.SetPoint(2, Far);

        Assert.Equal((2, -5, Vector3.Zero), (emitter.StartSize, emitter.Spin, root.Position));
    }

    [Fact]
    public void An_emitter_is_stretched_between_two_points_whichever_way_its_part_looks()
    {
        root.Yaw = 70;
        var emitter = root.Add<KelvoFxEmitter>();
        root.Add(new KelvoParticleControl { EndControlPoint = 1, SpreadAlongPath = true }).SetPoint(1, Far);

        var tip = Vector3.Transform(Vector3.UnitX * emitter.ShapeRadius, emitter.ShapeRotation);
        AssertNear(Far, root.TransformPoint(emitter.ShapePosition + tip));
        AssertNear(Vector3.Zero, root.TransformPoint(emitter.ShapePosition - tip));
    }

    [Fact]
    public void A_line_waits_for_its_delay_and_fades_over_the_second_half_of_what_is_left()
    {
        var line = root.Add<KelvoFxLine>();
        var fade = new LineFade { Life = 2, Delay = 0.4f };
        root.Add(new KelvoParticleControl { EndControlPoint = 1, EndOffset = Far, Line = line, LineFade = fade });
        List<float> alphas = [];
        for (int frame = 0; frame < 7; frame++)
        {
            FrameLoop.Run(0.3f);
            alphas.Add(line.Enabled ? MathF.Round(line.Color.A * 8) : -1);
        }

        Assert.Equal([-1, 8, 8, 8, 5, 2, -1], alphas);
    }

    [Fact]
    public void A_ring_gives_each_child_a_place_and_a_shape_keeps_its_pick()
    {
        SceneObject[] parts = [.. Enumerable.Range(0, 3).Select(_ => new SceneObject("part", root))];
        foreach (var part in parts)
            part.Add(new KelvoParticleControl { ControlPoint = 1 });
        var ring = new RingDriver { FirstCp = 1, Count = 4, RingCount = 4, PerChild = true, Children = parts[..2], Radius = new(0, Cp: 5) };
        root.Add(new KelvoParticleControl { Driver = ring }).SetPoint(5, new Vector3(100, 0, 0));
        root.Add(new KelvoParticleControl { Driver = new ShapeDriver { FirstCp = 1, Radius = 100, Children = parts[2..] } });
        FrameLoop.Run(0.1f);
        var picked = parts[2].Position;
        FrameLoop.Run(0.1f);

        AssertNear(new Vector3(0, 0, 2.54f), parts[0].Position);
        AssertNear(new Vector3(2.54f, 0, 0), parts[1].Position);
        AssertNear(picked, parts[2].Position);
        Assert.Equal(2.54, picked.Length(), tolerance: 0.001);
    }
}
