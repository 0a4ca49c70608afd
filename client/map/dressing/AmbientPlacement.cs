namespace Kelvo.Client;

/// <summary>When a placement may run.</summary>
internal enum AmbientRule
{
    ByTimeOfDay,
    Always,
    AboveLowQuality,
}

/// <summary>A place on the map where something runs while it is near the view.</summary>
internal abstract class AmbientPlacement
{
    /// <summary>Game units round the view. The wider margin for stopping keeps effects from flickering at the edge.</summary>
    private const float StartMargin = 400;

    private const float StopMargin = 700;

    /// <summary>None before the first look, when everything in view begins at once.</summary>
    private bool? wasEligible;

    private bool held;

    public Vector3 Position { get; init; }

    public AmbientRule Rule { get; init; }

    public bool ByDay { get; init; } = true;

    public bool ByNight { get; init; } = true;

    public bool IgnoresFog { get; init; } = true;

    protected virtual bool IsRunning => false;

    public void Check(in Frustum frustum, bool day)
    {
        bool eligible = IsEligible(day);
        bool inView = (IgnoresFog || ClientFog.Instance?.VisibleAt(Position) != false)
            && frustum.Intersects(new Bounds(Position, new Vector3(2 * KelvoUnits.U(IsRunning ? StopMargin : StartMargin))));

        // Nothing comes or goes with the time of day while the player looks at it.
        held = Rule == AmbientRule.ByTimeOfDay && inView && (held || eligible != (wasEligible ?? eligible));
        wasEligible = eligible;
        if (!held)
            Show(inView && eligible);
    }

    public virtual void Stop()
    {
    }

    protected virtual bool IsEligible(bool day) => Rule == AmbientRule.Always
        || (KelvoQuality.Current != KelvoQualityLevel.Low
            && (Rule != AmbientRule.ByTimeOfDay || (KelvoWorldParticles.AmbientCreatures && (day ? ByDay : ByNight))));

    protected abstract void Show(bool on);
}

/// <summary>Shows and hides a creature of the scene.</summary>
internal sealed class CreaturePlacement : AmbientPlacement
{
    private readonly KelvoAmbientCreature creature;

    public CreaturePlacement(KelvoAmbientCreature creature)
    {
        this.creature = creature;
        Position = creature.Object.Position;
        ByDay = creature.Day;
        ByNight = creature.Night;
        IgnoresFog = creature.Fog;
        creature.Show(false);
    }

    protected override void Show(bool on) => creature.Show(on);
}

/// <summary>Starts and stops an effect.</summary>
internal abstract class EffectPlacement(string? path) : AmbientPlacement
{
    private FxHandle running;

    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    protected override bool IsRunning => running.Live;

    public override void Stop() => running.Release(immediate: true);

    protected abstract void SetPoints(ParticleEffect effect);

    protected override void Show(bool on)
    {
        if (!on)
            Stop();
        else if (!IsRunning)
            Start();
    }

    private void Start()
    {
        running = KelvoFx.Create(path, Position, Rotation);
        KelvoFx.SetBackground(running);
        if (running.Effect is { } effect)
            SetPoints(effect);
        else
            Stop();
    }
}

/// <summary>An effect from the map's list, with an optional value for one control point.</summary>
internal sealed class ListedEffect(string? path, int dataPoint, Vector3 dataValue) : EffectPlacement(path)
{
    protected override void SetPoints(ParticleEffect effect)
    {
        if (dataPoint >= 0)
            effect.SetCpValue(dataPoint, dataValue);
    }
}

/// <summary>The veil across a gate that lets only its owners through.</summary>
internal sealed class GateGlow : EffectPlacement
{
    private const float Lift = 32;
    private const float HalfLength = 200;

    private readonly MapData.MapObject gate;

    public GateGlow(MapData.MapObject gate)
        : base($"particles/base_static/base_gate_ambient_{gate.Team.Word()}.qpcf")
    {
        this.gate = gate;
        Position = gate.Position + Vector3.UnitY * KelvoUnits.U(Lift);
        Rule = AmbientRule.Always;
    }

    protected override void SetPoints(ParticleEffect effect)
    {
        var toEnd = Vector3.UnitZ.RotatedY(gate.Yaw) * KelvoUnits.U(HalfLength);
        effect.SetCpValue(1, new Vector3(85, 10, 0));
        effect.SetCpValue(2, new Vector3(10000));
        effect.SetCp(3, gate.Position + toEnd);
        effect.SetCp(4, gate.Position - toEnd);
    }
}

/// <summary>The effect of a building, for as long as that stands.</summary>
internal sealed class BuildingAmbience : EffectPlacement
{
    private readonly MapData.Building building;
    private readonly Predicate<ClientEntity> isThisBuilding;
    private ClientEntity? entity;

    public BuildingAmbience(MapData.Building building)
        : base(building.AmbientFx)
    {
        this.building = building;
        string key = $"{building.Group}/{building.Name}";
        isThisBuilding = candidate => candidate.Kind == EntityKind.Building && candidate.ViewKey == key;
        Position = building.FxLoc;
        Rotation = Maths.YawRotation(building.Yaw);
        Rule = AmbientRule.AboveLowQuality;
    }

    protected override bool IsEligible(bool day)
    {
        if (entity is null || ClientWorld.Get(entity.Id) != entity)
            entity = ClientWorld.All.Find(isThisBuilding);
        return (entity is null || (entity.Alive && !entity.Has(EntityFlags.NoDraw))) && base.IsEligible(day);
    }

    protected override void SetPoints(ParticleEffect effect)
    {
        effect.SetCp(1, building.Position);
        effect.SetCpValue(2, building.SourceAngles);
    }
}
