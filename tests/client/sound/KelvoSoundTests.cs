namespace Kelvo.Client.Tests;

public sealed class KelvoSoundTests : IDisposable
{
    public KelvoSoundTests() => Scenes.Clear(includeKept: true);

    public void Dispose() => Scenes.Clear(includeKept: true);

    [Theory]
    [InlineData("Hero_Axe.Attack", "hit_heavy")]
    [InlineData("hero_lina.ProjectileImpact", "magic_hit")]
    [InlineData("Tower.Fire.Attack", "tower_shot_ne")]
    [InlineData("General.Ping", "ping")]
    [InlineData("victory", "victory")]
    public void Event_names_find_their_sound(string name, string sound) =>
        Assert.StartsWith($"Sounds/{sound}", KelvoSound.Play(name, Vector3.Zero).Clip?.Name);

    [Fact]
    public void The_handle_of_an_ended_sound_cannot_touch_the_next_one_on_its_channel()
    {
        var first = KelvoSound.Play("hit_light", Vector3.Zero);
        FrameLoop.Run(2f);
        var second = KelvoSound.Play("heal", Vector3.Zero);
        Assert.Equal(1, KelvoSound.SourceCount);

        KelvoSound.Stop(first);

        Assert.False(KelvoSound.IsPlaying(first));
        Assert.True(KelvoSound.IsPlaying(second));
    }

    /// <summary>Two heroes may rise in one frame; together their fanfares would only be louder.</summary>
    [Theory]
    [InlineData(0f, 5f, 0f, false)]
    [InlineData(0f, 5f, 0.1f, true)]
    [InlineData(5f, 0f, 0f, true)]
    public void Equal_sounds_of_one_moment_are_one_unless_the_second_is_nearer(float first, float second, float later, bool heard)
    {
        new SceneObject("camera", new Vector3(0f, 30f, 0f), Maths.Euler(60f, 0f, 0f)).Add<Camera>();
        KelvoSound.Prepare();
        FrameLoop.Run(1f);
        Assert.NotNull(KelvoSound.Play("level_up", new Vector3(first, 0f, 15f)).Clip);
        FrameLoop.Run(later);

        Assert.Equal(heard, KelvoSound.Play("level_up", new Vector3(second, 0f, 15f)).Clip is not null);
    }

    [Fact]
    public void A_loop_outlasts_its_opening_and_frees_its_place_in_the_limit_when_it_fades()
    {
        var loop = KelvoSound.Play("burn", Vector3.Zero, loop: true);
        KelvoSound.Play("burn", Vector3.Zero, loop: true);
        FrameLoop.Run(20f);
        Assert.Null(KelvoSound.Play("burn", Vector3.Zero).Clip);

        KelvoSound.Stop(loop);
        Assert.NotNull(KelvoSound.Play("burn", Vector3.Zero).Clip);
        FrameLoop.Run(0.2f);
        Assert.True(KelvoSound.IsPlaying(loop));
        FrameLoop.Run(0.3f);
        Assert.False(KelvoSound.IsPlaying(loop));
    }

    [Fact]
    public void A_sound_ends_with_the_object_it_follows_and_a_far_one_never_starts()
    {
        var unit = new SceneObject("unit");
        var loop = KelvoSound.Play("wind", Vector3.Zero, unit, loop: true);
        unit.Destroy();
        Assert.False(KelvoSound.IsPlaying(loop));

        new SceneObject("camera", new Vector3(0f, 30f, 0f), Maths.Euler(60f, 0f, 0f)).Add<Camera>();
        FrameLoop.Run(0f);
        Assert.Null(KelvoSound.Play("hit_light", new Vector3(200f, 0f, 0f)).Clip);
        Assert.NotNull(KelvoSound.Play("hit_light", new Vector3(5f, 0f, 15f)).Clip);
    }

    [Fact]
    public void An_almost_level_view_hears_what_stands_before_it()
    {
        new SceneObject("camera", new Vector3(0f, 2f, 0f), Maths.Euler(1f, 0f, 0f)).Add<Camera>();
        KelvoSound.Prepare();
        FrameLoop.Run(0f);

        Assert.NotNull(KelvoSound.Play("hit_light", new Vector3(0f, 0f, 7f)).Clip);
    }
}
