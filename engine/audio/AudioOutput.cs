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

    /// <summary>A machine without a sound device is no error: the game runs silently until one is there.</summary>
    public static void Open()
    {
        if (IsOpen)
            return;

        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            Start();
        if (!IsOpen)
            Log.Info($"[Audio] Нет звукового устройства, игра идёт без звука: {SDL_GetError()}");
    }

    public static void Close()
    {
        Stop();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>A device has come or gone. From one default device to the next the system moves the stream by itself.</summary>
    internal static void OnDeviceChange(SDL_AudioDeviceID device)
    {
        if (IsOpen && device == SDL_GetAudioStreamDevice(stream))
            Stop();
        if (!IsOpen)
            Start();
    }

    private static void Start()
    {
        stream = OpenStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK);
        if (!IsOpen)
            stream = OpenFirst();

        Mixer.IsHeard = IsOpen;
        if (IsOpen)
            SDL_ResumeAudioStreamDevice(stream);
    }

    private static void Stop()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
        Mixer.IsHeard = false;
    }

    /// <summary>A device that came late need not have been declared the default.</summary>
    private static SDL_AudioStream* OpenFirst()
    {
        int count;
        var devices = SDL_GetAudioPlaybackDevices(&count);
        var opened = count > 0 ? OpenStream(devices[0]) : null;
        SDL_free(devices);
        return opened;
    }

    private static SDL_AudioStream* OpenStream(SDL_AudioDeviceID device)
    {
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.SampleRate };
        return SDL_OpenAudioDeviceStream(device, &format, &Feed, 0);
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
