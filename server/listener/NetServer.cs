using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Kelvo.Server;

/// <summary>Takes a message that the member's link did not; <paramref name="reader"/> stands behind its first byte.</summary>
public delegate void NetServerHandler(NetMember member, NetMsg message, ref NetReader reader);

/// <summary>
/// The server's UDP end: turns connections into members and hands their packets on. The library has no threads here, because waking
/// them for every datagram cost more than reading it: it reads in <see cref="Poll"/> and <see cref="Listen"/>, and sends in
/// <see cref="SendNow"/>.
/// </summary>
public sealed partial class NetServer(string roomCode) : INetEventListener
{
    /// <summary>Anybody can cause some kinds of log line; this many of each are written.</summary>
    private const int MostLogLines = 20;

    /// <summary>A flood must not keep the server from its frames.</summary>
    private const int MostDatagramsAtOnce = 2048;

    /// <summary>Several times what a full room sends in a step.</summary>
    private const int FloodDatagrams = 100;

    private readonly List<NetMember> members = [];
    private readonly NetWriter w = new(256);

    /// <summary>
    /// Connections that were asked for or lost. The library tells of them in the middle of its own work, and within calls such as
    /// <see cref="Kick"/>, so they wait for the next <see cref="Poll"/>.
    /// </summary>
    private readonly Queue<Action> turnover = [];

    private NetManager? manager;
    private double updatedMs;
    private int errorLogs;

    public event Action<NetMember>? Joined;

    public event Action<NetMember>? Rejoined;

    /// <summary>The member stays among the <see cref="Members"/> until somebody calls <see cref="Remove"/>.</summary>
    public event Action<NetMember>? Left;

    public string RoomCode => roomCode;

    public ushort Protocol { get; init; } = NetConfig.Protocol;

    public string Build { get; init; } = NetConfig.Build;

    /// <summary>The room's phase, as the welcome tells it.</summary>
    public byte Phase { get; set; }

    public NetServerHandler? OnMessage { get; set; }

    /// <summary>In the order of their first connection, connected or not.</summary>
    public IReadOnlyList<NetMember> Members => members;

    public NetGuardLayer Guard { get; } = new();

    public NetStats Stats { get; } = new();

    /// <summary>Far more has come since the last reading than players send.</summary>
    public bool Flooded { get; private set; }

    /// <summary>0 while stopped.</summary>
    public int Port => manager?.LocalPort ?? 0;

    public static string Who(NetMember member) =>
        $"{member.Name} (участник {member.Id}{(member.UserId == 0 ? "" : $", аккаунт {member.UserId}")}, {member.Address})";

    /// <summary>False when the port cannot be taken. Port 0 takes any free one.</summary>
    /// <param name="port">The same for IPv4 and IPv6.</param>
    /// <param name="address">
    /// The one to listen at and answer from. Without it the system chooses what an answer comes from, which need not be the address that
    /// was asked.
    /// </param>
    public bool Start(int port, IPAddress? address = null)
    {
        Stop();
        var fresh = NetLibrary.NewManager(this, Guard);
        fresh.MaxPacketPerManualReceive = MostDatagramsAtOnce;

        // The library drops strangers' datagrams without unlinking them from its pool, and with that chain none is ever collected.
        fresh.PacketPoolSize = 0;
        Guard.Send = (message, to) => fresh.SendUnconnectedMessage(message, to);
        var v4 = address is { AddressFamily: AddressFamily.InterNetwork } ? address : IPAddress.Any;
        var v6 = address is { AddressFamily: AddressFamily.InterNetworkV6 } ? address : IPAddress.IPv6Any;
        if (port is >= IPEndPoint.MinPort and <= IPEndPoint.MaxPort && fresh.Start(v4, v6, port, manualMode: true))
            manager = fresh;
        return manager is not null;
    }

    /// <summary>The members are told, and lose their connections without <see cref="Left"/> being raised.</summary>
    public void Stop()
    {
        var stopped = manager;
        manager = null;
        foreach (var member in members)
            member.Pipe.Detach();
        stopped?.DisconnectAll([LeaveReason.Stopped]);
        stopped?.Stop();
    }

    public void Poll()
    {
        if (manager is not { } polled)
            return;

        Listen();
        while (turnover.TryDequeue(out var happen))
            happen();
        double now = NetTime.Now;
        Stats.Sample(polled.Statistics, rtt: 0, now);
        foreach (var member in members)
        {
            if (member.Peer is { } peer)
                member.Stats.Sample(peer.Statistics, member.Pipe.Rtt, now);
        }
        CheckBacklogsWhenDue(now);
    }

    /// <summary>Reads what has arrived. Who comes and goes is left to the next <see cref="Poll"/>.</summary>
    public void Listen()
    {
        long before = Guard.Seen;
        manager?.PollEvents();
        Flooded = Guard.Seen - before > FloodDatagrams;
    }

    /// <summary>Sends what is queued or due again, and drops members who have fallen silent.</summary>
    public void SendNow() => manager?.Update(ref updatedMs);

    /// <summary>Loses that share of the incoming datagrams on purpose.</summary>
    public void Simulate(int lossPercent) => Guard.SimulatedLoss = lossPercent / 100.0;

    /// <summary>Ends the member's connection with one of <see cref="LeaveReason"/>; it may connect again.</summary>
    public void Kick(NetMember member, byte reason)
    {
        if (member.Peer is { } peer)
            manager?.DisconnectPeer(peer, [reason]);
    }

    public void Remove(NetMember member)
    {
        Kick(member, LeaveReason.Left);
        members.Remove(member);
    }

    public NetMember? FindByToken(ulong token) => token == 0 ? null : members.Find(member => member.Token == token);

    public NetMember? FindByUser(long userId) => userId == 0 ? null : members.Find(member => member.UserId == userId);

    public NetMember? FindByLink(IClientLink link)
    {
        foreach (var member in members)
        {
            if (member.Link == link)
                return member;
        }
        return null;
    }

    public int CountConnected() => members.Count(member => member.Connected);

    public int CountFrom(IPAddress address) => members.Count(member => member.Connected && address.Equals(member.Ip));

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => turnover.Enqueue(() => Answer(request));

    void INetEventListener.OnPeerConnected(NetPeer peer)
    {
        // It has been a member since its request was accepted.
    }

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
    {
        bool withReason = info.Reason == DisconnectReason.RemoteConnectionClose
            && info.AdditionalData is { IsNull: false, AvailableBytes: > 0 };
        byte reason = withReason ? info.AdditionalData.GetByte() : NetMember.LostReason;
        turnover.Enqueue(() => Lose(peer, reason));
    }

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader packet, byte channel, DeliveryMethod method)
    {
        try
        {
            if (MemberOf(peer) is { Banned: false } member)
                Receive(member, NetLibrary.ReaderOf(packet));
        }
        finally
        {
            packet.Recycle();
        }
    }

    // The library reports half of the round trip.
    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency) => MemberOf(peer)?.Rtt.Add(UdpPipe.WithoutWait(2 * latency));

    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint sender, NetPacketReader packet, UnconnectedMessageType type) =>
        packet.Recycle();

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError error)
    {
    }

    /// <summary>Null also for a connection that its member has replaced.</summary>
    private static NetMember? MemberOf(NetPeer peer) => peer.Tag is NetMember member && ReferenceEquals(member.Peer, peer) ? member : null;

    private void Lose(NetPeer peer, byte reason)
    {
        Guard.Release(peer);
        if (MemberOf(peer) is not { } member)
            return;

        member.LeaveReason = reason;
        member.Pipe.Detach();
        Left?.Invoke(member);
    }

    private void Receive(NetMember member, NetReader reader)
    {
        try
        {
            var message = (NetMsg)reader.U8();
            if (reader.Failed)
                Strike(member, SecurityEvent.Malformed, "пустой пакет");
            else if (!LinkTakes(member, message, ref reader))
                OnMessage?.Invoke(member, message, ref reader);
        }
        catch (Exception failure)
        {
            if (errorLogs++ < MostLogLines)
                Log.Error($"[Server] Ошибка разбора пакета от {member.Name}: {failure}");
            Strike(member, SecurityEvent.ParseError, $"исключение {failure.GetType().Name}");
        }
    }

    /// <summary>However much is wrong in one packet, it costs one strike.</summary>
    private bool LinkTakes(NetMember member, NetMsg message, ref NetReader reader)
    {
        if (member.Link is not { } link)
            return false;

        long badBefore = link.BadPackets;
        bool taken = link.OnPacket(message, ref reader);
        if (link.BadPackets != badBefore)
            Strike(member, link.LastBad, link.LastBadWhy, link.LastBadHasCommand ? link.LastBadCommand : null);
        return taken;
    }
}
