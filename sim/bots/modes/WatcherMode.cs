namespace Kelvo.Sim;

/// <summary>Lighting a watcher in passing, or putting out the enemy's.</summary>
internal sealed class WatcherMode(BotBrain brain) : MapObjectMode(brain, BotMode.Watcher, MapObjectKind.Watcher, reach: 900)
{
    private const float QuietRadius = 1000;

    protected override bool IsReady(MapObject candidate) =>
        !Brain.LaningPhase && (Team.SeenRecently(candidate) || HasSetOutFor(candidate)) && candidate.CanInteract(Me) == CommandResult.Ok;

    protected override bool MayGo(MapObject target) =>
        !EnemyAttackingNear(BotConst.NearbyRadius) && BotBrain.IncomingDps(Me) == 0 && !IsDisturbed(QuietRadius);
}
