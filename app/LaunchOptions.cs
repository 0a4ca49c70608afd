namespace Marvessa;

/// <summary>What the command line asks of the window and the match.</summary>
public sealed record LaunchOptions
{
    private const string HeroPrefix = "npc_kelvo_hero_";

    private static readonly string[] Names = ["hero", "side", "difficulty", "seed", "size", "fullscreen"];

    /// <summary>Null for the hero that was played last.</summary>
    public string? Hero { get; init; }

    /// <summary><see cref="Team.None"/> leaves it to chance.</summary>
    public Team Side { get; init; } = Team.Radiant;

    public BotDifficulty Difficulty { get; init; } = BotDifficulty.Easy;

    /// <summary>Unless 0, fixes the line-up and the simulation's chance.</summary>
    public int Seed { get; init; }

    public HostOptions Window { get; init; } = new();

    public bool Fullscreen { get; init; }

    private enum SideName
    {
        Light = Team.Radiant,
        Dark = Team.Dire,
        Random = Team.None,
    }

    /// <param name="line">The arguments.</param>
    /// <param name="others">The options that the command reads itself.</param>
    /// <exception cref="FormatException">An argument is unknown or has a wrong value.</exception>
    public static LaunchOptions Parse(CommandLine line, params string[] others)
    {
        if ((line.Words.Count > 0 ? line.Words[0] : line.Names.Except([.. Names, .. others]).FirstOrDefault()) is { } unknown)
            throw new FormatException($"\"{unknown}\" is not understood.");

        var defaults = new LaunchOptions();
        (int width, int height) = line.Size("size") ?? (defaults.Window.Width, defaults.Window.Height);
        return new LaunchOptions
        {
            Hero = line.Text("hero") is { } hero ? FindHero(hero) : null,
            Side = (Team)line.Choice("side", (SideName)defaults.Side),
            Difficulty = line.Choice("difficulty", defaults.Difficulty),
            Seed = line.Number("seed", 0),
            Window = new HostOptions(width, height),
            Fullscreen = line.Has("fullscreen"),
        };
    }

    public static int PrintUsage()
    {
        Console.WriteLine($"""
            Marvessa [options]            play a match against bots
              --hero NAME                 the hero's key or name; by default the one played last
              --side light|dark|random
              --difficulty passive|easy|medium|hard|unfair
              --size 1600x900, --fullscreen
              --seed N                    the same line-up and the same luck every time

            Heroes: {HeroList()}
            """);
        return 0;
    }

    private static string HeroList() =>
        string.Join(", ", GameBootstrap.Playable.Select(hero => $"{hero[HeroPrefix.Length..]} ({KelvoText.HeroName(hero)})"));

    private static string[] NamesOf(string hero) => [hero, hero[HeroPrefix.Length..], KelvoText.HeroName(hero)];

    private static string FindHero(string name) =>
        GameBootstrap.Playable.Find(hero => NamesOf(hero).Contains(name, StringComparer.OrdinalIgnoreCase))
        ?? throw new FormatException($"--hero is one of: {HeroList()}.");
}
