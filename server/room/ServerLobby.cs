namespace Kelvo.Server;

/// <summary>
/// The one room of a dedicated server, from the first join to the end of its match. It is open, with a host who starts it or with
/// a wait after which bots fill up, or private: without bots and only for those who bring its lobby code.
/// </summary>
public sealed partial class ServerLobby : IDisposable
{
    public const int Slots = 10;
    public const int MaxDifficulty = 3;

    private const int SlotsPerSide = Slots / 2;

    private readonly NetServer server;
    private readonly NetWriter w = new(1024);
    private readonly LinkGroup links = new();

    public ServerLobby(NetServer server)
    {
        this.server = server;
        server.Admit = Admit;
        server.WhyOver = WhyOver;
        server.OnMessage = OnMessage;
        server.Phase = (byte)Current;
        server.Joined += OnJoined;
        server.Rejoined += OnRejoined;
        server.Left += OnLeft;
    }

    /// <summary>Raised once, when the members have been told how the match ended.</summary>
    public event Action? Finished;

    /// <summary>Also raised, with the same phase, when an open room stops waiting for players and when the game is decided.</summary>
    public event Action<Phase>? PhaseChanged;

    public enum Phase : byte
    {
        Lobby,

        /// <summary>Heroes are picked.</summary>
        Rules,

        Loading,
        Match,
        Ended,
    }

    public Phase Current { get; private set; }

    public int Difficulty { get; set; } = MatchConfig.DefaultBotDifficulty;

    /// <summary>Seconds for which an open room waits for more players, already picking; 0 leaves the start to the host.</summary>
    public float WaitForPlayers { get; set; }

    /// <summary>Empty for an open room.</summary>
    public string LobbyCode { get; private set; } = "";

    public bool Private => LobbyCode != "";

    public bool Waiting => Current == Phase.Rules && GameRules.State == GameState.WaitForPlayers;

    /// <summary>For the online service a room that still takes players is in its lobby.</summary>
    public string StatusPhase => (Waiting ? Phase.Lobby : Current).ToString();

    /// <summary>Of the connected members, the one who came first.</summary>
    public NetMember? Host => Seated.FirstOrDefault();

    private IEnumerable<NetMember> Seated => server.Members.Where(static member => member.Connected);

    /// <summary>Runs the timers of the current phase; <paramref name="realDt"/> is unscaled.</summary>
    public void Tick(float realDt)
    {
        switch (Current)
        {
            case Phase.Rules:
                TickRules(realDt);
                break;
            case Phase.Loading:
                LoadTime += realDt;
                CheckLoaded();
                break;
            case Phase.Match:
                TickMatch(realDt);
                break;
        }
    }

    public void Dispose()
    {
        BuildingUnit.GameOver -= OnGameOver;
        PauseRules.Changed -= BroadcastPause;
        server.Joined -= OnJoined;
        server.Rejoined -= OnRejoined;
        server.Left -= OnLeft;
        if (server.OnMessage == OnMessage)
        {
            server.OnMessage = null;
            server.Admit = null;
            server.WhyOver = null;
        }
    }

    private static Team TeamOf(int slot) => slot < SlotsPerSide ? Team.Radiant : Team.Dire;

    private NetMember? MemberAt(int slot) => Seated.FirstOrDefault(member => member.Room.Slot == slot);

    private int CountOn(Team side) => Seated.Count(member => TeamOf(member.Room.Slot) == side);

    /// <summary>By index, because it is asked in every frame.</summary>
    private int CountSeated(Predicate<Data> matches)
    {
        int count = 0;
        for (int i = 0; i < server.Members.Count; i++)
        {
            if (server.Members[i] is { Connected: true, Banned: false } member && matches(member.Room))
                count++;
        }
        return count;
    }

    private void SetPhase(Phase phase)
    {
        if (phase == Current)
            return;

        Current = phase;
        server.Phase = (byte)phase;
        Log.Info($"[Server] Фаза: {phase}");
        PhaseChanged?.Invoke(phase);
    }

    /// <summary>Sends the message that <see cref="w"/> holds.</summary>
    private void SendWritten(NetMember member) => member.Pipe.Send(NetChannel.Reliable, w);

    /// <summary>The room's record of one member.</summary>
    public sealed class Data
    {
        /// <summary>0 to 4 on the first side, 5 to 9 on the second.</summary>
        public byte Slot = LobbyMember.NoSlot;

        public bool Ready;

        /// <summary>The member's seat in the pick.</summary>
        public GameRules.Player? Rules;

        public NetRulesLink? RulesLink;

        /// <summary>The member's seat in the match.</summary>
        public HumanSeat? Seat;

        public bool Loaded;

        /// <summary>The member has come back, and gets its player again when it has loaded the map.</summary>
        public bool AwaitingMap;

        public bool Bye;

        /// <summary>The member was there when the game was decided, or came back after. To leave since then is not abandoning it.</summary>
        public bool SawGameOver;
    }
}
