namespace Marvessa;

/// <summary>The flow of scenes. There is no menu, so the program opens with a match and each match leads to the next.</summary>
public static class AppFlow
{
    public const string MapScene = "Map_kelvo";

    /// <summary>Ranged, with spells that explain themselves.</summary>
    private const string FirstHero = "npc_kelvo_hero_lina";

    private static LaunchOptions options = new();
    private static Random lineups = Random.Shared;

    /// <summary>Starts the services that live as long as the program, and loads the first match.</summary>
    public static void Boot(LaunchOptions launch)
    {
        options = launch;
        lineups = launch.Seed != 0 ? new Random(launch.Seed) : Random.Shared;
        GameWorld.FixedSeed = launch.Seed;
        Scenes.Register(MapScene, static () => new SceneObject("Game").Add<GameBootstrap>());
        KelvoQuality.ApplySaved();
        KelvoWarmup.Boot();
        KelvoPerfOverlay.Boot();
        StartNextMatch();
    }

    public static void StartMatch(MatchSetup setup)
    {
        MatchSetup.Pending = setup;
        Time.Scale = 1f;
        KelvoWarmup.Prefetch(setup.Lineup?.ConvertAll(slot => slot.Hero) ?? []);
        var load = Scenes.LoadAsync(MapScene);
        LoadingScreen.Show(load, setup);
    }

    /// <summary>A match with the launch options' hero, side and difficulty, against a newly drawn line-up.</summary>
    public static void StartNextMatch()
    {
        var pool = GameBootstrap.Playable;
        string wanted = options.Hero ?? Settings.GetString(GameBootstrap.LastHeroKey, FirstHero);
        string hero = pool.Contains(wanted) ? wanted : pool[0];
        var side = options.Side != Team.None ? options.Side : lineups.Next(2) == 0 ? Team.Radiant : Team.Dire;
        StartMatch(new MatchSetup
        {
            Mode = MatchMode.BotsSolo,
            BotDifficulty = (int)options.Difficulty,
            Hero = hero,
            Team = side,
            Lineup = BotLineup.Pick([(hero, side)], pool, lineups.Next),
        });
    }
}
