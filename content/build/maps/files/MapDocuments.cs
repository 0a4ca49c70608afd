/*
 * Produces the data files of one map as pairs of name and bytes, one at a time as the caller asks
 * for them. The two binary files are built first, since the seal needs both; the JSON documents
 * follow, each composed as an object and turned into bytes by ToJson. Positions composed in this
 * class stay in game units, whereas ServerDocument gives its positions in metres.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvo.Content;

/// <summary>The files of one map that the simulation and the HUD read.</summary>
public sealed class MapDocuments(MapLayout layout)
{
    private const int ByTimeOfDay = 0;
    private const int AboveLowQuality = 2;
    private const int AmbienceSeed = 411;
    private const int FogAtTheHorizon = 2;

    /// <summary>
    /// Properties that are null are left out, so a map without a main boss has no "roshan" in
    /// map_misc.json at all.
    /// </summary>
    private static readonly JsonSerializerOptions Options = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };
    private static readonly double[] HorizonFog = [-2, -1, 0, 0.09];
    private static readonly string[] RuneTypes = ["power", "bounty"];

    private static readonly Dictionary<string, string> MarkerTypes = new()
    {
        ["tower"] = "tower",
        ["barracks"] = "rax",
        ["main"] = "ancient",
        ["fountain"] = "fountain",
    };

    private readonly MapEntry root = layout.Source.Root;

    /// <summary>Each file's name with its extension, and its content.</summary>
    public IEnumerable<(string File, byte[] Bytes)> All()
    {
        byte[] grid = NavigationFile.Write(layout);
        byte[] heights = HeightFile.Write(layout);
        // Needs both finished arrays and runs before either is yielded, so the caller gets them
        // only after this call.
        Sim.MapSeal.Write(grid, heights);
        yield return ("kelvo_gnv.bytes", grid);
        yield return ("vhcg.bytes", heights);
        yield return ("map_server.json", ToJson(new ServerDocument(layout).Compose()));
        yield return ("map_misc.json", ToJson(Misc()));
        yield return ("map_runes.json", ToJson(Runes()));
        yield return ("map_buildings.json", ToJson(BuildingMarkers()));
        yield return ("world_particles.json", ToJson(Ambience()));
        yield return ("KelvoSky.json", ToJson(Sky()));
    }

    /// <summary>
    /// Queries inside a document are deferred and run only here, so a bad map entry can raise its
    /// error during serialization.
    /// </summary>
    private static byte[] ToJson(object document) => JsonSerializer.SerializeToUtf8Bytes(document, Options);

    private static JsonElement AsWritten(MapEntry entry) => JsonElement.Parse(entry.Json.ToString());

    private object Misc() => new
    {
        minimap = AsWritten(root["board"]["minimap"]),
        cameraBounds = AsWritten(root["board"]["camera"]),
        tilegrid = AsWritten(root["sight"]),
        soundscape = AsWritten(root["sound"]),
        roshan = layout.Source.MainBoss is { } boss ? Pits(boss) : null,
    };

    private object Pits(MapEntry boss) =>
        new { day = WithHeight(boss["day"].At), night = WithHeight(boss["night"].At), mid = WithHeight(boss["way"].Point) };

    private IEnumerable<object> Runes() =>
        from type in RuneTypes
        from rune in root["runes"][type].Items
        select new { type, x = rune.At.X, y = rune.At.Y, z = layout.Terrain.HeightAt(rune.At) };

    /// <summary>
    /// The filter must stay in front of the select, whose lookup would throw for a kind that
    /// MarkerTypes lacks.
    /// </summary>
    private IEnumerable<object> BuildingMarkers() =>
        from building in layout.Source.Buildings
        where MarkerTypes.ContainsKey(building.Kind)
        select new { type = MarkerTypes[building.Kind], team = building.Living ? "r" : "d", x = building.At.X, y = building.At.Y };

    /// <summary>One pair of cube maps serves all light regions: their sun stands where the map's light comes from.</summary>
    private object Sky() => new
    {
        shader = "Kelvo/Sky",
        lightInfos = root["lights"].Items.Select(light => new
        {
            name = light.Name,
            skyDay = SkyStep.Folder + "day",
            skyNight = SkyStep.Folder + "night",
            skyFogType = FogAtTheHorizon,
            angularFog = HorizonFog,
        }),
    };

    private object Ambience()
    {
        var areas = root["ambience"].Items;
        // Areas with the same effect share one index: effects a, b, a give the list a, b, and the
        // places of the third area carry 0.
        var fx = areas.Select(area => area["fx"].Text).Distinct().ToList();
        var list = new List<double[]>();
        foreach (var area in areas)
        {
            var (type, day, night) =
                area["when"].OneOf(("always", (AboveLowQuality, 1, 1)), ("day", (ByTimeOfDay, 1, 0)), ("night", (ByTimeOfDay, 0, 1)));
            // The seed is set once per area from the entries so far: if the first area adds 20,
            // the second uses 431. Changing the number of places in an early area therefore
            // reseeds the later ones.
            foreach (var place in Scatter.Over(area.Shape(), area["spacing"].Number, AmbienceSeed + list.Count))
            {
                // Where the ground lies under water, the effect is placed at the surface. The
                // casts cut fractions off toward zero.
                double height = Math.Max(layout.Terrain.HeightAt(place), layout.Source.Water.Surface);
                list.Add([fx.IndexOf(area["fx"].Text), (int)place.X, (int)place.Y, (int)height, 0, 0, 0, type, day, night, 0, -1, 0, 0, 0]);
            }
        }

        return new { fx, list };
    }

    private double[] WithHeight(MapPoint point) => [point.X, point.Y, layout.Terrain.HeightAt(point)];
}
