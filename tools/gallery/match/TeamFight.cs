namespace Kelvo.Tools;

/// <summary>Finds the fights of a running match, as far as one screen holds them.</summary>
public static class TeamFight
{
    /// <summary>Metres.</summary>
    private const float Radius = 17;

    private const int FewestWounded = 3;

    public static IEnumerable<HeroUnit> HeroesAround(Vector3 place) => MatchServer.Players
        .Select(player => player.Hero!)
        .Where(hero => hero.IsAlive && Vector3.Distance(hero.Position, place) < Radius);

    /// <summary>How many heroes fight around this one; 0 while they only stand together.</summary>
    public static int SizeAround(HeroUnit hero)
    {
        HeroUnit[] present = hero.IsAlive ? [.. HeroesAround(hero.Position)] : [];
        return present.Count(other => BotHistory.DamageRate(other, heroesOnly: true) > 0) >= FewestWounded ? present.Length : 0;
    }
}
