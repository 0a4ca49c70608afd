using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Kelvo.Server;

// Who may come in: by the room code, or by a connect ticket when the server has a key for them.
public sealed partial class NetServer
{
    public const int MaxFromOneAddress = 6;

    /// <summary>Connection requests a second: of newcomers from one address, and of each member who comes back.</summary>
    private const float ConnectRate = 2;

    private const float ConnectBurst = 30;

    private const int CodeFailLimit = 8;
    private const double CodeFailSeconds = 600;
    private const double CodeBanSeconds = 600;
    private const int MaxCallers = 4096;
    private const int MostRemembered = 100;
    private const int NoncesBeforeSweep = 256;
    private const string Replayed = "уже использован";

    private readonly Dictionary<IPAddress, Caller> callers = [];

    /// <summary>The nonces of accepted tickets, with their expiry.</summary>
    private readonly Dictionary<Guid, long> usedTickets = [];

    private int nextId = 1;

    /// <summary>The master key of connect tickets; null when joiners give the room code.</summary>
    public byte[]? TicketKey { get; set; }

    /// <summary>The room's own rule. It is asked about newcomers only, and given the lobby code that their ticket names.</summary>
    public Func<string, NetRejectReason>? Admit { get; set; }

    /// <summary>Why there is nothing left to play here for the member, or for a newcomer; null when there is.</summary>
    public Func<NetMember?, string?>? WhyOver { get; set; }

    public int CodeBans { get; private set; }

    public int BannedCount => callers.Values.Count(caller => caller.BannedUntil > NetTime.Now);

    public int TicketRejects { get; private set; }

    public static ulong NewToken() => Math.Max(1, NetGuard.RandomU64());

    // The member is made at once, not when the connection stands: the next request may come first, and must find the seat taken.
    private void Answer(ConnectionRequest request)
    {
        var from = request.RemoteEndPoint;
        var reader = NetLibrary.ReaderOf(request.Data);
        bool readable = NetHandshake.ReadJoin(ref reader, out var join);
        var holder = FindByToken(join.Token);
        if (!readable || !MayAsk(from.Address, holder))
        {
            request.RejectForce();
            return;
        }

        var (visitor, refusal) = Identify(join, holder, from);
        refusal ??= CheckRoom(visitor, from.Address);
        if (refusal is not null)
        {
            Refuse(request, refusal);
        }
        else if (request.Accept() is { } peer)
        {
            Connect(peer, visitor, join.Token, from);
        }
    }

    /// <summary>The library remembers whom it refuses for a while, should the answer be lost. In a crowd it is given only once.</summary>
    private void Refuse(ConnectionRequest request, Refusal refusal)
    {
        w.Reset();
        NetHandshake.WriteReject(w, refusal.Reason, refusal.Text);
        if (manager?.GetPeersCount(ConnectionState.ShutdownRequested) < MostRemembered)
            request.Reject(w.Written);
        else
            request.RejectForce(w.Written);
    }

    /// <summary>Members answer for themselves, since neighbours and strangers may share their address.</summary>
    private bool MayAsk(IPAddress address, NetMember? member)
    {
        double now = NetTime.Now;
        if (member is not null)
            return member.Returns.Take(ConnectRate, ConnectBurst, now);

        var caller = CallerAt(address);
        return caller.BannedUntil <= now && caller.Requests.Take(ConnectRate, ConnectBurst, now);
    }

    private Caller CallerAt(IPAddress address)
    {
        // One household has all the IPv6 addresses that begin with the same half.
        if (address.AddressFamily == AddressFamily.InterNetworkV6)
            address = new IPAddress([.. address.GetAddressBytes()[..8], .. new byte[8]]);
        if (callers.TryGetValue(address, out var caller))
            return caller;

        // Nobody is held up by a ban who has that many addresses.
        if (callers.Count >= MaxCallers)
            callers.Clear();
        return callers[address] = new Caller();
    }

    /// <summary>Who it is that asks, or why that remains unknown.</summary>
    private (Visitor Visitor, Refusal? Refusal) Identify(in NetJoin join, NetMember? holder, IPEndPoint from)
    {
        if (join.Protocol != Protocol || join.Build != Build)
            return (default, new Refusal(NetRejectReason.Version, $"Обнови игру (сервер: {Build}, протокол {Protocol})"));
        if (TicketKey is null)
            return (new Visitor(holder, join.Name), CheckCode(join.Room, from));

        // A token stands in for the ticket, and the member keeps the name that the ticket gave it.
        return holder is null ? Identify(join.Ticket, from) : (new Visitor(holder, holder.Name), null);
    }

    private (Visitor Visitor, Refusal? Refusal) Identify(byte[]? ticketBytes, IPEndPoint from)
    {
        if (!OpenTicket(ticketBytes, out var ticket, out string? why))
            return (default, RefuseTicket(from, why));

        var visitor = new Visitor(FindByUser(ticket.UserId), ticket.Name, ticket.UserId, ticket.Lobby);
        return (visitor, expelledUsers.Contains(ticket.UserId) ? RefuseExpelled(visitor, from) : null);
    }

    private Refusal? CheckCode(string? code, IPEndPoint from)
    {
        if (NetGuard.SameSecret(code, roomCode))
            return null;

        CodeFailed(from.Address);
        SecurityLog.RecordAddress(SecurityEvent.BadCode, from, userId: 0, "неверный код комнаты");
        return new Refusal(NetRejectReason.Code, "Неверный код комнаты");
    }

    private static Refusal RefuseExpelled(in Visitor visitor, IPEndPoint from)
    {
        const string CameBack = "исключённый пришёл новым билетом";
        if (visitor.Known is null)
            SecurityLog.RecordAddress(SecurityEvent.RejoinRefused, from, visitor.UserId, CameBack);
        else
            SecurityLog.Record(SecurityEvent.RejoinRefused, visitor.Known, $"{CameBack} с {from}");
        return new Refusal(NetRejectReason.Bad, "Ты исключён из этого матча за нарушения — сыграй следующий");
    }

    /// <summary>A ticket admits one attempt.</summary>
    private bool OpenTicket(byte[]? bytes, out ConnectTicket.Info ticket, [NotNullWhen(false)] out string? why)
    {
        long now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        ticket = default;
        why = "нет билета";
        if (bytes is null || !ConnectTicket.TryOpen(TicketKey, bytes, Port, now, out ticket, out why))
            return false;

        if (usedTickets.Count > NoncesBeforeSweep)
        {
            foreach (var (nonce, _) in usedTickets.Where(used => used.Value < now))
                usedTickets.Remove(nonce);
        }

        why = usedTickets.TryAdd(new Guid(ticket.Nonce), ticket.ExpiresUnix) ? null : Replayed;
        return why is null;
    }

    private Refusal RefuseTicket(IPEndPoint from, string why)
    {
        bool replay = why == Replayed;
        CodeFailed(from.Address);
        SecurityLog.RecordAddress(replay ? SecurityEvent.TicketReplay : SecurityEvent.BadTicket, from, userId: 0, $"билет: {why}");
        if (++TicketRejects <= MostLogLines)
            Log.Warning($"[Server] {from}: билет не принят ({why})");
        return new Refusal(NetRejectReason.Ticket, $"Билет {(replay ? Replayed : "недействителен")} — нажми «Играть» ещё раз");
    }

    private Refusal? CheckRoom(in Visitor visitor, IPAddress address)
    {
        if (WhyOver?.Invoke(visitor.Known) is { } why)
            return new Refusal(NetRejectReason.Started, why);
        if (visitor.Known is not null)
            return null;

        var reason = Admit?.Invoke(visitor.Lobby) ?? NetRejectReason.None;
        bool crowded = CountConnected() >= NetConfig.MaxMembers || CountFrom(address) >= MaxFromOneAddress;
        if (reason == NetRejectReason.None && crowded)
            reason = NetRejectReason.Full;

        return reason switch
        {
            NetRejectReason.None => null,
            NetRejectReason.Started => new Refusal(reason, "Матч уже идёт"),
            NetRejectReason.Private => new Refusal(reason, "Это закрытое лобби — войти можно по его коду"),
            _ => new Refusal(reason, "Нет мест"),
        };
    }

    /// <summary>Whoever keeps guessing codes or tickets is banned for a while, unless it is this machine.</summary>
    internal void CodeFailed(IPAddress address)
    {
        double now = NetTime.Now;
        var caller = CallerAt(address);
        if (now - caller.FailsSince > CodeFailSeconds)
        {
            caller.Fails = 0;
            caller.FailsSince = now;
        }

        caller.Fails++;
        if (caller.Fails < CodeFailLimit || IPAddress.IsLoopback(address))
            return;

        caller.Fails = 0;
        Ban(address);
        string why = $"{CodeFailLimit} неверных кодов или билетов — бан адреса на {CodeBanSeconds:0} с";
        SecurityLog.RecordAddress(SecurityEvent.AddressBan, address, userId: 0, why);
        if (++CodeBans <= MostLogLines)
            Log.Warning($"[Server] {address}: {CodeFailLimit} неверных кодов комнаты — бан на {CodeBanSeconds:0} с");
    }

    internal void Ban(IPAddress address) => CallerAt(address).BannedUntil = NetTime.Now + CodeBanSeconds;

    private void Connect(NetPeer peer, in Visitor visitor, ulong token, IPEndPoint from)
    {
        var member = visitor.Known ?? NewMember(visitor);
        if (member.Token == 0 || member.Token != token)
            member.Token = NewToken();
        if (!ReferenceEquals(member.Peer, peer))
            Kick(member, LeaveReason.Replaced);

        member.Name = NetGuard.CleanName(visitor.Name, member.Id);
        member.Ip = from.Address;
        member.Address = $"{from.Address}:{from.Port}";
        member.LeaveReason = 0;
        member.Pipe.Attach(peer);
        Guard.Keep(from);
        peer.Tag = member;

        w.Reset();
        NetHandshake.WriteWelcome(w, new NetWelcome(member.Id, member.Token, Phase, (byte)NetConfig.SnapshotEvery));
        member.Pipe.Send(NetChannel.Reliable, w);
        (visitor.Known is null ? Joined : Rejoined)?.Invoke(member);
    }

    private NetMember NewMember(in Visitor visitor)
    {
        var member = new NetMember { Id = nextId++, UserId = visitor.UserId, Lobby = visitor.Lobby, Server = this };
        members.Add(member);
        return member;
    }

    /// <summary>What is known of an address from which people ask to come in.</summary>
    private sealed class Caller
    {
        public TokenBucket Requests;
        public int Fails;
        public double FailsSince = double.NegativeInfinity;
        public double BannedUntil;
    }

    private sealed record Refusal(NetRejectReason Reason, string Text);

    /// <summary>
    /// Who asks to come in. <paramref name="Known"/> is the member who comes back; <paramref name="Lobby"/> is empty without a ticket.
    /// </summary>
    private readonly record struct Visitor(NetMember? Known, string? Name, long UserId = 0, string Lobby = "");
}
