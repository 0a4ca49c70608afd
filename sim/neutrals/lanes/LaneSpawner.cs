namespace Kelvo.Sim;

/// <summary>
/// Sends a wave down every lane each half minute. The creeps are made one by one beforehand and only woken at the release.
/// </summary>
public sealed partial class LaneSpawner : SimComponent
{
    private const float WaveLead = 3;
    private const int BaseMelee = 3;
    private const int SiegeEvery = 10;
    private const int FirstFlagWave = 4;

    private static readonly float[] MeleeSteps = [900, 1800, 2700];
    private static readonly float[] RangedSteps = [2400];
    private static readonly float[] SiegeSteps = [1800, 3600];

    public List<Lane> lanes = [];
    public float waveInterval = 30;
    public int maxPerLane = 16;
    public bool spawnOnStart = true;

    /// <summary>While set no wave is prepared, and one that is prepared is thrown away when its time comes.</summary>
    public bool Paused;

    private readonly List<Pending> pending = [];
    private int waves;
    private bool prepared;

    private enum CreepKind
    {
        Siege,
        Ranged,
        Melee,
    }

    public static LaneSpawner? Instance { get; private set; }

    /// <summary>The match time of the next release.</summary>
    public float NextWave { get; private set; }

    protected override SimPhase Phase => SimPhase.Spawn;

    /// <summary>The last word of a lane's name: "top", "mid" or "bot".</summary>
    public static string LaneName(Lane lane) => lane.Name[(lane.Name.LastIndexOf(' ') + 1)..];

    public override void SimTick()
    {
        float now = KelvoVision.MatchTime;
        if (!prepared && !Paused && now >= NextWave - waveInterval)
            Prepare(now);

        if (prepared && !Paused)
            pending.ForEach(static wave => wave.MakeIfDue(KelvoVision.MatchTime));

        if (now >= NextWave)
        {
            NextWave += waveInterval;
            Release();
        }
    }

    /// <summary>Releases an extra wave on every lane; the schedule stays as it is.</summary>
    public void SpawnWaveNow()
    {
        var wave = Composition(KelvoVision.MatchTime);
        lanes.ForEach(lane => ReleaseLane(Plan(lane, wave)));
    }

    public int PreparedCount(int lane) => lane < pending.Count ? pending[lane].Made.Count : 0;

    /// <summary>What the next wave holds when released at a match time. Every call counts as a wave.</summary>
    public Wave Composition(float at)
    {
        int number = waves++;
        float time = MathF.Max(0, at + WaveLead);
        return new Wave(
            melee: BaseMelee + Steps(MeleeSteps, time),
            ranged: 1 + Steps(RangedSteps, time),
            siege: number > 0 && number % SiegeEvery == 0 ? 1 + Steps(SiegeSteps, time) : 0,
            flag: number >= FirstFlagWave && number % 2 == 0);
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnStart() => NextWave = spawnOnStart ? 0 : waveInterval;

    protected override void OnDestroy()
    {
        DiscardPending();
        if (Instance == this)
            Instance = null;
    }

    private static int Steps(float[] steps, float time) => steps.Count(step => time > step);

    private static Pending Plan(Lane lane, Wave wave)
    {
        var plan = new Pending(lane);
        if (DuelRules.LaneEnabled(lane.Name))
        {
            string side = lane.Team == Team.Radiant ? "goodguys" : "badguys";
            int flags = wave.flag ? 1 : 0;
            Add(wave.siege, $"npc_kelvo_{side}_siege", CreepKind.Siege);
            Add(wave.ranged, $"npc_kelvo_creep_{side}_ranged", CreepKind.Ranged);
            Add(wave.melee - flags, $"npc_kelvo_creep_{side}_melee", CreepKind.Melee);
            Add(flags, $"npc_kelvo_creep_{side}_flagbearer", CreepKind.Melee);
        }

        return plan;

        void Add(int count, string npc, CreepKind kind) =>
            plan.Creeps.AddRange(Enumerable.Repeat((Upgraded(npc, lane, kind == CreepKind.Melee), kind), count));
    }

    /// <summary>The stronger kind of a creep that marches once the enemy's barracks have fallen.</summary>
    private static string Upgraded(string npc, Lane lane, bool melee)
    {
        var enemy = lane.Team.Other();
        string upgraded = npc;
        if (BuildingUnit.AllBarracksDown(enemy))
            upgraded += "_upgraded_mega";
        else if (BuildingUnit.BarracksDown(enemy, LaneName(lane), melee))
            upgraded += "_upgraded";

        return GameData.HasUnit(upgraded) ? upgraded : npc;
    }

    private void Prepare(float now)
    {
        prepared = true;
        var wave = Composition(NextWave);
        foreach (var lane in lanes)
        {
            var plan = Plan(lane, wave);
            float share = waveInterval / Math.Max(1, plan.Creeps.Count);
            plan.Interval = share - SimRandom.Range(0.5f, 0.5f * share);
            plan.NextAt = now + plan.Interval;
            pending.Add(plan);
        }
    }

    private void Release()
    {
        if (!Paused)
            pending.ForEach(ReleaseLane);

        DiscardPending();
    }

    private void DiscardPending()
    {
        pending.ForEach(static wave => wave.Made.ForEach(static creep => creep.Destroy()));
        pending.Clear();
        prepared = false;
    }

    /// <summary>How many creeps of each kind a wave holds; a flagbearer takes the place of one melee creep.</summary>
    public readonly struct Wave(int melee, int ranged, int siege, bool flag)
    {
        public readonly int melee = melee;
        public readonly int ranged = ranged;
        public readonly int siege = siege;
        public readonly bool flag = flag;
    }

    /// <summary>One team's way down one lane.</summary>
    public sealed class Lane
    {
        public string Name = "";
        public Team Team;
        public Vector3 Spawn;
        public Vector3[] Path = [];
    }

    /// <summary>One lane's share of a wave, and the inactive creeps made for it so far.</summary>
    private sealed class Pending(Lane lane)
    {
        public readonly Lane Lane = lane;
        public readonly List<(string Npc, CreepKind Kind)> Creeps = [];
        public readonly List<SceneObject> Made = [];
        public float Interval;
        public float NextAt;

        public bool Complete => Made.Count >= Creeps.Count;

        public void MakeIfDue(float now)
        {
            if (!Complete && now >= NextAt)
            {
                NextAt += Interval;
                Make();
            }
        }

        public void Make()
        {
            var creep = new SceneObject(Creeps[Made.Count].Npc, Lane.Spawn, Quaternion.Identity, active: false);
            creep.Add<CreepUnit>().IsLaneCreep = true;
            creep.Add<CreepAI>().path = Lane.Path;
            Made.Add(creep);
        }
    }
}
