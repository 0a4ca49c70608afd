namespace Kelvo.Sim;

/// <summary>Lays bounty, water and power runes on the map's spots by the match clock.</summary>
public sealed class RuneSpawner : SimComponent
{
    public const string BountySpot = "bounty";
    public const string PowerSpot = "power";

    public readonly List<Spot> spots = [];

    /// <summary>The power runes still to come in this round of all seven.</summary>
    private readonly List<RuneType> bag = [];

    private RuneType? lastPower;
    private float nextWater = Runes.WaterFirst;

    public static RuneSpawner? Instance { get; private set; }
    public float NextBountyTime { get; private set; }
    public float NextPowerTime { get; private set; } = Runes.PowerFirst;

    protected override SimPhase Phase => SimPhase.Spawn;

    public static RuneObject Create(Vector3 world, RuneType type, int spot = -1)
    {
        var rune = new SceneObject("rune_" + type, world, Quaternion.Identity).Add<RuneObject>();
        rune.Type = type;
        rune.Spot = spot;
        rune.CreatedAt = KelvoVision.MatchTime;
        return rune;
    }

    public override void SimTick()
    {
        float now = KelvoVision.MatchTime;
        if (now >= NextBountyTime)
        {
            SpawnBounties(first: NextBountyTime <= 0);
            NextBountyTime += Runes.BountyInterval;
        }

        if (nextWater < Runes.PowerFirst && now >= nextWater)
        {
            if (nextWater > Runes.WaterFirst || !DuelRules.Active)
                SpawnAll(PowerSpot, RuneType.Water);

            nextWater += Runes.PowerInterval;
        }

        if (now >= NextPowerTime)
        {
            NextPowerTime += Runes.PowerInterval;
            SpawnPower();
        }
    }

    public RuneObject Spawn(int spot, RuneType type, bool replace)
    {
        if (replace)
            Clear(spot);

        return Create(spots[spot].world, type, spot);
    }

    public void SpawnAll(string spotType, RuneType rune) => SpotsOf(spotType).ForEach(spot => Spawn(spot, rune, replace: true));

    public void ClearType(string spotType) => SpotsOf(spotType).ForEach(Clear);

    /// <summary>The next power rune: each kind once in seven, and never the same twice in a row.</summary>
    public RuneType NextPower()
    {
        if (bag.Count == 0)
            RefillBag();

        var next = bag[0];
        bag.RemoveAt(0);
        lastPower = next;
        return next;
    }

    protected override void OnCreate()
    {
        Instance = this;
        foreach (var entry in Resources.Json(MapData.Res("map_runes"))?.Items ?? [])
        {
            var place = new Vector3(entry.Float("x"), entry.Float("z"), entry.Float("y"));
            spots.Add(new Spot(entry.Str("type", ""), KelvoHeight.Snap(place * KelvoUnits.ToOstra)));
        }
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    private static void Clear(int spot) => RuneObject.All.FindAll(rune => rune.Spot == spot).ForEach(rune => rune.Remove());

    private List<int> SpotsOf(string type) => [.. Enumerable.Range(0, spots.Count).Where(spot => spots[spot].type == type)];

    private void SpawnBounties(bool first)
    {
        if (first && DuelRules.Active)
            return;

        SpotsOf(BountySpot).ForEach(spot => Spawn(spot, RuneType.Bounty, replace: false));
        if (first)
            SpawnAll(PowerSpot, RuneType.Bounty);
    }

    private void SpawnPower()
    {
        ClearType(PowerSpot);
        if (SpotsOf(PowerSpot) is { Count: > 0 } powerSpots)
            Spawn(powerSpots[SimRandom.Range(0, powerSpots.Count)], NextPower(), replace: true);
    }

    private void RefillBag()
    {
        bag.AddRange(Runes.PowerRunes);
        for (int i = bag.Count - 1; i > 0; i--)
        {
            int other = SimRandom.Range(0, i + 1);
            (bag[i], bag[other]) = (bag[other], bag[i]);
        }

        if (bag[0] == lastPower)
            (bag[0], bag[^1]) = (bag[^1], bag[0]);
    }

    /// <summary>A place for runes: its kind and its position on the ground.</summary>
    public sealed class Spot(string type, Vector3 world)
    {
        public readonly string type = type;
        public readonly Vector3 world = world;
    }
}
