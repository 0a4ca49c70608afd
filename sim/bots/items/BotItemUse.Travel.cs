namespace Kelvo.Sim;

// Blinking and teleporting along the way that the bot is walking.
internal sealed partial class BotItemUse
{
    private const float TeleportChannel = 3;
    private const float SettledJourney = 2;

    /// <summary>A teleport must save at least this much walking.</summary>
    private const float LeastSaving = 2500;

    private readonly List<Vector3> path = [];

    /// <summary>Where the bot is walking to right now.</summary>
    private Vector3? Destination => me.Orders.IsMoving ? brain.Journey?.Point : null;

    private float WayLeft => Destination is { } destination ? me.DistanceFrom(destination) : 0;
    private bool CouldBeStunned => nearEnemies.Exists(static enemy => BotEstimate.StunDuration((HeroUnit)enemy) > 0);

    private bool OnErrand =>
        Mode is BotMode.Rune or BotMode.Farm or BotMode.Outpost or BotMode.Watcher or BotMode.WisdomShrine or BotMode.LotusPool;

    private bool HasTravelBoots => me.Items.Has(TravelBootsLogic.Boots) || me.Items.Has(TravelBootsLogic.UpgradedBoots);

    private Wish Blink(Item item)
    {
        float range = item.Value("blink_range") is > 0 and var stated ? stated : item.Def.CastRange(1);
        if (Prey is { } prey)
        {
            var aim = BotHistory.Predict(prey, 0.3f);
            float distance = me.DistanceFrom(aim);
            return me.Def.IsMelee && brain.Sees(prey) && distance > range / 2 && distance < range + 300
                ? new Wish(Urgent, Point: aim)
                : default;
        }

        if (Destination is not { } destination || WayLeft < range || PointAhead(destination, range) is not { } landing)
            return default;

        bool farEnough = me.DistanceFrom(landing) > range / 2;
        if (Retreating && (farEnough || InDanger || attackers.Count > 1))
            return new Wish(Urgent, Point: landing);

        return farEnough && nearEnemies.Count == 0 && !brain.UnderEnemyTower(landing) ? new Wish(Low, Point: landing) : default;
    }

    /// <summary>Where the path to a destination first leaves a circle around the bot.</summary>
    private Vector3? PointAhead(Vector3 destination, float range)
    {
        KelvoNav.Path(me.Position, destination, me.Team, path);
        var from = me.Position;
        foreach (var corner in path)
        {
            if (me.DistanceFrom(corner) > range)
                return from + ((corner - from).Flat().Normalized() * KelvoUnits.U(range - me.DistanceFrom(from)));

            from = corner;
        }

        return path.Count > 0 ? from : null;
    }

    /// <summary>Whether those who attack the bot would kill it before the end of the channel.</summary>
    private bool WouldDieChannelling => MathF.Max(AttackersDamage(), TeleportChannel * BotBrain.IncomingDps(me)) >= me.Health;

    private Wish Teleport()
    {
        if (Destination is not { } destination || brain.Journey is not var (_, since) || SimTime.Now - since <= SettledJourney
            || WayLeft < LeastSaving || OnErrand || CouldBeStunned
            || SafeBuildingNear(destination) is not { } building
            || WayLeft - building.DistanceFrom(destination) < LeastSaving)
        {
            return default;
        }

        float jump = MathF.Min(WayLeft, me.DistanceTo(building));
        int urgency = Mode switch
        {
            BotMode.Laning => jump > 6000 ? Normal : 0,
            BotMode.Retreat => EscapeUrgency(jump),
            _ when Mode.IsDefend() => jump > 4000 ? Normal : 0,
            _ when brain.ModeDesire >= BotConst.DesireVeryHigh => jump > 4000 ? Urgent : 0,
            _ => brain.ModeDesire > BotConst.DesireModerate && jump > 7500 ? Normal : 0,
        };
        return new Wish(urgency, Point: building.Position);
    }

    private int EscapeUrgency(float jump)
    {
        float dps = BotBrain.IncomingDps(me);
        if (me.Health < 5 * dps)
            return !me.Invisible && jump > 3000 ? LifeSaving : 0;

        bool wantsHome = me.HealthPct < 50 || brain.Shopper.NeedsTripHome;
        return wantsHome && SimTime.Now - brain.Journey?.Since > 5 && !Healing && attackers.Count == 0 && jump > 5000 ? Normal : 0;
    }

    /// <summary>The own building nearest to a point at which the bot would survive its arrival.</summary>
    private BuildingUnit? SafeBuildingNear(Vector3 point)
    {
        Nearest<BuildingUnit> nearest = new();
        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building.Team == me.Team && building.IsAlive && building.DistanceFrom(point) < nearest.Distance
                && ThreatAt(building) < 2 * me.Health)
            {
                nearest.Offer(building, building.DistanceFrom(point));
            }
        }

        return nearest.Found;
    }

    private float ThreatAt(BuildingUnit building)
    {
        float damage = 0;
        foreach (var enemy in UnitCensus.Heroes)
            damage += enemy.DistanceTo(building) <= 1200 && brain.IsVisibleEnemy(enemy) ? BotEstimate.Damage(enemy, me, 5) : 0;

        return damage;
    }

    /// <summary>With travel boots the scroll also leads to a creep.</summary>
    private Wish Travel()
    {
        if (Destination is not { } destination || WayLeft <= 8000 || brain.ModeDesire <= BotConst.DesireModerate || CouldBeStunned
            || !HasTravelBoots || brain.UnderEnemyTower(destination))
        {
            return default;
        }

        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (creep.Team == me.Team && creep.DistanceFrom(destination) <= CloseRange)
                return new Wish(Urgent, creep, creep.Position);
        }

        return default;
    }
}
