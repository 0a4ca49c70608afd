namespace Kelvo.Sim;

/// <summary>One thing that a bot can be busy with: how much it wants to do it, and doing it. Each bot has its own objects.</summary>
/// <param name="from">Weaker bots never want it.</param>
internal abstract class ModeLogic(BotBrain brain, BotMode kind, BotDifficulty from = BotDifficulty.Easy)
{
    /// <summary>How much farther off its goal may be for a bot that has set out: the way there may lead away from it at first.</summary>
    protected const float Detour = 1000;

    /// <summary>How near a small errand must be to count as being on the way.</summary>
    private const float AtHand = 1500;

    /// <summary>For how long enemies whom a bot has met on a small errand keep it from the next.</summary>
    private const float Respite = 8;

    private Vector3? errandAtHand;
    private float disturbedUntil;

    public BotMode Kind => kind;

    /// <summary>What the mode works on. Of the bots in one mode with one target, the nearest keeps it.</summary>
    public virtual object? Target => null;

    protected BotBrain Brain => brain;
    protected HeroUnit Me => brain.Hero;
    protected BotTeam Team => brain.Team;

    public float Weigh() => brain.Diff >= from ? Desire() : 0;

    /// <summary>Gives the next order, for the target that <see cref="Desire"/> chose.</summary>
    public abstract void Think();

    /// <summary>Another mode has taken over.</summary>
    public virtual void Leave() { }

    /// <summary>0 to 1, mostly a <see cref="BotBrain.DesireLevel"/>. It also chooses the mode's target.</summary>
    protected abstract float Desire();

    /// <summary>The desire of a level, or more for an errand on the way, which waves and rallies would never leave a turn.</summary>
    protected float ErrandDesire(int level, Vector3 point)
    {
        // The way there may lead away from it at first.
        bool underWay = brain.Mode == kind && errandAtHand == point;
        errandAtHand = underWay || Me.DistanceFrom(point) < AtHand ? point : null;
        return errandAtHand is not null && !Team.HasOpening ? BotConst.ErrandAtHandDesire : brain.DesireLevel(level, point);
    }

    /// <summary>How far off a target is. The one that the bot has set out for counts as nearer, or it would dither between two.</summary>
    protected float WayTo(object target, Vector3 point) => Me.DistanceFrom(point) - (HasSetOutFor(target) ? Detour : 0);

    /// <summary>How many teammates are in this mode for the same target and nearer to it, or have set out before this bot.</summary>
    protected int CloserAlliesOn(object target, Vector3 point)
    {
        bool underWay = HasSetOutFor(target);
        int count = 0;
        foreach (var other in Team.Bots)
        {
            bool onIt = other.Mode == kind && other.ModeTarget == target;
            count += onIt && brain.IsCloserAlly(other, point, headStart: underWay ? 0 : Detour) ? 1 : 0;
        }

        return count;
    }

    /// <summary>Whether enemies keep the bot from a small errand. If it set out again at once, it would pace before them.</summary>
    protected bool IsDisturbed(float radius)
    {
        bool enemiesNear = Team.CountRecentEnemies(Me.Position, radius) > 0;
        if (enemiesNear && brain.Mode == kind)
            disturbedUntil = SimTime.Now + Respite;

        return enemiesNear || SimTime.Now < disturbedUntil;
    }

    /// <summary>Whether an enemy bot in sight is out to kill somebody.</summary>
    protected bool EnemyAttackingNear(float radius)
    {
        foreach (var enemy in Team.Enemy.Bots)
        {
            if (enemy.Mode == BotMode.Attack && Me.DistanceTo(enemy.Hero) < radius && brain.IsVisibleEnemy(enemy.Hero))
                return true;
        }

        return false;
    }

    /// <summary>How far from the last buildings the bot fights an enemy: farther where a human would be left alone with him.</summary>
    protected float HomeReach(HeroUnit? enemy)
    {
        bool besideHuman = enemy is not null && brain.AllyNear(enemy.Position, BotConst.SiegeReach, human: true);
        return besideHuman ? 2 * BotConst.NearbyRadius : BotConst.NearbyRadius;
    }

    protected bool HasSetOutFor(object target) => brain.Mode == kind && Target == target;
}
