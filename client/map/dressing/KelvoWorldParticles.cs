using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>
/// Runs the map's looping effects and creatures, but only those near the view that suit the quality level and the time of day.
/// </summary>
public sealed class KelvoWorldParticles : Component
{
    public const float CheckInterval = 0.1f;

    /// <summary>Off stops everything that depends on the time of day.</summary>
    public static bool AmbientCreatures = true;

    private const string GateGroup = "npc_kelvo_base_blocker";

    private static KelvoWorldParticles? instance;

    private readonly List<AmbientPlacement> placements = [];
    private float nextCheck;

    /// <summary>Stops every effect, so that the next frame starts those that suit a new quality level.</summary>
    public static void Restart()
    {
        instance?.placements.ForEach(placement => placement.Stop());
        instance?.nextCheck = 0;
    }

    protected override void OnCreate()
    {
        instance = this;
        if (Resources.Json(MapData.Res("world_particles")) is { } document)
            placements.AddRange((document["list"]?.Items ?? []).Select(row => Read(row, document["fx"])));
        else
            Enabled = false;
    }

    protected override void OnStart()
    {
        MapData.Load();
        placements.AddRange(MapData.Objects.Where(entry => entry.Group == GateGroup).Select(gate => new GateGlow(gate)));
        placements.AddRange(
            MapData.Buildings.Where(entry => !string.IsNullOrEmpty(entry.AmbientFx)).Select(entry => new BuildingAmbience(entry)));
        placements.AddRange(
            Scenes.FindAll<KelvoAmbientCreature>(includeInactive: true).Select(creature => new CreaturePlacement(creature)));
    }

    protected override void OnFrame()
    {
        if (Time.Now < nextCheck || Camera.Main is not { } camera)
            return;
        nextCheck = Time.Now + CheckInterval;
        var frustum = camera.Frustum;
        bool day = VisionMap.IsDay(ClientWorld.ServerTime);
        foreach (var placement in placements)
            placement.Check(frustum, day);
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
        placements.ForEach(placement => placement.Stop());
    }

    /// <summary>A row of fifteen numbers; its position and angles have z up.</summary>
    private static ListedEffect Read(Json row, Json? effects)
    {
        int Whole(int column) => row[column]?.AsInt() ?? 0;
        float Number(int column) => row[column]?.AsFloat() ?? 0;
        Vector3 Triple(int first) => new(Number(first), Number(first + 1), Number(first + 2));

        PMath.AngleVectors(Triple(4), out var forward, out _, out var up);
        return new ListedEffect(effects?[Whole(0)]?.Text, dataPoint: Whole(11), dataValue: Triple(12))
        {
            Position = PMath.ToOstra(Triple(1)),
            Rotation = Maths.LookRotation(PMath.DirToOstra(forward), PMath.DirToOstra(up)),
            Rule = (AmbientRule)Whole(7),
            ByDay = Whole(8) != 0,
            ByNight = Whole(9) != 0,
            IgnoresFog = Whole(10) != 0,
        };
    }
}
