namespace Kelvo.Client;

/// <summary>A running match as the interface sees it: where commands go, and long-lived copies of what the snapshots say.</summary>
public static class GameClient
{
    /// <summary>The scoreboard. A row keeps its object for as long as the list does not shrink below it.</summary>
    public static readonly List<PlayerMirror> Players = [];

    public static readonly List<int> DemoUnits = [];

    public static int LocalPlayer;
    public static AttackPriority AttackPriority;

    /// <summary>The own hero; a new object for every match.</summary>
    public static HeroMirror Hero = new();

    public static BossState Roshan;
    public static BossState Tormentor;
    public static MatchMode Mode;
    public static DemoFlags Demo;
    public static float DemoSpeed = 1;

    public static event Action<GameCommand, CommandResult>? Feedback;

    public static event Action<GameEvent>? MatchEvent;

    public static ICommandSink? Sink
    {
        get;
        set
        {
            field = value;
            PredictMoves();
        }
    }

    /// <summary>Null where commands need no time to arrive.</summary>
    public static OwnMove? OwnMove { get; private set; }

    public static int LocalHero => ClientWorld.LocalHero;

    public static Team LocalTeam => ClientWorld.LocalTeam;

    public static float MatchTime => ClientWorld.ServerTime;

    /// <summary>Takes a seat. Without a sink the commands go to the simulation of this process.</summary>
    public static void Init(int localPlayer, ICommandSink? sink = null)
    {
        LocalPlayer = localPlayer;
        Sink = sink ?? new LocalCommandSink(localPlayer);
    }

    public static void Send(GameCommand command)
    {
        // In a pause the server takes no order but that of the stick, and says nothing about the others.
        bool paused = Sink is ClientPipeline { Pause.Paused: true };
        if (Sink is null || (paused && command.Type is not (CommandType.Pause or CommandType.Resume or CommandType.MoveDir)))
            return;

        Sink.Submit(command);
        if (OwnMove is { } predicted)
        {
            OwnOrbs.OnCommand(command);
            predicted.OnCommand(command);
        }
        else
        {
            OwnTurn.OnCommand(command);
        }
    }

    public static void Apply(Snapshot snapshot)
    {
        if (snapshot.HeroId != 0)
            Hero.Apply(snapshot.Self);
        Roshan = snapshot.Roshan;
        Tormentor = snapshot.Tormentor;
        Mode = snapshot.Mode;
        Demo = snapshot.Demo;
        DemoSpeed = snapshot.DemoSpeed;
        DemoUnits.Clear();
        DemoUnits.AddRange(snapshot.DemoUnits);

        while (Players.Count > snapshot.Players.Count)
            Players.RemoveAt(Players.Count - 1);
        while (Players.Count < snapshot.Players.Count)
            Players.Add(new PlayerMirror());
        for (int i = 0; i < Players.Count; i++)
            Players[i].Apply(snapshot.Players[i]);
    }

    /// <summary>Fills in who played, for a match that ended before its first snapshot came.</summary>
    public static void Introduce(MatchStartInfo start)
    {
        Hero.Npc = start.Hero;
        Hero.Team = start.Team;
        Players.Clear();
        foreach (var player in start.Players)
        {
            int id = start.IsReceiver(player) ? start.Player : 0;
            Players.Add(new PlayerMirror());
            Players[^1].Apply(new PlayerInfo { Player = id, Npc = player.Hero, Team = player.Team, Bot = !player.Human });
        }
    }

    public static void RaiseGameEvent(GameEvent gameEvent) => MatchEvent?.Invoke(gameEvent);

    public static void RaiseFeedback(GameCommand command, CommandResult result)
    {
        if (result != CommandResult.Ok)
            OwnMove?.OnRefusal(command);
        Feedback?.Invoke(command, result);
    }

    /// <summary>The next snapshots come from another timeline.</summary>
    internal static void ResetPrediction()
    {
        OwnTurn.Reset();
        OwnOrbs.Reset();
        PredictMoves();
    }

    /// <summary>Forgets the last match. The seat, the player's preference and the subscribers stay.</summary>
    public static void Reset()
    {
        ResetPrediction();
        Hero = new HeroMirror();
        Players.Clear();
        Roshan = default;
        Tormentor = default;
        Mode = MatchMode.BotsSolo;
        Demo = DemoFlags.None;
        DemoSpeed = 1;
        DemoUnits.Clear();
    }

    private static void PredictMoves() => OwnMove = Sink is ClientPipeline pipeline ? new OwnMove(pipeline) : null;
}
