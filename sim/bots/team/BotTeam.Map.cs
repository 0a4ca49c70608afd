namespace Kelvo.Sim;

// What the team knows of map objects, and where it may plant wards.
public sealed partial class BotTeam
{
    private const float ObjectMemory = 1;

    /// <summary>The map's ward spots that no enemy tower watches.</summary>
    public readonly List<Vector3> WardSpots = [];

    private readonly HashSet<MapObject> readyShrines = [];
    private readonly Dictionary<MapObject, float> objectSeen = [];
    private Cadence listingWardSpots;

    /// <summary>A charge is announced to everybody; that it has been taken, the team learns only by sight.</summary>
    public bool ShrineReady(MapObject shrine) => readyShrines.Contains(shrine);

    public bool SeenRecently(MapObject mapObject) => objectSeen.TryGetValue(mapObject, out float at) && SimTime.Now - at <= ObjectMemory;

    private void UpdateObjects()
    {
        foreach (var mapObject in MapObject.All)
        {
            bool visible = KelvoVision.VisibleAt(mapObject.Position, Team);
            if (visible)
                objectSeen[mapObject] = SimTime.Now;

            if (mapObject is WisdomShrine { State: WisdomShrine.Charged })
                readyShrines.Add(mapObject);
            else if (visible)
                readyShrines.Remove(mapObject);
        }
    }

    private void UpdateWardLocations()
    {
        BotWardSpots.BuildStep();
        if (!BotWardSpots.Ready || !listingWardSpots.Due(15, 20))
            return;

        WardSpots.Clear();
        for (int i = 0; i < BotWardSpots.All.Count; i++)
        {
            if (!WatchedByEnemyTower(BotWardSpots.All[i]))
                WardSpots.Add(BotWardSpots.All[i]);
        }
    }

    private bool WatchedByEnemyTower(Vector3 point)
    {
        foreach (var tower in UnitCensus.Towers)
        {
            if (tower.Team != Team && tower.Reaches(point))
                return true;
        }

        return false;
    }
}
