using System.Net;
using System.Security.Cryptography;
using Kelvo.Server;

namespace Kelvo.Tools;

/// <summary>A server's real lobby inside a game's process, for looking at the pages that show one. It has no world to play in.</summary>
public sealed class LocalRoom : Component
{
    private const int TicketSeconds = 60;

    private readonly NetServer server = new("") { TicketKey = RandomNumberGenerator.GetBytes(ConnectTicket.KeySize) };
    private int accounts;

    public ServerLobby Lobby { get; private set; } = null!;

    public List<BareClient> Guests { get; } = [];

    public int Port => server.Port;

    /// <summary>A ticket for a new account; with a code it is for a private lobby.</summary>
    public byte[] Ticket(string name, string? lobbyCode)
    {
        long expiry = DateTimeOffset.UtcNow.ToUnixTimeSeconds() + TicketSeconds;
        return ConnectTicket.Create(server.TicketKey, ++accounts, name, Port, expiry, out _, out _, lobbyCode);
    }

    /// <summary>Joins as the game's own player.</summary>
    public NetSession Enter(string name, string? lobbyCode) =>
        NetSession.JoinTicket($"{IPAddress.Loopback}", Port, Ticket(name, lobbyCode), name);

    public BareClient Invite(string name, string? lobbyCode)
    {
        Guests.Add(new BareClient(Guests.Count + 1));
        Guests[^1].Connect(Port, room: null, name, ticket: Ticket(name, lobbyCode));
        return Guests[^1];
    }

    protected override void OnCreate()
    {
        Lobby = new ServerLobby(server);
        server.Start(port: 0);
    }

    protected override void OnFrame()
    {
        Guests.ForEach(guest => guest.Poll(Time.UnscaledDelta));
        server.Poll();
        server.SendNow();
    }

    protected override void OnDestroy()
    {
        Guests.ForEach(guest => guest.Dispose());
        Lobby.Dispose();
        server.Stop();
    }
}
