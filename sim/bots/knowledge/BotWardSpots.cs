namespace Kelvo.Sim;

/// <summary>
/// The places where bots plant wards: level ground at the edge of a drop or beside a camp, away from the bases. The map is scanned one
/// row in each step. Coordinates are game units.
/// </summary>
public static class BotWardSpots
{
    private const int Step = 250;
    private const int From = -6000;
    private const int To = 6000;
    private const float BaseDist = 6000;
    private const float CampBox = 8;
    private const float Probe = 400;
    private const int Probes = 8;
    private const float Cliff = 96;
    private const float Tree = 150;
    private const float Thin = 600;

    /// <summary>The height of one terrace.</summary>
    private const int Level = 128;

    private static readonly List<Vector3> found = [];
    private static int nextRow = From;
    private static int lastStep = -1;

    public static bool Ready => nextRow > To;

    /// <summary>Empty until the scan is finished.</summary>
    public static IReadOnlyList<Vector3> All => Ready ? found : [];

    public static void BuildStep()
    {
        if (Ready || lastStep == SimTime.Tick)
            return;

        lastStep = SimTime.Tick;
        for (int x = From; x <= To && KelvoHeight.Ready; x += Step)
            Consider(KelvoHeight.Snap(new Vector3(x, 0, nextRow) * KelvoUnits.ToOstra));

        nextRow += Step;
    }

    [ClearAtWorldStart]
    public static void Reset()
    {
        found.Clear();
        nextRow = From;
        lastStep = -1;
    }

    private static int HeightAt(Vector3 point) => Maths.RoundEven(KelvoHeight.Sample(point) * KelvoUnits.FromOstra);

    private static void Consider(Vector3 point)
    {
        if (HeightAt(point) % Level == 0 && !NearBase(point) && !NearCampBox(point, WardMode.Scatter) && Overlooks(point)
            && KelvoNav.Walkable(point) && !NearEarlierSpot(point) && Trees.Nearest(point, KelvoUnits.U(Tree)) is null)
        {
            found.Add(point);
        }
    }

    /// <summary>Whether there is a drop or a camp beside the point, and no wall.</summary>
    private static bool Overlooks(Vector3 point)
    {
        int height = HeightAt(point);
        bool worthSeeing = false;
        for (int i = 0; i < Probes; i++)
        {
            var probe = point + (Kit.Bearing(i * 360f / Probes) * KelvoUnits.U(Probe));
            int rise = HeightAt(probe) - height;
            if (rise > Cliff)
                return false;

            worthSeeing |= rise < -Cliff || NearCampBox(probe);
        }

        return worthSeeing;
    }

    private static bool NearBase(Vector3 point)
    {
        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building.Kind == BuildingKind.Fountain && building.DistanceFrom(point) < BaseDist)
                return true;
        }

        return false;
    }

    private static bool NearCampBox(Vector3 point, float margin = 0)
    {
        foreach (var camp in MapData.Camps)
        {
            if (KelvoUnits.Flat(point, Vector3.Clamp(point, camp.Box.Min, camp.Box.Max)) <= CampBox + margin)
                return true;
        }

        return false;
    }

    private static bool NearEarlierSpot(Vector3 point)
    {
        foreach (var spot in found)
        {
            if (KelvoUnits.Flat(point, spot) < Thin)
                return true;
        }

        return false;
    }
}
