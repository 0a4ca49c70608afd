using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

// Friends, enemies, distances and room to stand. Positions are metres; radii and distances are game units in the ground plane.
public partial class Unit
{
    private const int ClearSpaceRings = 12;
    private const int ClearSpaceDirections = 8;
    private const float ClearSpaceRingWidth = 16;

    public Vector3 Position
    {
        get => Object.Position;
        set => Object.Position = value;
    }

    /// <summary>Fills the list with the living units whose hull touches the circle and that pass the filter.</summary>
    public static void InRadius(Vector3 center, float radius, List<Unit> result, Predicate<Unit>? filter = null)
    {
        result.Clear();
        foreach (var unit in All)
        {
            if (unit.IsAlive && unit.WithinRadius(center, radius) && (filter is null || filter(unit)))
                result.Add(unit);
        }
    }

    public float DistanceTo(Unit u) => KelvoUnits.Flat(Position, u.Position);

    /// <summary>Whether the unit's hull touches the circle.</summary>
    public bool WithinRadius(Vector3 center, float radius)
    {
        var offset = Position - center;
        float reach = KelvoUnits.U(HullRadius + radius);
        return offset.X * offset.X + offset.Z * offset.Z <= reach * reach;
    }

    public bool IsEnemy([NotNullWhen(true)] Unit? u) => u is not null && u.Team != Team && u.Team != Team.None && Team != Team.None;

    public bool CanAttack([NotNullWhen(true)] Unit? u) => u is { Untargetable: false, AttackImmune: false } && (IsEnemy(u) || CanDeny(u));

    /// <summary>Whether the unit is an ally hurt enough to be finished off.</summary>
    public bool CanDeny([NotNullWhen(true)] Unit? u)
    {
        if (u is null or CourierUnit || u == this || u.IsHero || !u.IsAlive || u.Team != Team || Team == Team.None)
            return false;
        return u.Health < u.MaxHealth * (u is BuildingUnit ? KelvoRules.BuildingDenyHealthPct : KelvoRules.DenyHealthPct);
    }

    /// <summary>Whether the unit could stand there without overlapping another.</summary>
    public bool Free(Vector3 p)
    {
        float hull = HullRadius;
        foreach (var other in All)
        {
            if (other != this && other.IsAlive && KelvoUnits.Flat(other.Position, p) < other.HullRadius + hull && !other.NoUnitCollision)
                return false;
        }
        return true;
    }

    /// <summary>Moves the unit onto open ground and, if asked, off other units.</summary>
    public void FindClearSpace(bool avoidUnits = true)
    {
        if (!KelvoNav.Walkable(Position, Team))
            Position = Orders.SnapToGround(KelvoNav.NearestWalkable(Position, Team));
        if (!avoidUnits || Free(Position))
            return;

        for (int ring = 1; ring <= ClearSpaceRings; ring++)
        {
            for (int direction = 0; direction < ClearSpaceDirections; direction++)
            {
                var (sin, cos) = MathF.SinCos((direction + ring % 2 * 0.5f) * MathF.Tau / ClearSpaceDirections);
                var spot = Position + new Vector3(cos, 0, sin) * KelvoUnits.U(ClearSpaceRingWidth * ring);
                if (KelvoNav.Walkable(spot, Team) && Free(spot))
                {
                    Position = Orders.SnapToGround(spot);
                    return;
                }
            }
        }
    }

    /// <summary>Lets a kind of unit add further targets to a ranged attack.</summary>
    public virtual void ExtraAttackTargets(Unit main, List<Unit> result) { }

    /// <summary>Whether the other unit is targetable and seen by this one's side.</summary>
    internal bool CanPickOut(Unit other) => !other.Untargetable && KelvoVision.Visible(other, Team);
}
