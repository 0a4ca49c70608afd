namespace Kelvo.Sim;

/// <summary>Stepping out of harmful areas and aside from aimed projectiles.</summary>
internal sealed class EvadeMode(BotBrain brain) : ModeLogic(brain, BotMode.Evasive, BotDifficulty.Passive)
{
    private const float ProjectileNotice = 0.1f;

    private static readonly float[] EvadeYaw = [0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180];
    private static readonly float[] EvadeDist = [600, 500, 400, 300];

    private Vector3 evadePoint;

    public override void Think() => Brain.MoveTo(evadePoint, 10);

    /// <summary>Without a way out there is no desire: the bot then goes on with what it was doing.</summary>
    protected override float Desire()
    {
        var area = BestAreaThreat();
        var projectile = BestProjectileThreat();
        Vector3? wayOut = null;
        if (area.Score > (projectile?.DangerScore(Me) ?? 0))
            wayOut = WayOutOfArea(area.Center);
        else if (projectile is not null && Brain.Diff >= BotDifficulty.Medium)
            wayOut = WayAside(projectile);

        evadePoint = wayOut ?? evadePoint;
        return wayOut is null ? 0 : Brain.DesireLevel(6, Me.Position);
    }

    private bool ThreatIgnored(Unit? source, bool blockedByMagicImmune) =>
        source?.Team == Me.Team || (blockedByMagicImmune && (Me.IsMagicImmune || Me.IsDebuffImmune)) || Me.Invulnerable;

    private AreaThreat BestAreaThreat()
    {
        AreaThreat best = default;
        foreach (var area in BotDanger.Thinkers)
            ConsiderArea(area, ref best);

        foreach (var carrier in UnitCensus.HeroLikes)
        {
            foreach (var modifier in carrier.Modifiers)
            {
                if (modifier is IBotDangerArea area)
                    ConsiderArea(area, ref best);
            }
        }

        return best;
    }

    /// <summary>Of the worst areas, the one that is quickest to leave wins.</summary>
    private void ConsiderArea(IBotDangerArea area, ref AreaThreat best)
    {
        if (ThreatIgnored(area.DangerSource, area.DangerBlockedByMagicImmune) || !area.DangerAppliesTo(Me))
            return;

        float score = area.DangerScore(Me);
        for (int zone = 0; zone < area.DangerZones; zone++)
        {
            float depth = area.DangerRadius(zone) - Me.DistanceFrom(area.DangerCenter(zone));
            if (depth > 0 && (score > best.Score || (score == best.Score && depth < best.Depth)))
                best = new AreaThreat(score, depth, area.DangerCenter(zone));
        }
    }

    private IBotLinearThreat? BestProjectileThreat()
    {
        IBotLinearThreat? best = null;
        foreach (var threat in BotDanger.Linear)
        {
            bool noticed = (Brain.Diff >= BotDifficulty.Hard || threat.DangerFlown >= ProjectileNotice)
                && KelvoVision.VisibleAt(threat.DangerPosition, Me.Team);
            var inASecond = threat.DangerPosition + (threat.DangerVelocity * KelvoUnits.ToOstra);
            if (noticed && threat.DangerRadius > 0 && !ThreatIgnored(threat.DangerSource, threat.DangerBlockedByMagicImmune)
                && threat.DangerScore(Me) > (best?.DangerScore(Me) ?? 0)
                && BotGeometry.SegmentDistance(Me.Position, threat.DangerPosition, inASecond) < threat.DangerRadius + Me.HullRadius)
            {
                best = threat;
            }
        }

        return best;
    }

    private Vector3? WayAside(IBotLinearThreat threat)
    {
        var across = threat.DangerVelocity.Flat().Normalized().RotatedY(90);
        across = Vector3.Dot(across, Me.Position - threat.DangerPosition) > 0 ? across : -across;
        for (float distance = 200; distance < 1000; distance += 100)
        {
            var point = Me.Position + (across * KelvoUnits.U(distance));
            if (KelvoNav.Walkable(point))
                return point;
        }

        return null;
    }

    private Vector3? WayOutOfArea(Vector3 center)
    {
        var away = -Me.DirectionTo(center) is var outward && outward != Vector3.Zero ? outward : Me.Object.Forward;
        foreach (float yaw in EvadeYaw)
        {
            if (FarthestFreePoint(away.RotatedY(yaw)) is { } point && !Brain.UnderEnemyTower(point))
                return point;
        }

        return null;
    }

    private Vector3? FarthestFreePoint(Vector3 direction)
    {
        foreach (float distance in EvadeDist)
        {
            var point = Me.Position + (direction * KelvoUnits.U(distance));
            if (KelvoNav.Walkable(point) && KelvoNav.LineClear(Me.Position, point))
                return point;
        }

        return null;
    }

    private readonly record struct AreaThreat(float Score, float Depth, Vector3 Center);
}
