namespace Kelvo.Sim;

/// <summary>Asks the presentation for effects, sounds and overhead numbers. Every operation on the id 0 does nothing.</summary>
public static class SimFx
{
    /// <summary>The attachment above a unit's head.</summary>
    public const string Overhead = "!overhead";

    /// <summary>The x of this control point is 1 when the effect is its viewer's enemy's: its rims then have teeth.</summary>
    public const int HostileCp = 63;

    // The modes of a control-point event, carried in its Value.
    public const int CpWorld = 0;
    public const int CpValue = 1;
    public const int CpEntity = 2;
    public const int CpForward = 3;

    /// <summary>Starts an effect and returns its id; 0 for an empty name.</summary>
    /// <param name="side">Whose it is; None for nobody's.</param>
    /// <param name="struck">Whom it strikes. Who sees only that one is shown it from where it comes into view.</param>
    public static int Create(
        string? particle,
        Vector3 pos,
        Quaternion rot = default,
        Unit? follow = null,
        string? attachment = null,
        Vector3 velocity = default,
        Team? onlyTeam = null,
        HeroUnit? onlyFor = null,
        Team side = Team.None,
        Team witness = Team.None,
        Unit? struck = null) =>
        Start(PersonaSwap.Particle(follow, particle), new SimEvent
        {
            Kind = SimEventKind.FxCreate,
            Pos = pos,
            Rot = rot == default ? Quaternion.Identity : rot,
            Entity = IdOf(follow),
            Target = IdOf(struck),
            Attachment = attachment,
            Vec = velocity,
            Audience = onlyTeam ?? Team.None,
            Witness = witness,
            OnlyFor = IdOf(onlyFor),
            Index = (int)side,
        });

    /// <summary>Starts an effect that only the player of <paramref name="viewer"/> sees.</summary>
    public static int CreateFor(HeroUnit? viewer, string? particle, Vector3 pos, Unit? follow = null, string? attachment = null) =>
        Exists(viewer) ? Create(particle, pos, follow: follow, attachment: attachment, onlyFor: viewer) : 0;

    public static void ControlPoint(int effect, int index, Vector3 point) => Change(effect, Point(index, CpWorld, point));

    public static void ControlPointValue(int effect, int index, Vector3 value) => Change(effect, Point(index, CpValue, value));

    public static void ControlPointForward(int effect, int index, Vector3 forward) => Change(effect, Point(index, CpForward, forward));

    /// <summary>Ties a control point to a unit; with <paramref name="orient"/> it also turns with it.</summary>
    public static void ControlPointEnt(int effect, int index, Unit? unit, string? attachment = null, bool orient = false)
    {
        if (Exists(unit))
            Change(effect, Point(index, CpEntity, unit.Position) with { Entity = unit.Id, Attachment = attachment, Flag = orient });
    }

    public static void Move(int effect, Vector3 pos, Vector3 velocity = default) =>
        Change(effect, new SimEvent { Kind = SimEventKind.FxMove, Pos = pos, Vec = velocity });

    /// <summary>Lets an effect finish, or ends it at once.</summary>
    public static void Release(int effect, bool immediate = false) =>
        Change(effect, new SimEvent { Kind = SimEventKind.FxRelease, Flag = immediate });

    /// <summary>Starts a sound and returns its id; 0 for an empty name.</summary>
    public static int Sound(string? name, Vector3 pos, Unit? follow = null, Team? team = null, Team witness = Team.None) =>
        Start(PersonaSwap.Sound(follow, name), new SimEvent
        {
            Kind = SimEventKind.Sound,
            Pos = pos,
            Entity = IdOf(follow),
            Audience = team ?? Team.None,
            Witness = witness,
        });

    public static void StopSound(int id) => Change(id, new SimEvent { Kind = SimEventKind.SoundStop });

    public static void Alert(OverheadAlertType type, Unit? target, int value = 0, Team? team = null, Unit? source = null)
    {
        if (!Exists(target))
            return;

        SimEvents.Emit(new SimEvent
        {
            Kind = SimEventKind.OverheadAlert,
            Entity = target.Id,
            Target = IdOf(source),
            Pos = target.Position,
            Value = value,
            Index = (int)type,
            Audience = team ?? Team.None,
        });
    }

    /// <summary>A scene vector in the effect system's axes (z up) and game units.</summary>
    public static Vector3 SourceVector(Vector3 v) => SourceDir(v) * KelvoUnits.FromOstra;

    /// <summary>A scene direction in the effect system's axes (z up).</summary>
    public static Vector3 SourceDir(Vector3 v) => new(v.X, v.Z, v.Y);

    private static int IdOf(Unit? unit) => Exists(unit) ? unit.Id : 0;

    private static SimEvent Point(int index, int mode, Vector3 vector) =>
        new() { Kind = SimEventKind.FxControlPoint, Index = index, Value = mode, Pos = vector };

    private static int Start(string? name, SimEvent start)
    {
        if (string.IsNullOrEmpty(name))
            return 0;

        start.Id = SimEvents.NextId();
        start.Name = name;
        SimEvents.Emit(start);
        return start.Id;
    }

    private static void Change(int id, SimEvent change)
    {
        if (id != 0)
            SimEvents.Emit(change with { Id = id });
    }
}
