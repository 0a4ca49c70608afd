namespace Kelvo.Sim.Tests;

public sealed class RewardTests : SimTest
{
    private const int Start = GameRules.StartingGold;

    [Fact]
    public void A_creep_pays_its_killer_and_teaches_the_enemies_nearby_even_when_it_is_denied()
    {
        var killer = Hero("axe");
        var near = Hero("lina", x: 1400);
        var far = Hero("lion", x: 1700);
        var denier = Hero("sniper", Team.Dire);
        var creep = Creep();

        Kill(creep, killer);
        Assert.InRange(killer.Gold - Start, creep.BountyGoldMin, creep.BountyGoldMax);
        Kill(Creep(), denier);

        Assert.Equal((1, 1, Start, Start), (killer.LastHits, denier.Denies, near.Gold, denier.Gold));
        Assert.Equal((creep.BountyXp, creep.BountyXp, 0, 0), (killer.Xp, near.Xp, far.Xp, denier.Xp));
    }

    [Fact]
    public void A_hero_kill_pays_bounty_streak_and_first_blood_once_and_more_to_the_poorer_side()
    {
        var killer = Hero("axe");
        var helper = Hero("lina", x: 5000);
        var victim = Hero("lion", Team.Dire, level: 10);
        victim.Gold = 2400;
        victim.Streak = 5;
        victim.TakeDamage(new DamageInfo(helper, null, 1, DamageType.Pure));

        Kill(victim, killer);

        const int Bounty = 125 + 80 + 150 + 135;
        const int AreaGold = 2400 * (69 + 15) / (2 * Start + Bounty);
        Assert.Equal((Bounty + AreaGold, AreaGold), (killer.Gold - Start, helper.Gold - Start));
        Assert.Equal((1, 0, 1, 0), (killer.Kills, killer.Assists, helper.Assists, victim.Streak));
        Assert.Equal((100 + 767 + 260, 0), (killer.Xp, helper.Xp));

        int paid = 0;
        void Record(Unit? by, HeroUnit dead, int gold) => paid = gold;
        Rewards.HeroKilled += Record;
        victim.RespawnNow();
        Kill(victim, killer);
        Rewards.HeroKilled -= Record;
        Assert.Equal((125 + 80, 2), (paid, killer.MultiKill));
    }

    [Theory]
    [InlineData(Team.Radiant, 0, 0, 133 / 2)]
    [InlineData(Team.Radiant, 1, 1, 133 + 135 + 43)]
    [InlineData(Team.Radiant, 2, 0, (133 + 135) / 2 + 25)]
    [InlineData(Team.Neutral, 2, 0, 0)]
    [InlineData(Team.Dire, 2, 0, 0)]
    public void A_hero_killed_by_a_creep_pays_by_who_had_a_hand_in_it(Team creepTeam, int attackers, int kills, int gold)
    {
        HeroUnit[] enemies = [Hero("axe", x: 5000), Hero("lina", x: 5000)];
        var victim = Hero("lion", Team.Dire);
        var creep = Creep(creepTeam);
        foreach (var enemy in enemies.Take(attackers))
            victim.TakeDamage(new DamageInfo(enemy, null, 1, DamageType.Pure));

        Kill(victim, creep);

        // The bounty itself raises the paid side's worth, which lowers the area gold that follows.
        Assert.Equal(kills, enemies[0].Kills);
        Assert.InRange(enemies[0].Gold - Start, gold - (attackers > 0 && gold > 0 ? 10 : 0), gold);
    }

    [Fact]
    public void A_creeps_kill_that_counts_for_a_hero_is_reported_as_his()
    {
        var enemy = Hero("axe", x: 5000);
        var victim = Hero("lion", Team.Dire);
        victim.TakeDamage(new DamageInfo(enemy, null, 1, DamageType.Pure));

        Unit? reported = null;
        void Record(Unit? by, HeroUnit dead, int gold) => reported = by;
        Rewards.HeroKilled += Record;
        Kill(victim, Creep(Team.Radiant));
        Rewards.HeroKilled -= Record;

        Assert.Equal(enemy, reported);
    }
}
