namespace Kelvo.Sim;

/// <summary>
/// An effect just requested, for setting its control points in one expression. Converts to the effect's id.
/// The <c>Fx</c> of a unit or a behaviour is no effect itself but starts them, in the name of its side.
/// </summary>
public readonly record struct Fx(int Id, Team Side = Team.None, Team Witness = Team.None)
{
    /// <summary>Starts effects that belong to no side, such as healing ground; nobody is warned of them.</summary>
    public static Fx OfNobody => default;

    /// <summary>
    /// Starts what its side sees and hears even in the fog, as at an aimed point. Never use it at a victim: it would tell where he hides.
    /// </summary>
    public Fx Witnessed => this with { Witness = Side };

    public static implicit operator int(Fx effect) => effect.Id;

    public Fx At(string? particle, Vector3 position, Quaternion rotation = default, Team? onlyTeam = null) =>
        new(SimFx.Create(particle, position, rotation, onlyTeam: onlyTeam, side: Side, witness: Witness));

    /// <summary>An effect that follows the unit.</summary>
    public Fx On(string? particle, Unit unit, string? attachment = null, Quaternion rotation = default, Team? onlyTeam = null) =>
        new(SimFx.Create(particle, unit.Position, rotation, unit, attachment, onlyTeam: onlyTeam, side: Side));

    /// <summary>An effect at the unit whose first control point holds on to it.</summary>
    public Fx From(string particle, Unit unit, string? attachment = Attachments.HitLocation) =>
        At(particle, unit.Position).Bind(0, unit, attachment);

    /// <summary>An effect at a point whose control point 1 holds a radius.</summary>
    public Fx Ring(string particle, Vector3 center, float radius, Team? onlyTeam = null) =>
        At(particle, center, onlyTeam: onlyTeam).Size(1, radius);

    /// <summary>An effect whose first two control points hold on to two units.</summary>
    public Fx Between(string particle, Unit from, Unit to, string? fromAttachment = Attachments.HitLocation) =>
        From(particle, from, fromAttachment).Bind(1, to, Attachments.HitLocation);

    /// <summary>A bolt from one unit to another, its control point 1. Whom it strikes sees it even when it comes out of the fog.</summary>
    public Fx Bolt(string particle, Unit from, Unit to, string fromAttachment)
    {
        var start = from.Position + Vector3.UnitY * Projectiles.LaunchHeight;
        int bolt = SimFx.Create(particle, start, follow: from, attachment: fromAttachment, side: Side, struck: to);
        return new Fx(bolt).Bind(1, to, Attachments.HitLocation);
    }

    /// <summary>An effect that leads from a point, its control point 0, to a unit, its control point 1.</summary>
    public Fx Towards(string particle, Vector3 from, Unit to) =>
        At(particle, from).Point(0, from).Bind(1, to, Attachments.HitLocation);

    /// <summary>An effect that starts with a velocity, in metres a second.</summary>
    public Fx Flying(string particle, Vector3 from, Quaternion rotation, Vector3 velocity) =>
        new(SimFx.Create(particle, from, rotation, velocity: velocity, side: Side));

    /// <summary>A sound at a place.</summary>
    public int Sound(string name, Vector3 position) => SimFx.Sound(name, position, witness: Witness);

    /// <summary>Lets an effect play out and forgets its id.</summary>
    public static void Release(ref int effect, bool immediate = false)
    {
        SimFx.Release(effect, immediate);
        effect = 0;
    }

    /// <summary>Stops a sound and forgets its id.</summary>
    public static void Silence(ref int sound)
    {
        SimFx.StopSound(sound);
        sound = 0;
    }

    /// <summary>Lets the effect play out; nothing more will be said about it.</summary>
    public void Release() => SimFx.Release(Id);

    public Fx Bind(int index, Unit? unit, string? attachment = null, bool orient = false)
    {
        SimFx.ControlPointEnt(Id, index, unit, attachment, orient);
        return this;
    }

    public Fx Point(int index, Vector3 position)
    {
        SimFx.ControlPoint(Id, index, position);
        return this;
    }

    public Fx Facing(int index, Vector3 forward)
    {
        SimFx.ControlPointForward(Id, index, forward);
        return this;
    }

    public Fx Value(int index, Vector3 value)
    {
        SimFx.ControlPointValue(Id, index, value);
        return this;
    }

    public Fx Value(int index, float x, float y = 0, float z = 0) => Value(index, new Vector3(x, y, z));

    /// <summary>
    /// Who comes to see the effect later is shown it then, where it has got to. The <see cref="ThinkerLogic.Effect"/> that a thinker
    /// starts with is so by itself, unless it follows a unit.
    /// </summary>
    public Fx Lasting(Vector3 velocity = default)
    {
        LastingEffects.Keep(Id, velocity);
        return this;
    }

    /// <summary>A lasting effect that travels by itself, at the velocity in its control point 1.</summary>
    public Fx Travelling(Vector3 direction, float speed) =>
        Lasting(direction * KelvoUnits.U(speed)).Value(1, SimFx.SourceDir(direction) * speed);

    /// <summary>The same number in all three components.</summary>
    public Fx Size(int index, float size) => Value(index, new Vector3(size));
}
