namespace Kelvo.Sim;

/// <summary>Standing on a charged shrine of wisdom.</summary>
internal sealed class ShrineMode(BotBrain brain) : MapObjectMode(brain, BotMode.WisdomShrine, MapObjectKind.WisdomShrine, reach: 3000)
{
    private const float ClearRadius = 600;

    protected override bool IsReady(MapObject candidate) => Team.ShrineReady(candidate);

    protected override bool MayGo(MapObject target) => !EnemyAttackingNear(BotConst.NearbyRadius);

    protected override void Work(MapObject target)
    {
        using var enemies = Brain.EnemiesInRadius(target.Position, ClearRadius, TargetType.Hero | TargetType.Creep);
        ClearAndApproach(enemies.Find(static enemy => enemy is { Team: not Data.Team.Neutral, Untargetable: false }), target);
    }
}
