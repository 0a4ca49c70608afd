using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

/// <summary>Feeds the mixer to the system's default sound device, and follows it when the default changes.</summary>
public static unsafe class AudioOutput
{
    private const int BlockSize = 256;
    private const double SecondsBetweenTries = 2;

    private static SDL_AudioStream* stream;

    /// <summary>Only set while the machine has no device.</summary>
    private static double? nextTry;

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

    /// <summary>Called in each frame, because headphones may be plugged in after the start.</summary>
    internal static void AwaitDevice()
    {
        if (Clock.Seconds >= nextTry)
            Start();
    }

    public static void Close()
    {
        nextTry = null;
        if (!IsOpen)
            return;

        SDL_DestroyAudioStream(stream);
        stream = null;
        Mixer.IsHeard = false;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private static void Start()
    {
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.SampleRate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, 0);
        if (!IsOpen)
            stream = OpenFirst(&format);
        Mixer.IsHeard = IsOpen;
        nextTry = IsOpen ? null : Clock.Seconds + SecondsBetweenTries;
        if (IsOpen)
            SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>A device that came late need not have been declared the default.</summary>
    private static SDL_AudioStream* OpenFirst(SDL_AudioSpec* format)
    {
        int count;
        var devices = SDL_GetAudioPlaybackDevices(&count);
        var opened = count > 0 ? SDL_OpenAudioDeviceStream(devices[0], format, &Feed, 0) : null;
        SDL_free(devices);
        return opened;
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
