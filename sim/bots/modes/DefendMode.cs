namespace Kelvo.Sim;

/// <summary>Standing by the building of a lane that the enemy is after.</summary>
internal sealed class DefendMode(BotBrain brain, BotLane lane) : ModeLogic(brain, BotModes.Defend(lane.Number))
{
    private const float DefendRadius = 1100;

    /// <summary>How far from a building's walls those stand who wait for its enemies.</summary>
    private const float GuardDistance = 350;

    /// <summary>How far behind a tower those wait who are still too few to fight for it.</summary>
    private const float WaitBehind = 900;

    /// <summary>At least so many defend an outer tower as a team; the others go on with what they do.</summary>
    private const int LeastTeam = 3;

    /// <summary>How far a bot walks to a tower; with a scroll it comes from farther away, but not for creeps alone.</summary>
    private const float DefendWalk = 8000;

    public override object Target => lane;

    public override void Think()
    {
        if (lane.Besieged is not { } building)
        {
            Brain.Laning.Hold(lane);
        }
        else if (Brain.Prey is { IsAlive: true } && Brain.Prey.DistanceTo(building) <= BotConst.SiegeReach)
        {
            Brain.Fight(Brain.Prey);
        }
        else if (IsOutnumbered(building))
        {
            Brain.MoveTo(lane.LocationAlong(lane.Amount(building.Position), -WaitBehind), 200);
        }
        else if (Besieger(building) is not { } besieger
            || (Me.DistanceTo(building) > BotConst.NearbyRadius && Me.Orders.Target != besieger))
        {
            // The way to a besieger may lead away from the building. Turning back there would go on for ever.
            Brain.MoveTo(building.Position, building.HullRadius + GuardDistance);
        }
        else if (besieger is HeroUnit hero)
        {
            Brain.Fight(hero);
        }
        else
        {
            Brain.Attack(besieger);
        }
    }

    protected override float Desire()
    {
        int stage = BotLane.StageOf(lane.Besieged);

        // For barracks nobody leaves the last buildings: he would come home again as soon as he had left them.
        bool drawsFromHome = Team.LastStand is not null && stage < BotLane.LastTowers;
        if (lane.Besieged is not { } building || drawsFromHome || (Brain.LaningPhase && stage == 1 && lane != Brain.Lane))
            return 0;

        bool inBase = stage >= BotLane.HighGround;
        bool comesHome = stage >= BotLane.LastTowers && Me.DistanceTo(building) > HomeReach(Brain.Prey);
        bool threatened = Team.IsThreatened(lane, out int enemies);
        if (lane == Team.TeamDefendLane && (inBase || CloserAlliesOn(lane, building.Position) < Math.Max(enemies, LeastTeam)))
            return comesHome ? BotConst.LastStandDesire : BotConst.TeamDefendDesire;

        if (!threatened || enemies > 2)
            return 0;

        bool inTime = inBase || Me.DistanceTo(building) < DefendWalk || (enemies > 0 && Me.Items.Tp is { IsReady: true });
        int reserve = inBase ? Math.Min(enemies, 1) + 1 : 0;
        int needed = Math.Max(enemies, 1) + reserve - CloserAlliesOn(lane, building.Position);
        if (!inTime || needed <= 0)
            return 0;

        if (comesHome)
            return BotConst.LastStandDesire;

        return inBase ? Brain.DesireLevel(5, building.Position) : BotConst.TowerDefendDesire;
    }

    /// <summary>A tower is worth one defender. For the last buildings nobody waits.</summary>
    private bool IsOutnumbered(BuildingUnit building) => BotLane.StageOf(building) < BotLane.LastTowers
        && Team.CountRecentEnemies(building.Position, BotConst.NearbyRadius, maxAge: 3) > Team.HeroesNear(building) + 1;

    /// <summary>The weakest enemy hero at a building, else the weakest of anything else there.</summary>
    private Unit? Besieger(BuildingUnit building)
    {
        Nearest<Unit> hero = new();
        Nearest<Unit> other = new();
        using var enemies = Brain.EnemiesInRadius(building.Position, DefendRadius, TargetType.Hero | TargetType.Creep);
        foreach (var enemy in enemies)
        {
            float health = enemy == Me.Orders.WindupTarget ? 0 : enemy.Health;
            if (enemy.IsHero)
                hero.Offer(enemy, health);
            else if (enemy.Team != Data.Team.Neutral)
                other.Offer(enemy, health);
        }

        return hero.Found ?? other.Found;
    }
}
