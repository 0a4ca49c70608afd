namespace Kelvo.Server.Tests;

/// <summary>The real server and bare clients in this process, over loopback UDP. A logged error fails the test.</summary>
public abstract class RoomTest : ScratchTest
{
    protected const string Code = "ABCD";

    private const double PatienceSeconds = 60;

    private readonly List<BareClient> clients = [];
    private ServerBootstrap bootstrap = null!;

    protected NetServer Server => bootstrap.Server;

    protected ServerLobby Room => bootstrap.Lobby!;

    protected override bool ClockRuns => true;

    protected static string HeroOf(int index) => HeroPool.Ported()[index];

    protected override void CleanUp()
    {
        clients.ForEach(client => client.Dispose());
        Scenes.Clear(includeKept: true);
        GameRules.Abort();
        Assert.Empty(Lines.Where(line => line.Level == LogLevel.Error).Select(line => line.Text));
    }

    protected void OpenByCode() => Open(new ServerOptions());

    protected void OpenByTicket(string? reportUrl = null) => Open(new ServerOptions { TicketKeyPath = KeyFile(), ReportUrl = reportUrl });

    /// <summary>Connects and waits for the server's answer, whatever it is.</summary>
    protected BareClient Knock(string? code = Code, byte[]? ticket = null, ulong token = 0, int? address = null)
    {
        var client = NewClient(address);
        client.Connect(Server.Port, code, $"Guest{clients.Count}", token, ticket);
        Until(() => client.Answered);
        return client;
    }

    protected BareClient NewClient(int? address = null)
    {
        clients.Add(new BareClient(address ?? clients.Count + 1));
        return clients[^1];
    }

    protected BareClient Join(long user = 0, string? lobby = null, ulong token = 0)
    {
        var client = Knock(ticket: user == 0 ? null : Ticket(user, Server.Port, lobby), token: token);
        Assert.True(client.Connected, client.Client.RejectText);
        return client;
    }

    protected void Leave(BareClient client)
    {
        var member = MemberOf(client);
        client.Client.Disconnect();
        Until(() => !member.Connected);
    }

    protected NetMember MemberOf(BareClient client) => Server.Members.Single(member => member.Id == client.Client.Welcome.MemberId);

    protected MatchServer.Player PlayerOf(BareClient client) => MemberOf(client).Room.Seat!.Player!;

    /// <summary>The first starts the pick if need be; all pick and are told that the match starts.</summary>
    protected void Pick(params BareClient[] players)
    {
        players[0].Send(LobbyCmdKind.Start);
        Until(() => players.All(player => player.Rules is not null));
        for (int i = 0; i < players.Length; i++)
            players[i].Send(new RulesCommand(RulesCommandType.PickHero, HeroOf(i)));
        Until(() => GameRules.Players.TrueForAll(player => player.Bot || player.Hero is not null));
        while (Room.Current == ServerLobby.Phase.Rules)
            Hurry(seconds: 1);
        Until(() => players.All(player => player.Start is not null));
    }

    protected void Play(params BareClient[] players)
    {
        Pick(players);
        foreach (var player in players)
            player.Send(NetMsg.MapLoaded);
        Until(() => Room.Current == ServerLobby.Phase.Match);
    }

    /// <summary>Runs frames, in which the simulation goes at most at its real pace, until the condition holds.</summary>
    protected void Until(Func<bool> condition)
    {
        const float FrameSeconds = 0.004f;
        for (double end = Clock.Seconds + PatienceSeconds; !condition(); Thread.Sleep(TimeSpan.FromSeconds(FrameSeconds)))
        {
            Assert.True(Clock.Seconds < end, $"Waited in vain. The log ends:\n{string.Join('\n', Lines.TakeLast(10))}");
            clients.ForEach(client => client.Poll(FrameSeconds));
            FrameLoop.Run(FrameSeconds);
        }
    }

    /// <summary>Moves the room's timers, but not the match.</summary>
    protected void Hurry(float seconds)
    {
        const float Slice = 0.25f;
        for (float done = 0; done < seconds; done += Slice)
            Room.Tick(Slice);
    }

    protected void Open(ServerOptions options) =>
        bootstrap = ServerBootstrap.Create(options with { Port = 0, Code = Code, StatusPath = In("status.json") }, quitWhenFinished: false);
}
