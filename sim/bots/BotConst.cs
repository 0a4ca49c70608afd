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
