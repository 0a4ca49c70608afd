namespace Kelvo.Sim;

/// <summary>Gathering the lotuses of a pool, and driving off whoever else is there.</summary>
internal sealed class LotusMode(BotBrain brain) : MapObjectMode(brain, BotMode.LotusPool, MapObjectKind.LotusPool, reach: 2500)
{
    private const int MostItems = 4;
    private const float ClearRadius = 1200;

    protected override int Level => 4;

    protected override bool IsReady(MapObject candidate) => candidate.State > 0 && Brain.Shopper.BagCount <= MostItems;

    protected override bool MayGo(MapObject target) => Brain.SafeAt(target.Position);

    protected override void Work(MapObject target) => ClearAndApproach(Intruder(target.Position), target);

    /// <summary>The enemy hero nearest to the pool, else the nearest tower or creep that is no sleeping neutral.</summary>
    private Unit? Intruder(Vector3 pool)
    {
        Nearest<Unit> hero = new(ClearRadius);
        Nearest<Unit> other = new(ClearRadius);
        using var enemies = Brain.EnemiesInRadius(pool, ClearRadius, TargetType.Hero | TargetType.Creep | TargetType.Building);
        foreach (var enemy in enemies)
        {
            if (enemy is HeroUnit)
                hero.Offer(enemy, enemy.DistanceFrom(pool));
            else if (IsNuisance(enemy))
                other.Offer(enemy, enemy.DistanceFrom(pool));
        }

        return hero.Found ?? other.Found;
    }

    private bool IsNuisance(Unit enemy) => Me.CanAttack(enemy) && enemy switch
    {
        CreepUnit { Team: Data.Team.Neutral } => enemy.Orders.Target?.Team == Me.Team,
        CreepUnit or BuildingUnit { Kind: BuildingKind.Tower } => true,
        _ => false,
    };
}
