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

    /// <summary>A camp weakens as its creeps fall, so it deals only this share of its damage.</summary>
    private const float CampDamageShare = 0.6f;

    private NeutralCamps.Camp? farmCamp;
    private Vector3 farmPoint;

    private float FarmDesire()
    {
        farmCamp = null;
        if (me.Invisible)
        {
            return 0;
        }

        float best = LaningPhase ? 0 : ChooseFarmLane();
        return best > 0 ? best : ChooseFarmCamp();
    }

    private float ChooseFarmLane()
    {
        float best = 0;
        foreach (BotLane lane in team.Lanes)
        {
            Vector3 front = lane.EnemyFrontLocation;
            float wish = DesireLevel(4, front);
            if (lane.EnemyFront < 1 && wish > best && team.CountRecentEnemies(front, LaneFarmClearance) == 0 && !AllyNear(front, LaneFarmClearance)
                && !(team.Opposite(lane).Outermost is { } tower && lane.Beyond(tower.Position, lane.EnemyFront) < TowerClearance))
            {
                (farmPoint, best) = (front, wish);
            }
        }

        return best;
    }

    private float ChooseFarmCamp()
    {
        if (NeutralCamps.Instance is not { } neutrals)
        {
            return 0;
        }

        Nearest<NeutralCamps.Camp> nearest = new();
        foreach (NeutralCamps.Camp camp in neutrals.camps)
        {
            float distance = me.DistanceFrom(camp.position);
            if (distance < nearest.Distance && camp.units.Count > 0 && InFarmingGround(camp) && !CampClaimed(camp)
                && team.CountRecentEnemies(camp.position, 1200) == 0 && CanClear(camp))
            {
                nearest.Offer(camp, distance);
            }
        }

        farmCamp = nearest.Found;
        return farmCamp == null ? 0 : DesireLevel(3, farmCamp.position);
    }

    private bool InFarmingGround(NeutralCamps.Camp camp) => LaningPhase
        ? Lane?.Outermost?.DistanceFrom(camp.position) <= CampReachWhileLaning
        : KelvoUnits.Flat(camp.position, team.Enemy.HomePoint) > KelvoUnits.Flat(camp.position, team.HomePoint);

    private bool CampClaimed(NeutralCamps.Camp camp)
    {
        foreach (BotBrain other in team.Bots)
        {
            if (other.Mode == BotMode.Farm && other.farmCamp == camp && IsCloserAlly(other, camp.position))
            {
                return true;
            }
        }

        return false;
    }

    private bool IsCloserAlly(BotBrain other, Vector3 point) => IsLivingAlly(other.me) && other.me.DistanceFrom(point) < me.DistanceFrom(point);

    /// <summary>Whether the bot is already fighting the camp, or would have enough health left after clearing it.</summary>
    private bool CanClear(NeutralCamps.Camp camp)
    {
        var (campDps, campHealth) = (0f, 0f);
        foreach (Unit creep in camp.units)
        {
            if (!creep.IsAlive || creep.DistanceFrom(camp.position) > CampRadius)
            {
                continue;
            }

            if (creep.Orders.Target == me)
            {
                return true;
            }

            campDps += BotEstimate.AttackDps(creep);
            campHealth += creep.Health / creep.ArmorFactor;
        }

        float blade = me.Items.Get("item_quelling_blade")?.Def.Value(me.IsMeleeNow ? "damage_bonus" : "damage_bonus_ranged", 1) ?? 0;
        float seconds = campHealth / MathF.Max(1, (me.MeanDamage + blade) / me.SecondsPerAttack);
        return (me.Health / me.ArmorFactor) - (CampDamageShare * campDps * seconds) >= me.MaxHealth * (Core ? 0.4f : 0.7f);
    }

    private void FarmThink()
    {
        if (farmCamp == null && ConsiderLastHit(farmPoint, farmPoint, LaneFarmRadius, LaneFarmLeash, LaneFarmLeash))
        {
            return;
        }

        if ((farmCamp != null ? NearestCampCreep(farmCamp) : WeakestEnemyCreep(farmPoint, LaneFarmRadius)) is { } creep)
        {
            Attack(creep);
        }
        else
        {
            MoveTo(farmCamp?.position ?? farmPoint, 150);
        }
    }

    private Unit? NearestCampCreep(NeutralCamps.Camp camp)
    {
        if (me.Orders.Target is CreepUnit { IsAlive: true } current && current.Camp == camp)
        {
            return current;
        }

        return NeutralFind.Nearest(camp.units, me.Position) is { } nearest && IsVisibleEnemy(nearest) ? nearest : null;
    }

    /// <summary>The enemy creep with the least health near a point; a blow that is already under way is not given up for it.</summary>
    private Unit? WeakestEnemyCreep(Vector3 point, float radius)
    {
        Nearest<Unit> weakest = new();
        foreach (CreepUnit creep in BotCensus.SideCreeps)
        {
            if (creep.DistanceFrom(point) < radius && IsVisibleEnemy(creep) && me.CanAttack(creep))
            {
                weakest.Offer(creep, creep == me.Orders.WindupTarget ? 0 : creep.Health);
            }
        }

        return weakest.Found;
    }
}
