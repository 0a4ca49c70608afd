namespace Kelvo.Sim;

/// <summary>Raises the wall so that it cuts a hero off from safety, or through as many enemies as possible.</summary>
[BotUsage(Name)]
public sealed class EarthshakerFissureUsage : Usage
{
    public const string Name = "earthshaker_fissure";

    /// <summary>How much stronger the own side must be on the trapped hero's side of the wall.</summary>
    private const float TrapOdds = 1.5f;

    private const float CutsWayHomeBonus = 1.5f;
    private const float CreepStrength = 40;
    private const float Beside = 100;
    private const float Behind = 150;

    protected override bool Suits(Unit enemy) => Affects(enemy) && !enemy.DisabledOrSlowed && !Brain.DisableClaimed(enemy);

    protected override int Score() => Channeller(CastRange) is { } channeller ? At(channeller.Position, Strong) : Mode switch
    {
        BotMode.Laning => At(LaneTrap(), Strong),
        BotMode.Attack when Foe is HeroUnit { Invulnerable: false } prey => At(AttackPoint(prey), Strong),
        BotMode.Retreat when Brain.ModeDesire >= BotConst.DesireHigh =>
            DeadlyPursuer() is { } pursuer ? At(pursuer.Position, Strong) : At(ThroughHeroes(2), Useful),
        BotMode.DefendAlly => At(BetweenHunterAndAlly(), Strong),
        _ when Mode.IsSiege() && Brain.SpareMana => At(ThroughCrowd(), Useful),
        _ => 0,
    };

    private Vector3 Predict(Unit unit) => BotHistory.Predict(unit, CastPoint);

    private Vector3? ThroughCrowd() =>
        Brain.LineAoe(CastRange, V("fissure_radius"), TargetType.Hero | TargetType.Creep) is (var point, >= Wave) ? point : null;

    private Unit? DeadlyPursuer() =>
        BotBrain.InDanger(Me) ? NearestSuitable(CastRange, static (brain, enemy) => BotBrain.Attacks(enemy, brain.Hero)) : null;

    private Vector3? BetweenHunterAndAlly() =>
        Foe is HeroUnit hunter && Brain.VictimInDanger(hunter) && BotBrain.AttackTargetOf(hunter) is { } victim
            ? Predict(hunter) + (hunter.DirectionTo(victim.Position) * KelvoUnits.U(Beside))
            : null;

    /// <summary>The middle of the best wall that passes just beside an enemy whom the own side can reach.</summary>
    private Vector3? LaneTrap()
    {
        Vector3? best = null;
        float bestOdds = TrapOdds;
        using var enemies = Brain.NearbyEnemyHeroes(CastRange);
        foreach (var enemy in enemies)
        {
            if (enemy is not HeroUnit || !IsValidHero(enemy) || !Brain.DangerFor(enemy))
                continue;

            foreach (float turn in (ReadOnlySpan<float>)[90, -90])
            {
                var aside = Me.DirectionTo(Predict(enemy)).RotatedY(turn);
                var wall = new Course(Me.Position, Me.DirectionTo(Predict(enemy) + (aside * KelvoUnits.U(Beside))));
                if (!KelvoNav.Walkable(wall.At(CastRange)) || !KelvoNav.Walkable(wall.At(0.75f * CastRange)))
                    continue;

                bool cutsWayHome = Brain.Team.Enemy.Fountain is { } home && Vector3.Dot(aside, home.Position - Predict(enemy)) > 0;
                float odds = OddsBehind(wall, enemy) * (cutsWayHome ? CutsWayHomeBonus : 1);
                if (odds > bestOdds)
                {
                    best = wall.At(CastRange / 2);
                    bestOdds = odds;
                }
            }
        }

        return best;
    }

    /// <summary>The own strength against the enemy's among those whom a wall leaves on the side of its victim.</summary>
    private float OddsBehind(Course wall, Unit victim)
    {
        float own = 0;
        float theirs = 0;
        var middle = wall.At(CastRange / 2);
        foreach (var unit in Unit.All)
        {
            bool counts = unit.DistanceFrom(middle) <= CastRange / 2 && unit.IsAlive && Brain.Sees(unit)
                && (unit == victim || IsLeft(unit.Position) == IsLeft(Predict(victim)));
            if (!counts)
                continue;

            float nearness = 1 - Maths.Clamp01(victim.DistanceFrom(Predict(unit)) / CastRange);
            if (unit is HeroUnit hero && hero.Team == victim.Team)
                theirs += nearness * BotEstimate.Power(hero);
            else if (unit is HeroUnit ally)
                own += nearness * BotEstimate.Power(ally);
            else if (unit is CreepUnit { Team: not Team.Neutral } && unit.Orders.Target == victim)
                own += nearness * CreepStrength;
        }

        return theirs > 0 ? own / theirs : 0;

        bool IsLeft(Vector3 point) => Vector3.Cross(wall.Direction, point - middle).Y >= 0;
    }

    /// <summary>Behind the prey as its attackers see it; without any in reach, across its way home.</summary>
    private Vector3? AttackPoint(HeroUnit prey)
    {
        var there = Predict(prey);
        if (AttackersCenter(prey) is { } attackers)
            return there + ((there - attackers).Flat().Normalized() * KelvoUnits.U(Behind));

        if (BotBrain.ModeOf(prey) == BotMode.Retreat && Brain.Team.Enemy.Fountain is { } home)
        {
            var sight = Me.DirectionTo(there);
            if (MathF.Abs(Vector3.Dot(sight, (home.Position - there).Flat().Normalized())) < 0.4f)
                return there + (sight * KelvoUnits.U(200));

            if (SimTime.Now - BotHistory.LastDamagedAt(prey) > 3)
                return there;
        }

        return ThroughHeroes(3);
    }

    private Vector3? AttackersCenter(HeroUnit prey)
    {
        var sum = Vector3.Zero;
        int count = 0;
        using var allies = Brain.BotsInMode(enemies: false, BotMode.Attack, 1000, prey);
        foreach (var ally in allies)
        {
            if (ally.Reaches(prey))
            {
                sum += Predict(ally);
                count++;
            }
        }

        return count > 0 ? sum / count : null;
    }

    /// <summary>The hero through whom the wall would hit most, if that is enough.</summary>
    private Vector3? ThroughHeroes(int least)
    {
        Vector3? best = null;
        using var enemies = Brain.NearbyEnemyHeroes(CastRange);
        foreach (var aim in enemies)
        {
            var wall = new Course(Me.Position, Me.DirectionTo(aim.Position));
            int hit = 0;
            foreach (var enemy in enemies)
                hit += Suits(enemy) && wall.Along(enemy.Position) > 0 && wall.Across(enemy.Position) < V("fissure_radius") ? 1 : 0;

            if (Suits(aim) && hit >= least)
            {
                best = aim.Position;
                least = hit + 1;
            }
        }

        return best;
    }
}
