namespace Kelvo.Sim;

/// <summary>Launches the homing projectiles of creep spells.</summary>
public static class NeutralTracking
{
    public static void Launch(NeutralAbility spell, Vector3 from, Unit target, float speed, string? particle, Action onHit) =>
        Projectiles.Launch(
            from + (Vector3.UnitY * Projectiles.LaunchHeight), target, speed, particle, onHit, spell.Npc, ProjectileAttach.Attack1);
}

/// <summary>A creep spell that travels along a line and hits everything in a widening band once.</summary>
public sealed class NeutralLinearProjectile : SimComponent
{
    private readonly HashSet<Unit> hit = [];
    private NeutralAbility spell = null!;
    private Vector3 origin;
    private Vector3 direction;
    private float travelled;
    private float length;
    private float speed;
    private (float Start, float End) radius;
    private (Team Team, int TeamFilter, TargetType Type, int Flags) filter;
    private Func<Unit, Vector3, bool> onHit = null!;
    private Action<Vector3>? onThink;
    private int effect;

    public Vector3 Position => PointAt(travelled);

    /// <summary><paramref name="onHit"/> gets each unit and the projectile's head; true ends the flight.</summary>
    public static NeutralLinearProjectile Launch(
        NeutralAbility spell, string? particle, Vector3 from, Vector3 direction, float speedUnits, float distance, float startRadius,
        float endRadius, int teamFilter, TargetType type, int flags, Func<Unit, Vector3, bool> onHit, Action<Vector3>? onThink = null)
    {
        var shot = new SceneObject(spell.Def.Name + "_projectile", from, Quaternion.Identity).Add<NeutralLinearProjectile>();
        var flat = direction.Flat().Normalized();
        shot.spell = spell;
        shot.origin = from;
        shot.direction = flat == Vector3.Zero ? Vector3.UnitZ : flat;
        shot.length = distance;
        shot.speed = speedUnits;
        shot.radius = (startRadius, endRadius);
        shot.filter = (spell.Npc.Team, teamFilter, type, flags);
        shot.onHit = onHit;
        shot.onThink = onThink;
        shot.effect = SimFx.Create(particle, from, Maths.LookRotation(shot.direction));
        SimFx.ControlPoint(shot.effect, 0, from);
        SimFx.ControlPointValue(shot.effect, 1, SimFx.SourceDir(shot.direction) * speedUnits);
        return shot;
    }

    public override void SimTick()
    {
        float before = travelled;
        travelled = MathF.Min(length, before + (speed * SimTime.Dt));
        if (!Exists(spell.Npc) || Sweep(before) || travelled >= length)
            Finish();
    }

    public void Finish()
    {
        SimFx.Release(effect);
        effect = 0;
        Object.Destroy();
    }

    private Vector3 PointAt(float distance) => origin + (direction * KelvoUnits.U(distance));

    /// <summary>Hits the units along this step's stretch; true when one of them ended the flight.</summary>
    private bool Sweep(float before)
    {
        onThink?.Invoke(Position);
        using var units = RentedList<Unit>.CopyOf(Unit.All);
        foreach (var unit in units)
        {
            float along = Math.Clamp(Vector3.Dot(unit.Position - origin, direction) * KelvoUnits.FromOstra, before, travelled);
            float reach = Maths.Lerp(radius.Start, radius.End, length > 0 ? along / length : 0);
            if (unit.IsAlive && unit.WithinRadius(PointAt(along), reach)
                && NeutralFind.Passes(filter.Team, unit, filter.TeamFilter, filter.Type, filter.Flags)
                && hit.Add(unit) && (onHit(unit, Position) || !IsActiveAndEnabled))
            {
                return true;
            }
        }

        return false;
    }
}
