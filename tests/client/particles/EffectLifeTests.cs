using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

public sealed class EffectLifeTests : ParticleTest
{
    private const string OnGround = """ "m_Initializers": [{"_class": "C_INIT_PositionPlaceOnGround"}] """;
    private const string Shake = """ "m_Renderers": [{"_class": "C_OP_RenderScreenShake"}] """;

    [Fact]
    public void An_effect_released_before_its_first_tick_plays_out_but_for_its_endless_parts()
    {
        string late =
            Define(Decay, """ "m_Emitters": [{"_class": "C_OP_InstantaneousEmitter", "m_nParticlesToEmit": 5, "m_flStartTime": 0.5}] """);
        string undying = Define(Burst, """ "m_Operators": [{"_class": "C_OP_EndCapTimedDecay"}] """);
        var fx = Play(Define(Burst, Decay, $$"""
            "m_Children": [{"m_ChildRef": "{{late}}"}, {"m_ChildRef": "{{Define(Endless, Decay)}}"}, {"m_ChildRef": "{{undying}}"},
                           {"m_ChildRef": "{{Define(Burst, Decay)}}", "m_bEndCap": true}]
            """));

        fx.Release();
        Run(0.7f);
        var root = fx.Effect!.Root;
        Assert.Equal([3, 5, 3, 0, 3], [root.Count, .. root.Children.Select(child => child.Count)]);

        Run(1);
        Assert.False(fx.Live);
    }

    [Fact]
    public void A_later_release_stops_emission_at_once()
    {
        var fx = Play(Define(Endless, Decay));
        Run(0.5f);
        fx.Release();
        Run(0.5f);

        Assert.InRange(fx.Effect!.Root.Emitted, 44, 45);
    }

    [Fact]
    public void A_pooled_effect_shakes_the_screen_on_every_play_and_an_old_handle_cannot_touch_it()
    {
        string path = Define(Burst, Decay, Shake);
        int shakes = 0;
        void Count(Vector3 position, float amplitude, float duration) => shakes++;
        KelvoFxShake.Shake += Count;

        var first = Play(path);
        var firstObject = first.Object;
        Run(1.2f);
        var second = Play(path);
        first.Release(immediate: true);
        Run(0.2f);
        KelvoFxShake.Shake -= Count;

        Assert.Same(firstObject, second.Object);
        Assert.False(first.Live);
        Assert.Equal(6, shakes);
    }

    [Fact]
    public void Pooled_destroyed_and_lost_effects_no_longer_count_as_alive()
    {
        string path = Define(Burst, Decay);
        var carrier = new SceneObject("Unit");
        int destroyedBefore = ParticleWorld.StatDestroyed;
        KelvoFx.Create(path, Vector3.Zero, parent: carrier);
        for (int i = 0; i < 40; i++)
            Play(path);

        Run(0.1f);
        Assert.Equal(41, PDef.Load(path)!.LiveCount);
        carrier.Destroy();
        Run(1.1f);

        Assert.Equal(0, PDef.Load(path)!.LiveCount);
        Assert.Equal(40 - ParticleWorld.PoolPerEffect, ParticleWorld.StatDestroyed - destroyedBefore);
    }

    [Fact]
    public void A_template_instance_that_is_released_twice_goes_to_one_caller_only()
    {
        Resources.Provide(path => path == "Particles/test/template" ? new Template("Spark", _ => { }) : null);
        var fx = Play("test/template.qpcf");
        var pooled = fx.Object;

        fx.Release(immediate: true);
        fx.Release(immediate: true);

        Assert.Same(pooled, Play("test/template.qpcf").Object);
        Assert.NotSame(pooled, Play("test/template.qpcf").Object);
    }

    [Fact]
    public void Effects_that_fail_in_their_tick_or_draw_end_alone_and_are_logged_once()
    {
        static void Fail(Vector3 position, float amplitude, float duration) => throw new InvalidOperationException("draw");
        ParticleWorld.Ground = _ => throw new InvalidOperationException("tick");
        KelvoFxShake.Shake += Fail;
        string failsInTick = Define(Burst, Decay, OnGround);
        string failsInDraw = Define(Burst, Decay, Shake);
        FxHandle[] failing = [Play(failsInTick), Play(failsInDraw), Play(failsInTick), Play(failsInDraw)];
        Play(Define(Burst, Decay, Sprites));

        Run(Frame);
        int verticesAtOnce = ParticleWorld.LastVertices;
        Run(Frame);
        KelvoFxShake.Shake -= Fail;

        Assert.Equal(12, verticesAtOnce);
        Assert.DoesNotContain(failing, fx => fx.Live);
        Assert.Equal((1, 2), (ParticleWorld.LiveCount, Logged.Count));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.2)]
    public void A_released_effect_whose_particles_never_die_ends_after_thirty_seconds(double stopsSteppingAfter)
    {
        var fx = Play(Define(Burst, Sprites, $"\"m_flStopSimulationAfterTime\": {stopsSteppingAfter}"));
        Run(5);
        fx.Release();

        Run(29.5f);
        Assert.True(fx.Live);
        Run(1);
        Assert.False(fx.Live);
    }

    [Fact]
    public void An_effect_far_from_the_view_sleeps_and_goes_at_once_when_released()
    {
        var fx = KelvoFx.Create(Define(Endless, Decay, Sprites), new Vector3(500, 0, 0));
        Run(1);
        Assert.Equal((1, 0), (ParticleWorld.LastAsleep, ParticleWorld.LastVertices));

        fx.Release();
        Run(Frame);
        Assert.False(fx.Live);
    }

    [Fact]
    public void An_effect_that_plays_out_in_view_outlasts_a_stalled_frame()
    {
        var fx = Play(Define(Burst, Decay, Sprites));
        fx.Release();
        FrameLoop.Run(Time.MaxDelta);

        Assert.True(fx.Live);
    }

    [Fact]
    public void A_bound_point_follows_its_object_and_stays_when_that_is_gone()
    {
        var target = new SceneObject("Target");
        var fx = Play(Define(Endless, Decay));
        KelvoFx.SetControlPointEnt(fx, 2, target);
        target.Position = new Vector3(1, 2, 3) * PMath.UnitToMeter;
        Run(Frame);
        target.Destroy();
        Run(Frame);

        Assert.True(Vector3.Distance(new Vector3(1, 3, 2), fx.Effect!.Root.Cp(2).Pos) < 1e-4f);
    }
}
