namespace Kelvo.Net.Tests;

/// <summary>A server's link and a client's pipeline whose packets the test carries across by hand.</summary>
internal sealed class Wire
{
    public Wire(int every = 1, bool open = true, LinkGroup? group = null)
    {
        Link = new NetLink(Down, group ?? new LinkGroup(), every, open);
        Client = new ClientPipeline(Up) { Output = Shown.Add };
    }

    public Tap Down { get; } = new();

    public Tap Up { get; } = new();

    public NetLink Link { get; }

    public ClientPipeline Client { get; }

    public List<Snapshot> Shown { get; } = [];

    public static Snapshot World(int tick, int entities = 1, string npc = "creep")
    {
        var snapshot = new Snapshot { Tick = tick };
        for (int id = 1; id <= entities; id++)
            snapshot.Entities.Add(new EntityState { Id = id, Npc = npc, Pos = new Vector3(id % 100, 0, tick % 100) });
        return snapshot;
    }

    public void ToClient(IEnumerable<byte[]>? packets = null)
    {
        foreach (byte[] packet in packets ?? Down.Take())
            Client.OnPacket(NetChannel.Unreliable, packet, 0, packet.Length);
    }

    public void ToServer(IEnumerable<byte[]>? packets = null)
    {
        foreach (byte[] packet in packets ?? Up.Take())
            Link.OnPacket(packet, 0, packet.Length);
    }

    /// <summary>Sends a snapshot there and its acknowledgement back; gives what the client shows.</summary>
    public Snapshot Carry(Snapshot snapshot)
    {
        Link.Receive(snapshot);
        // The link has put it into the pool; decoded into that very object, a field that never travelled would seem to arrive.
        Snapshot.Rent();
        ToClient();
        Client.Prime();
        Client.Flush();
        ToServer();
        return Shown[^1];
    }

    public sealed class Tap : INetPipe
    {
        private readonly List<byte[]> sent = [];

        public int MaxUnreliable => NetConfig.Mtu - 1;

        public void Send(NetChannel channel, byte[] data, int offset, int length) => sent.Add(data[offset..(offset + length)]);

        public List<byte[]> Take()
        {
            List<byte[]> taken = [.. sent];
            sent.Clear();
            return taken;
        }
    }
}
