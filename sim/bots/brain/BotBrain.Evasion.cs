namespace Kelvo.Sim;

// Stepping out of harmful areas and aside from aimed projectiles.
public sealed partial class BotBrain
{
    private const float ProjectileNotice = 0.1f;

    private static readonly float[] EvadeYaw = [0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180];
    private static readonly float[] EvadeDist = [600, 500, 400, 300];

    private Vector3 evadePoint;

    /// <summary>Without a way out there is no desire: the bot then goes on with what it was doing.</summary>
    private float EvadeDesire()
    {
        var area = BestAreaThreat();
        var projectile = BestProjectileThreat();
        var wayOut = area.Score > (projectile?.DangerScore(me) ?? 0) ? WayOutOfArea(area.Center)
            : projectile is not null && Diff >= BotDifficulty.Medium ? WayAside(projectile)
            : null;
        evadePoint = wayOut ?? evadePoint;
        return wayOut is null ? 0 : DesireLevel(6, me.Position);
    }

    private bool ThreatIgnored(Unit? source, bool blockedByMagicImmune) =>
        source?.Team == me.Team || (blockedByMagicImmune && (me.IsMagicImmune || me.IsDebuffImmune)) || me.Invulnerable;

    private AreaThreat BestAreaThreat()
    {
        AreaThreat best = default;
        foreach (var area in BotDanger.Thinkers)
            ConsiderArea(area, ref best);

        foreach (var carrier in BotCensus.HeroLikes)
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
        if (ThreatIgnored(area.DangerSource, area.DangerBlockedByMagicImmune) || !area.DangerAppliesTo(me))
            return;

        float score = area.DangerScore(me);
        for (int zone = 0; zone < area.DangerZones; zone++)
        {
            float depth = area.DangerRadius(zone) - me.DistanceFrom(area.DangerCenter(zone));
            if (depth > 0 && (score > best.Score || (score == best.Score && depth < best.Depth)))
                best = new AreaThreat(score, depth, area.DangerCenter(zone));
        }
    }

    private IBotLinearThreat? BestProjectileThreat()
    {
        IBotLinearThreat? best = null;
        foreach (var threat in BotDanger.Linear)
        {
            bool noticed = (Diff >= BotDifficulty.Hard || threat.DangerFlown >= ProjectileNotice)
                && KelvoVision.VisibleAt(threat.DangerPosition, me.Team);
            var inASecond = threat.DangerPosition + (threat.DangerVelocity * KelvoUnits.ToOstra);
            if (noticed && threat.DangerRadius > 0 && !ThreatIgnored(threat.DangerSource, threat.DangerBlockedByMagicImmune)
                && threat.DangerScore(me) > (best?.DangerScore(me) ?? 0)
                && BotGeometry.SegmentDistance(me.Position, threat.DangerPosition, inASecond) < threat.DangerRadius + me.HullRadius)
            {
                best = threat;
            }
        }

        return best;
    }

    private Vector3? WayAside(IBotLinearThreat threat)
    {
        var across = threat.DangerVelocity.Flat().Normalized().RotatedY(90);
        across = Vector3.Dot(across, me.Position - threat.DangerPosition) > 0 ? across : -across;
        for (float distance = 200; distance < 1000; distance += 100)
        {
            var point = me.Position + (across * KelvoUnits.U(distance));
            if (KelvoNav.Walkable(point))
                return point;
        }

        return null;
    }

    private Vector3? WayOutOfArea(Vector3 center)
    {
        var away = -me.DirectionTo(center) is var outward && outward != Vector3.Zero ? outward : me.Object.Forward;
        foreach (float yaw in EvadeYaw)
        {
            if (FarthestFreePoint(away.RotatedY(yaw)) is { } point && !UnderEnemyTower(point))
                return point;
        }

        return null;
    }

    private Vector3? FarthestFreePoint(Vector3 direction)
    {
        foreach (float distance in EvadeDist)
        {
            var point = me.Position + (direction * KelvoUnits.U(distance));
            if (KelvoNav.Walkable(point) && KelvoNav.LineClear(me.Position, point))
                return point;
        }

        return null;
    }

    private readonly record struct AreaThreat(float Score, float Depth, Vector3 Center);
}
