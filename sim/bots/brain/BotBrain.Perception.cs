namespace Kelvo.Sim;

// Who is around, and what they are up to. Lists are rented: dispose of them. They come nearest first.
public sealed partial class BotBrain
{
    /// <summary>Whom the bot means to hit: the enemy of its fighting mode, else the target of its orders.</summary>
    public Unit? AttackTarget => Mode switch
    {
        BotMode.DefendAlly => DefendEnemy,
        BotMode.Attack => Prey,
        _ => me.Orders.Target,
    };

    /// <summary>Enough mana to spend some on creeps.</summary>
    public bool SpareMana => me.Mana > 400 || me.Mana >= me.MaxMana;

    public bool InFountain => me.Find<FountainAuraBuff>() is not null;

    public static Unit? AttackTargetOf(Unit unit) => unit.Brain is { } bot ? bot.AttackTarget : unit.Orders.Target;

    /// <summary>Whether a hero is out to kill a victim: a bot by its mode, a human by its orders.</summary>
    public static bool Attacks(Unit hero, Unit victim) =>
        hero.Brain is { } bot ? bot.Mode == BotMode.Attack && bot.Prey == victim : hero.Orders.Target == victim;

    /// <summary>A bot's mode; of a human only a retreat can be told.</summary>
    public static BotMode ModeOf(HeroUnit hero) => hero.Brain?.Mode ?? (HumanRetreating(hero) ? BotMode.Retreat : BotMode.None);

    public static void InsertByDistance(List<Unit> sorted, Unit unit, Vector3 from)
    {
        int index = sorted.Count;
        while (index > 0 && sorted[index - 1].DistanceFrom(from) > unit.DistanceFrom(from))
            index--;

        sorted.Insert(index, unit);
    }

    public bool Sees(Unit unit) => KelvoVision.Visible(unit, me.Team);

    public bool IsVisibleEnemy(Unit unit) => unit.Team != me.Team && unit.IsAlive && Sees(unit);

    public bool IsLivingAlly(Unit unit) => unit.Team == me.Team && unit != me && unit.IsAlive;

    public bool IsCloserAlly(BotBrain other, Vector3 point, float headStart = 0) =>
        IsLivingAlly(other.me) && other.me.DistanceFrom(point) < me.DistanceFrom(point) + headStart;

    /// <summary>The visible enemy heroes and illusions nearer than a range, and than <see cref="BotConst.NearbyRadius"/>.</summary>
    public RentedList<Unit> NearbyEnemyHeroes(float range = BotConst.NearbyRadius)
    {
        var found = RentedList<Unit>.Rent();
        foreach (var unit in UnitCensus.HeroLikes)
        {
            if (me.DistanceTo(unit) < MathF.Min(range, BotConst.NearbyRadius) && IsVisibleEnemy(unit))
                InsertByDistance(found, unit, me.Position);
        }

        return found;
    }

    /// <summary>The visible enemies of some kinds that a spell at a point could touch.</summary>
    public RentedList<Unit> EnemiesInRadius(Vector3 point, float radius, TargetType kinds)
    {
        var found = RentedList<Unit>.Rent();
        foreach (var unit in Unit.All)
        {
            if (unit.WithinRadius(point, radius) && IsVisibleEnemy(unit) && (UnitFilter.KindOf(unit) & kinds) != 0
                && !unit.Invulnerable && !unit.OutOfGame)
            {
                InsertByDistance(found, unit, me.Position);
            }
        }

        return found;
    }

    public int CountEnemies(Vector3 point, float radius, TargetType kinds)
    {
        using var enemies = EnemiesInRadius(point, radius, kinds);
        return enemies.Count;
    }

    public HeroUnit? NearestEnemyHero(float range)
    {
        Nearest<HeroUnit> nearest = new(range);
        foreach (var hero in UnitCensus.Heroes)
        {
            if (IsVisibleEnemy(hero))
                nearest.Offer(hero, me.DistanceTo(hero));
        }

        return nearest.Found;
    }

    /// <summary>How many heroes of the own side within a radius, this one included, are attacking.</summary>
    public int AlliesAttacking(float radius, Unit? target = null)
    {
        using var allies = BotsInMode(enemies: false, BotMode.Attack, radius, target);
        return allies.Count;
    }

    /// <summary>
    /// The heroes of one side within a range that are in a mode, on a target if one is given. A human counts as attacking while its
    /// orders have a target.
    /// </summary>
    public RentedList<Unit> BotsInMode(bool enemies, BotMode mode, float range, Unit? target = null)
    {
        var found = RentedList<Unit>.Rent();
        foreach (var hero in UnitCensus.Heroes)
        {
            bool onSide = enemies ? IsVisibleEnemy(hero) : hero.Team == me.Team && hero.IsAlive;
            bool inMode = hero.Brain is { } bot ? bot.Mode == mode : mode == BotMode.Attack && hero.Orders.Target is not null;
            if (onSide && inMode && me.DistanceTo(hero) < range && (target is null || AttackTargetOf(hero) == target))
                InsertByDistance(found, hero, me.Position);
        }

        return found;
    }

    /// <summary>The middle of the line from the bot that hits most enemies of some kinds, and how many.</summary>
    public (Vector3 Point, int Count) LineAoe(float length, float width, TargetType kinds)
    {
        using var enemies = EnemiesInRadius(me.Position, length + width, kinds);
        using var spots = RentedList<Vector3>.Rent();
        foreach (var enemy in enemies)
        {
            if (enemy.Team != Data.Team.Neutral && !enemy.IsMagicImmune)
                spots.Add(enemy.Position);
        }

        var (direction, count) = BotGeometry.BestLine(me.Position, spots, width);
        return (me.Position + (direction * KelvoUnits.U(length / 2)), count);
    }

    public bool AllyNear(Vector3 point, float radius, bool human = false)
    {
        foreach (var ally in UnitCensus.Heroes)
        {
            if (IsLivingAlly(ally) && ally.DistanceFrom(point) < radius && !(human && ally.Brain is not null))
                return true;
        }

        return false;
    }

    /// <summary>The number of creeps of a side near a point.</summary>
    public int CreepsNear(Vector3 point, float radius, bool own)
    {
        int count = 0;
        foreach (var creep in UnitCensus.SideCreeps)
            count += creep.Team == me.Team == own && creep.DistanceFrom(point) < radius && Sees(creep) ? 1 : 0;

        return count;
    }

    public int LaneCreepsOnMe()
    {
        int count = 0;
        foreach (var creep in UnitCensus.SideCreeps)
            count += creep.Orders.Target == me ? 1 : 0;

        return count;
    }

    /// <summary>The nearest enemy hero that is channelling for longer than a cast needs. Only good bots notice.</summary>
    public Unit? ChannelingEnemy(float radius, float secondsNeeded)
    {
        if (Diff < BotDifficulty.Hard)
            return null;

        using var enemies = NearbyEnemyHeroes(radius);
        return enemies.Find(static enemy => enemy.Orders.IsChanneling) is { } found && found.Orders.ChannelLeft > secondsNeeded
            ? found
            : null;
    }

    /// <summary>Whether a teammate is already taking care of an enemy. Only good bots mind.</summary>
    public bool DisableClaimed(Unit unit) => Diff >= BotDifficulty.Hard && team.DisabledUntil(unit) > SimTime.Now;

    private static bool HumanRetreating(HeroUnit hero)
    {
        var side = BotTeam.For(hero.Team);
        if (!hero.IsAlive || side.Fountain is not { } fountain
            || Vector3.Dot(BotHistory.Velocity(hero, 1).Normalized(), hero.DirectionTo(fountain.Position)) <= 0.5f)
        {
            return false;
        }

        bool endangered = InDanger(hero) || LowHealth(hero) || Outmatched(hero);
        bool fighting = BotHistory.RecentlyHostile(hero) || hero.Orders.Target switch
        {
            HeroUnit => BotHistory.AggroTime(hero) >= 2,
            BuildingUnit or { Team: Data.Team.Neutral } => true,
            _ => false,
        };
        return endangered && !fighting && (hero.Level > CoreLaningLevel || side.NearestLane(hero.Position, out _) is not null);
    }
}
