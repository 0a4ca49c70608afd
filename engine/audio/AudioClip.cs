using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>A mono sound at the mixer's rate. It keeps its resource as it is: bare 16-bit little-endian samples.</summary>
public sealed class AudioClip(string name, byte[] samples) : IResource<AudioClip>
{
    public static string[] Extensions { get; } = [".pcm"];

    public string Name { get; } = name;

    /// <summary>Seconds at pitch 1.</summary>
    public float Length => Samples.Length / (float)Mixer.SampleRate;

    internal ReadOnlySpan<short> Samples => MemoryMarshal.Cast<byte, short>(samples);

    public static AudioClip Read(string path, byte[] bytes) => new(path, bytes);
}
