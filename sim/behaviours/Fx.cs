namespace Kelvo.Sim;

/// <summary>An effect just requested, for setting its control points in one expression. Converts to the effect's id.</summary>
public readonly record struct Fx(int Id)
{
    public static implicit operator int(Fx effect) => effect.Id;

    public static Fx At(string? particle, Vector3 position, Quaternion rotation = default, Team? onlyTeam = null) =>
        new(SimFx.Create(particle, position, rotation, team: onlyTeam));

    /// <summary>An effect that follows the unit.</summary>
    public static Fx On(string? particle, Unit unit, string? attachment = null, Quaternion rotation = default, Team? onlyTeam = null) =>
        new(SimFx.Create(particle, unit.Position, rotation, unit, attachment, team: onlyTeam));

    /// <summary>An effect at the unit whose first control point holds on to it.</summary>
    public static Fx From(string particle, Unit unit, string? attachment = Attachments.HitLocation) =>
        At(particle, unit.Position).Bind(0, unit, attachment);

    /// <summary>An effect at a point whose control point 1 holds a radius.</summary>
    public static Fx Ring(string particle, Vector3 center, float radius, Team? onlyTeam = null) =>
        At(particle, center, onlyTeam: onlyTeam).Size(1, radius);

    /// <summary>An effect whose first two control points hold on to two units.</summary>
    public static Fx Between(string particle, Unit from, Unit to, string? fromAttachment = Attachments.HitLocation) =>
        From(particle, from, fromAttachment).Bind(1, to, Attachments.HitLocation);

    /// <summary>An effect that leads from a point, its control point 0, to a unit, its control point 1.</summary>
    public static Fx Towards(string particle, Vector3 from, Unit to) =>
        At(particle, from).Point(0, from).Bind(1, to, Attachments.HitLocation);

    /// <summary>An effect that starts with a velocity, in metres a second.</summary>
    public static Fx Flying(string particle, Vector3 from, Quaternion rotation, Vector3 velocity) =>
        new(SimFx.Create(particle, from, rotation, velocity: velocity));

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

    /// <summary>Marks an effect made for the other side alone, whose players would otherwise take it for their own.</summary>
    public Fx Hostile() => Value(SimFx.HostileCp, 1);

    /// <summary>The same number in all three components.</summary>
    public Fx Size(int index, float size) => Value(index, new Vector3(size));
}
