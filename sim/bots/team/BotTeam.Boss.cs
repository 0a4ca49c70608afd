namespace Kelvo.Sim;

// Whether to kill the main boss. The team decides it as one, or its bots would set out and turn back one after another.
public sealed partial class BotTeam
{
    // How many times over the team must outlast the boss to set out, and those who are there to begin the fight and to carry on.
    private const float MarginToStart = 3.5f;
    private const float MarginToFight = 1.1f;
    private const float MarginToFinish = 0.5f;

    /// <summary>Whoever is this near to the boss takes part in the fight.</summary>
    private const float FightRadius = 1500;

    /// <summary>A hunt that waits longer for enough heroes has been held up for good.</summary>
    private const float LongestWait = 120;

    /// <summary>For how many seconds the team leaves the boss alone after giving up.</summary>
    private const float HuntRest = 30;

    /// <summary>So many enemies near the boss within the last seconds want him, too.</summary>
    private const int Rivals = 2;

    private const float RivalMemory = 5;

    private float waitsSince;
    private float nextHunt;

    public bool HuntsBoss { get; private set; }

    /// <summary>Enough of the team are there to fight the boss. Until then, and when some have gone to heal, the others wait.</summary>
    public bool FightsBoss { get; private set; }

    private void UpdateHunt()
    {
        if (RoshanUnit.Instance is not { IsAlive: true } boss)
        {
            HuntsBoss = false;
            FightsBoss = false;
            return;
        }

        if (!HuntsBoss || FightsBoss)
            waitsSince = SimTime.Now;

        bool wanted = Wants(boss);
        if (HuntsBoss && !wanted)
            nextHunt = SimTime.Now + HuntRest;

        HuntsBoss = wanted;
        FightsBoss = wanted && Outlasts(boss, FightsBoss ? MarginToFinish : MarginToFight, FightRadius);
    }

    private bool Wants(RoshanUnit boss)
    {
        if (!FightsBoss && CountRecentEnemies(boss.Position, BotConst.NearbyRadius, RivalMemory) >= Rivals)
            return false;

        // The boss comes back, barracks do not.
        bool baseAttacked = TeamDefendLane is { } home && BotLane.StageOf(home.Exposed) >= BotLane.HighGround;
        if (baseAttacked && !(FightsBoss && boss.HealthPct < BotConst.NearlyDownPct))
            return false;

        if (HuntsBoss)
            return SimTime.Now < waitsSince + LongestWait && Outlasts(boss, MarginToFight);

        bool busy = TeamDefendLane is not null || HasOpening || (RallyLane is { } lane && Besieges(lane));
        return SimTime.Now >= nextHunt && !busy && Outlasts(boss, MarginToStart);
    }

    private bool Outlasts(RoshanUnit boss, float margin, float radius = float.PositiveInfinity)
    {
        float dps = 0;
        float toughness = 0;
        float health = KelvoVision.Visible(boss, Team) ? boss.Health : boss.MaxHealth;
        foreach (var hero in UnitCensus.Heroes)
        {
            if (hero.Team == Team && hero.IsAlive && hero.DistanceTo(boss) < radius)
            {
                dps += BotEstimate.AttackDps(hero, boss);
                toughness += hero.Health / MathF.Max(0.05f, hero.ArmorFactor);
            }
        }

        float killTime = health / MathF.Max(0.01f, dps - MathF.Max(0, boss.HealthRegen));
        return toughness / MathF.Max(1, BotEstimate.AttackDps(boss)) > margin * killTime;
    }
}
