namespace Kelvo.Bench;

/// <summary>Prints what a series of matches says about the balance: of the sides, of the heroes, of the pace.</summary>
internal static class SeriesReport
{
    private const BotRole Cores = BotRole.MidLane | BotRole.SafeLane | BotRole.OffLane;

    /// <summary>Standard deviations that hold 95 % of a normal distribution.</summary>
    private const double Confidence = 1.96;

    private const int OdditiesShown = 5;

    /// <summary>Matches between equals tell the balance; the others only whether the stronger side won.</summary>
    public static void Print(List<MatchResult> results)
    {
        if (results.FindAll(result => result.Plan.Radiant == result.Plan.Dire) is { Count: > 0 } even)
            PrintBalance(even);

        var uneven = results.Where(result => result.Plan.Radiant != result.Plan.Dire);
        foreach (var pairing in uneven.GroupBy(result => Pairing(result.Plan)))
        {
            int won = pairing.Count(result => result.Winner == (result.Plan.Radiant > result.Plan.Dire ? Team.Radiant : Team.Dire));
            Console.WriteLine($"{pairing.Key}: {won} of {pairing.Count()}");
        }
    }

    private static string Pairing(MatchPlan plan) =>
        plan.Radiant > plan.Dire ? $"{plan.Radiant} beats {plan.Dire}" : $"{plan.Dire} beats {plan.Radiant}";

    private static void PrintBalance(List<MatchResult> results)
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
        List<MatchResult.Hero> heroes = [.. results.SelectMany(result => result.Heroes)];
        PrintGrowth(heroes);
        PrintEconomy(heroes);
        PrintModes(heroes);
        PrintDeeds(results);
        PrintUsages(results);
        PrintOddities(results);
        Console.WriteLine($"an enemy hero near in minutes 8 to 14: {Percent(results, result => result.Company)}");
        Console.WriteLine($"outer towers that fell with a defender near: {Percent(results, result => result.DefendedTowers)}");
        Console.WriteLine($"the same, where enemy heroes were near: {Percent(results, result => result.DefendedFromHeroes)}");
    }

    private static string Percent(List<MatchResult> results, Func<MatchResult, MatchResult.Share> share) =>
        $"{100.0 * results.Sum(result => share(result).Part) / results.Sum(result => share(result).Whole):0} %";

    private static void PrintEconomy(List<MatchResult.Hero> heroes)
    {
        Console.WriteLine($"last hits of side-lane cores at minute 10: {At(10, BotRole.SafeLane | BotRole.OffLane, s => s.LastHits):0.0}");
        Console.WriteLine($"worth of cores at minute 20: {At(20, Cores, standing => standing.NetWorth):0}");
        Console.WriteLine($"bots that have crafted by minute 20: {At(20, ~BotRole.None, standing => standing.Crafted ? 100 : 0):0.0} %");

        double? At(int minute, BotRole roles, Func<MatchResult.Standing, int> figure) => heroes
            .Where(hero => (hero.Role & roles) != 0)
            .SelectMany(hero => hero.Growth.Skip(minute / MatchResult.MinutesPerSample).Take(1))
            .Average(standing => (int?)figure(standing));
    }

    private static void PrintModes(List<MatchResult.Hero> heroes)
    {
        var seconds = heroes.SelectMany(hero => hero.Seconds).ToLookup(mode => mode.Key, mode => mode.Value);
        double total = seconds.Sum(mode => mode.Sum());
        var shares = seconds.OrderByDescending(mode => mode.Sum()).Select(mode => $"{mode.Key} {100 * mode.Sum() / total:0.0}");
        Console.WriteLine($"per cent of living time: {string.Join(", ", shares)}");
    }

    private static void PrintDeeds(List<MatchResult> results)
    {
        Console.WriteLine("in a match      Radiant: mean fewest  Dire: mean fewest  matches with any");
        foreach (var deed in Enum.GetValues<Deed>())
        {
            int[] radiant = [.. results.Select(result => result.Deeds[Team.Radiant].GetValueOrDefault(deed))];
            int[] dire = [.. results.Select(result => result.Deeds[Team.Dire].GetValueOrDefault(deed))];
            double any = 100.0 * radiant.Zip(dire).Count(both => both.First + both.Second > 0) / results.Count;
            Console.WriteLine(
                $"{deed,-15} {radiant.Average(),13:0.0} {radiant.Min(),6} {dire.Average(),11:0.0} {dire.Min(),6} {any,15:0} %");
        }
    }

    private static void PrintUsages(List<MatchResult> results)
    {
        string[] silent = [.. Usage.Names.Where(name => !results.Exists(result => result.Casts.ContainsKey(name)))];
        Console.WriteLine($"usages that never fired: {(silent.Length > 0 ? string.Join(", ", silent) : "none")}");
    }

    private static void PrintOddities(List<MatchResult> results)
    {
        string[] kinds =
        [
            OddityWatch.OnTheSpot, OddityWatch.TowerKill, OddityWatch.LuredKill,
            FollyWatch.Turning, FollyWatch.Wavering, FollyWatch.StandingAbout, FollyWatch.Absent, FollyWatch.FarHit,
            FollyWatch.HealthyReturn, FollyWatch.Dithering,
        ];
        foreach (string kind in kinds)
        {
            string[] found =
                [.. results.SelectMany(result => result.Oddities.Where(o => o.Contains(kind)), (r, o) => $"  seed {r.Plan.Seed}: {o}")];
            Console.WriteLine($"a unit {kind}: {found.Length / (double)results.Count:0.0} times a match");
            Array.ForEach([.. found.Take(OdditiesShown)], Console.WriteLine);
        }

        Console.WriteLine($"heroes ran without getting anywhere: {results.Average(result => result.SecondsHeldUp):0} hero-seconds a match");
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
