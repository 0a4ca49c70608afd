namespace Kelvo.Sim;

/// <summary>Standing behind the own wave and taking last hits and denies; also what a bot does for want of anything else.</summary>
internal sealed class LaningMode(BotBrain brain) : ModeLogic(brain, BotMode.Laning, BotDifficulty.Passive)
{
    private const float DenyLeash = 500;
    private const float TowerStepBack = 600;

    public override void Think() => Hold(Brain.Lane);

    public void Hold(BotLane? lane)
    {
        if (lane is null || StepAwayFromTower(lane))
            return;

        float searchRadius = Brain.Core ? 1400 : 800;
        float leash = Brain.Core ? 875 : 500;
        if (Brain.LastHits.Consider(Me.Position, lane.EnemyFrontLocation, searchRadius, leash, DenyLeash))
            return;

        Brain.StopAttacking();
        var place = Brain.Core ? Brain.LastHits.PlaceForNext(searchRadius) : null;
        if (place is { } inRange && KelvoUnits.Flat(inRange, lane.EnemyFrontLocation) < leash && !Brain.UnderEnemyTower(inRange))
            Brain.MoveTo(inRange, 20);
        else
            Brain.MoveTo(StandingPoint(lane), 150);
    }

    public bool StepAwayFromTower(BotLane lane)
    {
        if (Brain.TowerHitsMe)
            Brain.MoveTo(lane.LocationAlong(lane.Amount(Me.Position), -TowerStepBack), 50);

        return Brain.TowerHitsMe;
    }

    protected override float Desire()
    {
        if (!Brain.LaningPhase || Brain.Lane?.Outermost is not { } tower)
            return 0;

        bool farOut = -Brain.Lane.Beyond(tower.Position, Brain.Lane.EnemyFront) > 4000;
        return Brain.DesireLevel(farOut ? 2 : 3, Brain.Lane.EnemyFrontLocation);
    }

    /// <summary>Behind the own wave; at the own tower while the wave is still on its way there.</summary>
    private Vector3 StandingPoint(BotLane lane)
    {
        float tower = lane.Outermost is { } outermost ? lane.Amount(outermost.Position) : 0;
        float front = MathF.Min(lane.OwnFront, lane.EnemyFront);
        return front > tower || lane.EnemyFront < tower
            ? lane.LocationAlong(front, -MathF.Max(350, 0.7f * Me.AttackRange))
            : lane.LocationAlong(tower, -200);
    }
}
