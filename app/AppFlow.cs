namespace Marvessa;

/// <summary>The flow of scenes: from the menu into a match and back.</summary>
public static class AppFlow
{
    public const string MenuScene = "Menu";
    public const string MapScene = "Map_kelvo";
    public const string DemoScene = "Map_hero_demo_main";

    /// <summary>Starts the services that live as long as the program, then the menu or the match that the options ask for.</summary>
    /// <exception cref="GameDataException">The definitions or the figures are missing or damaged.</exception>
    public static void Boot(LaunchOptions launch)
    {
        if (GameBootstrap.Playable.Count == 0)
            throw new GameDataException("Нет ни одного героя: FigureModels.json отсутствует или повреждён.");

        GameWorld.FixedSeed = launch.Seed;
        Lineups.Seed(launch.Seed);
        RegisterScenes();
        KelvoQuality.ApplySaved();
        PlayerSettings.ApplyAll();
        KelvoWarmup.Boot();
        KelvoDeviceBench.Boot();

        if (launch.BenchmarkFile is not null)
            KelvoDeviceBench.Begin(launch.BenchmarkFile, launch.BenchmarkScenario);
        else if (launch.AutoPick is { } setup)
            StartMatch(setup);
        else
            Scenes.Load(MenuScene);
    }

    public static string SceneFor(MatchSetup? setup) => setup?.Mode == MatchMode.Demo && Scenes.Has(DemoScene) ? DemoScene : MapScene;

    public static void StartMatch(MatchSetup setup)
    {
        if (setup.Remote)
        {
            setup.Lineup = Lineups.OfServer(NetSession.Instance?.Start);
        }
        else
        {
            NetSession.Instance?.Leave();
            setup = Lineups.Complete(setup);
        }

        string scene = SceneFor(setup);
        MatchSetup.Pending = setup;
        MapData.Select(MapOf(scene));
        KelvoWarmup.Prefetch(setup.Lineup?.ConvertAll(slot => slot.Hero) ?? []);
        Load(scene, setup);
    }

    /// <summary>Leaves a match. The menu opens on its result, if it has one.</summary>
    public static void ReturnToMenu()
    {
        MatchLog.Save();
        MatchLog.RequestPostGame();
        OpenMenu();
    }

    public static void OpenMenu()
    {
        MatchSetup.Pending = null;
        Load(MenuScene, setup: null);
    }

    private static void Load(string scene, MatchSetup? setup)
    {
        Time.Scale = 1f;
        LoadingScreen.Show(Scenes.LoadAsync(scene), setup);
    }

    private static string MapOf(string scene) => scene == DemoScene ? HeroDemo.AddonMap : MapData.Default;

    private static void RegisterScenes()
    {
        Scenes.Register(MenuScene, static () => new SceneObject("MenuBootstrap").Add<MenuBootstrap>());
        RegisterMatchScene(MapScene);
        if (Resources.Bytes(MapData.ResFor(HeroDemo.AddonMap, "map_server")) is not null)
            RegisterMatchScene(DemoScene);
    }

    private static void RegisterMatchScene(string scene) =>
        Scenes.Register(scene, () => new SceneObject("Game").Add(new GameBootstrap(MapOf(scene))));
}
