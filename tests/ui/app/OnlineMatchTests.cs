using System.Text.Json;
using Kelvo.Net.Tests;
using Marvessa;

namespace Kelvo.Ui.Tests;

/// <summary>The game in this process, in real time, against the real server in another, with a relay between them.</summary>
public sealed class OnlineMatchTests : IDisposable
{
    private const string Code = "ABCD";
    private const string Hero = "npc_kelvo_hero_axe";
    private const string GuestHero = "npc_kelvo_hero_lina";
    private const double PatienceSeconds = 90;

    private readonly string folder = AppInfo.DataFolder = Directory.CreateTempSubdirectory("kelvo-online").FullName;
    private readonly int errorsBefore = Log.ErrorCount;
    private readonly ServerProcess server;
    private readonly UdpRelay relay;
    private double lastFrame = Clock.Seconds;

    public OnlineMatchTests()
    {
        server = new ServerProcess(Path.Combine(folder, "server"), staged: true, "-kelvocode", Code);
        relay = new UdpRelay(server.WaitFor(seconds: PatienceSeconds).Port);
        Settings.Open(null);
        Screen.SetSize(1280, 720);
    }

    private static NetSession Session => NetSession.Instance!;

    private static OwnMove OwnMove => GameClient.OwnMove!;

    private static MobileHud? Hud => GameBootstrap.Instance?.Hud;

    private static string? Banner =>
        Hud!.Root.Find("NetBanner/Title") is { Object.ActiveInHierarchy: true } title ? title.Get<Label>()!.Text : null;

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        server.Dispose();
        relay.Dispose();
        NetClient.PingIntervalMs = 1000;
        Settings.Open(null);
        MapData.Unload();
        MatchLog.Unload();
        Directory.Delete(folder, recursive: true);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Fact]
    public void A_match_goes_on_after_a_stall_a_pause_a_cut_and_a_new_start_of_the_game()
    {
        int look = CosmeticsDef.For(Hero)!.Sets[0].Id;
        CosmeticsDef.Enabled = true;
        Settings.SetInt(CosmeticsDef.WornKeyPrefix + Hero, look);
        AppFlow.StartMatch(Pick());
        EnterMatch();
        Assert.Equal(look, ClientWorld.Me!.Appearance);
        NetDiagOverlay.Show(true);
        int heroId = ClientWorld.LocalHero;
        Assert.Equal("Аня", MobileScorePanel.Nick(GameClient.Players.Single(player => player.IsLocal)));
        AssertObeys();

        StallLongerThanTheSilenceLimit();
        PauseAndResume();
        SkipToMinuteFive();
        CutForTwentySeconds();
        Assert.Equal(heroId, ClientWorld.LocalHero);
        AssertKnowsTheTrees();
        AssertObeys();
        AssertExported(connections: 2);

        Kill();
        StartAgain();
        Assert.Equal(heroId, ClientWorld.LocalHero);
        AssertKnowsTheTrees();
        AssertObeys();

        server.Tell(Stagehand.Finish);
        Until(() => Session.Ended);
        Assert.NotNull(Hud!.Root.Find("GameOver"));
        Assert.Equal(0, server.Child.WaitForExit(PatienceSeconds));
    }

    [Fact]
    public void A_match_that_ends_while_the_game_loads_leads_straight_to_its_result()
    {
        var setup = Pick();
        Session.SendMapLoaded();
        server.Tell(Stagehand.Finish);
        Until(() => Session.Ended);

        AppFlow.StartMatch(setup);
        Until(() => Scenes.Find<MenuUi>()?.Current == MenuUi.Page.PostGame);
        var result = MatchLog.Get(0)!;
        Assert.Equal((Team.Radiant, Hero, MatchMode.BotsCoop), (result.Winner, result.You!.Hero, result.Mode));
        Assert.Null(NetSession.Instance);
    }

    [Fact]
    public void Who_was_away_when_the_match_was_decided_comes_back_to_its_result_once()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        Kill();
        server.Tell(Stagehand.Decide);
        server.Child.WaitUntil(() => server.Child.Output.Contains("Конец игры"), PatienceSeconds);

        StartAgain();
        Until(() => Hud!.Root.Find("GameOver") is not null);
        Assert.False(Session.Ended);
        Assert.Equal((Team.Radiant, Hero), (MatchLog.All.Single().Winner, MatchLog.All.Single().You!.Hero));

        Kill();
        StartGameAndJoin();
        Until(() => Session.Client.State == NetClientState.Rejected);
        Assert.StartsWith("Матч окончен — комната закроется через ", Session.Client.RejectText);
    }

    [Fact]
    public void A_server_that_stays_silent_is_given_up_and_the_menu_says_so()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        relay.Cut = true;
        Until(() => Session.Reconnecting);

        FrameLoop.Run(NetConfig.ReconnectWindow);
        Until(() => NetSession.Instance is null);
        Assert.Equal("Связь с сервером потеряна", MenuUi.PendingError);
        Until(() => Exists(Scenes.Find<MenuUi>()));
    }

    [Fact]
    public void When_its_server_ends_the_menu_says_that_the_match_is_lost()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        server.Child.Process.StandardInput.Close();

        Until(() => NetSession.Instance is null);
        Assert.Equal("Сервер остановлен", MenuUi.PendingError);
    }

    [Fact]
    public void When_another_server_has_taken_the_place_of_its_own_the_menu_says_that_the_match_is_lost()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        server.Child.Process.Kill();
        using var next = new ServerProcess(Path.Combine(folder, "next"), staged: false, "-kelvocode", "NEXT");
        relay.ServerPort = next.WaitFor(PatienceSeconds).Port;

        Until(() => NetSession.Instance is null);
        Assert.Equal("Матч прерван: сервер перезапущен", MenuUi.PendingError);
    }

    [Fact]
    public void A_rematch_is_put_off_until_the_room_has_closed_and_then_leads_into_the_new_one()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        int port = server.WaitFor().Port;
        server.Tell(Stagehand.Decide);
        Until(() => Hud!.Root.Find("GameOver") is not null);
        MobileHud.OnReturnToMenu!();
        Until(() => Scenes.Find<MenuUi>()?.Current == MenuUi.Page.PostGame);

        Join();
        Until(() => Session.Client.State == NetClientState.Rejected);
        Assert.StartsWith("Матч окончен — комната закроется через ", Session.Client.RejectText);
        server.Tell(Stagehand.Finish);
        Assert.Equal(0, server.Child.WaitForExit(PatienceSeconds));

        using var next = new ServerProcess(Path.Combine(folder, "next"), staged: false, "-kelvocode", Code, "-kelvoport", $"{port}");
        next.WaitFor(PatienceSeconds);
        Join();
        Until(() => Session.IsHost);
    }

    [Fact]
    public void Who_has_loaded_is_told_that_others_are_awaited_and_may_leave()
    {
        using var slow = new BareClient(1);
        AppFlow.StartMatch(Pick(slow));
        Label? title = null;
        Until(() => (title = Scenes.FindAll<Label>().Find(label => label.Text == "Ждём игроков")) is not null && !LoadingScreen.Visible);

        Input.PostClick(title!.Rect.Parent!.Find("Leave")!.ScreenArea.Center);
        Until(() => Exists(Scenes.Find<MenuUi>()));
        Assert.Equal((null, null), (NetSession.Instance, MenuUi.PendingError));
    }

    [Fact]
    public void A_game_that_its_router_gives_another_port_is_back_within_seconds()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        var pipeline = Session.Pipeline;
        relay.ChangePorts();
        double cut = Clock.Seconds;
        Until(() => Session.Pipeline != pipeline && ClientWorld.Me is { View: not null });
        Assert.InRange(Clock.Seconds - cut, 0, 3);
        AssertObeys();
    }

    [Fact]
    public void A_game_whose_seat_another_one_takes_stays_out_and_the_menu_says_why()
    {
        AppFlow.StartMatch(Pick());
        EnterMatch();
        using var other = new BareClient(1);
        other.Connect(server.WaitFor().Port, Code, "Аня", Session.Client.Welcome.Token);
        Until(() =>
        {
            other.Poll(0);
            return NetSession.Instance is null;
        });

        Assert.Equal("Вход с другого устройства", MenuUi.PendingError);
        Assert.True(other.Connected);
    }

    private void StartGameAndJoin()
    {
        Scenes.Clear(includeKept: true);
        AppFlow.Boot(new LaunchOptions());

        // On a busy machine the menu's first frame is longer than a connection is tried for.
        Until(() => Exists(Scenes.Find<MenuUi>()));
        Join();
    }

    private void Join() => NetSession.Join($"127.0.0.1:{relay.Port}", Code.ToLowerInvariant(), "Аня");

    private MatchSetup Pick(BareClient? guest = null)
    {
        StartGameAndJoin();
        Until(() => Session.LobbyVersion > 0);
        guest?.Connect(server.WaitFor().Port, Code, "Борис");
        Until(() => guest is null || Session.Lobby.Members.Count == 2);
        Session.SendLobby(LobbyCmdKind.Start);
        using var rules = new NetRulesClient(Session);
        Until(() => rules.View?.State == GameState.HeroSelection);
        rules.Send(new RulesCommand(RulesCommandType.PickHero, Hero));
        guest?.Send(new RulesCommand(RulesCommandType.PickHero, GuestHero));
        return SetupOf(rules);
    }

    private MatchSetup SetupOf(NetRulesClient rules)
    {
        MatchSetup? setup = null;
        Until(() => rules.TryFinish(out setup));
        return setup!;
    }

    private void EnterMatch() => Until(() => Exists(Hud) && !LoadingScreen.Visible);

    private void StallLongerThanTheSilenceLimit()
    {
        var pipeline = Session.Pipeline;
        for (double end = Clock.Seconds + 5; Clock.Seconds < end; Thread.Sleep(5))
            relay.Pump();
        int tick = ClientWorld.Tick;
        Until(() => ClientWorld.Tick > tick + 5 * SimTime.Rate);
        Assert.Same(pipeline, Session.Pipeline);
    }

    private void PauseAndResume()
    {
        GameClient.Send(GameCommand.Pause());
        Until(() => Banner?.StartsWith("Пауза — ") == true && Time.Scale == 0);
        Wait(2 * PauseRules.MinPaused);
        Input.PostClick(Hud!.Root.Find("NetBanner/Resume")!.ScreenArea.Center);
        Until(() => Banner is null && Time.Scale == 1);
    }

    private void SkipToMinuteFive()
    {
        server.Tell($"{Stagehand.Skip} 5");
        Until(() => GameClient.MatchTime >= 5 * 60);
        server.Tell(Stagehand.Home);
        Until(() => GameClient.Hero is { IsAlive: true, Items.InShop: true });
        Wait(1);
    }

    private void CutForTwentySeconds()
    {
        var rig = Hud!.Rig;
        var focus = rig.Focus;
        var earlier = ClientWorld.Me;
        relay.Cut = true;
        server.Tell(Stagehand.Forest);
        Wait(20);
        Assert.Equal("Переподключение…", Banner);

        relay.Cut = false;
        Until(() =>
        {
            // A bot that comes home may push the resting hero a step aside; a camera that had lost it would be far away.
            Assert.InRange(Vector3.Distance(focus, rig.Focus), 0, 5);
            return ClientWorld.Me is { } me && me != earlier && rig.Target == me.View;
        });
        Wait(0.2f);
        Assert.Null(Banner);
    }

    private void Kill()
    {
        // No farewell gets through.
        relay.Cut = true;
        Scenes.Clear(includeKept: true);
        relay.Pump();
        relay.Cut = false;
    }

    private void StartAgain()
    {
        StartGameAndJoin();
        using var rules = new NetRulesClient(Session);
        AppFlow.StartMatch(SetupOf(rules));
        EnterMatch();
    }

    private void AssertKnowsTheTrees()
    {
        var planted = Stagehand.PlantedAt;
        Until(() => KelvoTempTrees.Nearest(planted, 1, out _) >= 0);
        Assert.Equal((false, false), (KelvoTrees.At(Stagehand.CutTree)!.Alive, Trees.All[Stagehand.CutTree].Alive));
        Assert.False(KelvoNav.Walkable(planted));
    }

    /// <summary>The hero is shown walking before the server has answered, and the server's follows.</summary>
    private void AssertObeys()
    {
        var me = ClientWorld.Me!;
        var goal = me.Position - Vector3.Normalize(me.Position.Flat()) * 3;
        GameClient.Send(GameCommand.MoveTo(goal));
        Assert.True(OwnMove.Active);
        Until(() => !OwnMove.Active && KelvoUnits.Flat(me.Position, goal) < 50);
    }

    private void AssertExported(int connections)
    {
        // A connection's file appears within two seconds.
        Until(() => Files().Length == connections);
        var types = File.ReadLines(Files().Min()!).Select(line => JsonDocument.Parse(line).RootElement.GetProperty("type").GetString());
        Assert.Equal(["start", "sec"], types.Distinct());

        string[] Files() => Directory.GetFiles(Path.Combine(folder, "netdiag"));
    }

    private void Wait(float seconds)
    {
        double end = Clock.Seconds + seconds;
        Until(() => Clock.Seconds > end);
    }

    private void Until(Func<bool> condition)
    {
        for (double end = Clock.Seconds + PatienceSeconds; !condition(); Thread.Sleep(15))
        {
            if (Clock.Seconds > end)
                Assert.Fail($"Waited in vain. The server said:\n{server.Child.Output}");
            relay.Pump();
            float elapsed = (float)(Clock.Seconds - lastFrame);
            lastFrame += elapsed;
            Input.BeginFrame();
            FrameLoop.Run(elapsed);
        }
    }
}
