namespace Kelvo.Sim;

// Whether to kill the main boss. The team decides it as one, or its bots would set out and turn back one after another.
public sealed partial class BotTeam
{
    // How many times over the team must outlast the boss, to set out and to carry on.
    private const float MarginToStart = 3;
    private const float MarginToFinish = 2;

    /// <summary>The way and the fight take less, so a hunt that lasts longer has been held up for good.</summary>
    private const float LongestHunt = 120;

    /// <summary>For how many seconds the team leaves the boss alone after giving up.</summary>
    private const float HuntRest = 30;

    /// <summary>So many enemies near the boss within the last seconds want him, too.</summary>
    private const int Rivals = 2;

    private const float RivalMemory = 5;

    /// <summary>Once the boss is hurt, only those count who are this near to him.</summary>
    private const float HuntRadius = 3000;

    private float huntBegan;
    private float nextHunt;

    public bool HuntsBoss { get; private set; }

    private void UpdateHunt()
    {
        bool busy = TeamDefendLane is not null || HasOpening || (RallyLane is { } lane && Besieges(lane));
        bool mayHunt = HuntsBoss ? SimTime.Now < huntBegan + LongestHunt : SimTime.Now >= nextHunt && !busy;
        bool wanted = mayHunt && RoshanUnit.Instance is { IsAlive: true } boss
            && CountRecentEnemies(boss.Position, BotConst.NearbyRadius, RivalMemory) < Rivals
            && Outlasts(boss, HuntsBoss ? MarginToFinish : MarginToStart);
        if (!HuntsBoss)
            huntBegan = SimTime.Now;
        else if (!wanted)
            nextHunt = SimTime.Now + HuntRest;

        HuntsBoss = wanted;
    }

    private bool Outlasts(RoshanUnit boss, float margin)
    {
        float dps = 0;
        float toughness = 0;
        float health = KelvoVision.Visible(boss, Team) ? boss.Health : boss.MaxHealth;
        float radius = HuntsBoss && health < boss.MaxHealth ? HuntRadius : float.PositiveInfinity;
        foreach (var hero in BotCensus.Heroes)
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
