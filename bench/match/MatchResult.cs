namespace Kelvo.Bench;

/// <summary>Which match to play.</summary>
internal sealed record MatchPlan(int Seed, BotDifficulty Radiant, BotDifficulty Dire);

/// <summary>What a series keeps of one match. Worker processes hand it over as a line of JSON.</summary>
internal interface IMatchOutcome
{
    MatchPlan Plan { get; }

    string Describe();
}

/// <summary>How a match went, for judging the bots and the balance.</summary>
/// <param name="Deeds">How often each side did each thing that <see cref="MapDeeds"/> counts.</param>
/// <param name="Casts">How often each ability was cast.</param>
/// <param name="Oddities">What should never or rarely happen, in words.</param>
/// <param name="SecondsHeldUp">For how long heroes, all ten together, ran without getting anywhere.</param>
/// <param name="Company">See <see cref="FollyWatch.Company"/>.</param>
/// <param name="DefendedTowers">See <see cref="FollyWatch.DefendedTowers"/>.</param>
/// <param name="DefendedFromHeroes">See <see cref="FollyWatch.DefendedFromHeroes"/>.</param>
internal sealed record MatchResult(
    MatchPlan Plan, Team Winner, float Minutes, int Faults, uint Checksum, MatchResult.Hero[] Heroes,
    Dictionary<Team, Dictionary<Deed, int>> Deeds, Dictionary<string, int> Casts, List<string> Oddities,
    float SecondsHeldUp, MatchResult.Fight LargestFight, MatchResult.Share Company, MatchResult.Share DefendedTowers,
    MatchResult.Share DefendedFromHeroes) : IMatchOutcome
{
    public const int MinutesPerSample = 5;

    public string Describe() => $"{Winner}, {Minutes:0.0} min, {Faults} faults, {Checksum:x8}; "
        + $"largest fight: {LargestFight.Heroes} heroes around player {LargestFight.Player} at {LargestFight.Second} s";

    /// <summary>One bot's match; <paramref name="Growth"/> has a sample every <see cref="MinutesPerSample"/>, from the horn on.</summary>
    public sealed record Hero(
        string Name, Team Team, BotRole Role, int Kills, int Deaths, int NetWorth, Standing[] Growth, Dictionary<BotMode, int> Seconds);

    public sealed record Fight(int Heroes, int Second, int Player);

    /// <summary>How many of something were so.</summary>
    public sealed record Share(int Part, int Whole)
    {
        public Share With(bool isPart) => new(Part + (isPart ? 1 : 0), Whole + 1);
    }

    public sealed record Standing(int Level, int NetWorth, int LastHits, bool Crafted);
}
