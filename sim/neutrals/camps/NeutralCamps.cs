namespace Kelvo.Sim;

/// <summary>
/// The neutral camps of the map. Every minute each camp whose box is clear releases a group; camps grow as the match goes on.
/// </summary>
public sealed partial class NeutralCamps : SimComponent
{
    public const float FxLead = 2;
    public const float UpgradeInterval = 299.99f;

    private const int StepsPerTier = 3;
    private const string RadiantFx = "particles/world_environmental_fx/radiant_creep_spawn.qpcf";
    private const string DireFx = "particles/world_environmental_fx/dire_creep_spawn.qpcf";

    /// <summary>While set, no camp releases.</summary>
    public static bool NoSpawning;

    public List<Camp> camps = [];
    public float firstSpawn = 60;
    public float interval = 60;

    private float nextSpawn;
    private bool spawnAnnounced;
    private bool started;

    public static NeutralCamps? Instance { get; private set; }

    protected override SimPhase Phase => SimPhase.Spawn;

    public override void SimTick()
    {
        float now = KelvoVision.MatchTime;
        if (now < 0)
            return;

        if (!started)
            Begin(now);

        foreach (var camp in camps)
            Think(camp, now);

        if (!spawnAnnounced && now >= nextSpawn - FxLead)
        {
            spawnAnnounced = true;
            camps.ForEach(ShowSpawnEffect);
        }

        if (now >= nextSpawn)
        {
            nextSpawn = interval * MathF.Floor((now / interval) + 1);
            spawnAnnounced = false;
            foreach (var camp in camps)
                Release(camp, now);
        }
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        camps.ForEach(DropPending);
    }

    private static void ShowSpawnEffect(Camp camp) =>
        Fx.At(camp.Side == Team.Dire ? DireFx : RadiantFx, camp.position).Point(0, camp.position);

    private static void RemoveLostMembers(Camp camp)
    {
        for (int i = camp.units.Count - 1; i >= 0; i--)
        {
            var member = camp.units[i];
            if (!member.IsAlive || member.Team != Team.Neutral)
            {
                member.RemoveModifier(member.Find<NeutralCreepLost>());
                camp.Forget(member);
                camp.units.RemoveAt(i);
            }
        }

        camp.exhausted = camp.OutOfBatches && camp.units.Count == 0 && camp.pending.Count == 0;
    }

    /// <summary>A growth step swaps the idle creeps for a group with one more of the next tier; every third step is a whole tier.</summary>
    private static void Evolve(Camp camp, float now)
    {
        int progress = (StepsPerTier * camp.baseType) + Math.Min((int)(now / UpgradeInterval), StepsPerTier * camp.maxUpgrades);
        if (camp.progress >= progress)
            return;

        camp.progress = progress;
        camp.type = progress / StepsPerTier;
        DropPending(camp);
        if (StackCount(camp) == 0)
            DismissIdleMembers(camp);

        ChooseNextSpawnType(camp);
        CompleteGroup(camp);
        camp.internalAt = float.PositiveInfinity;
    }

    private static void DismissIdleMembers(Camp camp)
    {
        for (int i = camp.units.Count - 1; i >= 0; i--)
        {
            if (camp.units[i] is CreepUnit creep && NeutralAI.Of(creep) is { IsCamped: true, AggroTarget: null })
            {
                camp.units.RemoveAt(i);
                camp.Forget(creep);
                creep.ForceKill();
            }
        }
    }

    private static void UpdateHint(Camp camp, Team side)
    {
        if (KelvoVision.VisibleAt(camp.position, side))
            camp.See(side, camp.units.Count == 0, StackCount(camp));
    }

    private void Begin(float now)
    {
        started = true;
        nextSpawn = firstSpawn;
        foreach (var camp in camps)
        {
            camp.baseType = camp.type;
            camp.batchesLeft = camp.batchLimit;
            camp.progress = StepsPerTier * camp.type;
            ChooseNextSpawnType(camp);
            ScheduleInternal(camp, now);
        }
    }

    private void Think(Camp camp, float now)
    {
        if (camp.exhausted)
            return;

        RemoveLostMembers(camp);
        Evolve(camp, now);
        camp.stacker = FindStacker(camp);
        UpdateHint(camp, Team.Radiant);
        UpdateHint(camp, Team.Dire);
        if (now >= camp.internalAt)
        {
            camp.internalAt = float.PositiveInfinity;
            if (SpawnOneUnit(camp))
                ScheduleInternal(camp, now);
        }
    }
}
