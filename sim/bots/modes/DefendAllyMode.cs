namespace Kelvo.Sim;

/// <summary>Coming to the help of a teammate who is being hunted.</summary>
internal sealed class DefendAllyMode(BotBrain brain) : ModeLogic(brain, BotMode.DefendAlly)
{
    private const float HelpReach = 3000;
    private const float HunterRadius = 1500;
    private const float HuntSeconds = 5;

    /// <summary>The ally most worth helping at the last choice of mode.</summary>
    public HeroUnit? DefendAlly { get; private set; }

    /// <summary>That ally's most dangerous attacker.</summary>
    public HeroUnit? DefendEnemy { get; private set; }

    public override object? Target => DefendEnemy;

    public override void Think()
    {
        if (DefendEnemy is { IsAlive: true } hunter)
            Brain.Fight(hunter);
    }

    protected override float Desire()
    {
        DefendAlly = null;
        DefendEnemy = null;
        float best = 0;
        foreach (var ally in UnitCensus.Heroes)
        {
            if (Brain.IsLivingAlly(ally) && Me.DistanceTo(ally) < HelpReach && (ally.Brain?.Mode ?? BotMode.Retreat) == BotMode.Retreat
                && WishToHelp(ally, out var hunter) is var wish && wish > best && !BotBrain.InDanger(Me))
            {
                DefendAlly = ally;
                DefendEnemy = hunter;
                best = wish;
            }
        }

        return best;
    }

    private float WishToHelp(HeroUnit ally, out HeroUnit? hunter)
    {
        float onAlly = 0f;
        float onMe = 0f;
        float worst = 0f;
        hunter = null;
        foreach (var enemy in UnitCensus.Heroes)
        {
            if (Brain.IsVisibleEnemy(enemy) && enemy.DistanceTo(ally) < HunterRadius && BotBrain.Attacks(enemy, ally))
            {
                float seconds = BotEstimate.StunDuration(enemy) + HuntSeconds;
                float damage = BotEstimate.Damage(enemy, ally, seconds);
                onAlly += damage;
                onMe += BotEstimate.Damage(enemy, Me, seconds);
                if (damage > worst)
                {
                    hunter = enemy;
                    worst = damage;
                }
            }
        }

        if (hunter is null)
            return 0;

        float threat = Maths.Clamp01((onAlly / MathF.Max(1, ally.Health)) - 0.5f);
        float safety = 1 - Maths.Clamp01((onMe / MathF.Max(1, Me.Health)) - 0.5f);
        float help = (BotEstimate.StunDuration(Me) > 0.1f ? 0.8f : 0.5f) + (BotEstimate.SlowDuration(Me) > 0.1f ? 0.2f : 0);
        return threat * safety * help;
    }
}
