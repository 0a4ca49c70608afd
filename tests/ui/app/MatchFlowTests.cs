using Marvessa;

namespace Kelvo.Ui.Tests;

public sealed class MatchFlowTests : IDisposable
{
    private readonly string dataFolder = AppInfo.DataFolder = Directory.CreateTempSubdirectory("kelvo-flow").FullName;
    private readonly int errorsBefore = Log.ErrorCount;

    public MatchFlowTests()
    {
        Scenes.Clear(includeKept: true);
        Settings.Open(null);
        Screen.SetSize(1280, 720);
    }

    private static MobileHud Hud => GameBootstrap.Instance!.Hud!;

    private static MenuUi Menu => Scenes.Find<MenuUi>()!;

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        Settings.Open(null);
        Resources.ClearOverrides();
        MapData.Unload();
        MatchLog.RequestPostGame();
        MatchLog.TakePostGameRequest();
        MatchLog.Unload();
        Directory.Delete(dataFolder, recursive: true);
    }

    [Fact]
    public void A_won_match_is_recorded_and_leads_to_its_page_in_the_menu()
    {
        AppFlow.Boot(LaunchOptions.Parse(new CommandLine("--hero", "axe", "--side", "dark", "--seed", "7")));
        Run(seconds: 2f);
        var first = Hud;
        Assert.Equal(("npc_kelvo_hero_axe", Team.Dire), (first.Hero.Npc, first.Hero.Team));

        var enemyBase = Unit.All.OfType<BuildingUnit>()
            .Single(building => building is { Kind: BuildingKind.Ancient, Team: Team.Radiant });
        enemyBase.Kill(new DamageInfo(null, null, enemyBase.Health, DamageType.Pure));
        Run(seconds: 7f);
        Assert.Equal((1, ",,,,,"), (Settings.GetInt("kelvo.last.win"), Settings.GetString("kelvo.last.items")));
        Assert.True(File.Exists(Path.Combine(dataFolder, "match_log.json")));

        Input.PostClick(first.Root.Find("GameOver/ContinueButton")!.ScreenArea.Center);
        Run(seconds: 3f);

        Assert.False(Exists(first) || LoadingScreen.Visible);
        Assert.Equal(MenuUi.Page.PostGame, Menu.Current);
        Assert.Equal("Победа сил Тьмы", Menu.Pages.Find("PostGame/Content/Header/VictoryText")!.Get<Label>()!.Text);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_sandbox_opens_without_bots_or_waiting_and_leaves_the_next_match_alone(bool fromHeroPage)
    {
        const string Hero = "npc_kelvo_hero_pudge";
        PlayChoices.Mode = MenuUi.HomeMode.Sandbox;
        AppFlow.Boot(new LaunchOptions());
        Run(seconds: 4f);
        if (fromHeroPage)
            Menu.OpenHero(Hero);
        Run(seconds: 1f);
        Input.PostClick(Menu.Root.Find(fromHeroPage ? "Pages/Hero/Demo" : "Home/PlayColumn/Play")!.ScreenArea.Center);
        Run(seconds: 3f);
        Assert.Equal(fromHeroPage, Hud.Hero.Npc == Hero);
        Assert.Equal((HeroDemo.AddonMap, 1), (MapData.Name, GameClient.Players.Count));
        Assert.True(GameClient.MatchTime > 0f);

        Input.PostClick(Hud.Part("HeroDemoButton")!.ScreenArea.Center);
        GameClient.Send(GameCommand.Demo(DemoAction.TimeScale, 1));
        Run(seconds: 0.2f);
        var sheet = Hud.Overlays.Find("HeroDemo/Sheet")!;
        Assert.Equal(GameBootstrap.Playable.Count, sheet.Find("List/Content/HeroPicker")!.Children.Count);
        Input.PostClick(sheet.Find("Footer/Row/QuitDemo_Button")!.ScreenArea.Center);
        Run(seconds: 1f);
        Menu.Play(new MatchSetup { Mode = MatchMode.BotsSolo, Hero = "npc_kelvo_hero_axe" });
        Run(seconds: 3f);

        Assert.Equal((MapData.Default, 10, 1f), (MapData.Name, GameClient.Players.Count, Time.Scale));
        Assert.Null(Hud.Part("HeroDemoButton"));
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Fact]
    public void Nothing_of_a_match_that_is_left_running_reaches_the_next()
    {
        AppFlow.Boot(LaunchOptions.Parse(new CommandLine("--side", "light", "--seed", "7")));
        Run(seconds: 1f);
        int entities = ClientWorld.All.Count;
        int ownHero = ClientWorld.LocalHero;
        var daylight = SceneLighting.AmbientSky;
        var hero = Entities.Get<HeroUnit>(ownHero)!;
        var planted = hero.Position + Vector3.UnitX * 3f;
        Trees.Cut(Trees.All[0]);
        Trees.CreateTemp(planted, 600f);
        SimFx.Sound("burn", hero.Position);
        hero.Kill(new DamageInfo(null, null, hero.Health, DamageType.Pure));
        Run(seconds: 0.5f);
        Assert.True(KelvoTempTrees.Nearest(planted, 1f, out _) >= 0 && Scenes.FindAll<AudioSource>().Any(IsLoopingFire));
        SceneLighting.AmbientSky = Color.Black;

        Hud.OpenScreen("settings");
        MobileHud.OnReturnToMenu!();
        Run(seconds: 0.5f);
        Assert.Equal(MenuUi.Page.Home, Menu.Current);
        AppFlow.Boot(LaunchOptions.Parse(new CommandLine("--side", "light", "--seed", "7")));
        Run(seconds: 1f);

        Assert.Equal((entities, true, true), (ClientWorld.All.Count, Hud.Hero.IsAlive, KelvoTrees.All[0].Alive));
        Assert.Equal(-1, KelvoTempTrees.Nearest(planted, 1f, out _));
        Assert.DoesNotContain(Scenes.FindAll<AudioSource>(), IsLoopingFire);
        Assert.Equal(Vector4.Zero, Shader.Globals.GetVector("_KelvoDeathFx"));
        Assert.Equal(daylight.B, SceneLighting.AmbientSky.B, 0.01f);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);

        static bool IsLoopingFire(AudioSource source) => source is { IsPlaying: true, Loop: true } && source.Clip!.Name.Contains("burn");
    }

    [Fact]
    public void A_match_keeps_nothing_of_the_menu_alive()
    {
        AppFlow.Boot(new LaunchOptions());
        Run(seconds: 0.2f);
        var remains = VisitPages();
        AppFlow.StartMatch(new MatchSetup());
        Run(seconds: 4f);

        GC.Collect();
        Assert.DoesNotContain(remains, reference => reference.IsAlive);

        static WeakReference[] VisitPages()
        {
            foreach (var page in (MenuUi.Page[])[MenuUi.Page.Heroes, MenuUi.Page.Profile, MenuUi.Page.Settings, MenuUi.Page.Hero])
                Menu.Go(page);
            Run(seconds: 0.2f);
            var music = Scenes.FindAll<AudioSource>().Single(source => source.Group == AudioGroup.Music).Clip;
            return [new(Menu), new(MenuPictures.PlaceOf(Menu.Choices.Hero)), new(music)];
        }
    }

    [Fact]
    public void A_benchmark_that_is_cancelled_returns_to_the_menu_with_the_players_own_settings()
    {
        const int OwnLoop = 3;
        const string OwnHero = "npc_kelvo_hero_lion";
        Settings.SetString(PlayChoices.HeroKey, OwnHero);
        Settings.SetInt(LoopbackNet.SettingKey, OwnLoop);
        Settings.SetInt(KelvoQuality.QualityKey, (int)KelvoQualityLevel.Low);
        AppFlow.Boot(new LaunchOptions());
        Run(seconds: 4f);
        Menu.Go(MenuUi.Page.Settings, animate: false);
        Input.PostClick(Reach.PointOn(Menu.Pages.Object.FindDeep("Замер производительности")!.Find("Btn")!.Get<UiRect>()!));
        Run(seconds: 1.5f);
        Assert.Equal((KelvoBench.Hero, KelvoBench.FastScale), (Hud.Hero.Npc, Time.Scale));

        Input.PostClick(Scenes.Find<KelvoDeviceBench>()!.Object.FindDeep("Cancel")!.Get<UiRect>()!.ScreenArea.Center);
        Run(seconds: 1f);

        Assert.Equal((MenuUi.Page.Home, 1f, false), (Menu.Current, Time.Scale, BenchReport.Pending));
        Assert.Equal((OwnLoop, KelvoQualityLevel.Low), (Settings.GetInt(LoopbackNet.SettingKey), KelvoQuality.Current));
        Assert.Equal(OwnHero, Settings.GetString(PlayChoices.HeroKey));
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Fact]
    public void A_match_that_cannot_start_returns_to_the_menu_with_the_reason()
    {
        MapData.Unload();
        Resources.Override("GameData/map_server", "{\"trees\": ["u8.ToArray());

        AppFlow.Boot(new LaunchOptions { AutoPick = new MatchSetup() });
        Run(seconds: 1f);

        Assert.False(LoadingScreen.Visible || AppInfo.QuitRequested);
        Assert.Contains("карту", Menu.Home.PlayButton.Status.Text);
        Run(seconds: 5f);
        Assert.Empty(Menu.Home.PlayButton.Status.Text);
    }

    [Theory]
    [InlineData(MatchMode.Demo, 0, 1, -1)]
    [InlineData(MatchMode.BotsSolo, 0, 10, 3)]
    [InlineData(MatchMode.BotsSolo, 2, 10, 3)]
    public void A_setup_without_a_usable_lineup_gets_one(MatchMode mode, int humans, int players, int recordedDifficulty)
    {
        const string Hero = "npc_kelvo_hero_axe";
        var human = new BotLineup.Slot("npc_kelvo_hero_lina", Team.Radiant, BotRole.MidLane, Human: true);
        var setup = new MatchSetup { Mode = mode, Hero = Hero, Team = Team.Dire, BotDifficulty = 3, PreBuy = [ItemNames.Mango] };
        setup.Lineup = humans > 0 ? [.. Enumerable.Repeat(human, humans)] : null;
        AppFlow.Boot(new LaunchOptions());
        AppFlow.StartMatch(setup);
        Run(seconds: 1f);

        Assert.Equal((Hero, Team.Dire, players), (Hud.Hero.Npc, Hud.Hero.Team, GameClient.Players.Count));
        Assert.Equal(mode == MatchMode.Demo, GameClient.MatchTime > 0);
        Assert.All(Hud.Hero.Items.Bag, item => Assert.Null(item?.Def));

        GameEvents.Emit(new GameEvent { Kind = GameEventKind.GameOver, Team = Team.Dire });
        Run(seconds: 0.5f);
        Assert.Equal((mode, recordedDifficulty), (MatchLog.Get(0)!.Mode, MatchLog.Get(0)!.Difficulty));
    }

    [Theory]
    [InlineData("--hero", "nobody")]
    [InlineData("--side", "left")]
    [InlineData("--size", "wide")]
    [InlineData("--dificulty", "hard")]
    [InlineData("axe")]
    public void An_argument_that_is_not_understood_is_refused(params string[] arguments) =>
        Assert.Throws<FormatException>(() => LaunchOptions.Parse(new CommandLine(arguments)));

    private static void Run(float seconds)
    {
        for (float time = 0f; time < seconds; time += 0.05f)
        {
            Input.BeginFrame();
            FrameLoop.Run(0.05f);
        }
    }
}
