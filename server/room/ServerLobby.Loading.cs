namespace Kelvo.Server;

// Loading the map: at the start, for which the world is held, and again for a player who comes back.
public sealed partial class ServerLobby
{
    /// <summary>Null until loading begins.</summary>
    public MatchConfig? Config { get; private set; }

    public float LoadTime { get; private set; }

    /// <summary>The connected members who have a seat in the match.</summary>
    public int LoadWaiting => CountSeated(static data => data.Seat is not null);

    public int LoadedCount => CountSeated(static data => data is { Seat: not null, Loaded: true });

    private static WorldStateInfo BuildWorldState()
    {
        var world = new WorldStateInfo { Tick = MatchServer.Tick };
        world.Prepare(Trees.All.Count(tree => !tree.IsTemp));
        foreach (var tree in Trees.All)
        {
            if (tree is { IsTemp: true, Alive: true })
                world.Temp.Add(new TempTree(tree.Index, tree.Position));
            else if (tree is { IsTemp: false, Alive: false })
                world.SetDead(tree.Index);
        }
        return world;
    }

    private static MatchStartInfo BuildMatchStart(MatchConfig config, HumanSeat seat, bool inProgress)
    {
        var start = new MatchStartInfo
        {
            Player = seat.Player?.Id ?? 0,
            Team = seat.Team,
            Hero = seat.Hero,
            Mode = config.Mode,
            Difficulty = (byte)config.BotDifficulty,
            InProgress = inProgress,
        };
        int humans = 0;
        foreach (var slot in config.Lineup ?? [])
        {
            string? name = slot.Human ? config.Humans.ElementAtOrDefault(humans++)?.Name : null;
            start.Players.Add(new MatchStartPlayer(slot.Hero, slot.Team, slot.Human, name));
        }
        return start;
    }

    private void BeginLoading()
    {
        SetPhase(Phase.Loading);
        LoadTime = 0;
        Config = MatchConfig.FromRules(LinkFor, Difficulty);
        Config.Hold = true;
        foreach (var (picked, seat) in GameRules.Players.Where(player => player is { Bot: false, Hero: not null }).Zip(Config.Humans))
        {
            if (MemberOf(picked) is { } member)
                member.Room.Seat = seat;
        }

        // What the hero selection has drawn must not count in a replay of the match.
        SimRandom.Seed(SimRandom.Origin);
        MatchHost.Start(Config);
        BuildingUnit.GameOver += OnGameOver;
        PauseRules.Changed += BroadcastPause;
        foreach (var member in Seated)
        {
            if (member.Room.Seat is { Player: { } player } seat)
                SendMatchStart(member, seat, player);
        }
        ForgetDisconnected(seatless: true);
        CheckLoaded();
    }

    private NetMember? MemberOf(GameRules.Player picked) => server.Members.FirstOrDefault(member => member.Room.Rules == picked);

    private NetLink? LinkFor(GameRules.Player picked) => MemberOf(picked) is { Connected: true } member ? LinkOf(member) : null;

    // Closed at first: the match publishes once as it starts, and a client drops whatever comes before its MatchStart.
    private NetLink LinkOf(NetMember member) => member.Link ??= new NetLink(member.Pipe, links, NetConfig.SnapshotEvery, open: false);

    private void SendMatchStart(NetMember member, HumanSeat seat, MatchServer.Player player)
    {
        LobbyCodec.Write(w.Begin(NetMsg.MatchStart), BuildMatchStart(Config!, seat, inProgress: Current == Phase.Match));
        SendWritten(member);
        LinkOf(member).PlayerId = player.Id;
        LinkOf(member).Open();
    }

    private void CheckLoaded()
    {
        int missing = LoadWaiting - LoadedCount;
        if (Current != Phase.Loading || (missing > 0 && LoadTime < NetConfig.LoadTimeout))
            return;

        if (missing > 0)
            Log.Info($"[Server] Время загрузки вышло ({NetConfig.LoadTimeout:0} с): не успели {missing} — как отключённые");
        MatchHost.Release();
        matchStartedUnix = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        SetPhase(Phase.Match);
    }

    private void OnMapLoaded(NetMember member)
    {
        var data = member.Room;
        if (data is { AwaitingMap: true, Seat: { Player: { } player } seat })
            BindMatch(member, seat, player);
        if (Current != Phase.Loading || data.Loaded)
            return;

        data.Loaded = true;
        Log.Info($"[Server] Карта загружена: {member.Name} ({LoadedCount}/{LoadWaiting})");
        CheckLoaded();
    }

    private void LeaveMatch(NetMember member)
    {
        var data = member.Room;
        if (data.Seat is null)
        {
            server.Remove(member);
        }
        else if (Current != Phase.Ended)
        {
            MatchServer.Unbind(data.Seat.Player);
            data.AwaitingMap = false;
            CheckLoaded();
        }
    }

    private void RejoinMatch(NetMember member)
    {
        var data = member.Room;
        if (data.Seat is not { Player: { } player } seat)
        {
            Log.Info($"[Server] {member.Name}: места в матче нет — отключаем");
            server.Kick(member, LeaveReason.NoSeat);
            return;
        }

        MatchServer.Unbind(player);
        LinkOf(member).HoldCopies();
        data.AwaitingMap = true;
        data.Loaded = false;
        SendMatchStart(member, seat, player);
        string into = Current == Phase.Match ? "матч" : "загрузку";
        Log.Info($"[Server] {member.Name} возвращается в {into}: игрок {player.Id}, ждём MapLoaded");
    }

    private void BindMatch(NetMember member, HumanSeat seat, MatchServer.Player player)
    {
        member.Room.AwaitingMap = false;
        member.Room.SawGameOver |= matchOver;
        var link = LinkOf(member);
        link.Reset();
        link.NewCommandStream();
        MatchServer.Rebind(player, link);
        seat.Link = link;

        var world = BuildWorldState();
        LobbyCodec.Write(w.Begin(NetMsg.WorldState), world);
        SendWritten(member);
        if (PauseRules.Paused)
        {
            // No step publishes during a pause.
            link.SendPause(PauseRules.Info(player.Id));
            MatchServer.PublishTo(player);
        }
        if (matchOver)
            GameEvents.Emit(new GameEvent { Kind = GameEventKind.GameOver, Team = Winner, Player = player.Id });

        int cut = Enumerable.Range(0, world.TreeCount).Count(world.IsDead);
        Log.Info($"[Server] {member.Name} снова в матче: деревьев срублено {cut}, временных {world.Temp.Count}, шаг {world.Tick}");
    }
}
