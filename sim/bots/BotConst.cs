namespace Kelvo.Sim;

/// <summary>Numbers that all bot code shares.</summary>
public static class BotConst
{
    public const float DesireModerate = 0.5f;
    public const float DesireHigh = 0.75f;
    public const float DesireVeryHigh = 0.9f;
    public const float DesireAbsolute = 1;

    /// <summary>How far a bot pays attention.</summary>
    public const float NearbyRadius = 1600;

    /// <summary>The <see cref="Unit.HullRadius"/> of every hero.</summary>
    public const float HeroHull = 40;

    /// <summary>How near to a building a bot takes part in its siege or its defense.</summary>
    public const float SiegeReach = 1200;

    /// <summary>A wave that is farther away is gone before the bot arrives.</summary>
    public const float WaveReach = 3500;

    /// <summary>The health of a hero or building that is worth finishing whatever else is near.</summary>
    public const float NearlyDownPct = 25;

    // These come before every errand of level 4, and after every fight.
    public const float RallyDesire = 0.565f;
    public const float ErrandAtHandDesire = 0.58f;
    public const float TowerDefendDesire = 0.59f;
    public const float TeamDefendDesire = 0.595f;

    /// <summary>Coming home to the last buildings goes before everything but the own life.</summary>
    public const float LastStandDesire = 0.66f;

    public const float UnfairGoldBonusPct = 25;

    /// <summary>With the gold alone, unfair bots win no more often than hard ones.</summary>
    public const float UnfairXpBonusPct = 50;

    /// <summary>The desire of each level of urgency.</summary>
    public static readonly float[] TrialLevel = [0, 0.1f, 0.2f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f];

    /// <summary>By how many seconds a bot misjudges the moment of a last hit.</summary>
    public static float TimingError(BotDifficulty difficulty)
    {
        float spread = difficulty == BotDifficulty.Medium ? 0.1f : 0.2f;
        return difficulty >= BotDifficulty.Hard ? 0 : SimRandom.Range(-spread, spread) + SimRandom.Range(-spread / 2, spread / 2);
    }
}
