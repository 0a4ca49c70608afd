namespace Kelvo.Client;

/// <summary>A bounded set of channels. When all are busy, the one longest in line that does not loop is taken over.</summary>
internal sealed class SoundChannelPool(string channelName, int capacity, AudioGroup group)
{
    private readonly Predicate<SoundChannel> doesNotLoop = static channel => !channel.IsLooping;

    public List<SoundChannel> Channels { get; } = [];

    public void Fill(SceneObject root)
    {
        DropDestroyed();
        while (Channels.Count < capacity)
            Channels.Add(new SoundChannel(channelName, root, group));
        root.ReserveChildren(2 * capacity);
    }

    public SoundChannel Acquire(SceneObject root)
    {
        DropDestroyed();
        if (Channels.Find(static channel => !channel.IsPlaying) is { } free)
            return free;

        if (Channels.Count < capacity)
        {
            Channels.Add(new SoundChannel(channelName, root, group));
            return Channels[^1];
        }

        int oldest = Math.Max(Channels.FindIndex(doesNotLoop), 0);
        var taken = Channels[oldest];
        Channels.RemoveAt(oldest);
        Channels.Add(taken);
        return taken;
    }

    // A channel that followed an object was destroyed with it.
    private void DropDestroyed() => Channels.RemoveAll(static channel => !Exists(channel.Source));
}
