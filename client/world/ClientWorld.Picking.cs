namespace Kelvo.Client;

public sealed partial class ClientWorld
{
    /// <summary>A hero may be picked this much further from the finger than other units.</summary>
    public const float HeroReach = 1.3f;

    /// <summary>A hero's distance from the finger counts only this much.</summary>
    public const float HeroWeight = 0.75f;

    private const float MinBodyHeight = 0.6f;
    private const float MapObjectPickHeight = 1.5f;
    private const float PickupPickHeight = 0.5f;

    /// <summary>
    /// The living unit whose upright body is closest to a screen point, within a radius in pixels or the walls of a wider building.
    /// </summary>
    public static ClientEntity? UnitAtScreen(Camera camera, Vector2 screen, float radius, Func<ClientEntity, bool>? filter = null)
    {
        ClientEntity? best = null;
        float bestScore = float.MaxValue;
        foreach (var unit in All)
        {
            if (!unit.Visible || !unit.Alive || !unit.IsUnit || filter?.Invoke(unit) == false)
                continue;

            var foot = camera.WorldToScreenPoint(unit.ViewPos);
            var head = camera.WorldToScreenPoint(unit.ViewPos + Vector3.UnitY * MathF.Max(unit.BodyHeight, MinBodyHeight));
            float distance = SegmentDistance(screen, foot, head);
            float score = unit.LooksLikeHero ? distance * HeroWeight : distance;
            float reach = unit.LooksLikeHero ? radius * HeroReach : radius;
            if (unit.Kind == EntityKind.Building)
                reach = MathF.Max(reach, camera.WorldToScreenPoint(unit.ViewPos + camera.Object.Right * unit.BodyRadius).X - foot.X);

            // A body that reaches behind the camera is projected right across the screen.
            if (foot.Z > 0 && head.Z > 0 && distance <= reach && score < bestScore)
            {
                best = unit;
                bestScore = score;
            }
        }

        return best;
    }

    /// <summary>The distance in the screen plane from a point to the segment between two projected points.</summary>
    public static float SegmentDistance(Vector2 point, Vector3 a, Vector3 b)
    {
        var offset = point - a.AsVector2();
        var along = (b - a).AsVector2();
        float t = along.LengthSquared() > 1e-4f ? Maths.Clamp01(Vector2.Dot(offset, along) / along.LengthSquared()) : 0;
        return (offset - along * t).Length();
    }

    /// <summary>The watcher, outpost or gate under a screen point.</summary>
    public static ClientEntity? MapObjectAtScreen(Camera camera, Vector2 screen, float radius) =>
        NearestAtScreen(camera, screen, radius, static entity =>
            entity is { Kind: EntityKind.MapObject, View: not null }
            && (MapObjectKind)entity.Variant is MapObjectKind.Watcher or MapObjectKind.Outpost or MapObjectKind.TwinGate
                ? (entity.ViewPos + Vector3.UnitY * MapObjectPickHeight, entity.OverheadModelHeight - MapObjectPickHeight)
                : null);

    /// <summary>The rune or dropped item under a screen point.</summary>
    public static ClientEntity? PickupAtScreen(Camera camera, Vector2 screen, float radius) =>
        NearestAtScreen(camera, screen, radius, static entity =>
            entity is { Visible: true, Kind: EntityKind.Rune or EntityKind.Item }
                ? (entity.Position + Vector3.UnitY * PickupPickHeight, 0)
                : null);

    /// <summary>A spell for enemies that also helps allies goes to one only when it is aimed, or when there is no enemy in range.</summary>
    public static ClientEntity? PickAbilityTarget(AbilityMirror? ability, Vector3 aim)
    {
        if (ability is null)
            return null;

        float tapRange = MathF.Max(AbilityRegistry.LeastPickRange(ability.Def?.Name), ability.CastRange);
        var tapped = AimShape.IsAimed(aim) ? null : PickUnitTarget(ability.Def, tapRange, allowAllies: false, aim);
        return tapped ?? PickUnitTarget(ability.Def, ability.CastRange, ability.CanTargetAllies, aim);
    }

    /// <summary>
    /// The best target in cast range for an aim whose length 1 stands for that range: heroes before other units, without an aim
    /// enemies before allies, then the one nearest to the aimed point.
    /// </summary>
    public static ClientEntity? PickUnitTarget(
        AbilityDef? def, float range, bool allowAllies, Vector3 aim, bool enemiesOnly = false)
    {
        if (def is null || Me is not { } me)
            return null;

        bool aiming = aim.Flat().LengthSquared() > 1e-4f;
        var aimPoint = aiming ? me.ViewPos + aim.Flat() * KelvoUnits.U(range) : me.ViewPos;
        bool forEnemies = enemiesOnly || def.TargetTeam.Contains("ENEMY");
        bool forAllies = !enemiesOnly && def.TargetTeam.Contains("FRIENDLY");
        bool forBuildings = def.TargetType.Contains("BUILDING");
        bool forCreepsOnly = def.TargetType.Contains("CREEP") && !def.TargetType.Contains("HERO");

        // A tap of an item or a spell that may go to either side means an enemy, on the server too.
        bool prefersEnemies = forEnemies || (def.TeamMask & (TargetTeam.Enemy | TargetTeam.Custom)) != 0;
        ClientEntity? best = null;
        float bestScore = float.MaxValue;
        foreach (var unit in All)
        {
            bool enemy = Enemies(me.Team, unit.Team);
            bool wrongTeam = (forEnemies && !allowAllies && !enemy) || (forAllies && unit.Team != me.Team);
            if (unit == me || wrongTeam || !Targetable(unit, forBuildings) || (forCreepsOnly && unit.LooksLikeHero)
                || KelvoUnits.Flat(me.ViewPos, unit.ViewPos) > range + TargetScore.CastTolerance)
                continue;

            bool meantForSide = enemy || !prefersEnemies || aiming;
            float score = TargetScore.ForCast(KelvoUnits.Flat(unit.ViewPos, aimPoint), unit.LooksLikeHero, meantForSide);
            if (score < bestScore)
            {
                best = unit;
                bestScore = score;
            }
        }

        return best;
    }

    /// <summary>Whether the unit is an enemy to attack, or an ally weak enough to deny.</summary>
    public static bool CanAttack(ClientEntity? me, ClientEntity? unit)
    {
        if (me is null || unit == me || unit is not { Alive: true, Dormant: false, IsUnit: true })
            return false;

        bool building = unit.Kind == EntityKind.Building;
        if (!building && unit.Has(EntityFlags.Unselectable))
            return false;

        float denyBelow = unit.MaxHealth * (building ? KelvoRules.BuildingDenyHealthPct : KelvoRules.DenyHealthPct);
        return Enemies(me.Team, unit.Team) || (!unit.IsHero && unit.Team == me.Team && unit.Health < denyBelow);
    }

    public static bool Enemies(Team a, Team b) => a != Team.None && b != Team.None && a != b;

    private static bool Targetable(ClientEntity unit, bool buildings) =>
        unit is { Visible: true, Alive: true, IsUnit: true, Kind: not EntityKind.Ward } && (buildings || unit.Kind != EntityKind.Building);

    private static ClientEntity? NearestAtScreen(
        Camera camera, Vector2 screen, float radius, Func<ClientEntity, (Vector3 Point, float HeightAbove)?> placeOf)
    {
        ClientEntity? best = null;
        float nearest = radius;
        foreach (var entity in All)
        {
            if (placeOf(entity) is not var (point, heightAbove))
                continue;

            // A tall thing is found up to its top; beyond that one walks behind it.
            var low = camera.WorldToScreenPoint(point);
            var top = camera.WorldToScreenPoint(point + Vector3.UnitY * heightAbove);
            float distance = SegmentDistance(screen, low, Maths.MoveTowards(top, low, radius));
            if (low.Z >= 0 && top.Z >= 0 && distance < nearest)
            {
                best = entity;
                nearest = distance;
            }
        }

        return best;
    }
}
