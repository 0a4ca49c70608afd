namespace Kelvo.Sim;

/// <summary>Capturing an enemy outpost, alone or with one teammate.</summary>
internal sealed class OutpostMode(BotBrain brain) : MapObjectMode(brain, BotMode.Outpost, MapObjectKind.Outpost, reach: 4000)
{
    private const float QuietRadius = 1200;

    protected override int Companions => 1;

    protected override bool IsReady(MapObject candidate) =>
        candidate.CanInteract(Me) == CommandResult.Ok && Team.CountRecentEnemies(candidate.Position, QuietRadius) == 0;
}
