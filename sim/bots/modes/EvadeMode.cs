namespace Kelvo.Sim;

/// <summary>Stepping out of harmful areas and aside from aimed projectiles.</summary>
internal sealed class EvadeMode(BotBrain brain) : ModeLogic(brain, BotMode.Evasive, BotDifficulty.Passive)
{
    private const float ProjectileNotice = 0.1f;

    /// <summary>How far from a harmful area those wait whose way leads into it, and those pass whose way leads through it.</summary>
    private const float Clearance = 200;

    private const float DetourNotice = 500;
    private const float DetourYaw = 45;

    private static readonly float[] EvadeYaw = [0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180];
    private static readonly float[] EvadeDist = [600, 500, 400, 300];

    private readonly List<(Vector3 Center, float Radius)> harmful = [];
    private Vector3 evadePoint;

    public override void Think() => Brain.MoveTo(evadePoint, 10);

    /// <summary>Where to go instead of into a harmful area or through it: the bot would leave it and come back again and again.</summary>
    public Vector3 KeepOut(Vector3 destination)
    {
        FindHarmfulZones();
        foreach (var (center, radius) in harmful)
        {
            if (Me.DistanceFrom(center) < radius)
                continue;

            var outward = Me.DirectionTo(center) * -KelvoUnits.U(radius + Clearance);
            if (KelvoUnits.Flat(destination, center) < radius)
                return center + outward;
            if (LeadsThrough(destination, center, radius))
                return NextOnWayRound(center, outward, destination);
        }

        return destination;
    }

    /// <summary>Whoever flees for his life runs through.</summary>
    private bool LeadsThrough(Vector3 destination, Vector3 center, float radius) =>
        Brain.ModeDesire <= BotConst.DesireHigh && Me.DistanceFrom(center) < radius + DetourNotice
        && BotGeometry.SegmentDistance(center, Me.Position, destination) < radius;

    /// <summary>On the shorter way. Where something stands in it, or the next area begins, the bot waits.</summary>
    private Vector3 NextOnWayRound(Vector3 center, Vector3 outward, Vector3 destination)
    {
        var left = center + outward.RotatedY(DetourYaw);
        var right = center + outward.RotatedY(-DetourYaw);
        var next = KelvoUnits.Flat(left, destination) < KelvoUnits.Flat(right, destination) ? left : right;
        bool free = KelvoNav.LineClear(Me.Position, next) && !harmful.Exists(zone => KelvoUnits.Flat(next, zone.Center) < zone.Radius);
        return free ? next : center + outward;
    }

    private void FindHarmfulZones()
    {
        harmful.Clear();
        foreach (var area in BotDanger.Thinkers)
        {
            for (int zone = 0; zone < area.DangerZones && Harms(area); zone++)
                harmful.Add((area.DangerCenter(zone), area.DangerRadius(zone)));
        }
    }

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

    private bool Harms(IBotDangerArea area) =>
        !ThreatIgnored(area.DangerSource, area.DangerBlockedByMagicImmune) && area.DangerAppliesTo(Me);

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
        if (!Harms(area))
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
            // On its way into another harmful area the bot would stop before that one, which may still be inside this.
            if (FarthestFreePoint(away.RotatedY(yaw)) is { } point && !Brain.UnderEnemyTower(point) && KeepOut(point) == point)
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
