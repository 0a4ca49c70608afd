using System.Net;
using Kelvo.Server;

namespace Kelvo.Tools;

/// <summary>Finds or starts a server for each player who asks, and writes the ticket for it. Usable from any thread.</summary>
internal sealed class Matchmaker : IDisposable
{
    private const string Host = "127.0.0.1";
    private const int MaxRooms = 8;
    private const double StartSeconds = 35;

    private static readonly TimeSpan TicketLife = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan WatchEvery = TimeSpan.FromSeconds(0.25);

    /// <summary>A private room whose pick was abandoned stays private and empty for ever.</summary>
    private static readonly TimeSpan IdleLobbyLife = TimeSpan.FromMinutes(2);

    private readonly Lock gate = new();
    private readonly List<Room> rooms = [];
    private readonly byte[] masterKey;
    private readonly Func<ServerProcess> startServer;
    private readonly Timer watch;

    public Matchmaker(byte[] masterKey, Func<ServerProcess> startServer)
    {
        this.masterKey = masterKey;
        this.startServer = startServer;
        watch = new Timer(_ => Watch(), null, WatchEvery, WatchEvery);
    }

    /// <summary>Every server that was started, ended or not.</summary>
    public List<ServerProcess> Servers
    {
        get
        {
            lock (gate)
                return rooms.ConvertAll(room => room.Server);
        }
    }

    private IEnumerable<Room> Gathering => rooms.Where(room => room is { Alive: true, TakesPlayers: true });

    public OnlineService.PlayResp Play(Account account, OnlineService.PlayReq request) => Seat(account, request, () =>
    {
        var open = Gathering.Where(room => room.Lobby == "");
        var room = open.FirstOrDefault(room => room.Holds(account))
            ?? open.Where(room => room.People < ServerLobby.Slots && !room.MayHaveRefused(account)).MaxBy(room => room.People)
            ?? StartRoom();
        return (room, "");
    });

    public OnlineService.PlayResp CreateLobby(Account account, OnlineService.PlayReq request) => Seat(account, request, () =>
    {
        if (Gathering.FirstOrDefault(room => room.Lobby != "" && room.Holds(account)) is { } own)
            return (own, own.Lobby);

        return (Gathering.FirstOrDefault(room => room is { People: 0, Lobby: "" }) ?? StartRoom(), FreeCode());
    });

    public OnlineService.PlayResp JoinLobby(Account account, OnlineService.JoinReq request) =>
        Seat(account, new OnlineService.PlayReq(request.Name, request.Version, request.Protocol), () =>
        {
            var room = rooms.Find(room => room.Alive && room.Lobby != "" && room.Lobby == request.Code)
                ?? throw new RefusalException(HttpStatusCode.NotFound, "Лобби не найдено");
            if (!room.TakesPlayers)
                throw new RefusalException(HttpStatusCode.Conflict, "Матч уже идёт");
            if (room.People >= ServerLobby.Slots && !room.Holds(account))
                throw new RefusalException(HttpStatusCode.Conflict, "Нет мест");

            return (room, room.Lobby);
        });

    public void Dispose()
    {
        watch.Dispose();
        lock (gate)
        {
            rooms.ForEach(room => room.Server.Dispose());
            rooms.Clear();
        }
    }

    /// <summary>Whatever the player asks for, a match that is under way comes first.</summary>
    private OnlineService.PlayResp Seat(Account account, OnlineService.PlayReq request, Func<(Room Room, string Lobby)> choose)
    {
        if (request.Version != NetConfig.Build || request.Protocol != NetConfig.Protocol)
            throw new RefusalException(HttpStatusCode.UpgradeRequired, "Обнови игру");

        lock (gate)
        {
            Watch();
            rooms.ForEach(room => room.Forget(account));
            var running = rooms.Find(room => room is { Alive: true, Playing: true } && room.Holds(account));
            var (room, lobby) = running is null ? choose() : (running, running.Lobby);

            var expiry = DateTimeOffset.UtcNow + TicketLife;
            room.Expect(account, lobby, expiry);
            string name = account.Nick ?? PlayerName.Clean(request.Name);
            int port = room.Status.Port;
            byte[] ticket = ConnectTicket.Create(masterKey, account.Id, name, port, expiry.ToUnixTimeSeconds(), out _, out _, lobby);
            return new OnlineService.PlayResp(Host, port, Convert.ToBase64String(ticket), lobby, Rejoin: running is not null);
        }
    }

    private string FreeCode()
    {
        string code = RoomCode.Draw();
        return rooms.Exists(room => room.Alive && room.Lobby == code) ? FreeCode() : code;
    }

    private Room StartRoom()
    {
        if (rooms.Count(room => !room.Ended) >= MaxRooms)
            throw NoServers();

        var server = startServer();
        try
        {
            rooms.Add(new Room(server, server.WaitFor(seconds: StartSeconds)));
            return rooms[^1];
        }
        catch (TimeoutException failure)
        {
            Log.Error($"[Service] A server did not start. {failure.Message}");
            server.Dispose();
            throw NoServers();
        }

        static RefusalException NoServers() => new(HttpStatusCode.ServiceUnavailable, "Нет свободных серверов");
    }

    // Often, so that somebody who comes and soon goes is seen, and is no longer expected.
    private void Watch()
    {
        if (!gate.TryEnter())
            return;

        try
        {
            foreach (var room in rooms.Where(room => !room.Ended))
            {
                room.Refresh();
                if (room.Lobby != "" && DateTimeOffset.UtcNow - room.LastUsed > IdleLobbyLife)
                    room.Server.Child.Stop();
            }
        }
        finally
        {
            gate.Exit();
        }
    }
}
