namespace Kelvo.Sim;

/// <summary>Launches the homing projectiles of creep spells.</summary>
public static class NeutralTracking
{
    public static void Launch(NeutralAbility spell, Vector3 from, Unit target, float speed, string? particle, Action onHit) =>
        Projectiles.Launch(
            from + (Vector3.UnitY * Projectiles.LaunchHeight), target, MathF.Max(1, speed), particle, onHit, spell.Npc,
            ProjectileAttach.Attack1);
}

/// <summary>A creep spell that travels along a line and hits everything in a widening band once.</summary>
public sealed class NeutralLinearProjectile : SimComponent
{
    private readonly HashSet<Unit> hit = [];
    private NeutralAbility spell = null!;
    private LineSweep sweep = null!;
    private (float Start, float End) radius;
    private (Team Team, TargetTeam TeamFilter, TargetType Type, TargetFlags Flags) filter;
    private Func<Unit, Vector3, bool> onHit = null!;
    private Action<Vector3>? onThink;
    private int effect;

    public Vector3 Position => sweep.Head;

    /// <summary><paramref name="onHit"/> gets each unit and the projectile's head; true ends the flight.</summary>
    public static NeutralLinearProjectile Launch(
        NeutralAbility spell, string? particle, Vector3 from, Vector3 direction, float speedUnits, float distance, float startRadius,
        float endRadius, TargetTeam teamFilter, TargetType type, TargetFlags flags, Func<Unit, Vector3, bool> onHit,
        Action<Vector3>? onThink = null)
    {
        var shot = new SceneObject(spell.Def.Name + "_projectile", from, Quaternion.Identity).Add<NeutralLinearProjectile>();
        var flat = direction.Flat().Normalized();
        var course = new Course(from, flat == Vector3.Zero ? Vector3.UnitZ : flat);
        shot.spell = spell;
        shot.sweep = new LineSweep(course, distance, speedUnits);
        shot.radius = (startRadius, endRadius);
        shot.filter = (spell.Npc.Team, teamFilter, type, flags);
        shot.onHit = onHit;
        shot.onThink = onThink;
        shot.effect = spell.Npc.Fx.At(particle, from, course.Rotation).Travelling(course.Direction, speedUnits);
        return shot;
    }

    public override void SimTick()
    {
        sweep.Advance();
        if (!Exists(spell.Npc) || HitAlongStretch() || sweep.Done)
            Finish();
    }

    public void Finish()
    {
        Fx.Release(ref effect);
        Object.Destroy();
    }

    /// <summary>Hits the units along this step's stretch; true when one of them ended the flight.</summary>
    private bool HitAlongStretch()
    {
        onThink?.Invoke(Position);
        using var units = RentedList<Unit>.CopyOf(Unit.All);
        foreach (var unit in units)
        {
            if (unit.IsAlive && sweep.Touches(unit, radius.Start, radius.End)
                && NeutralFind.Passes(filter.Team, unit, filter.TeamFilter, filter.Type, filter.Flags)
                && hit.Add(unit) && (onHit(unit, Position) || !IsActiveAndEnabled))
            {
                return true;
            }
        }

        return false;
    }
}
