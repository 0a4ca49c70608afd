namespace Kelvo.Client;

/// <summary>A bounded set of channels. When all are busy, the one longest in line that does not loop is taken over.</summary>
internal sealed class SoundChannelPool(string channelName, int capacity, AudioGroup group)
{
    public List<SoundChannel> Channels { get; } = [];

    public SoundChannel Acquire(SceneObject root)
    {
        // A channel that followed an object was destroyed with it.
        Channels.RemoveAll(static channel => !Exists(channel.Source));
        if (Channels.Find(static channel => !channel.IsPlaying) is { } free)
            return free;

        var taken = Channels.Count < capacity
            ? new SoundChannel(channelName, root, group)
            : Channels.Find(static channel => !channel.IsLooping) ?? Channels[0];
        Channels.Remove(taken);
        Channels.Add(taken);
        return taken;
    }
}
