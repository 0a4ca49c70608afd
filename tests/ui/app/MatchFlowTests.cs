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

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        Settings.Open(null);
        Resources.ClearOverrides();
        MapData.Unload();
        Directory.Delete(dataFolder, recursive: true);
    }

    [Fact]
    public void A_won_match_is_recorded_and_leads_into_a_fresh_one()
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

        Input.PostClick(first.Root.Find("GameOver/Result/ContinueButton")!.ScreenArea.Center);
        Run(seconds: 3f);

        Assert.False(Exists(first) || LoadingScreen.Visible);
        Assert.InRange(GameClient.MatchTime, -89.9f, -87f);
        Assert.Equal(10, GameClient.Players.Count);
        Assert.Equal(errorsBefore, Log.ErrorCount);
    }

    [Fact]
    public void Nothing_of_a_match_that_is_left_running_reaches_the_next()
    {
        AppFlow.Boot(LaunchOptions.Parse(new CommandLine("--seed", "7")));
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
        Run(seconds: 1f);

        Assert.Equal((entities, true, true), (ClientWorld.All.Count, Hud.Hero.IsAlive, KelvoTrees.All[0].Alive));
        Assert.Equal(-1, KelvoTempTrees.Nearest(planted, 1f, out _));
        Assert.DoesNotContain(Scenes.FindAll<AudioSource>(), IsLoopingFire);
        Assert.Equal(Vector4.Zero, Shader.Globals.GetVector("_KelvoDeathFx"));
        Assert.Equal(daylight.B, SceneLighting.AmbientSky.B, 0.01f);
        Assert.Equal(errorsBefore, Log.ErrorCount);

        static bool IsLoopingFire(AudioSource source) => source is { IsPlaying: true, Loop: true } && source.Clip!.Name.Contains("burn");
    }

    [Fact]
    public void A_damaged_map_ends_the_program_with_an_error_instead_of_an_empty_match()
    {
        MapData.Unload();
        Resources.Override("GameData/map_server", "{\"trees\": ["u8.ToArray());

        AppFlow.Boot(new LaunchOptions());
        Run(seconds: 0.5f);

        Assert.Null(GameBootstrap.Instance!.Hud);
        Assert.Equal((true, 1), (AppInfo.QuitRequested, AppInfo.ExitCode));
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
