using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Tests;

public sealed class AudioOutputTests : IDisposable
{
    private readonly GameHost host = OffscreenHost.Open(64, 64);

    public void Dispose()
    {
        AudioOutput.Close();
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        host.Dispose();
    }

    /// <summary>ALSA takes its default device from a hint. So it can be missing at first, and silent later, on any machine.</summary>
    [SkippableFact]
    public unsafe void A_device_that_is_plugged_in_later_is_used()
    {
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "alsa"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        SDL_SetHint(SDL_HINT_AUDIO_ALSA_DEFAULT_PLAYBACK_DEVICE, "missing"u8);
        AudioOutput.Open();
        Skip.If(AudioOutput.IsOpen || SDL_GetCurrentAudioDriver() is null, "Needs ALSA without a sound card.");

        SDL_SetHint(SDL_HINT_AUDIO_ALSA_DEFAULT_PLAYBACK_DEVICE, "null"u8);
        var added = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED };
        SDL_PushEvent(&added);
        host.Step(draw: false);

        Assert.True(AudioOutput.IsOpen);
    }
}
