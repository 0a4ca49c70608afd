namespace Kelvo.Sim;

// Finding units and ground points for a cast.
public abstract partial class AbilityLogic
{
    /// <summary>Whoever stands within 60 degrees of where the caster looks is faced.</summary>
    private const float FacedCosine = 0.5f;

    /// <summary>The enemy that a plain tap aims at, if the ability has a tap range.</summary>
    public Unit? PickTapTarget() => TapRange is > 0 and var range ? PickUnit(Vector3.Zero, range, enemies: true, allies: false) : null;

    /// <summary>
    /// The best target in range: heroes first, then whoever is nearest to the aim point. Without an aim enemies come before allies, then
    /// whoever is nearest to the caster.
    /// </summary>
    public Unit? PickUnit(Vector3 aim, float range, bool enemies = true, bool allies = false)
    {
        var caster = Owner;
        bool aimed = AimShape.IsAimed(aim);
        Unit? self = allies && AllowSelfTarget ? caster : null;
        if (self is not null && !aimed)
            return self;

        var reference = aimed ? caster.Position + aim.Flat() * KelvoUnits.U(range) : caster.Position;
        var best = new BestUnit();
        foreach (var unit in Unit.All)
        {
            bool near = caster.DistanceTo(unit) <= range + TargetScore.CastTolerance;
            if (!near || !unit.IsAlive || unit == caster || unit is BuildingUnit or WardUnit)
                continue;

            bool wanted = caster.IsEnemy(unit)
                ? enemies && KelvoVision.Visible(unit, caster.Team) && Def.CanTargetEnemy(unit.Invulnerable, unit.IsDebuffImmune)
                : allies && unit.Team == caster.Team;
            bool meantForSide = aimed || caster.IsEnemy(unit);
            if (wanted && !unit.Untargetable && (!NeedsTarget || TargetFilter(unit)))
                best.Offer(unit, TargetScore.ForCast(KelvoUnits.Flat(unit.Position, reference), unit.LooksLikeHero, meantForSide));
        }

        return best.Unit ?? self;
    }

    public int CountUnits(Vector3 at, float radius, TargetTeam team, TargetType type, TargetFlags flags = TargetFlags.None)
    {
        using var found = Area.Find(Owner, at, radius, team, type, flags);
        if ((flags & TargetFlags.FowVisible) == 0)
            return found.Count;

        int visible = 0;
        foreach (var unit in found)
            visible += KelvoVision.Visible(unit, Owner.Team) ? 1 : 0;

        return visible;
    }

    /// <summary>The ground point that the current cast acts on, at most <paramref name="range"/> away.</summary>
    public Vector3 AimPoint(float range)
    {
        var caster = Owner;
        if (AimWorld is { } point)
        {
            bool beyond = range > 0 && KelvoUnits.Flat(caster.Position, point) > range;
            return beyond ? Along(point - caster.Position, range) : caster.Orders.SnapToGround(point);
        }

        if (AimShape.IsAimed(AimVector))
            return Along(AimVector, Math.Min(1, AimVector.Flat().Length()) * range);

        if (Aim.TapSelf)
            return caster.Orders.SnapToGround(caster.Position);

        return PickUnit(Vector3.Zero, range) is { LooksLikeHero: true } hero && caster.DistanceTo(hero) <= range
            ? hero.Position
            : InFront(range);
    }

    /// <summary>
    /// Where a jump ends: at the aimed point; without an aim at the nearest enemy hero whom the caster faces, else straight ahead. Who
    /// flees looks away from his enemies, and must not land among them.
    /// </summary>
    public Vector3 JumpPoint(float range)
    {
        if (AimWorld is not null || AimShape.IsAimed(AimVector))
            return AimPoint(range);

        var prey = new BestUnit();
        using var heroes = Area.Find(Owner, Owner.Position, range, TargetTeam.Enemy, TargetType.Hero, Area.Unsparing);
        foreach (var enemy in heroes)
        {
            var way = (enemy.Position - Owner.Position).Flat().Normalized();
            if (Owner.CanPickOut(enemy) && Vector3.Dot(way, Owner.Object.Forward) >= FacedCosine)
                prey.Offer(enemy, Owner.DistanceTo(enemy));
        }

        return prey.Unit?.Position ?? InFront(range);
    }

    public Vector3 InFront(float distance) => Along(Owner.Object.Forward, distance);

    private Vector3 Along(Vector3 direction, float distance) =>
        Owner.Orders.SnapToGround(Owner.Position + direction.Flat().Normalized() * KelvoUnits.U(distance));
}
