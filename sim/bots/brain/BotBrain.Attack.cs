using static Kelvo.Sim.BotEstimate;

namespace Kelvo.Sim;

// Whether to go for an enemy hero, and for which.
public sealed partial class BotBrain
{
    private const float FightSeconds = 10;
    private const float AllyRadius = 2000;
    private const float TrailSeconds = 3;
    private const float Tiny = 0.001f;

    /// <summary>When the bot last had its prey within reach.</summary>
    private float closeToPreyAt;

    private float aggression;

    /// <summary>The enemy hero most worth attacking at the last choice of mode.</summary>
    public HeroUnit? Prey { get; private set; }

    /// <summary>It has begun a spell that would be wasted by turning away.</summary>
    private bool Committed => me.Find<BladeFurySpin>() is not null || me.Find<OmniSlashing>() is not null
        || me.Orders.ChannelName == "crystal_maiden_freezing_field";

    private static float PathSpeed(Unit unit) => unit.IsStunned || unit.IsRooted ? 0 : unit.MoveSpeed;

    /// <summary>How far an ally can be counted on to join an attack.</summary>
    private static float Readiness(HeroUnit ally, HeroUnit target) => ally.Brain switch
    {
        null => 0.8f,
        var bot when bot.Mode.IsDefend() || Attacks(ally, target) => 1,
        var bot when bot.ModeDesire < BotConst.DesireHigh || bot.Mode.IsPush() => 0.8f,
        { Mode: BotMode.Attack } => 0.7f,
        { ModeDesire: < BotConst.DesireVeryHigh } => 0.5f,
        _ => 0,
    };

    private float AttackDesire()
    {
        bool secondLife = (me.ReincarnationReady || me.Items.Has(ItemNames.Aegis)) && AlliesAttacking(1200) >= 2;
        float least = secondLife ? 0 : me.Invisible ? 0.4f : 0.5f;
        (HeroUnit? Hero, float Score) best = (null, 0);
        foreach (var enemy in BotCensus.Heroes)
        {
            if (ValidTarget(enemy) && ScoreTarget(enemy) is var score && score >= least && score > best.Score)
                best = (enemy, score);
        }

        if (Mode == BotMode.Attack && Committed)
        {
            Prey = Prey is { IsAlive: true } ? Prey : best.Hero;
            return BotConst.DesireHigh;
        }

        closeToPreyAt = Mode == BotMode.Attack && best.Hero == Prey ? closeToPreyAt : SimTime.Now;
        Prey = best.Hero;

        // Turning round in flight takes a better prospect than starting a fight; going on with one does not, or bots would dither.
        float certain = Mode == BotMode.Retreat ? 3 : 2;
        return Prey is not null && Remap(best.Score, certain, least, 0.95f, 0.5f) >= BotConst.DesireHigh
            ? DesireLevel(5, Prey.Position)
            : 0;
    }

    private bool ValidTarget(HeroUnit enemy)
    {
        if (enemy.Team == me.Team || !enemy.IsAlive || me.DistanceTo(enemy) > 2 * AllyRadius || enemy.Invulnerable || enemy.Untargetable)
            return false;

        if (!Sees(enemy) && (enemy.Invisible || !team.LastSeen.TryGetValue(enemy, out var seen) || SimTime.Now - seen.At >= TrailSeconds))
            return false;

        if (team.Enemy.Fountain?.DistanceTo(enemy) < BotConst.NearbyRadius || LuresFromSiege(enemy))
            return false;

        float reach = MathF.Max(me.AttackRange + (me.IsMeleeNow ? 500 : 200), Mode.IsDefend() ? SiegeReach : 0);
        return me.DistanceTo(enemy) <= reach || AlliesAttacking(AllyRadius, enemy) > 0;
    }

    /// <summary>A defender who runs and is not about to fall is not worth leaving a building of the base for.</summary>
    private bool LuresFromSiege(HeroUnit enemy) =>
        team.RallyLane is { } lane && team.Opposite(lane).Exposed is { } objective && BotLane.StageOf(objective) >= BotLane.HighGround
        && me.DistanceTo(objective) < BotConst.NearbyRadius && me.DistanceTo(enemy) > me.AttackRange + 200
        && enemy.HealthPct > NearlyDownPct && ModeOf(enemy) == BotMode.Retreat;

    private float ScoreTarget(HeroUnit target)
    {
        var ours = OurForce(target, out int allies, out int joined);
        var theirs = EnemyForce(target);
        float myLifeAlone = me.Health / MathF.Max(theirs.Damage / FightSeconds, Tiny);
        float myLife = myLifeAlone * allies;
        float targetLife = MathF.Max(Tiny, MathF.Min(target.Health, 1500) / MathF.Max(ours.Damage / FightSeconds, Tiny));

        float will = Remap(myLife / targetLife, 0.75f, 2, 1, 1.5f) + ChaseProspect(target) + PlaceBias(targetLife)
            + Helplessness(target, ours)
            - TowerRisk(target, allies) - Remap(myLife, 0, 4, 0.6f, 0)
            + Remap(joined, 0, 2, 0, 0.4f) - Remap(theirs.Stun / allies, 0, 5, 0, 0.3f) - Remap(theirs.Slow / allies, 0, 5, 0, 0.15f)
            + Remap(me.DistanceTo(target) - me.AttackRange, 300, 600, 0, -0.4f)
            + (Attacks(me, target) ? 0.1f : 0);
        float odds = 1.7f * Maths.Clamp01((Remap(allies, 1, 4, 1, 2) * myLifeAlone / targetLife) - 0.5f);
        return odds * Math.Clamp(will, 0, 3) * aggression;
    }

    private Force EnemyForce(HeroUnit target)
    {
        Force force = default;
        foreach (var unit in Unit.All)
        {
            if (unit is HeroUnit hero)
            {
                float distance = me.DistanceTo(hero);
                if (MathF.Min(distance, target.DistanceTo(hero)) < BotConst.NearbyRadius && IsVisibleEnemy(hero))
                    force.Add(hero, me, Remap(distance - hero.AttackRange, 300, 600, 1, 0.5f));
            }
            else if (unit.Orders.Target == me && unit.IsAlive && unit.Team != Sim.Team.Neutral)
            {
                force.Damage += AttackDps(unit, me) * FightSeconds;
            }
        }

        return force;
    }

    private Force OurForce(HeroUnit target, out int allies, out int joined)
    {
        Force force = default;
        allies = joined = 0;
        foreach (var ally in BotCensus.Heroes)
        {
            if (ally.Team == me.Team && ally.IsAlive && me.DistanceTo(ally) <= AllyRadius)
            {
                allies++;
                joined += ally != me && Attacks(ally, target) ? 1 : 0;
                float reach = HasBlink(ally) ? AllyRadius : ally.AttackRange + 600;
                float nearness = Remap(ally.DistanceTo(target), ally.AttackRange + 300, reach, 1, 0.3f);
                force.Add(ally, target, nearness * (ally == me ? 1 : Readiness(ally, target)));
            }
        }

        return force;
    }

    /// <summary>A fleeing bot is worth less when it cannot be caught, and ever less the longer it stays out of reach.</summary>
    private float ChaseProspect(HeroUnit target)
    {
        if (target.Brain?.Mode != BotMode.Retreat)
            return 0;

        float gap = me.DistanceTo(target) - me.AttackRange + MathF.Min(0, 4 * (PathSpeed(target) - PathSpeed(me)));
        bool canCatch = StunDuration(me) > 0 || SlowDuration(me) > 0 || HasBlink(me);
        float weariness = Attacks(me, target) ? Remap(SimTime.Now - closeToPreyAt, 2, 8, 0, 1.5f) : 0;
        return (canCatch ? 0 : Remap(gap, 0, 700, 0.2f, -0.6f)) - weariness;
    }

    /// <summary>Early lanes ask for caution, a building within reach for the building, an own one for its defense.</summary>
    private float PlaceBias(float targetLife)
    {
        bool earlyLane = !team.LateGame && team.NearestLane(me.Position, out _) is not null;
        bool besieging = false;
        foreach (var lane in team.Lanes)
        {
            besieging |= DesireOf(BotModes.Push(lane.Number)) >= BotConst.DesireModerate
                && team.Opposite(lane).Exposed?.DistanceTo(me) < 1000;
        }

        bool guarding = Mode.IsDefend() && team.Lane(Mode.Lane()).Exposed?.DistanceTo(me) < SiegeReach;
        return (earlyLane ? Remap(targetLife, 3, 6, -0.2f, -0.6f) : 0) - (besieging ? 0.2f : 0) + (guarding ? 0.3f : 0);
    }

    private float Helplessness(HeroUnit target, Force ours)
    {
        float stunned = target.IsStunned ? 1 : 0;
        bool hindered = target.IsRooted || target.MoveSpeed < target.Def.MoveSpeed;
        float toSpells = Remap(ours.Stun, 0, 5, 0, 0.3f) + Remap(ours.Slow, 0, 5, 0, 0.15f) + (0.4f * stunned) + (hindered ? 0.2f : 0);
        return (target.IsMagicImmune ? 0 : toSpells) + (0.75f * stunned);
    }

    private float TowerRisk(HeroUnit target, int allies)
    {
        float gap = MathF.Max(0, me.DistanceTo(target) - me.AttackRange);
        return UnderEnemyTower(me.Position + (me.DirectionTo(target.Position) * KelvoUnits.U(gap)))
            ? Remap(100f / allies, 15, 80, 0, 1)
            : 0;
    }

    private void AttackThink(HeroUnit prey)
    {
        if (me.DistanceTo(prey) <= me.AttackRange + 100)
        {
            closeToPreyAt = SimTime.Now;
        }
        else if (NearestEnemyHero(me.AttackRange + 100) is { } inReach && me.CanAttack(inReach) && prey.HealthPct > NearlyDownPct)
        {
            // Running past one enemy after another who is just as fast would hit nobody.
            prey = inReach;
        }

        Fight(prey);
    }

    private void Fight(HeroUnit enemy)
    {
        if (!Sees(enemy))
        {
            MoveTo(team.LastSeen.TryGetValue(enemy, out var seen) ? seen.Position : me.Position, 10);
        }
        else if (!AntimageScript.Fight(this, enemy))
        {
            Attack(enemy);
        }
    }

    /// <summary>What a group could do to one hero in ten seconds.</summary>
    private struct Force
    {
        public float Damage;
        public float Stun;
        public float Slow;

        public void Add(HeroUnit hero, HeroUnit victim, float weight)
        {
            Damage += weight * BotEstimate.Damage(hero, victim, FightSeconds);
            Stun += weight * StunDuration(hero);
            Slow += weight * SlowDuration(hero);
        }
    }
}
