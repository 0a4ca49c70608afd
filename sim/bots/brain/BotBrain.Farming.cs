namespace Kelvo.Sim;

// Earning gold outside the own lane: from a wave that nobody else takes, or from a neutral camp.
public sealed partial class BotBrain
{
    private const float LaneFarmRadius = 800;
    private const float LaneFarmLeash = 600;
    private const float LaneFarmClearance = 1500;
    private const float TowerClearance = 1200;
    private const float CampRadius = 700;
    private const float CampReachWhileLaning = 2000;

    /// <summary>A wave that is farther away is gone before the bot arrives, so a camp comes first.</summary>
    private const float WaveReach = 3500;

    /// <summary>For how many seconds a bot that has cleared a wave follows its own in expectation of the next.</summary>
    private const float WaveWait = 12;

    /// <summary>A camp weakens as its creeps fall, so it deals only this share of its damage.</summary>
    private const float CampDamageShare = 0.6f;

    private NeutralCamps.Camp? farmCamp;
    private BotLane? farmLane;
    private float waitForWaveUntil;

    /// <summary>Weaker bots take only the waves that nobody contests, and leave the camps alone.</summary>
    private bool FarmsWell => Diff >= BotDifficulty.Medium;

    private float FarmDesire()
    {
        if (Mode == BotMode.Farm && farmCamp is not null && me.Orders.Target is CreepUnit { IsAlive: true } creep && creep.Camp == farmCamp
            && me.DistanceTo(creep) < CampRadius)
        {
            return DesireLevel(4, me.Position);
        }

        farmCamp = null;
        farmLane = me.Invisible || LaningPhase ? null : ChooseFarmLane();
        if (farmLane is not null && me.DistanceFrom(WaveOf(farmLane)) < WaveReach)
            return DesireLevel(4, WaveOf(farmLane));

        farmCamp = me.Invisible || !FarmsWell ? null : ChooseFarmCamp();
        farmLane = farmCamp is null ? farmLane : null;
        return farmCamp is not null ? DesireLevel(3, farmCamp.position) : farmLane is not null ? DesireLevel(3, WaveOf(farmLane)) : 0;
    }

    private BotLane? ChooseFarmLane()
    {
        Nearest<BotLane> nearest = new();
        foreach (var lane in team.Lanes)
        {
            bool underTower = team.Opposite(lane).Outermost is { } tower && lane.Beyond(tower.Position, lane.EnemyFront) < TowerClearance;
            bool waveExpected = lane.EnemyFront < 1 || (lane == farmLane && lane.OwnFront > 0 && SimTime.Now < waitForWaveUntil);
            if (waveExpected && !(underTower && lane.EnemyFront < 1) && EnemiesAt(lane) <= (Core && FarmsWell ? 1 : 0)
                && !WaveClaimed(lane))
            {
                nearest.Offer(lane, me.DistanceFrom(WaveOf(lane)));
            }
        }

        waitForWaveUntil = nearest.Found?.EnemyFront < 1 ? SimTime.Now + WaveWait : waitForWaveUntil;
        return nearest.Found;
    }

    /// <summary>Where a lane's enemy wave is, or where the own one is about to meet it.</summary>
    private static Vector3 WaveOf(BotLane lane) => lane.EnemyFront < 1 ? lane.EnemyFrontLocation : lane.OwnFrontLocation;

    private int EnemiesAt(BotLane lane) => team.CountRecentEnemies(WaveOf(lane), LaneFarmClearance);

    /// <summary>A wave belongs to a human who stands near it, and to the nearest bot that works on it, a core before a support.</summary>
    private bool WaveClaimed(BotLane lane)
    {
        var front = WaveOf(lane);
        foreach (var ally in BotCensus.Heroes)
        {
            bool near = ally.DistanceFrom(front) < LaneFarmClearance;
            if (IsLivingAlly(ally) && ally.Brain switch
            {
                null or { Mode: BotMode.Laning } => near,
                { Mode: BotMode.Farm } bot when bot.farmLane == lane => near && bot.Core != Core ? bot.Core : IsCloserAlly(bot, front),
                var bot => bot.Mode.Lane() == lane.Number && IsCloserAlly(bot, front),
            })
            {
                return true;
            }
        }

        return false;
    }

    private NeutralCamps.Camp? ChooseFarmCamp()
    {
        if (NeutralCamps.Instance is not { } neutrals)
            return null;

        Nearest<NeutralCamps.Camp> nearest = new();
        foreach (var camp in neutrals.camps)
        {
            float distance = me.DistanceFrom(camp.position);
            if (distance < nearest.Distance && camp.units.Count > 0 && InFarmingGround(camp) && !CampClaimed(camp)
                && team.CountRecentEnemies(camp.position, 1200) == 0 && CanClear(camp))
            {
                nearest.Offer(camp, distance);
            }
        }

        return nearest.Found;
    }

    private bool InFarmingGround(NeutralCamps.Camp camp) => LaningPhase
        ? Lane?.Outermost?.DistanceFrom(camp.position) <= CampReachWhileLaning
        : KelvoUnits.Flat(camp.position, team.Enemy.HomePoint) > KelvoUnits.Flat(camp.position, team.HomePoint);

    private bool CampClaimed(NeutralCamps.Camp camp)
    {
        foreach (var other in team.Bots)
        {
            if (other.Mode == BotMode.Farm && other.farmCamp == camp && IsCloserAlly(other, camp.position))
                return true;
        }

        return false;
    }

    private bool IsCloserAlly(BotBrain other, Vector3 point) =>
        IsLivingAlly(other.me) && other.me.DistanceFrom(point) < me.DistanceFrom(point);

    /// <summary>Whether the bot is already fighting the camp, or would have enough health left after clearing it.</summary>
    private bool CanClear(NeutralCamps.Camp camp)
    {
        float campDps = 0f;
        float campHealth = 0f;
        foreach (var creep in camp.units)
        {
            if (!creep.IsAlive || creep.DistanceFrom(camp.position) > CampRadius)
                continue;

            if (creep.Orders.Target == me)
                return true;

            campDps += BotEstimate.AttackDps(creep);
            campHealth += creep.Health / creep.ArmorFactor;
        }

        float blade = me.Items.Get("item_quelling_blade")?.Def.Value(me.IsMeleeNow ? "damage_bonus" : "damage_bonus_ranged", 1) ?? 0;
        float seconds = campHealth / MathF.Max(1, (me.MeanDamage + blade) / me.SecondsPerAttack);
        return (me.Health / me.ArmorFactor) - (CampDamageShare * campDps * seconds) >= me.MaxHealth * (Core ? 0.4f : 0.7f);
    }

    private void FarmThink()
    {
        if (farmCamp is not null)
        {
            AttackOrApproach(NearestCampCreep(farmCamp), farmCamp.position);
        }
        else if (farmLane is not null && (EnemiesAt(farmLane) > 0 || farmLane.EnemyFront >= 1 || TowerHitsMe))
        {
            LaningThink(farmLane);
        }
        else if (farmLane?.EnemyFrontLocation is { } wave && !ConsiderLastHit(wave, wave, LaneFarmRadius, LaneFarmLeash, LaneFarmLeash))
        {
            AttackOrApproach(WeakestEnemyCreep(wave, LaneFarmRadius), wave);
        }
    }

    private void AttackOrApproach(Unit? target, Vector3 place)
    {
        if (target is not null)
        {
            Attack(target);
        }
        else
        {
            MoveTo(place, 150);
        }
    }

    private Unit? NearestCampCreep(NeutralCamps.Camp camp)
    {
        if (me.Orders.Target is CreepUnit { IsAlive: true } current && current.Camp == camp)
            return current;

        return NeutralFind.Nearest(camp.units, me.Position) is { } nearest && IsVisibleEnemy(nearest) ? nearest : null;
    }

    /// <summary>The enemy creep with the least health near a point; a blow that is already under way is not given up for it.</summary>
    private Unit? WeakestEnemyCreep(Vector3 point, float radius)
    {
        Nearest<Unit> weakest = new();
        foreach (var creep in BotCensus.SideCreeps)
        {
            if (creep.DistanceFrom(point) < radius && IsVisibleEnemy(creep) && me.CanAttack(creep))
                weakest.Offer(creep, creep == me.Orders.WindupTarget ? 0 : creep.Health);
        }

        return weakest.Found;
    }
}
