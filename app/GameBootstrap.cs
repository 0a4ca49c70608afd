namespace Marvessa;

/// <summary>
/// Fills the match scene from the pending setup: the simulation, the client's world and the HUD. It also keeps the result.
/// </summary>
public sealed class GameBootstrap(string mapName) : Component
{
    private readonly List<string> startTimes = [];
    private MatchSetup setup = null!;
    private double lapStart;
    private bool lastMatchSaved;

    public static GameBootstrap? Instance { get; private set; }

    /// <summary>The heroes that have both a figure and all their abilities.</summary>
    public static List<string> Playable
    {
        get
        {
            GameData.Load();
            return [.. UnitTemplates.Heroes().Intersect(HeroPool.Ported())];
        }
    }

    /// <summary>Null until the match has started.</summary>
    public MobileHud? Hud { get; internal set; }

    /// <summary>The own hero of a match that runs in this process; null until it has started.</summary>
    public HeroUnit? Player { get; private set; }

    private bool WithBots => setup.Mode != MatchMode.Demo;

    /// <summary>Writes the match into the history, once.</summary>
    internal void KeepResult(Team winner)
    {
        if (lastMatchSaved)
            return;

        lastMatchSaved = true;
        int difficulty = setup.Mode is MatchMode.BotsSolo or MatchMode.BotsCoop ? setup.BotDifficulty : -1;
        LastGame.Store(GameClient.Hero, winner, difficulty);
        MatchLog.Record(winner, setup.Mode, difficulty, GameClient.MatchTime);
    }

    protected override void OnCreate()
    {
        Instance = this;
        MapData.Select(mapName);
    }

    protected override void OnStart()
    {
        if (MatchSetup.Pending is not { } pending)
        {
            AppFlow.OpenMenu();
            return;
        }

        MatchSetup.Pending = null;
        try
        {
            setup = pending;
            Prepare();
            if (setup.Remote)
                StartRemote();
            else
                StartMatch();
        }
        catch (Exception failure)
        {
            // Half a match is of no use.
            bool explainsItself = failure is MatchStartException or GameDataException;
            Log.Error($"[Bootstrap] Матч не запущен: {(explainsItself ? failure.Message : failure)}");
            MenuUi.PendingError = explainsItself ? failure.Message : "Матч не запущен";
            NetSession.Instance?.Leave();
            AppFlow.OpenMenu();
        }
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        GameClient.MatchEvent -= OnMatchEvent;
        HeroDemo.Reset();
        Time.Scale = 1f;
        Screen.KeepAwake = false;
    }

    private void Prepare()
    {
        lapStart = Clock.Seconds;
        Screen.KeepAwake = true;
        KelvoQuality.ApplySaved();
        GameData.Load();
        MobileUi.EnsureEventSystem();
        GameClient.MatchEvent += OnMatchEvent;
        Lap("данные игры");
    }

    private void StartRemote()
    {
        if (NetSession.Instance is not { Pipeline: not null } session)
        {
            Log.Error("[Net] Нет сетевой сессии для матча");
            AppFlow.ReturnToMenu();
            return;
        }

        if (!MapData.Load())
            throw new GameDataException("[Kelvo] нет Resources/GameData/map_server.json");
        Object.Add(new RemoteMatch(this, setup, session, MatchView.Create()));
    }

    private void StartMatch()
    {
        MatchHost.EnsureWorld();
        Lap("мир сервера");

        var view = MatchView.Create();
        Lap("деревья и тени карты");

        var loop = LoopbackProfile.FromSetting(PlayerSettings.NetLoop.Value) is { } profile ? LoopbackNet.Create(profile) : null;
        var seat = StartSimulation(loop is null ? new LocalLink() : loop.Link);
        Player = seat.Player!.Hero;
        Lap("сборка матча");

        if (loop is not null)
            PlayThrough(loop);
        view.Attach(seat.Player!.Id, loop?.Client);
        MobileHud.OnReturnToMenu = AppFlow.ReturnToMenu;
        MobileDemoPanel.Heroes = static () => Playable;
        Hud = MobileHud.Create(GameClient.Hero, view.Rig);
        Lap("виды и интерфейс");
        Log.Info($"[Bootstrap] старт матча: {string.Join(", ", startTimes)}");
    }

    private static void PlayThrough(LoopbackNet loop)
    {
        RemoteGame.Attach(loop.Client);
        loop.Prime();
        var profile = loop.Profile;
        Log.Info($"[Net] Петля: задержка {profile.Latency * 1000:0} мс ±{profile.Jitter * 1000:0}, "
            + $"потери {profile.Loss * 100:0.#} %, дубли {profile.Dup * 100:0.#} %");
    }

    // The world is held until models and effects are warm, so that nothing happens behind the loading screen.
    private HumanSeat StartSimulation(IClientLink link)
    {
        var lineup = setup.Lineup!;
        var human = lineup.Single(slot => slot.Human);
        Settings.SetString(PlayChoices.HeroKey, human.Hero);

        var seat = new HumanSeat
        {
            Hero = human.Hero,
            Team = human.Team,
            Role = human.Role,
            Link = link,
            Appearance = CosmeticsDef.Worn(human.Hero),
            PreBuy = setup.PreBuy,
            GoldPenalty = setup.GoldPenalty,
            Randomed = setup.Randomed,
        };
        MatchHost.Start(new MatchConfig
        {
            Lineup = lineup,
            Mode = setup.Mode,
            BotDifficulty = setup.BotDifficulty,
            PreGame = WithBots ? GameWorld.PreGameTime : 0,
            Humans = [seat],
            Hold = true,
        });
        if (!KelvoWarmup.BeginLoading(lineup.ConvertAll(slot => slot.Hero), MatchHost.Release))
            MatchHost.Release();
        return seat;
    }

    private void Lap(string stage)
    {
        startTimes.Add($"{stage} {Clock.Seconds - lapStart:0.00} с");
        lapStart = Clock.Seconds;
    }

    private void OnMatchEvent(GameEvent happened)
    {
        if (happened.Kind == GameEventKind.GameOver)
            KeepResult(happened.Team);
    }
}
