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
        Fx.OfNobody.At(camp.Side == Team.Dire ? DireFx : RadiantFx, camp.Position).Point(0, camp.Position);

    private static void RemoveLostMembers(Camp camp)
    {
        for (int i = camp.Units.Count - 1; i >= 0; i--)
        {
            var member = camp.Units[i];
            if (!member.IsAlive || member.Team != Team.Neutral)
            {
                member.RemoveModifier(member.Find<NeutralCreepLost>());
                camp.Forget(member);
                camp.Units.RemoveAt(i);
            }
        }

        camp.Exhausted = camp.OutOfBatches && camp.Units.Count == 0 && camp.Pending.Count == 0;
    }

    /// <summary>A growth step swaps the idle creeps for a group with one more of the next tier; every third step is a whole tier.</summary>
    private static void Evolve(Camp camp, float now)
    {
        int progress = (StepsPerTier * camp.BaseTier) + Math.Min((int)(now / UpgradeInterval), StepsPerTier * camp.MaxUpgrades);
        if (camp.Progress >= progress)
            return;

        camp.Progress = progress;
        camp.Tier = progress / StepsPerTier;
        DropPending(camp);
        if (StackCount(camp) == 0 && !Blocked(camp, except: camp.Units))
            DismissIdleMembers(camp);

        ChooseNextSpawnType(camp);
        CompleteGroup(camp);
        camp.NextMadeAt = float.PositiveInfinity;
    }

    private static void DismissIdleMembers(Camp camp)
    {
        for (int i = camp.Units.Count - 1; i >= 0; i--)
        {
            if (camp.Units[i] is CreepUnit creep && NeutralAI.Of(creep) is { IsCamped: true, AggroTarget: null })
            {
                camp.Units.RemoveAt(i);
                camp.Forget(creep);
                creep.ForceKill();
            }
        }
    }

    private static void UpdateHint(Camp camp, Team side)
    {
        if (KelvoVision.VisibleAt(camp.Position, side))
            camp.See(side, camp.Units.Count == 0, StackCount(camp));
    }

    private void Begin(float now)
    {
        started = true;
        nextSpawn = firstSpawn;
        foreach (var camp in camps)
        {
            camp.BaseTier = camp.Tier;
            camp.BatchesLeft = camp.BatchLimit;
            camp.Progress = StepsPerTier * camp.Tier;
            ChooseNextSpawnType(camp);
            ScheduleInternal(camp, now);
        }
    }

    private void Think(Camp camp, float now)
    {
        if (camp.Exhausted)
            return;

        RemoveLostMembers(camp);
        Evolve(camp, now);
        camp.Stacker = FindStacker(camp);
        UpdateHint(camp, Team.Radiant);
        UpdateHint(camp, Team.Dire);
        if (now >= camp.NextMadeAt)
        {
            camp.NextMadeAt = float.PositiveInfinity;
            if (SpawnOneUnit(camp))
                ScheduleInternal(camp, now);
        }
    }
}
