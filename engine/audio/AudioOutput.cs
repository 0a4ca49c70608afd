using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>Feeds the mixer to the system's default sound device, and follows it when the default changes.</summary>
public static unsafe class AudioOutput
{
    private const int BlockSize = 256;

    private static SDL_AudioStream* stream;

    public static bool IsOpen => stream is not null;

    /// <summary>A machine without a sound device is no error: the game runs silently.</summary>
    public static void Open()
    {
        if (IsOpen)
            return;

        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.SampleRate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, 0);

        Mixer.IsHeard = IsOpen;
        if (IsOpen)
            SDL_ResumeAudioStreamDevice(stream);
        else
            Log.Info($"[Audio] Нет звукового устройства, игра идёт без звука: {SDL_GetError()}");
    }

    public static void Close()
    {
        if (!IsOpen)
            return;

        SDL_DestroyAudioStream(stream);
        stream = null;
        Mixer.IsHeard = false;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(nint userData, SDL_AudioStream* target, int bytesNeeded, int bytesRequested)
    {
        var block = stackalloc Vector2[BlockSize];
        for (int bytes = BlockSize * sizeof(Vector2); bytesNeeded > 0; bytesNeeded -= bytes)
        {
            Mixer.Render(new Span<Vector2>(block, BlockSize));
            SDL_PutAudioStreamData(target, (nint)block, bytes);
        }
    }
}
