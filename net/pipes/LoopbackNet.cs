namespace Kelvo.Net;

/// <summary>Runs an offline match through the whole protocol and a simulated network.</summary>
public sealed class LoopbackNet : Component
{
    /// <summary>The level of <see cref="LoopbackProfile.FromSetting"/>.</summary>
    public const string SettingKey = "kelvo.net.loop";

    private LoopbackProfile wanted = null!;

    public LoopbackProfile Profile => ServerPipe.Profile;

    public LoopbackPipe ServerPipe { get; private set; } = null!;

    public LoopbackPipe ClientPipe { get; private set; } = null!;

    public NetLink Link { get; private set; } = null!;

    public ClientPipeline Client { get; private set; } = null!;

    protected override int FrameOrder => FrameOrders.NetPoll;

    /// <summary>Nothing is lost or repeated before <see cref="Prime"/>.</summary>
    public static LoopbackNet Create(LoopbackProfile profile)
    {
        var net = new SceneObject(nameof(LoopbackNet)).Add<LoopbackNet>();
        net.wanted = profile.Copy();
        (net.ServerPipe, net.ClientPipe) = LoopbackPipe.Pair(profile with { Loss = 0, Dup = 0 });
        net.Link = new NetLink(net.ServerPipe, new LinkGroup(), NetConfig.SnapshotEvery);
        net.Client = new ClientPipeline(net.ClientPipe);
        net.ServerPipe.OnReceive = (_, data, offset, length) => net.Link.OnPacket(data, offset, length);
        net.ClientPipe.OnReceive = net.Client.OnPacket;
        net.ServerPipe.Poll(Time.Unscaled);
        return net;
    }

    /// <summary>Shows the first snapshot at once; from then on the network is as bad as its profile.</summary>
    public void Prime()
    {
        ClientPipe.DeliverAll();
        Client.Prime();
        Client.Flush();
        Profile.Loss = wanted.Loss;
        Profile.Dup = wanted.Dup;
    }

    protected override void OnFrame()
    {
        ServerPipe.Poll(Time.Unscaled);
        ClientPipe.Poll(Time.Unscaled);
    }
}
