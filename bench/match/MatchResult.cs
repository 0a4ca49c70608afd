namespace Kelvo.Bench;

/// <summary>What a series keeps of one match. Worker processes hand it over as a line of JSON.</summary>
internal sealed record MatchResult(int Seed, Team Winner, float Minutes, int Faults, uint Checksum, MatchResult.Hero[] Heroes)
{
    public const int MinutesPerSample = 5;

    /// <summary>One bot's match; <paramref name="Growth"/> has a sample every <see cref="MinutesPerSample"/>, from the horn on.</summary>
    public sealed record Hero(string Name, Team Team, BotRole Role, int Kills, int Deaths, int NetWorth, Standing[] Growth);

    public sealed record Standing(int Level, int NetWorth);
}
