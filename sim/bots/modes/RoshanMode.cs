namespace Kelvo.Sim;

/// <summary>Killing the main boss together when the team has decided to, and taking what it drops.</summary>
internal sealed class RoshanMode(BotBrain brain) : ModeLogic(brain, BotMode.Roshan, BotDifficulty.Medium)
{
    private const float QuietRadius = 1000;
    private const float WaitRadius = 300;
    private const float LootRadius = 1200;

    /// <summary>For so many seconds the loot is left to a human who is there: nobody is as quick as a bot.</summary>
    private const float HumanHeadStart = 5;

    /// <summary>The team meets this far from the boss, on his side toward the middle: there he leaves it alone.</summary>
    private const float MeetingDistance = 1000;

    /// <summary>A bot waits with its walk until no teammate has this much farther to go.</summary>
    private const float LongestLead = 1500;

    /// <summary>The bot has set out. It comes back after a fight on the way.</summary>
    private bool joined;

    private GroundItem? loot;

    public override object? Target => (object?)loot ?? RoshanUnit.Instance;

    public override void Think()
    {
        if (loot is not null)
        {
            if (LeavesToHuman(loot))
                Brain.MoveTo(loot.Position, WaitRadius);
            else if (!Pickups.HasOrder(Me))
                Pickups.Order(Me, loot);
        }
        else if (RoshanUnit.Instance is { IsAlive: true } boss)
        {
            MeetAndAttack(boss);
        }
    }

    protected override float Desire()
    {
        loot = FindLoot();
        if (loot is not null)
            return EnemyAttackingNear(QuietRadius) ? 0 : Brain.DesireLevel(5, loot.Position);

        joined = Team.HuntsBoss && RoshanUnit.Instance is { IsAlive: true } boss && (joined || !IsAheadOfTeam(boss));
        return joined ? Brain.DesireLevel(5, RoshanUnit.Instance!.Position) : 0;
    }

    private void MeetAndAttack(RoshanUnit boss)
    {
        if (!Team.FightsBoss)
            Brain.MoveTo(Maths.MoveTowards(RoshanUnit.PitNow, RoshanUnit.MidPoint, KelvoUnits.U(MeetingDistance)), WaitRadius);
        else if (Brain.Sees(boss))
            Brain.Attack(boss);
        else
            Brain.MoveTo(boss.Position, 0);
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

    private bool LeavesToHuman(GroundItem gift) =>
        KelvoVision.MatchTime < RoshanSpawner.Instance?.DiedAt + RoshanUnit.CorpseTime + HumanHeadStart
        && Brain.AllyNear(gift.Position, LootRadius, human: true);
}
