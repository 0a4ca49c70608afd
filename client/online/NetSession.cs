namespace Kelvo.Client;

/// <summary>
/// The one session with a dedicated server, from the lobby to the end of the match; it outlives the scenes. It keeps what the server
/// says before the match, makes the match's pipeline, and finds its way back after the connection broke.
/// </summary>
public sealed partial class NetSession : Component
{
    // The settings in which the menu keeps what was typed last.
    public const string HostKey = "kelvo.net.host";
    public const string NameKey = "kelvo.net.name";
    public const string CodeKey = "kelvo.net.code";

    private const int NotEnded = -1;

    private readonly NetWriter packet = new(256);
    private long notUnderstood;

    /// <summary>The hero that the server has been told about.</summary>
    private string? dressed;

    public static event Action<NetSession>? MatchEnded;

    /// <summary>The session has given its match up.</summary>
    public static event Action<NetSession>? Lost;

    public static event Action<NetSession>? Rejoined;

    public event Action<RulesCommand, CommandResult>? RulesFeedback;

    private delegate bool Codec<in T>(ref NetReader reader, T record);

    public static NetSession? Instance { get; private set; }

    public NetClient Client { get; } = new();

    /// <summary>Null until the match starts; a new one after each return.</summary>
    public ClientPipeline? Pipeline { get; private set; }

    public LobbyState Lobby { get; private set; } = new();

    /// <summary>Counts the lobby states received.</summary>
    public int LobbyVersion { get; private set; }

    public RulesView? Rules { get; private set; }

    public MatchStartInfo? Start { get; private set; }

    public WorldStateInfo World { get; private set; } = new();

    /// <summary>The winning team's number; -1 until the server ends the match.</summary>
    public int EndWinner { get; private set; } = NotEnded;

    public bool Ended => EndWinner != NotEnded;

    public bool InMatch => Start is not null && !Ended && !leaving;

    public bool Connected => Client.State == NetClientState.Connected;

    public int MemberId => Client.Welcome.MemberId;

    public bool IsHost => Connected && Lobby.HostMember == MemberId;

    protected override int FrameOrder => FrameOrders.NetPoll;

    public static NetSession Join(string? address, string? code, string? name) =>
        Open(ServerAddress.Parse(address), code?.Trim().ToUpperInvariant() ?? "", name, ticket: null);

    public static NetSession JoinTicket(string host, int port, byte[] ticket, string? name) =>
        Open(new ServerAddress(host, port), "", name, ticket);

    public void SendLobby(LobbyCmdKind kind, int argument = 0)
    {
        LobbyCodec.Write(packet.Begin(NetMsg.LobbyCmd), new LobbyCmd(kind, argument));
        Send();
    }

    public void SendMapLoaded()
    {
        packet.Begin(NetMsg.MapLoaded);
        Send();
    }

    public void SendRules(RulesCommand command)
    {
        if (!NetGuard.ValidRules(command))
        {
            Log.Warning($"[Net] Команда стадий {command.Type} не отправлена: недопустима для сервера");
            return;
        }

        CommandCodec.Write(packet.Begin(NetMsg.RulesCmd), command);
        Send();
    }

    protected override void OnCreate()
    {
        Instance = this;
        Client.OnMessage = OnMessage;
        Client.StateChanged += OnStateChanged;

        // A minimised desktop game goes on polling; only a handheld freezes it.
        if (Device.IsMobile)
            Device.Paused += OnAppPause;
    }

    protected override void OnFrame()
    {
        Client.Poll();
        if (leaving)
        {
            GoOnLeaving();
            return;
        }

        KeepConnected();
        if (!Exists(RemoteGame.Instance))
            Pipeline?.Flush();
    }

    protected override void OnDestroy()
    {
        if (notUnderstood > 0)
            Log.Info($"[Net] Не понято сообщений сервера: {notUnderstood}");

        // The program ends: without a word the server would wait for the time-out.
        if (!leaving && Connected)
            Client.Disconnect();
        Client.Stop();
        Device.Paused -= OnAppPause;
        if (Instance == this)
            Instance = null;
    }

    /// <summary>Null when the message is malformed.</summary>
    private static T? Read<T>(ref NetReader reader, Codec<T> read)
        where T : class, new()
    {
        var record = new T();
        return read(ref reader, record) ? record : null;
    }

    private void Send() => Client.Pipe.Send(NetChannel.Reliable, packet);

    private void OnMessage(NetMsg message, ref NetReader r)
    {
        if (!leaving && !Take(message, ref r) && notUnderstood++ == 0)
            Log.Warning($"[Net] Сообщение {(int)message} от сервера не понято");
    }

    private bool Take(NetMsg message, ref NetReader r)
    {
        switch (message)
        {
            case NetMsg.LobbyState when Read<LobbyState>(ref r, LobbyCodec.Read) is { } lobby:
                Lobby = lobby;
                LobbyVersion++;
                return true;
            case NetMsg.RulesView when Read<RulesView>(ref r, RulesCodec.Read) is { } rules:
                Rules = rules;
                Dress(rules);
                return true;
            case NetMsg.RulesFeedback:
                return OnRulesFeedback(ref r);
            case NetMsg.MatchStart when Read<MatchStartInfo>(ref r, LobbyCodec.Read) is { } start:
                OnMatchStart(start);
                return true;
            case NetMsg.WorldState when Read<WorldStateInfo>(ref r, LobbyCodec.Read) is { } world:
                World = world;
                RemoteGame.Instance?.ApplyWorld(world);
                return true;
            case NetMsg.MatchEnd when !r.End:
                EndWinner = r.U8();
                Reconnecting = false;
                MatchEnded?.Invoke(this);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Has the own hero wear what the player chose for it, as soon as it is known: it may have been drawn.</summary>
    private void Dress(RulesView rules)
    {
        string? hero = rules.Players.Find(row => row.Id == rules.Player).Hero;
        if (hero is null || hero == dressed)
            return;

        dressed = hero;
        if (CosmeticsDef.Worn(hero) is not 0 and var look)
            SendRules(new RulesCommand(RulesCommandType.Wear, I: look));
    }

    private bool OnRulesFeedback(ref NetReader r)
    {
        var command = CommandCodec.ReadRules(ref r);
        var result = CommandCodec.ReadResult(ref r);
        if (!r.Failed && command.Type != RulesCommandType.Wear)
            RulesFeedback?.Invoke(command, result);
        return !r.Failed;
    }

    private void OnMatchStart(MatchStartInfo start)
    {
        var earlier = Pipeline;
        Start = start;
        Client.Pipeline = Pipeline = new ClientPipeline(Client.Pipe);
        if (earlier is null)
            return;

        earlier.Playout.Clear();
        Log.Info($"[Net] Снова в матче: игрок {start.Player}, {start.Hero}{(start.InProgress ? " (идёт)" : "")}");
        RemoteGame.Instance?.Rejoin(this);
        Rejoined?.Invoke(this);
    }
}
