using System.Runtime.InteropServices;

namespace Kelvo.Engine.Tests;

public sealed class MixerTests : IDisposable
{
    private const float Level = 0.25f;

    public void Dispose()
    {
        Scenes.Clear();
        Render(2 * Mixer.SampleRate);
    }

    [Fact]
    public void A_scheduled_loop_joins_its_opening_without_a_gap_or_an_overlap()
    {
        var opening = Source(samples: 5000);
        var loop = Source(samples: 300);
        loop.Loop = true;
        double start = Mixer.Clock + 100.0 / Mixer.SampleRate;
        double joint = start + 777.0 / Mixer.SampleRate;
        opening.PlayScheduled(start, joint);
        loop.PlayScheduled(joint);

        Vector2[] mixed = [.. Enumerable.Range(0, 8).SelectMany(_ => Render(256))];

        Assert.All(mixed[..100], sample => Assert.Equal(0f, sample.X));
        Assert.All(mixed[100..], sample => Assert.Equal(Level, sample.X, 0.001f));
        Assert.False(opening.IsPlaying);
        Assert.True(loop.IsPlaying);
    }

    [Fact]
    public void Stopping_ramps_down_instead_of_clicking()
    {
        var source = Source(samples: 5000);
        source.Play();
        Render(100);
        source.Stop();

        var mixed = Render(400);

        Assert.InRange(mixed[0].X, Level * 0.95f, Level);
        Assert.Equal(0f, mixed[^1].X);
    }

    [Fact]
    public void A_sound_is_panned_to_its_side()
    {
        new SceneObject("ear").Add<AudioListener>();
        var source = Source(samples: 5000);
        source.Positional = true;
        source.Object.Position = new Vector3(20f, 0f, 0f);
        source.Play();

        var sample = Render(10)[5];

        Assert.True(sample.Y > 2f * sample.X);
        Assert.Equal(Level * MathF.Sqrt(2f), sample.Length(), 0.001f);
    }

    [Fact]
    public void The_sum_of_many_sounds_never_clips()
    {
        for (int i = 0; i < 20; i++)
            Source(samples: 5000).Play();

        Assert.All(Render(1000), sample => Assert.InRange(sample.X, 0.5f, 0.85f));
    }

    [Fact]
    public void Without_a_device_sounds_wait_while_paused_and_end_on_time()
    {
        var source = Source(samples: Mixer.SampleRate);
        source.Play();
        FrameLoop.Run(0.6f);
        source.Paused = true;
        FrameLoop.Run(0f);
        FrameLoop.Run(5f);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.6f, source.Position, 0.001f);

        source.Paused = false;
        FrameLoop.Run(0f);
        FrameLoop.Run(0.5f);
        Assert.False(source.IsPlaying);
    }

    private static AudioSource Source(int samples)
    {
        short[] wave = new short[samples];
        wave.AsSpan().Fill((short)(Level * short.MaxValue));
        return new SceneObject("source").Add(new AudioSource { Clip = new AudioClip("flat", MemoryMarshal.AsBytes(wave).ToArray()) });
    }

    private static Vector2[] Render(int samples)
    {
        var block = new Vector2[samples];
        Mixer.Render(block);
        return block;
    }
}
