namespace Kelvo.Client.Particles;

public sealed partial class PDef
{
    private const int ParticleLimit = 5000;
    private const float DefaultTimeStep = 0.1f;

    public readonly string Path;
    public readonly int MaxParticles;
    public readonly int InitialParticles;

    /// <summary>A new particle before its initializers ran: the definition's constant attributes.</summary>
    public readonly Particle Blank;

    public readonly float MaxTimeStep;
    public readonly float MinTimeStep;
    public readonly float PreSimulationTime;
    public readonly float StopSimulationAfter;
    public readonly float MaxDrawDistance;
    public readonly float CullRadius;
    public readonly float NoDrawTimeToSleep;
    public readonly int MinCpuLevel;
    public readonly Vector3 BoundsMin;
    public readonly Vector3 BoundsMax;
    public readonly bool InfiniteBounds;
    public readonly bool ShouldSort;
    public readonly int SortOverrideCp;
    public readonly float DepthSortBias;
    public readonly bool ScreenSpace;
    public readonly int FirstMultipleOverride;
    public readonly int GroupId;
    public readonly int SnapshotControlPoint;
    public readonly PSnapshot? Snapshot;

    public readonly PPreEmission[] PreEmission;
    public readonly PEmitter[] Emitters;
    public readonly PInitializer[] Initializers;
    public readonly POperator[] Operators;
    public readonly PForce[] Forces;
    public readonly PConstraint[] Constraints;
    public readonly PRenderer[] Renderers;
    public readonly PChildRef[] Children;

    /// <summary>The functions that keep state per system, by state slot.</summary>
    public readonly List<PFunction> StateFns = [];

    /// <summary>Control points that follow attachments of the unit that the effect is made on.</summary>
    public readonly List<(int Cp, string Attachment)> CpAttachments = [];
    public readonly List<(int Cp, Vector3 Offset, Vector3 Angles)> CpWorld = [];

    private PDef(string path, Kv root)
    {
        Path = path;
        MaxParticles = Math.Clamp(root.Int("m_nMaxParticles", 1000), 1, ParticleLimit);
        InitialParticles = Math.Min(root.Int("m_nInitialParticles"), MaxParticles);
        Blank = ReadBlank(root);

        float maxStep = root.Float("m_flMaximumTimeStep", DefaultTimeStep);
        MinTimeStep = root.Float("m_flMinimumTimeStep");
        MaxTimeStep = MathF.Max(maxStep > 0 ? maxStep : DefaultTimeStep, MinTimeStep);
        PreSimulationTime = root.Float("m_flPreSimulationTime");
        StopSimulationAfter = root.Float("m_flStopSimulationAfterTime");
        MaxDrawDistance = root.Float("m_flMaxDrawDistance");
        CullRadius = root.Float("m_flCullRadius");
        NoDrawTimeToSleep = root.Float("m_flNoDrawTimeToGoToSleep", 8);
        MinCpuLevel = root.Int("m_nMinCPULevel");
        BoundsMin = root.Vec3("m_BoundingBoxMin", new Vector3(-10));
        BoundsMax = root.Vec3("m_BoundingBoxMax", new Vector3(10));
        InfiniteBounds = root.Bool("m_bInfiniteBounds");
        ScreenSpace = root.Bool("m_bScreenSpaceEffect");
        ShouldSort = root.Bool("m_bShouldSort", true);
        SortOverrideCp = root.Int("m_nSortOverridePositionCP", -1);
        DepthSortBias = root.Float("m_flDepthSortBias");
        FirstMultipleOverride = root.Int("m_nFirstMultipleOverride_BackwardCompat", -1);
        GroupId = root.Int("m_nGroupID");
        SnapshotControlPoint = root.Int("m_nSnapshotControlPoint", -1);
        Snapshot = PSnapshot.Get(root.String("m_hSnapshot"));

        PreEmission = Section<PPreEmission>(root["m_PreEmissionOperators"], 1);
        Emitters = Section<PEmitter>(root["m_Emitters"], 2);
        Initializers = Section<PInitializer>(root["m_Initializers"], 3);
        Operators = Section<POperator>(root["m_Operators"], 4);
        Forces = Section<PForce>(root["m_ForceGenerators"], 5);
        Constraints = Section<PConstraint>(root["m_Constraints"], 6);
        Renderers = Section<PRenderer>(root["m_Renderers"], 7);
        ReadDrivers(root["m_controlPointConfigurations"]);
        Children = [.. root["m_Children"].Elements().Select(PChildRef.Read).OfType<PChildRef>()];
    }

    private static Particle ReadBlank(Kv root)
    {
        var color = root.Color255("m_ConstantColor", Vector4.One);
        var blank = new Particle();
        for (int attr = 0; attr < PAttr.Count; attr++)
            blank.SetFloat(attr, PAttr.DefaultFloat(attr));
        return blank with
        {
            Radius = root.Float("m_flConstantRadius", 5),
            Rotation = root.Float("m_flConstantRotation") * PMath.Deg2Rad,
            RotationSpeed = root.Float("m_flConstantRotationSpeed") * PMath.Deg2Rad,
            Lifetime = root.Float("m_flConstantLifespan", 1),
            Color = color.AsVector3(),
            Alpha = color.W,
            Normal = root.Vec3("m_ConstantNormal", Vector3.UnitZ),
            Sequence = root.Int("m_nConstantSequenceNumber"),
            Sequence1 = root.Int("m_nConstantSequenceNumber1"),
        };
    }

    private T[] Section<T>(Kv entries, int section) where T : PFunction
    {
        var functions = new List<T>();
        foreach (var (index, entry) in entries.Elements().Index())
        {
            if (!entry.IsObject || entry.Bool("m_bDisableOperator") || PRegistry.Create(entry.String("_class"), Path) is not T function)
                continue;

            try
            {
                function.LoadBase(entry, this, index, section);
            }
            catch (Exception failure)
            {
                ParticleLog.Warn($"{Path}: {function.ClassName}: {failure.Message}");
                continue;
            }

            if (function.CreateState() is not null)
            {
                function.StateSlot = StateFns.Count;
                StateFns.Add(function);
            }
            function.SectionPos = functions.Count;
            functions.Add(function);
        }
        return [.. functions];
    }

    private void ReadDrivers(Kv configurations)
    {
        Kv? Named(string name) => configurations.Elements().FirstOrDefault(entry => entry.String("m_name") == name);

        foreach (var driver in (Named("game") ?? Named("preview") ?? Kv.Null)["m_drivers"].Elements())
        {
            int cp = driver.Int("m_iControlPoint");
            if (driver.String("m_iAttachType") is "PATTACH_WORLDORIGIN" or "PATTACH_CUSTOMORIGIN")
            {
                CpWorld.Add((cp, driver.Vec3("m_vecOffset"), driver.Vec3("m_angOffset")));
            }
            else if (driver.String("m_attachmentName") is { Length: > 0 } attachment)
            {
                CpAttachments.Add((cp, attachment));
            }
        }
    }
}
