namespace Kelvo.Tools;

/// <summary>
/// One dedicated server as the stand-in service sees it: what its status file says, and what has been promised to players who are
/// still on their way there.
/// </summary>
internal sealed class Room(ServerProcess server, RoomStatus status)
{
    /// <summary>A server writes its status every ten seconds.</summary>
    private static readonly TimeSpan StaleAfter = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan StatusLag = TimeSpan.FromSeconds(2);

    /// <summary>When each account was last given a ticket for this room.</summary>
    private readonly Dictionary<long, DateTimeOffset> sentAt = [];

    /// <summary>The accounts that hold a ticket but have not been seen here, with the ticket's expiry.</summary>
    private readonly Dictionary<long, DateTimeOffset> expected = [];

    /// <summary>The lobby that those tickets are for. Until the first is used the room itself looks open.</summary>
    private string promisedLobby = "";

    public ServerProcess Server => server;

    public RoomStatus Status { get; private set; } = status;

    public DateTimeOffset LastUsed { get; private set; } = DateTimeOffset.UtcNow;

    public bool Ended => server.Child.Process.HasExited;

    public bool Alive => !Ended && DateTimeOffset.UtcNow - Status.Time < StaleAfter;

    /// <summary>Empty for an open room.</summary>
    public string Lobby => Status.Lobby == "" && expected.Count > 0 ? promisedLobby : Status.Lobby;

    /// <summary>The people who are here or on their way.</summary>
    public int People => Status.People + expected.Count;

    public bool TakesPlayers => Status.Phase == "Lobby";

    public bool Playing => Status.Phase is "Rules" or "Loading" or "Match";

    public bool Holds(Account account) => Status.Users.Contains(account.Id);

    /// <summary>A player who comes too late for a room asks again at once, before the room's status says that it has started.</summary>
    public bool MayHaveRefused(Account account) =>
        Status.People > 0 && sentAt.TryGetValue(account.Id, out var at) && DateTimeOffset.UtcNow - at < StatusLag;

    public void Expect(Account account, string lobby, DateTimeOffset until)
    {
        expected[account.Id] = until;
        sentAt[account.Id] = DateTimeOffset.UtcNow;
        promisedLobby = lobby;
    }

    public void Forget(Account account) => expected.Remove(account.Id);

    public void Refresh()
    {
        Status = server.Status ?? Status;
        var now = DateTimeOffset.UtcNow;
        foreach (var (account, _) in expected.Where(ticket => ticket.Value < now || Status.Users.Contains(ticket.Key)))
            expected.Remove(account);
        if (People > 0 || !TakesPlayers)
            LastUsed = now;
    }
}
