namespace Kelvo.Data;

/// <summary>Everything static about the selected map. Positions are metres with y up.</summary>
public static partial class MapData
{
    public const string Default = "kelvo";

    public static readonly List<Vector3> Trees = [];
    public static readonly List<Building> Buildings = [];
    public static readonly List<Lane> Lanes = [];
    public static readonly List<Creep> Creeps = [];
    public static readonly List<Camp> Camps = [];
    public static readonly List<MapObject> Objects = [];
    public static readonly List<Vector3> TormentorSpots = [];
    public static readonly List<RiverPath> RiverPaths = [];
    public static readonly List<Zone> Shops = [];
    public static readonly List<Zone> CourierNoVision = [];
    public static readonly Dictionary<string, Vector3> CourierSpawns = [];
    public static readonly Dictionary<Team, Vector3> Spawns = [];
    public static readonly Dictionary<Team, List<Vector3>> SpawnPoints = [];
    public static readonly Dictionary<string, Vector3> BotSpots = [];
    public static readonly List<Json> Lights = [];

    private static Json? misc;

    public static string Name { get; private set; } = Default;

    /// <summary>Grows whenever the map changes; whoever caches something about the map compares it.</summary>
    public static int Version { get; private set; }

    public static bool Loaded { get; private set; }
    public static Json? Light { get; private set; }

    /// <summary>The map's "map_misc" document (game units); empty when the map has none.</summary>
    public static Json Misc => misc ??= Documents.Read(Res("map_misc")) ?? Json.NewObject();

    public static Rect MinimapBounds => ReadRect("minimap") ?? new Rect(-9472, -9472, 18944, 18944);
    public static Rect CameraBounds => ReadRect("cameraBounds") ?? new Rect(-8448, -9472, 16896, 17920);

    public static void Select(string? map)
    {
        map = string.IsNullOrEmpty(map) ? Default : map;
        if (map != Name)
        {
            Name = map;
            Unload();
        }
    }

    /// <summary>Makes the next <see cref="Load"/>, and every cache that follows <see cref="Version"/>, read the files again.</summary>
    public static void Unload()
    {
        misc = null;
        Loaded = false;
        Version++;
    }

    public static string ResFor(string? map, string file) =>
        map is null or "" or Default ? GameData.Folder + file : $"{GameData.Folder}Maps/{map}/{file}";

    public static string Res(string file) => ResFor(Name, file);

    /// <summary>Fills the lists from the selected map, once. False when the map has no "map_server".</summary>
    /// <exception cref="GameDataException">The file is damaged.</exception>
    public static bool Load() => Loaded = Loaded || Documents.Read(Res("map_server"), ReadServerFile);

    /// <summary>A position from an array of at least three numbers.</summary>
    public static Vector3 V(Json? node, string what = "position")
    {
        var numbers = node.NeedArray(what, 3);
        return new Vector3(numbers[0].NeedFloat(what), numbers[1].NeedFloat(what), numbers[2].NeedFloat(what));
    }

    private static Rect? ReadRect(string key)
    {
        var min = Misc.Block(key).ArrayOrEmpty("min");
        var max = Misc.Block(key).ArrayOrEmpty("max");
        if (min.Count < 2 || max.Count < 2)
            return null;

        float x = min[0]!.AsFloat();
        float y = min[1]!.AsFloat();
        return new Rect(x, y, max[0]!.AsFloat() - x, max[1]!.AsFloat() - y);
    }
}
