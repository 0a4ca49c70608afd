namespace Marvessa;

/// <summary>What the command line asks of the window and the match.</summary>
public sealed record LaunchOptions
{
    private static readonly string[] Names = ["hero", "side", "difficulty", "seed", "size", "fullscreen", "benchmark", "scenario"];

    /// <summary>A match to start at once, without the menu.</summary>
    public MatchSetup? AutoPick { get; init; }

    /// <summary>Unless 0, fixes the line-up and the simulation's chance.</summary>
    public int Seed { get; init; }

    /// <summary>Runs the device benchmark, writes its report there and ends.</summary>
    public string? BenchmarkFile { get; init; }

    public int BenchmarkScenario { get; init; }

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
            AutoPick = line.Has("hero") || line.Has("side") || line.Has("difficulty") ? MatchOf(line) : null,
            BenchmarkFile = line.Text("benchmark"),
            BenchmarkScenario = line.Number("scenario", 1),
            Seed = line.Number("seed", 0),
            Window = new HostOptions(width, height),
            Fullscreen = line.Has("fullscreen"),
        };
    }

    public static int PrintUsage()
    {
        Console.WriteLine($"""
            Marvessa [options]            open the menu
              --size 1600x900, --fullscreen
              --seed N                    the same line-up and the same luck every time
              --benchmark FILE            measure this machine, write the report and end
              --scenario 1|2|3            at medium, low or high quality
            Any of these starts a match against bots at once:
              --hero NAME                 the hero's key or name; by default the one played last
              --side light|dark|random
              --difficulty passive|easy|medium|hard|unfair
            Marvessa -kelvoserver         run a dedicated server; docs/server.md has its options

            Heroes: {HeroList()}
            """);
        return 0;
    }

    private static MatchSetup MatchOf(CommandLine line) => new()
    {
        Mode = MatchMode.BotsSolo,
        Hero = line.Text("hero") is { } hero ? FindHero(hero) : null,
        Team = (Team)line.Choice("side", SideName.Light),
        BotDifficulty = (int)line.Choice("difficulty", BotDifficulty.Easy),
    };

    private static string HeroList() =>
        string.Join(", ", GameBootstrap.Playable.Select(hero => $"{hero[HeroDef.NamePrefix.Length..]} ({KelvoText.HeroName(hero)})"));

    private static string[] NamesOf(string hero) => [hero, hero[HeroDef.NamePrefix.Length..], KelvoText.HeroName(hero)];

    private static string FindHero(string name) =>
        GameBootstrap.Playable.Find(hero => NamesOf(hero).Contains(name, StringComparer.OrdinalIgnoreCase))
        ?? throw new FormatException($"--hero is one of: {HeroList()}.");
}
