namespace Kelvo.Tools;

/// <summary>Plausible matches for the pages that show the history. They replace it in memory only.</summary>
internal static class MadeUpHistory
{
    private const int TeamSize = 5;
    private const int FavouriteHeroes = 6;

    public static void Fill(List<string> heroes, string lastHero, int matches)
    {
        var chance = new Random(1);
        MatchLog.All.Clear();
        for (int age = 0; age < matches; age++)
        {
            string own = age == 0 ? lastHero : heroes[chance.Next(FavouriteHeroes)];
            var lineup = heroes.Where(hero => hero != own).OrderBy(_ => chance.Next()).Prepend(own).Take(2 * TeamSize);
            MatchLog.All.Add(new MatchLog.Match
            {
                Time = DateTimeOffset.UtcNow.AddHours(-0.2 - 2 * age * age).ToUnixTimeSeconds(),
                Difficulty = chance.Next(1, 4),
                Duration = chance.Next(25 * 60, 45 * 60),
                Winner = age % 3 == 2 ? Team.Dire : Team.Radiant,
                Players = [.. lineup.Select((hero, seat) => PlayerOf(hero, seat, chance))],
            });
        }
    }

    private static MatchLog.Player PlayerOf(string hero, int seat, Random chance) => new()
    {
        Hero = hero,
        Team = seat < TeamSize ? Team.Radiant : Team.Dire,
        You = seat == 0,
        Bot = seat > 0,
        Level = chance.Next(14, 26),
        Kills = chance.Next(14),
        Deaths = chance.Next(10),
        Assists = chance.Next(20),
        LastHits = chance.Next(30, 260),
        Denies = chance.Next(20),
        NetWorth = chance.Next(6000, 24000),
        Items = [.. ItemDef.All.Values.Where(item => item is { Purchasable: true, IsRecipe: false, Cost: > 1000 })
            .OrderBy(_ => chance.Next()).Take(chance.Next(5, 7)).Select(item => item.Name)],
    };
}
