namespace Kelvo.Tools;

/// <summary>A match of ten bots, seen through one of them from the game's camera. For pictures and measurements.</summary>
public sealed class WatchedMatch
{
    private MatchServer.Player seat;

    /// <summary>
    /// Starts the match unwatched, so that it can be run forward quickly. Players count from 0; the first five are one side.
    /// </summary>
    /// <param name="hero">The watched player's hero; drawn like the others unless given.</param>
    public WatchedMatch(int seed, int player, string? hero = null)
        : this(seed, player, Drawn(seed, player, hero))
    {
    }

    public WatchedMatch(int seed, int player, List<BotLineup.Slot> lineup)
    {
        GameData.Load();
        GameWorld.FixedSeed = seed;
        World = MatchHost.EnsureWorld();
        MatchHost.Start(new MatchConfig { Lineup = lineup });
        seat = MatchServer.Players[player];
    }

    private WatchedMatch(int player)
    {
        World = MatchHost.EnsureWorld();
        World.Manual = false;
        seat = MatchServer.Players[player];
    }

    public GameWorld World { get; }

    /// <summary>The very match that a series of hard bots plays under this seed.</summary>
    public static WatchedMatch OfSeries(int seed, int player)
    {
        GameData.Load();
        _ = new HeadlessMatch(seed, clearScene: false);
        return new WatchedMatch(player);
    }

    /// <summary>A lineup whose first seats go to these heroes, named as "lina" is; the others are drawn.</summary>
    public static List<BotLineup.Slot> LineupWith(int seed, string[] names)
    {
        GameData.Load();
        var pool = HeroPool.Ported();
        string[] heroes = Array.ConvertAll(names, Named);
        var drawn = BotLineup.Pick([], pool, new Random(seed).Next);
        return [.. drawn.Zip(heroes.Union(drawn.Select(slot => slot.Hero)), (slot, hero) => slot with { Hero = hero })];

        string Named(string name) =>
            pool.Find(hero => hero.EndsWith("_" + name)) ?? throw new GalleryException($"No hero is called \"{name}\".");
    }

    /// <summary>Steps the world without showing it until the condition holds or the match time reaches a limit.</summary>
    public void SkipUntil(float matchTime, Func<bool>? condition = null)
    {
        while (World.MatchTime < matchTime && condition?.Invoke() != true)
            World.Step();
    }

    /// <summary>Moves to the first player whose hero is of a kind.</summary>
    public void WatchFirst(Func<HeroDef, bool> suits) =>
        seat = MatchServer.Players.FirstOrDefault(player => player.Hero?.Def is HeroDef hero && suits(hero))
            ?? throw new GalleryException("No hero of this match suits; try another \"--seed\".");

    /// <summary>Shows the match from now on, following the watched hero.</summary>
    public KelvoCameraRig Show(KelvoQualityLevel quality, Camera? camera = null, DirectionalLight? sun = null)
    {
        var view = MatchView.Create(camera, sun);
        KelvoQuality.Apply(quality);
        foreach (var tree in Trees.All.Where(tree => !tree.Alive))
            KelvoTrees.SetAlive(tree.Index, false);

        MatchServer.Rebind(seat, new LocalLink());
        MatchServer.PublishTo(seat);
        view.Attach(seat.Id);
        return view.Rig;
    }

    private static List<BotLineup.Slot> Drawn(int seed, int player, string? hero)
    {
        GameData.Load();
        var lineup = BotLineup.Pick([], [.. HeroPool.Ported().Where(other => other != hero)], new Random(seed).Next);
        if (hero is not null)
            lineup[player] = lineup[player] with { Hero = hero };
        return lineup;
    }
}
