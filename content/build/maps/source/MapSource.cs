/*
 * Turns the parsed map file into typed records, all within the constructor, through the small
 * readers at the end of the class. MapEntry does the lookups and throws a MapFault at the first
 * value that is missing or of the wrong kind, so no half-read instance comes out. The start, the
 * shops, the bosses and the bases are instead looked up in Root at each access, so a mistake there
 * shows only when they are used.
 */
namespace Kelvo.Content;

/// <summary>A map file, with the primitives that shape the ground read into records.</summary>
public sealed class MapSource
{
    /// <summary>
    /// The living side has to come first: Start and IsLivingSide pick the sides by position, so
    /// swapping the words would swap their meaning.
    /// </summary>
    public static readonly string[] Sides = ["living", "burnt"];

    /// <summary>
    /// Each key must be present under "objects", if only with an empty list, since the indexer of
    /// MapEntry throws on a missing one.
    /// </summary>
    private static readonly (string Key, string Group)[] FixtureGroups =
    [
        ("shrines", "npc_kelvo_xp_fountain"),
        ("pools", "npc_kelvo_lotus_pool"),
        ("outposts", "npc_kelvo_watch_tower"),
        ("gates", "npc_kelvo_unit_twin_gate"),
        ("watchers", "npc_kelvo_lantern"),
    ];

    /// <summary>
    /// LevelHeight and Water must be set before Ramps, because ReadRamp turns levels into heights
    /// with them; read earlier, Water would still be null.
    /// </summary>
    public MapSource(Json json)
    {
        Root = new MapEntry(json);
        var grid = Root["grid"];
        var ground = Root["ground"];
        var forest = Root["forest"];
        Grid = new MapGrid(grid["cells"].Whole, grid["cell"].Number, grid["origin"].Number);
        LevelHeight = grid["levelHeight"].Number;
        BaseLevel = ground["baseLevel"].Whole;
        Water = new WaterSettings(Root["water"]);
        Playable = Root["board"]["playable"].Shape();
        Patches = Read(ground["shapes"], e => new GroundPatch(e, e.Shape(), e["level"].Whole, e.Flag("closed"), e.Flag("bare")));
        Ramps = Read(ground["ramps"], ReadRamp);
        Lanes = Read(Root["lanes"]["lines"], e => new MapLane(e, e.Band("line")));
        Woods = Read(forest["woods"], ReadWood);
        // The file gives the full width of a path, so 200 becomes a half width of 100.
        Openings =
        [
            .. Read(forest["paths"], e => new Opening(e.Band("line").WithHalfWidth(e["width"].Number / 2), e.Flag("straight"))),
            .. Read(forest["clearings"], e => new Opening(e.Shape(), e.Flag("straight"))),
        ];
        Buildings = Read(Root["buildings"], ReadBuilding);
        Camps = Read(Root["camps"], e => new MapCamp(e, e.At, e["clearing"].Number));
        Fixtures = [.. FixtureGroups.SelectMany(kind => Read(Root["objects"][kind.Key], e => ReadFixture(e, kind.Group)))];
    }

    public MapEntry Root { get; }

    public string Name => Root["name"].Text;

    public MapGrid Grid { get; }

    public double LevelHeight { get; }

    public int BaseLevel { get; }

    public WaterSettings Water { get; }

    public MapShape Playable { get; }

    public GroundPatch[] Patches { get; }

    public Ramp[] Ramps { get; }

    public MapLane[] Lanes { get; }

    public Wood[] Woods { get; }

    public Opening[] Openings { get; }

    public MapBuilding[] Buildings { get; }

    public MapCamp[] Camps { get; }

    public MapFixture[] Fixtures { get; }

    /// <summary>The place from which all walkable ground must be reachable.</summary>
    public MapPoint Start => Base(Sides[0])["fountain"].Point;

    /// <summary>Where the keepers of the home shops and the secret shops stand.</summary>
    public IEnumerable<MapEntry> ShopKeepers =>
        Sides.Select(side => Base(side)["homeShop"]).Concat(Root["shops"].Items).Select(shop => shop["keeper"]);

    /// <summary>The pits of the main boss; null on a map without one.</summary>
    public MapEntry? MainBoss => Root["bosses"].Optional("main");

    /// <summary>The two places of the second boss, the living side's first; none on a map without it.</summary>
    public IEnumerable<MapEntry> SecondBossSpots => Root["bosses"].Optional("second") is { } spots ? Sides.Select(side => spots[side]) : [];

    public MapEntry Base(string side) => Root["bases"][side];

    /// <summary>
    /// Tests only the low end of the ramp, against each lane's line with the ramp's half width in
    /// place of the lane's own.
    /// </summary>
    public bool CarriesLane(Ramp ramp) => Lanes.Any(lane => lane.Band.WithHalfWidth(ramp.Width / 2).Covers(ramp.Low));

    public int TeamOf(string side) => Base(side)["team"].Whole;

    public static bool IsLivingSide(MapEntry side) => side.OneOf((Sides[0], true), (Sides[1], false));

    private static T[] Read<T>(MapEntry list, Func<MapEntry, T> read) => [.. list.Items.Select(read)];

    private static Wood ReadWood(MapEntry e) =>
        new(e.Shape(), e["rows"].OneOf(("east", true), ("north", false)), e.Optional("ragged")?.Number ?? 0, e.Flag("garden"));

    private static MapFixture ReadFixture(MapEntry e, string group) =>
        new(e, group, e.At, e.Optional("footprint")?.Number ?? 0, e["clear"].Number);

    /// <summary>
    /// The hull belongs to the kind, not to the single building. An unknown kind is reported at the
    /// building that names it.
    /// </summary>
    private MapBuilding ReadBuilding(MapEntry e)
    {
        string kind = e["kind"].Text;
        var properties = Root["buildingKinds"].Optional(kind) ?? throw e.Error($"there is no building kind \"{kind}\"");
        return new MapBuilding(e, kind, e.At, properties["hull"].Number, IsLivingSide(e["side"]));
    }

    private Ramp ReadRamp(MapEntry e)
    {
        // Level 0 takes the height of the bank instead of zero. With a level height of 128, the
        // levels [0, 2] give BankHeight and 256. Whole drops fractions, so 0.5 counts as level 0
        // too.
        double HeightOf(MapEntry level) => level.Whole == 0 ? Water.BankHeight : level.Whole * LevelHeight;
        return new Ramp(e, e["low"].Point, e["high"].Point, e["width"].Number, HeightOf(e["levels"][0]), HeightOf(e["levels"][1]));
    }
}
