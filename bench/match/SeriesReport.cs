namespace Kelvo.Bench;

/// <summary>Prints what a series of matches says about the balance: of the sides, of the heroes, of the pace.</summary>
internal static class SeriesReport
{
    private const BotRole Cores = BotRole.MidLane | BotRole.SafeLane | BotRole.OffLane;

    /// <summary>Standard deviations that hold 95 % of a normal distribution.</summary>
    private const double Confidence = 1.96;

    public static void Print(List<MatchResult> results)
    {
        var decided = results.FindAll(result => result.Winner != Team.None);
        Console.WriteLine($"matches: {results.Count}, undecided: {results.Count - decided.Count}, faults: {results.Sum(r => r.Faults)}");
        foreach (var side in (Team[])[Team.Radiant, Team.Dire])
            Console.WriteLine($"won by {side}: {Share(decided.Count(result => result.Winner == side), decided.Count)}");

        float[] lengths = [.. results.Select(result => result.Minutes).Order()];
        Console.WriteLine(
            $"minutes: shortest {lengths[0]:0.0}, median {lengths[lengths.Length / 2]:0.0}, "
            + $"90th percentile {lengths[lengths.Length * 9 / 10]:0.0}, longest {lengths[^1]:0.0}");
        PrintHeroes(decided);
        PrintGrowth([.. results.SelectMany(result => result.Heroes)]);
    }

    private static void PrintHeroes(List<MatchResult> decided)
    {
        Console.WriteLine("hero            kills deaths  worth  won");
        var seats = decided.SelectMany(result => result.Heroes, (result, hero) => (Hero: hero, Won: hero.Team == result.Winner));
        foreach (var played in seats.GroupBy(seat => seat.Hero.Name).OrderBy(group => group.Key))
        {
            Console.WriteLine(
                $"{played.Key,-15} {played.Average(seat => seat.Hero.Kills),5:0.0} {played.Average(seat => seat.Hero.Deaths),6:0.0} "
                + $"{played.Average(seat => seat.Hero.NetWorth),6:0}  {Share(played.Count(seat => seat.Won), played.Count())}");
        }
    }

    private static void PrintGrowth(List<MatchResult.Hero> heroes)
    {
        Console.WriteLine("minute  heroes  core: level  worth  support: level  worth");
        for (int sample = 0; sample < heroes.Max(hero => hero.Growth.Length); sample++)
        {
            var byIsCore = heroes.Where(hero => sample < hero.Growth.Length)
                .ToLookup(hero => (hero.Role & Cores) != 0, hero => hero.Growth[sample]);
            Console.WriteLine(
                $"{sample * MatchResult.MinutesPerSample,6} {byIsCore.Sum(group => group.Count()),7} "
                + $"{Mean(byIsCore[true]),19} {Mean(byIsCore[false]),22}");
        }
    }

    private static string Mean(IEnumerable<MatchResult.Standing> standings) =>
        $"{standings.Average(standing => standing.Level):0.0} {standings.Average(standing => standing.NetWorth),6:0}";

    /// <summary>The share with the margin that chance alone leaves to an even contest of that many matches.</summary>
    private static string Share(int count, int total) =>
        total == 0 ? "0 of 0" : $"{count} of {total}, {100.0 * count / total:0.0} % ± {100 * Confidence / 2 / Math.Sqrt(total):0}";
}
