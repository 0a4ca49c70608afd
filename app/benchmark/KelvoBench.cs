namespace Marvessa;

/// <summary>The match that the device benchmark measures.</summary>
public static class KelvoBench
{
    public const string Hero = "npc_kelvo_hero_nevermore";

    /// <summary>Seconds of the match at which the recording begins.</summary>
    public const int SkipTo = 480;

    public const float FastScale = 8;
    public const float SampleSec = 30;
    public const int Seed = 7;
    public const int LoopLevel = 1;

    private const int Difficulty = (int)BotDifficulty.Hard;

    public static MatchSetup Setup() => new() { Mode = MatchMode.BotsSolo, Hero = Hero, BotDifficulty = Difficulty, Team = Team.Radiant };

    /// <summary>From now on the player's hero plays itself.</summary>
    public static void OnMatchStarted(HeroUnit player, KelvoQualityLevel quality)
    {
        SimRandom.Seed(Seed);
        KelvoQuality.SetResolution(KelvoQuality.DefaultResolution);
        KelvoQuality.Apply(quality);
        MatchHost.AddBrain(player, Difficulty, BotRole.MidLane);
    }
}
