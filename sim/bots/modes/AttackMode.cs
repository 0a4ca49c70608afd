using static Kelvo.Sim.BotEstimate;

namespace Kelvo.Sim;

/// <summary>Whether to go for an enemy hero, and for which.</summary>
internal sealed partial class AttackMode(BotBrain brain) : ModeLogic(brain, BotMode.Attack)
{
    private const float FightSeconds = 10;
    private const float AllyRadius = 2000;
    private const float TrailSeconds = 3;
    private const float Tiny = 0.001f;

    /// <summary>When the bot last had its prey within reach.</summary>
    private float closeToPreyAt;

    private readonly float aggression = BotData.Aggression(brain.Hero.Def.Name);

    /// <summary>The enemy hero most worth attacking at the last choice of mode.</summary>
    public HeroUnit? Prey { get; private set; }

    public override object? Target => Prey;

    /// <summary>It has begun a spell that would be wasted by turning away.</summary>
    private bool Committed => Me.Find<BladeFurySpin>() is not null || Me.Find<OmniSlashing>() is not null
        || Me.Orders.ChannelName == "crystal_maiden_freezing_field";

    public override void Think()
    {
        if (Prey is not { IsAlive: true } prey)
        {
            Brain.Laning.Think();
            return;
        }

        if (Me.Reaches(prey))
        {
            closeToPreyAt = SimTime.Now;
        }
        else if (Brain.NearestEnemyHero(BotConst.NearbyRadius) is { } inReach && Me.Reaches(inReach) && Me.CanAttack(inReach)
            && prey.HealthPct > BotConst.NearlyDownPct)
        {
            // Running past one enemy after another who is just as fast would hit nobody.
            prey = inReach;
        }

        Brain.Fight(prey);
    }

    /// <summary>How far an ally can be counted on to join an attack.</summary>
    private static float Readiness(HeroUnit ally, HeroUnit target) => ally.Brain switch
    {
        null => 0.8f,
        var bot when bot.Mode.IsDefend() || BotBrain.Attacks(ally, target) => 1,
        var bot when bot.ModeDesire < BotConst.DesireHigh || bot.Mode.IsPush() => 0.8f,
        { Mode: BotMode.Attack } => 0.7f,
        { ModeDesire: < BotConst.DesireVeryHigh } => 0.5f,
        _ => 0,
    };

    protected override float Desire()
    {
        // In its last stand a bot has nothing left to lose.
        if (Me.Find<WraithForm>() is not null && Brain.NearestEnemyHero(BotConst.NearbyRadius / 2) is { } nearest)
        {
            Prey = nearest;
            return BotConst.DesireHigh;
        }

        bool secondLife = (Me.ReincarnationReady || Me.Items.Has(ItemNames.Aegis)) && Brain.AlliesAttacking(1200) >= 2;
        float usualLeast = Me.Invisible ? 0.4f : 0.5f;
        float least = secondLife ? 0 : usualLeast;

        // Turning round in flight takes a better prospect than starting a fight; going on with one does not, or bots would dither.
        float certain = Brain.Mode == BotMode.Retreat ? 3 : 2;
        float promising = Remap(BotConst.DesireHigh, 0.95f, 0.5f, certain, least);
        (HeroUnit? Hero, float Score, float Rank) best = default;
        foreach (var enemy in UnitCensus.Heroes)
        {
            float score = ValidTarget(enemy) ? ScoreTarget(enemy) : 0;

            // Whoever hangs in the air comes after everybody else who is worth a fight.
            float rank = enemy.Invulnerable ? MathF.Min(score, promising) : score;
            if (score >= least && rank > best.Rank)
                best = (enemy, score, rank);
        }

        if (Brain.Mode == BotMode.Attack && Committed)
        {
            Prey = Prey is { IsAlive: true } ? Prey : best.Hero;
            return BotConst.DesireHigh;
        }

        // Whoever steps back from a blow that has begun has walked up for nothing.
        if (Brain.Mode == BotMode.Attack && best.Score < promising && Me.Orders.WindupTarget is HeroUnit { IsAlive: true } struck)
            best = (struck, promising, promising);

        closeToPreyAt = Brain.Mode == BotMode.Attack && best.Hero == Prey ? closeToPreyAt : SimTime.Now;
        Prey = best.Hero;

        return Prey is not null && best.Score >= promising ? Brain.DesireLevel(5, Prey.Position) : 0;
    }

    private bool ValidTarget(HeroUnit enemy)
    {
        // Prey that has been whirled up comes down again.
        bool outOfHarm = enemy.Invulnerable && !(enemy.Lifted && BotBrain.Attacks(Me, enemy));
        if (enemy.Team == Me.Team || !enemy.IsAlive || Me.DistanceTo(enemy) > 2 * AllyRadius || outOfHarm || enemy.Untargetable)
            return false;

        bool onTrail = !enemy.Invisible && Team.LastSeen.TryGetValue(enemy, out var seen) && SimTime.Now - seen.At < TrailSeconds;
        if (!onTrail && !Brain.Sees(enemy))
            return false;

        if (Team.Enemy.Fountain?.DistanceTo(enemy) < BotConst.NearbyRadius || LuresFromSiege(enemy) || LuresFromHome(enemy)
            || DistractsFromLane(enemy))
        {
            return false;
        }

        return Me.WayToHit(enemy) <= (Me.IsMeleeNow ? 400 : 100) || (Brain.Mode.IsDefend() && Me.DistanceTo(enemy) <= BotConst.SiegeReach)
            || Brain.AlliesAttacking(AllyRadius, enemy) > 0;
    }

    /// <summary>A laning core earns more from creeps than from trading blows with a healthy hero.</summary>
    private bool DistractsFromLane(HeroUnit enemy) => Brain.LaningPhase && Brain.Core && enemy.HealthPct > 50;

    /// <summary>
    /// A defender who runs and is not about to fall is not worth leaving a building of the base for;
    /// late in a match nobody out of reach is.
    /// </summary>
    private bool LuresFromSiege(HeroUnit enemy) =>
        Team.RallyLane is { } lane && Team.Opposite(lane).Exposed is { } objective && BotLane.StageOf(objective) >= BotLane.HighGround
        && Me.DistanceTo(objective) < BotConst.NearbyRadius && !Me.Reaches(enemy)
        && enemy.HealthPct > BotConst.NearlyDownPct && (BotTeam.StormsToTheEnd || BotBrain.ModeOf(enemy) == BotMode.Retreat);

    /// <summary>Whoever followed an enemy away from the last buildings would turn back at once, again and again.</summary>
    private bool LuresFromHome(HeroUnit enemy) => Team.LastStand?.DistanceTo(enemy) > HomeReach(enemy) && !Me.Reaches(enemy);

    private float ScoreTarget(HeroUnit target)
    {
        var ours = OurForce(target);
        var theirs = EnemyForce(target);
        float myLifeAlone = Me.Health / MathF.Max(theirs.Damage / FightSeconds, Tiny);
        float targetLife = MathF.Max(Tiny, MathF.Min(target.Health, 1500) / MathF.Max(ours.Damage / FightSeconds, Tiny));
        float odds = 1.7f * Maths.Clamp01((Remap(ours.Heroes, 1, 4, 1, 2) * myLifeAlone / targetLife) - 0.5f);
        return odds * WillToAttack(target, ours, theirs, myLifeAlone * ours.Heroes, targetLife) * aggression;
    }

    private Force EnemyForce(HeroUnit target)
    {
        Force force = default;
        foreach (var unit in Unit.All)
        {
            if (unit is HeroUnit hero)
            {
                if (MathF.Min(Me.DistanceTo(hero), target.DistanceTo(hero)) < BotConst.NearbyRadius && Brain.IsVisibleEnemy(hero))
                    force.Add(hero, Me, Remap(hero.WayToHit(Me), 300, 600, 1, 0.5f));
            }
            else if (unit.Orders.Target == Me && unit.IsAlive && unit.Team != Data.Team.Neutral)
            {
                force.Damage += AttackDps(unit, Me) * FightSeconds;
            }
        }

        return force;
    }

    private Force OurForce(HeroUnit target)
    {
        Force force = default;
        foreach (var ally in UnitCensus.Heroes)
        {
            if (ally.Team == Me.Team && ally.IsAlive && Me.DistanceTo(ally) <= AllyRadius)
            {
                force.Heroes++;
                force.Joined += ally != Me && BotBrain.Attacks(ally, target) ? 1 : 0;
                float nearness = Remap(ally.WayToHit(target), 300, HasBlink(ally) ? AllyRadius : 600, 1, 0.3f);
                force.Add(ally, target, nearness * (ally == Me ? 1 : Readiness(ally, target)));
            }
        }

        return force;
    }

    /// <summary>What a group could do to one hero in ten seconds.</summary>
    private struct Force
    {
        public int Heroes;

        /// <summary>Those who attack it already.</summary>
        public int Joined;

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
