namespace Kelvo.Client;

/// <summary>A match of ten bots, seen through one of them from the game's camera. For pictures and measurements.</summary>
public sealed class WatchedMatch
{
    private const int BrawlLevel = 12;
    private const float BrawlGap = 7;
    private const float BrawlSpacing = 3;

    private readonly MatchServer.Player seat;

    /// <summary>Starts the match unwatched, so that it can be run forward quickly. Players count from 0; the first five are one side.</summary>
    public WatchedMatch(int seed, int player)
    {
        GameData.Load();
        GameWorld.FixedSeed = seed;
        World = MatchHost.EnsureWorld();
        MatchHost.Start(new MatchConfig { Lineup = BotLineup.Pick([], HeroPool.Ported(), new Random(seed).Next) });
        seat = MatchServer.Players[player];
    }

    public GameWorld World { get; }

    private static IEnumerable<HeroUnit> Heroes => MatchServer.Players.Select(player => player.Hero!);

    /// <summary>Steps the world without showing it until the condition holds or the match time reaches a limit.</summary>
    public void SkipUntil(float matchTime, Func<bool>? condition = null)
    {
        while (World.MatchTime < matchTime && condition?.Invoke() != true)
            World.Step();
    }

    /// <summary>Lines all living heroes up against each other in the middle of the map, rested and with every ability.</summary>
    public void StageBrawl()
    {
        foreach (var side in Heroes.GroupBy(hero => hero.Team))
        {
            foreach (var (place, hero) in side.Index().Where(entry => entry.Item.IsAlive))
            {
                hero.AddXp(Math.Max(0, KelvoRules.XpTable[BrawlLevel] - KelvoRules.XpTable[hero.Level]), forced: true);
                hero.RestoreFull();
                hero.Teleport(new Vector3((side.Key == Team.Radiant ? -BrawlGap : BrawlGap) / 2, 0, (place - 2) * BrawlSpacing));
            }
        }
    }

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
}
