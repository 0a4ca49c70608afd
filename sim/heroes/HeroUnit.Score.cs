namespace Kelvo.Sim;

// The scoreboard, kill streaks, and the memory of who hurt the hero.
public sealed partial class HeroUnit
{
    public const float MultipleKillTime = 18;
    public const float AttackerMemory = 20;

    private const float RecentDamageWindow = 1;

    public int Kills;
    public int Deaths;
    public int Assists;
    public int LastHits;
    public int Denies;
    public int Streak;
    public int MultiKill;

    private readonly List<(HeroUnit Hero, float Time)> recentAttackers = [];
    private readonly Queue<(float Time, int Amount)> recentDamage = new();
    private float multiKillUntil = -1;

    /// <summary>The damage taken in the last second.</summary>
    public int RecentDamage { get; private set; }

    public void CountHeroKill()
    {
        Streak++;
        MultiKill = SimTime.Now < multiKillUntil ? MultiKill + 1 : 1;
        multiKillUntil = SimTime.Now + MultipleKillTime;
    }

    /// <summary>Fills the list with the enemy heroes credited with damage to this one lately, the latest to join first.</summary>
    public void RecentAttackers(List<HeroUnit> result)
    {
        result.Clear();
        for (int i = recentAttackers.Count - 1; i >= 0; i--)
        {
            var (hero, time) = recentAttackers[i];
            if (Exists(hero) && SimTime.Now - time <= AttackerMemory)
            {
                result.Add(hero);
            }
            else
            {
                recentAttackers.RemoveAt(i);
            }
        }
    }

    protected override void OnDamaged(DamageInfo damage, float amount)
    {
        base.OnDamaged(damage, amount);
        recentDamage.Enqueue((SimTime.Now, (int)amount));
        if (Rewards.Credit(damage.Attacker) is { } attacker && IsEnemy(attacker))
            RememberAttacker(attacker);
    }

    private void RememberAttacker(HeroUnit attacker)
    {
        for (int i = 0; i < recentAttackers.Count; i++)
        {
            if (recentAttackers[i].Hero == attacker)
            {
                recentAttackers[i] = (attacker, SimTime.Now);
                return;
            }
        }

        recentAttackers.Add((attacker, SimTime.Now));
    }

    private void RefreshRecentDamage()
    {
        while (recentDamage.TryPeek(out var oldest) && oldest.Time <= SimTime.Now - RecentDamageWindow)
            recentDamage.Dequeue();

        RecentDamage = 0;
        foreach (var (_, amount) in recentDamage)
            RecentDamage += amount;
    }
}
