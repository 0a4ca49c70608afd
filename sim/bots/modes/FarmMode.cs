namespace Kelvo.Sim;

/// <summary>Earning gold outside the own lane: from a wave that nobody else takes, or from a neutral camp.</summary>
internal sealed class FarmMode(BotBrain brain) : ModeLogic(brain, BotMode.Farm, BotDifficulty.Passive)
{
    private const float LaneFarmRadius = 800;
    private const float LaneFarmLeash = 600;
    private const float LaneFarmClearance = 1500;
    private const float TowerClearance = 1200;
    private const float CampRadius = 700;
    private const float CampReachWhileLaning = 2000;

    /// <summary>For how many seconds a bot that has cleared a wave follows its own in expectation of the next.</summary>
    private const float WaveWait = 12;

    /// <summary>A camp weakens as its creeps fall, so it deals only this share of its damage.</summary>
    private const float CampDamageShare = 0.6f;

    private const float TrinketHaste = 120;

    private NeutralCamps.Camp? farmCamp;
    private BotLane? farmLane;
    private float waitForWaveUntil;

    public override object? Target => (object?)farmCamp ?? farmLane;

    /// <summary>How many enemies may stand at a wave; weaker bots take only those that nobody contests.</summary>
    private int ToleratedRivals => Brain.Core && Brain.Diff >= BotDifficulty.Medium ? 1 : 0;

    /// <summary>
    /// Whether a bot of the team still has no trinket when the second tier is about to open: then camps come before waves, and one on
    /// the way before rallies. Until it opens, those who have a trinket can keep no more madstone and pass on all that they find.
    /// </summary>
    private bool TrinketOverdue =>
        NeutralItemsDef.Get(1)?.StartTime - TrinketHaste <= KelvoVision.MatchTime
        && Team.Bots.Exists(static bot => !NeutralItems.Of(bot.Hero).Crafted(0));

    public override void Think()
    {
        if (farmCamp is not null)
        {
            Brain.AttackOrApproach(NearestCampCreep(farmCamp), farmCamp.Position);
        }
        else if (farmLane is not null && (EnemiesAt(farmLane) > 0 || farmLane.EnemyFront >= 1 || Brain.TowerHitsMe))
        {
            Brain.Laning.Hold(farmLane);
        }
        else if (farmLane?.EnemyFrontLocation is { } wave
            && !Brain.LastHits.Consider(wave, wave, LaneFarmRadius, LaneFarmLeash, LaneFarmLeash))
        {
            Brain.AttackOrApproach(Brain.WeakestEnemyCreep(wave, LaneFarmRadius), wave);
        }
    }

    protected override float Desire()
    {
        if (Brain.Mode == BotMode.Farm && farmCamp is not null && Me.Orders.Target is CreepUnit { IsAlive: true } creep
            && creep.Camp == farmCamp && Me.DistanceTo(creep) < CampRadius)
        {
            return CampAtHandDesire(farmCamp);
        }

        if (TrinketOverdue && !Me.Invisible && ChooseFarmCamp() is { } camp)
        {
            farmCamp = camp;
            farmLane = null;
            return CampAtHandDesire(camp);
        }

        var setOutFor = farmLane;
        farmLane = Me.Invisible || Brain.LaningPhase ? null : ChooseFarmLane();
        if (farmLane?.EnemyFront < 1)
            waitForWaveUntil = SimTime.Now + WaveWait;

        float reach = BotConst.WaveReach + (farmLane == setOutFor ? Detour : 0);
        if (farmLane is not null && Me.DistanceFrom(WaveOf(farmLane)) < reach)
        {
            farmCamp = null;
            return Brain.DesireLevel(4, WaveOf(farmLane));
        }

        farmCamp = Me.Invisible ? null : ChooseFarmCamp();
        farmLane = farmCamp is null ? farmLane : null;
        if (farmCamp is not null)
            return Brain.DesireLevel(3, farmCamp.Position);

        return farmLane is not null ? Brain.DesireLevel(3, WaveOf(farmLane)) : 0;
    }

    /// <summary>
    /// The same on the way there as in the fight: if a camp became worth less than a rally at the first blow, the bot would turn away from
    /// it, want it again, and so on.
    /// </summary>
    private float CampAtHandDesire(NeutralCamps.Camp camp) =>
        TrinketOverdue ? ErrandDesire(4, camp.Position) : Brain.DesireLevel(4, Me.Position);

    private BotLane? ChooseFarmLane()
    {
        Nearest<BotLane> nearest = new();
        foreach (var lane in Team.Lanes)
        {
            bool underTower = Team.Opposite(lane).Outermost is { } tower && lane.Beyond(tower.Position, lane.EnemyFront) < TowerClearance;
            bool waveExpected = lane.EnemyFront < 1 || (lane == farmLane && lane.OwnFront > 0 && SimTime.Now < waitForWaveUntil);
            if (waveExpected && !(underTower && lane.EnemyFront < 1) && EnemiesAt(lane) <= ToleratedRivals
                && !WaveClaimed(lane))
            {
                nearest.Offer(lane, Me.DistanceFrom(WaveOf(lane)));
            }
        }

        return nearest.Found;
    }

    /// <summary>Where a lane's enemy wave is, or where the own one is about to meet it.</summary>
    private static Vector3 WaveOf(BotLane lane) => lane.EnemyFront < 1 ? lane.EnemyFrontLocation : lane.OwnFrontLocation;

    private int EnemiesAt(BotLane lane) => Team.CountRecentEnemies(WaveOf(lane), LaneFarmClearance);

    private bool WaveClaimed(BotLane lane)
    {
        foreach (var ally in UnitCensus.Heroes)
        {
            if (Brain.IsLivingAlly(ally) && HasPriorityAt(ally, lane))
                return true;
        }

        return false;
    }

    /// <summary>A wave belongs to whoever is laning there or human, and to the nearest bot that works on it, a core first.</summary>
    private bool HasPriorityAt(HeroUnit ally, BotLane lane)
    {
        var wave = WaveOf(lane);
        bool near = ally.DistanceFrom(wave) < LaneFarmClearance;
        if (ally.Brain is not { Mode: not BotMode.Laning } bot)
            return near;

        bool farms = bot.Mode == BotMode.Farm && bot.ModeTarget == lane;
        if (farms && near && bot.Core != Brain.Core)
            return bot.Core;

        return (farms || bot.Mode.Lane() == lane.Number) && Brain.IsCloserAlly(bot, wave);
    }

    /// <summary>Humans don't say which camp they are after, so the nearer one of two has it.</summary>
    private bool HumanTakes(NeutralCamps.Camp camp) =>
        Brain.AllyNear(camp.Position, MathF.Min(LaneFarmClearance, Me.DistanceFrom(camp.Position)), human: true);

    private NeutralCamps.Camp? ChooseFarmCamp()
    {
        if (NeutralCamps.Instance is not { } neutrals)
            return null;

        Nearest<NeutralCamps.Camp> nearest = new();
        foreach (var camp in neutrals.camps)
        {
            float distance = WayTo(camp, camp.Position);
            if (distance < nearest.Distance && camp.Units.Count > 0 && InFarmingGround(camp) && CloserAlliesOn(camp, camp.Position) == 0
                && !HumanTakes(camp) && Team.CountRecentEnemies(camp.Position, 1200) == 0 && CanClear(camp))
            {
                nearest.Offer(camp, distance);
            }
        }

        return nearest.Found;
    }

    private bool InFarmingGround(NeutralCamps.Camp camp) => Brain.LaningPhase
        ? Brain.Lane?.Outermost?.DistanceFrom(camp.Position) <= CampReachWhileLaning
        : KelvoUnits.Flat(camp.Position, Team.Enemy.HomePoint) > KelvoUnits.Flat(camp.Position, Team.HomePoint);

    /// <summary>Whether the bot is already fighting the camp, or would have enough health left after clearing it.</summary>
    private bool CanClear(NeutralCamps.Camp camp)
    {
        float campDps = 0f;
        float campHealth = 0f;
        foreach (var creep in camp.Units)
        {
            if (!creep.IsAlive || creep.DistanceFrom(camp.Position) > CampRadius)
                continue;

            if (creep.Orders.Target == Me)
                return true;

            campDps += BotEstimate.AttackDps(creep);
            campHealth += creep.Health / creep.ArmorFactor;
        }

        float blade = Me.Items.Get("item_quelling_blade")?.Def.Value(Me.IsMeleeNow ? "damage_bonus" : "damage_bonus_ranged", 1) ?? 0;
        float seconds = campHealth / MathF.Max(1, (Me.MeanDamage + blade) / Me.SecondsPerAttack);

        // The armour that a tower lends stays behind: with it a camp would look feasible only from beside the tower.
        float armor = Me.Armor - (Me.Find<TowerAuraBonus>()?.Armor ?? 0);
        float toughness = Me.Health / KelvoRules.ArmorMultiplier(armor);
        return toughness - (CampDamageShare * campDps * seconds) >= Me.MaxHealth * (Brain.Core ? 0.4f : 0.7f);
    }

    private Unit? NearestCampCreep(NeutralCamps.Camp camp)
    {
        if (Me.Orders.Target is CreepUnit { IsAlive: true } current && current.Camp == camp)
            return current;

        return Area.Nearest(camp.Units, Me.Position) is { } nearest && Brain.IsVisibleEnemy(nearest) ? nearest : null;
    }
}
