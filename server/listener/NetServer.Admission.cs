using System.Diagnostics.CodeAnalysis;
using System.Net;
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
    private const int NoncesBeforeSweep = 256;
    private const string Replayed = "уже использован";

    private readonly Dictionary<IPAddress, Caller> callers = [];

    /// <summary>The nonces of accepted tickets, with their expiry.</summary>
    private readonly Dictionary<Guid, long> usedTickets = [];

    private int nextId = 1;

    /// <summary>The master key of connect tickets; null when joiners give the room code.</summary>
    public byte[]? TicketKey { get; set; }

    /// <summary>The room's own rule, asked about newcomers only.</summary>
    public Func<NetJoin, NetRejectReason>? Admit { get; set; }

    public int CodeBans { get; private set; }

    public int BannedCount => callers.Values.Count(caller => caller.BannedUntil > NetTime.Now);

    public int TicketRejects { get; private set; }

    public static ulong NewToken() => Math.Max(1, NetGuard.RandomU64());

    // The member is made at once, not when the connection stands: the next request may come first, and must find the seat taken.
    private void Answer(ConnectionRequest request)
    {
        var reader = NetLibrary.ReaderOf(request.Data);
        bool readable = NetHandshake.ReadJoin(ref reader, out var join);
        var pending = new Pending(request.RemoteEndPoint) { Join = join, Known = FindByToken(join.Token) };
        if (!readable || !MayAsk(pending))
        {
            request.RejectForce();
            return;
        }

        if ((CheckVersion(join) ?? CheckAccess(pending) ?? CheckRoom(pending)) is { } refusal)
        {
            w.Reset();
            NetHandshake.WriteReject(w, refusal.Reason, refusal.Text);
            request.Reject(w.Written);
        }
        else if (request.Accept() is { } peer)
        {
            Connect(peer, pending);
        }
    }

    /// <summary>Members answer for themselves, since neighbours and strangers may share their address.</summary>
    private bool MayAsk(Pending pending)
    {
        double now = NetTime.Now;
        if (pending.Known is { } member)
            return member.Returns.Take(ConnectRate, ConnectBurst, now);

        var caller = CallerAt(pending.From.Address);
        return caller.BannedUntil <= now && caller.Requests.Take(ConnectRate, ConnectBurst, now);
    }

    private Caller CallerAt(IPAddress address)
    {
        if (callers.TryGetValue(address, out var caller))
            return caller;

        // Nobody is held up by a ban who has that many addresses.
        if (callers.Count >= MaxCallers)
            callers.Clear();
        return callers[address] = new Caller();
    }

    private Refusal? CheckVersion(in NetJoin join) => join.Protocol == Protocol && join.Build == Build
        ? null
        : new Refusal(NetRejectReason.Version, $"Обнови игру (сервер: {Build}, протокол {Protocol})");

    private Refusal? CheckAccess(Pending pending)
    {
        if (TicketKey is null)
            return CheckCode(pending);

        // A token stands in for the ticket, and the member keeps the name that the ticket gave it.
        pending.Name = pending.Known?.Name;
        return pending.Known is null ? CheckTicket(pending) : null;
    }

    private Refusal? CheckCode(Pending pending)
    {
        if (NetGuard.SameSecret(pending.Join.Room, roomCode))
            return null;

        CodeFailed(pending.From.Address);
        SecurityLog.RecordAddress(SecurityEvent.BadCode, pending.From, userId: 0, "неверный код комнаты");
        return new Refusal(NetRejectReason.Code, "Неверный код комнаты");
    }

    private Refusal? CheckTicket(Pending pending)
    {
        if (!OpenTicket(pending.Join.Ticket, out var ticket, out string? why))
            return RefuseTicket(pending.From, why);

        pending.UserId = ticket.UserId;
        pending.Name = ticket.Name;
        pending.Join.Lobby = ticket.Lobby;
        pending.Known = FindByUser(ticket.UserId);
        if (!expelledUsers.Contains(ticket.UserId))
            return null;

        const string CameBack = "исключённый пришёл новым билетом";
        if (pending.Known is null)
            SecurityLog.RecordAddress(SecurityEvent.RejoinRefused, pending.From, ticket.UserId, CameBack);
        else
            SecurityLog.Record(SecurityEvent.RejoinRefused, pending.Known, $"{CameBack} с {pending.From}");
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

    private Refusal? CheckRoom(Pending pending)
    {
        if (pending.Known is not null)
            return null;

        var reason = Admit?.Invoke(pending.Join) ?? NetRejectReason.None;
        bool crowded = CountConnected() >= NetConfig.MaxMembers || CountFrom(pending.From.Address) >= MaxFromOneAddress;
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
        CodeBans++;
        Log.Warning($"[Server] {address}: {CodeFailLimit} неверных кодов комнаты — бан на {CodeBanSeconds:0} с");
    }

    internal void Ban(IPAddress address) => CallerAt(address).BannedUntil = NetTime.Now + CodeBanSeconds;

    private void Connect(NetPeer peer, Pending pending)
    {
        var member = pending.Known ?? NewMember(pending);
        if (member.Token == 0 || member.Token != pending.Join.Token)
            member.Token = NewToken();
        if (!ReferenceEquals(member.Peer, peer))
            Kick(member, LeaveReason.Replaced);

        member.Name = NetGuard.CleanName(pending.Name ?? pending.Join.Name, member.Id);
        member.Ip = pending.From.Address;
        member.Address = $"{pending.From.Address}:{pending.From.Port}";
        member.LeaveReason = 0;
        member.Pipe.Attach(peer);
        peer.Tag = member;

        w.Reset();
        NetHandshake.WriteWelcome(w, new NetWelcome(member.Id, member.Token, Phase, (byte)NetConfig.SnapshotEvery));
        member.Pipe.Send(NetChannel.Reliable, w);
        (pending.Known is null ? Joined : Rejoined)?.Invoke(member);
    }

    private NetMember NewMember(Pending pending)
    {
        var member = new NetMember { Id = nextId++, UserId = pending.UserId, Lobby = pending.Join.Lobby ?? "", Server = this };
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

    /// <summary>What the checks have learnt about one connection request.</summary>
    private sealed class Pending(IPEndPoint from)
    {
        public readonly IPEndPoint From = from;
        public NetJoin Join;

        /// <summary>The member who is coming back: found by the token, else by the ticket's account.</summary>
        public NetMember? Known;

        public long UserId;

        /// <summary>The ticket's name, which holds over the one in the request.</summary>
        public string? Name;
    }
}
