using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Kelvo.Net;

public enum NetClientState : byte
{
    Idle,
    Connecting,
    Connected,
    Rejected,
    Lost,
}

/// <summary>Is given the reader just after the message's first byte.</summary>
public delegate void NetMessageHandler(NetMsg message, ref NetReader reader);

/// <summary>The connection to a dedicated server. Everything it reports, it reports inside <see cref="Poll"/>.</summary>
public sealed class NetClient : INetEventListener
{
    private const int MinPingIntervalMs = 100;
    private const double CloseDelay = 0.5;

    /// <summary>Requests, two a second, before a server is given up. The addresses of one name share them.</summary>
    private const int MostRequests = 10;

    private const int LeastRequests = 4;

    /// <summary>
    /// Longer than a frame, so that the library's receipts travel with what the frame sends. With its usual 15 ms a server in a match
    /// had 50 datagrams a second to read from each player; these are 34.
    /// </summary>
    private const int IdleUpdateMs = 20;

    public static int PingIntervalMs = 1000;

    public ushort Protocol = NetConfig.Protocol;
    public string Build = NetConfig.Build;

    /// <summary>The IPv4 address to send from; null leaves it to the system.</summary>
    public IPAddress? LocalAddress;

    /// <summary>Finds the addresses of a server's name, the best first. It may take its time, and is called on another thread.</summary>
    public Func<string, IPAddress[]> Resolve = Dns.GetHostAddresses;

    /// <summary>
    /// Reads and sends only when asked to, for a client that is polled without fail. Any other needs the library's threads: they keep the
    /// connection alive while a frame stalls.
    /// </summary>
    public bool Passive;

    /// <summary>Gets the messages of a match; the others, and all while there is none, go to <see cref="OnMessage"/>.</summary>
    public ClientPipeline? Pipeline;

    public NetMessageHandler? OnMessage;

    private readonly UdpPipe pipe = new();
    private readonly ClientSeal seal = new();
    private readonly HostLookup lookup = new();
    private NetManager? manager;

    /// <summary>What will be sent as soon as the server's address is known.</summary>
    private (NetWriter Join, int Port)? request;

    /// <summary>What was sent last.</summary>
    private (NetWriter Join, int Port)? requested;

    private double updatedMs;
    private bool closing;
    private double closeAt;

    public event Action<NetClientState>? StateChanged;

    public NetClientState State { get; private set; }

    public INetPipe Pipe => pipe;

    public NetStats Stats { get; } = new();

    public LatencyWindow RttMs { get; } = new(256);

    public int Rtt => pipe.Rtt;

    public NetWelcome Welcome { get; private set; }

    public NetRejectReason RejectReason { get; private set; }

    /// <summary>Why the connection failed, in the player's words.</summary>
    public string? RejectText { get; private set; }

    /// <summary>The server has ended the connection for good: to come back would be in vain.</summary>
    public bool SentAway { get; private set; }

    /// <summary>Milliseconds since the server was last heard. The socket's thread keeps it, so a stalled frame is no silence.</summary>
    public float SilenceMs => State == NetClientState.Connected ? pipe.Peer?.TimeSinceLastPacket ?? 0 : 0;

    public void Connect(string host, int port, string? room, string? name, ulong token = 0, byte[]? ticket = null)
    {
        TearDown();
        RejectReason = NetRejectReason.None;
        RejectText = null;
        SentAway = false;
        RttMs.Clear();
        manager = NetLibrary.NewManager(this, seal);
        seal.Renew(manager);
        manager.UpdateTime = IdleUpdateMs;
        if (!manager.Start(LocalAddress ?? IPAddress.Any, IPAddress.IPv6Any, 0, manualMode: Passive))
        {
            Fail("Не удалось открыть сеть");
            return;
        }

        var join = new NetWriter(128);
        NetHandshake.WriteJoin(join, new NetJoin
        {
            Protocol = Protocol,
            Build = Build,
            Room = room,
            Name = name,
            Token = token,
            Ticket = ticket,
        });
        Enter(NetClientState.Connecting);
        lookup.Begin(host, Resolve);
        request = (join, port);
        RequestWhenFound();
    }

    public void Poll()
    {
        manager?.PingInterval = Math.Max(MinPingIntervalMs, PingIntervalMs);
        manager?.PollEvents();
        RequestWhenFound();
        if (closeAt > 0 && NetTime.Now >= closeAt)
            TearDown();
        else if (pipe.Peer is { } peer)
            Stats.Sample(peer.Statistics, Rtt, NetTime.Now);
    }

    public void SendNow()
    {
        if (Passive)
            manager?.Update(ref updatedMs);
        else
            manager?.TriggerUpdate();
    }

    /// <summary>Leaves politely; the connection needs some more polls to say so.</summary>
    public void Disconnect(byte reason = LeaveReason.Left)
    {
        if (manager is null)
            return;

        closing = true;
        if (pipe.Peer is { ConnectionState: not ConnectionState.Disconnected } peer)
        {
            peer.Disconnect([reason]);
            SendNow();
        }
        else
        {
            TearDown();
        }

        Enter(NetClientState.Idle);
    }

    /// <summary>Closes the socket at once. A failure stays visible.</summary>
    public void Stop()
    {
        TearDown();
        if (State is NetClientState.Connecting or NetClientState.Connected)
            Enter(NetClientState.Idle);
    }

    /// <summary>Drops this share of the incoming datagrams.</summary>
    public void Simulate(int lossPercent) => seal.LossPercent = lossPercent;

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader packet, byte channel, DeliveryMethod method)
    {
        try
        {
            if (peer == pipe.Peer)
                Dispatch(NetLibrary.ReaderOf(packet));
        }
        finally
        {
            packet.Recycle();
        }
    }

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
    {
        if (peer != pipe.Peer)
            return;

        var data = info.AdditionalData is { } given ? NetLibrary.ReaderOf(given) : default;
        if (closing)
            closeAt = NetTime.Now + CloseDelay;
        else if (info.Reason == DisconnectReason.ConnectionRejected)
            Refused(data);
        else if (info.Reason == DisconnectReason.RemoteConnectionClose)
            SendAway(data.U8());
        else if (State == NetClientState.Connecting && lookup.TryNext())
            request = requested;
        else
            Fail(TextOf(info.Reason));
    }

    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency)
    {
        if (peer == pipe.Peer)
            RttMs.Add(UdpPipe.WithoutWait(2 * latency));
    }

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint sender, NetPacketReader packet, UnconnectedMessageType type) =>
        packet.Recycle();

    void INetEventListener.OnPeerConnected(NetPeer peer)
    {
        // Only the server's welcome makes the connection count.
    }

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError error)
    {
        // What matters of these ends in a disconnection.
    }

    private static string TextOf(DisconnectReason reason) => reason switch
    {
        DisconnectReason.ConnectionFailed => "Не удалось подключиться",
        DisconnectReason.Timeout => "Нет ответа от сервера",
        DisconnectReason.HostUnreachable or DisconnectReason.NetworkUnreachable => "Сервер недоступен",
        _ => reason.ToString(),
    };

    private void RequestWhenFound()
    {
        try
        {
            if (request is not { } wanted || lookup.Take() is not { } address)
                return;

            requested = request;
            request = null;
            manager?.MaxConnectAttempts = Math.Max(LeastRequests, MostRequests / lookup.Count);
            if (manager?.Connect(new IPEndPoint(address, wanted.Port), wanted.Join.Written) is { } peer)
                pipe.Attach(peer);
            else
                Fail("Не удалось подключиться");
        }
        catch (Exception failure) when (failure is SocketException or ArgumentException)
        {
            Log.Warning($"[Net] Адрес сервера: {failure.Message}");
            Fail("Адрес сервера не найден");
        }
    }

    private void Dispatch(NetReader r)
    {
        if (r.End)
            return;

        Pipeline?.CountIn(r.Remaining);
        var message = (NetMsg)r.U8();
        if (message == NetMsg.Welcome)
            Welcomed(ref r);
        else if (Pipeline?.OnPacket(message, ref r) != true)
            OnMessage?.Invoke(message, ref r);
    }

    private void Welcomed(ref NetReader r)
    {
        if (closing || !NetHandshake.ReadWelcome(ref r, out var welcome))
            return;

        RejectText = null;
        Welcome = welcome;
        Enter(NetClientState.Connected);
    }

    private void Refused(NetReader data)
    {
        bool readable = NetHandshake.ReadReject(ref data, out var reason, out string? text);
        RejectReason = readable ? reason : NetRejectReason.Bad;
        RejectText = readable ? text : "Отказ";
        TearDown();
        Enter(NetClientState.Rejected);
    }

    private void SendAway(byte reason)
    {
        SentAway = LeaveReason.IsFinal(reason);
        Fail(LeaveReason.Text(reason));
    }

    private void Fail(string text)
    {
        TearDown();
        RejectText ??= text;
        Enter(NetClientState.Lost);
    }

    private void Enter(NetClientState state)
    {
        if (State == state)
            return;

        State = state;
        StateChanged?.Invoke(state);
    }

    // No farewell is sent: a server would take it for leaving, and a client that reconnects has not left.
    private void TearDown()
    {
        manager?.Stop(sendDisconnectMessages: false);
        manager = null;
        request = null;
        pipe.Detach();
        closing = false;
        closeAt = 0;
    }
}
