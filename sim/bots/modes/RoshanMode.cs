namespace Kelvo.Sim;

/// <summary>Killing the main boss together once the team would outlast it several times over, and taking what it drops.</summary>
internal sealed class RoshanMode(BotBrain brain) : ModeLogic(brain, BotMode.Roshan, BotDifficulty.Medium)
{
    private const float QuietRadius = 1000;
    private const float GatherRadius = 900;
    private const float WaitRadius = 500;
    private const float JoinRadius = 600;
    private const float LootRadius = 1200;

    /// <summary>A bot waits with its walk until no teammate has this much farther to go.</summary>
    private const float LongestLead = 1500;

    // How many times over the team must outlast the boss, to set out and to carry on.
    private const float MarginToStart = 3;
    private const float MarginUnderWay = 2.5f;
    private const float MarginToFinish = 2;

    private bool gathered;
    private GroundItem? loot;

    public override object? Target => (object?)loot ?? RoshanUnit.Instance;

    public override void Think()
    {
        if (loot is not null)
        {
            if (!Pickups.HasOrder(Me))
                Pickups.Order(Me, loot);
        }
        else if (RoshanUnit.Instance is { IsAlive: true } boss)
        {
            GatherAndAttack(boss);
        }
    }

    public override void Leave() => gathered = false;

    protected override float Desire()
    {
        loot = FindLoot();
        if (EnemyAttackingNear(QuietRadius))
            return 0;

        if (loot is not null)
            return Brain.DesireLevel(5, loot.Position);

        bool wanted = RoshanUnit.Instance is { IsAlive: true } boss && (gathered || !Team.HasOpening)
            && TeamOutlasts(boss) && (gathered || Brain.Mode == BotMode.Roshan || !IsAheadOfTeam(boss));
        return wanted ? Brain.DesireLevel(5, RoshanUnit.Instance!.Position) : 0;
    }

    private void GatherAndAttack(RoshanUnit boss)
    {
        int living = 0;
        int near = 0;
        foreach (var bot in Team.Bots)
        {
            living += bot.Hero.IsAlive ? 1 : 0;
            near += bot.Hero.IsAlive && bot.Hero.DistanceTo(boss) <= GatherRadius ? 1 : 0;
        }

        gathered |= near >= living;
        if (!Brain.Sees(boss))
            Brain.MoveTo(boss.Position, 0);
        else if (gathered || (Me.DistanceTo(boss) < JoinRadius && near >= 2))
            Brain.Attack(boss);
        else
            Brain.MoveTo(boss.Position, WaitRadius);
    }

    private bool IsAheadOfTeam(RoshanUnit boss)
    {
        foreach (var bot in Team.Bots)
        {
            if (bot.Hero.IsAlive && bot.Hero.DistanceTo(boss) > Me.DistanceTo(boss) + LongestLead)
                return true;
        }

        return false;
    }

    private bool TeamOutlasts(RoshanUnit boss)
    {
        float dps = 0;
        float toughness = 0;
        foreach (var hero in BotCensus.Heroes)
        {
            if (hero.Team == Me.Team && hero.IsAlive)
            {
                dps += BotEstimate.AttackDps(hero, boss);
                toughness += hero.Health / MathF.Max(0.05f, hero.ArmorFactor);
            }
        }

        float health = Brain.Sees(boss) ? boss.Health : boss.MaxHealth;
        float killTime = health / MathF.Max(0.01f, dps - MathF.Max(0, boss.HealthRegen));
        float beforeFight = Brain.Mode == BotMode.Roshan ? MarginUnderWay : MarginToStart;
        return toughness / MathF.Max(1, BotEstimate.AttackDps(boss)) > (gathered ? MarginToFinish : beforeFight) * killTime;
    }

    /// <summary>A gift of the boss that lies near and that the bot has room for. Left lying, it would go to the enemy.</summary>
    private GroundItem? FindLoot()
    {
        foreach (var pickup in Pickups.All)
        {
            if (pickup is GroundItem { Available: true, Item: null, Def.Name: ItemNames.Aegis or "item_cheese" } gift
                && Me.DistanceFrom(gift.Position) < LootRadius && gift.CanPickup(Me) && Me.Items.CanGive(gift.Def)
                && CloserAlliesOn(gift, gift.Position) == 0)
            {
                return gift;
            }
        }

        return null;
    }
}
