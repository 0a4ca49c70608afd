namespace Kelvo.Sim;

// What a hero's death pays: the bounty, first blood, the gold of everybody involved, and experience.
public static partial class Rewards
{
    public const int FirstBloodGold = 135;

    private const int BaseBounty = 125;
    private const int BountyPerLevel = 8;
    private const int MinStreak = 3;
    private const int MaxStreak = 10;
    private const float AreaGoldPerWorth = 0.037f;
    private const int AreaGoldShared = 50;
    private const int AreaGoldEach = 15;
    private const int BaseDeathXp = 100;
    private const float DeathXpPerXp = 0.13f;
    private const int DeathXpLevelCap = 25;

    public static bool FirstBloodDone;

    private static readonly int[] teamKillStreak = new int[(int)Team.Neutral + 1];

    /// <summary>Every hero death: the credited hero or else the attacker, the victim, and the bounty paid to a single killer.</summary>
    public static event Action<Unit?, HeroUnit, int>? HeroKilled;

    /// <summary>A hero kill that was credited to one hero.</summary>
    public static event Action<HeroKill>? HeroKillCounted;

    [ClearAtWorldStart]
    public static void Reset()
    {
        FirstBloodDone = false;
        Array.Clear(teamKillStreak);
    }

    /// <summary>The team's hero kills since it last lost a hero.</summary>
    public static int TeamKillStreak(Team team) => teamKillStreak[(int)team];

    public static int HeroBounty(HeroUnit victim) => BaseBounty + BountyPerLevel * victim.Level + StreakGold(victim.Streak);

    public static int StreakGold(int streak)
    {
        int counted = Math.Min(streak, MaxStreak);
        return streak < MinStreak ? 0 : 5 * counted * (counted + 1);
    }

    public static int HeroDeathXp(HeroUnit victim)
    {
        int xp = BaseDeathXp + (int)(DeathXpPerXp * Math.Min((int)victim.Xp, KelvoRules.XpTable[DeathXpLevelCap - 1]));
        int streak = Math.Min(victim.Streak, MaxStreak);
        return streak < MinStreak ? xp : xp + victim.Level * (int)(1.25f * streak * streak - 2.5f * streak + 8);
    }

    private static void OnHeroDied(HeroUnit victim, DamageInfo blow)
    {
        var credit = Credit(blow.Attacker);
        var reported = credit ?? blow.Attacker;
        if (victim.WouldReincarnate)
        {
            HeroKilled?.Invoke(reported, victim, 0);
            return;
        }

        using var attackers = RentedList<HeroUnit>.Rent();
        victim.RecentAttackers(attackers);
        var side = blow.Attacker?.Team ?? Team.None;
        bool paying = side is Team.Radiant or Team.Dire && side != victim.Team;
        var killer = victim.IsEnemy(credit) ? credit : null;
        if (killer is null && paying && attackers.Count == 1)
            killer = attackers[0];

        int gold = 0;
        HeroKill? kill = killer is null ? null : CountKill(killer, victim, blow, out gold);
        if (paying)
        {
            if (killer is null)
                SplitBounty(victim, attackers, side);

            PayAreaGold(victim, killer, attackers, side);
        }

        ShareXp(victim, HeroDeathXp(victim), killer);
        HeroKilled?.Invoke(killer ?? reported, victim, gold);
        if (kill is not null)
            HeroKillCounted?.Invoke(kill.Value);
    }

    private static int ClaimFirstBlood()
    {
        int gold = FirstBloodDone ? 0 : FirstBloodGold;
        FirstBloodDone = true;
        return gold;
    }

    private static HeroKill CountKill(HeroUnit killer, HeroUnit victim, DamageInfo blow, out int gold)
    {
        bool firstBlood = !FirstBloodDone;
        gold = HeroBounty(victim) + ClaimFirstBlood();
        killer.Kills++;
        killer.CountHeroKill();
        teamKillStreak[(int)killer.Team]++;
        teamKillStreak[(int)victim.Team] = 0;
        Give(killer, gold, victim);
        return new HeroKill(victim, killer, firstBlood, killer.Streak, killer.MultiKill, TeamKillStreak(killer.Team), blow.Ability);
    }

    /// <summary>A kill by a tower or a creep pays the heroes that had a hand in it, or else the whole side.</summary>
    private static void SplitBounty(HeroUnit victim, List<HeroUnit> attackers, Team side)
    {
        using var everybody = HeroesOf(side);
        var receivers = attackers.Count > 0 ? attackers : everybody;
        int gold = HeroBounty(victim) + (attackers.Count > 0 ? ClaimFirstBlood() : 0);
        foreach (var hero in receivers)
            Give(hero, gold / receivers.Count, victim);
    }

    /// <summary>Pays everybody involved; the poorer their side is against the victim's, the more.</summary>
    private static void PayAreaGold(HeroUnit victim, HeroUnit? killer, List<HeroUnit> attackers, Team side)
    {
        using var receivers = EnemyHeroesNear(victim);
        foreach (var attacker in attackers)
            AddOnce(receivers, attacker);

        AddOnce(receivers, killer);
        if (receivers.Count == 0)
            return;

        float ratio = TeamWorth(side) is > 0 and var worth ? (float)TeamWorth(victim.Team) / worth : 1;
        int share = Maths.RoundAway((victim.NetWorth * AreaGoldPerWorth + AreaGoldShared) / receivers.Count);
        foreach (var hero in receivers)
        {
            Give(hero, (int)(ratio * (share + AreaGoldEach)), victim);
            if (hero != killer)
                hero.Assists++;
        }
    }

    private static int TeamWorth(Team team)
    {
        using var heroes = HeroesOf(team);
        int worth = 0;
        foreach (var hero in heroes)
            worth += hero.NetWorth;

        return worth;
    }

    private static RentedList<HeroUnit> HeroesOf(Team team)
    {
        var heroes = RentedList<HeroUnit>.Rent();
        foreach (var unit in Unit.All)
        {
            if (unit is HeroUnit hero && hero.Team == team)
                heroes.Add(hero);
        }

        return heroes;
    }

    /// <summary>One credited hero kill, with the streaks as they stand after it.</summary>
    public readonly record struct HeroKill(
        HeroUnit Victim, HeroUnit Killer, bool FirstBlood, int Streak, int MultiKill, int TeamStreak, AbilitySlot? Ability);
}
