namespace Kelvo.Content.Tests;

/// <summary>Spoils the real map in one place, and expects the check to name that line.</summary>
public sealed class MapCheckTests
{
    private static readonly string MapText = File.ReadAllText(FindMap());

    [Theory]
    [InlineData("\"ramps\": [", "\"ramps\": [", null, null)]
    [InlineData("\"shapes\": [", "\"shapes\": [\n{\"name\": \"island\", \"disc\": [-5000, -2900, 300], \"level\": 3},", "\"island\"",
        "cut off")]
    [InlineData("\"at\": [-2848, -2464]", "\"at\": [-2850, -2464]", "-2850", "centre of a cell")]
    [InlineData("\"at\": [-2848, -2464]", "\"at\": [-2336, -2336]", "[-2330, -2370]", "is blocked")]
    [InlineData("\"at\": [-1560, 1560]", "\"at\": [-9000, 1560]", "[-9000, 1560]", "nobody can stand")]
    [InlineData("\"steepest\": 58", "\"steepest\": 24", "rune stairs", "leads nowhere")]
    [InlineData("\"inWater\": true", "\"inWater\": false", "frog camp", "in the water")]
    [InlineData("\"partner\": \"soot camp\"", "\"partner\": \"sooty camp\"", "sooty", "half a turn")]
    [InlineData("\"at\": [2500, -5800]", "\"at\": [2510, -5800]", "honey camp", "half a turn")]
    [InlineData("\"partner\": \"soot camp\", ", "", "honey camp", "no partner")]
    [InlineData("\"box\": [380, 340]", "\"box\": [2000, 2000]", "honey camp", "boxes")]
    public void A_fault_is_reported_with_its_line(string original, string spoiled, string? onLineWith, string? message)
    {
        Assert.Contains(original, MapText);
        string text = MapText.Replace(original, spoiled);

        var faults = new MapCheck(new MapLayout(new MapSource(Json.Parse(text, "kelvo.json")))).Run();

        if (message is null)
            Assert.Empty(faults);
        else
            Assert.Contains(
                faults, fault => fault.Message.Contains(message) && text.Split('\n')[fault.Node.Line - 1].Contains(onLineWith!));
    }

    [Fact]
    public void A_missing_value_names_its_entry()
    {
        string text = MapText.Replace("\"disc\": [3990, -5090, 400], \"level\": 0", "\"disc\": [3990, -5090, 400]");

        var fault = Assert.Throws<MapFault>(() => new MapSource(Json.Parse(text, "kelvo.json")));

        Assert.Contains("\"level\" is missing", fault.Message);
        Assert.Contains("frog cove", text.Split('\n')[fault.Node.Line - 1]);
    }

    [Fact]
    public void The_drawn_ground_lies_where_units_walk()
    {
        const double AnkleDeep = 10;
        var layout = new MapLayout(new MapSource(Json.Parse(MapText)));
        var relief = layout.Relief;

        var gaps = layout.Walkable.Positions()
            .Where(cell => layout.Walkable[cell.I, cell.J])
            .Select(cell => layout.Source.Grid.Centre(cell.I, cell.J))
            .Select(place => (Place: place, Gap: Math.Abs(relief.HeightAt(place) - layout.Terrain.HeightAt(place))));

        var worst = gaps.MaxBy(entry => entry.Gap);
        Assert.True(worst.Gap <= AnkleDeep, $"{worst.Gap} units at {worst.Place}");
    }

    private static string FindMap()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(folder.FullName, "content", "maps")))
            folder = folder.Parent!;
        return Path.Combine(folder.FullName, "content", "maps", "kelvo.json");
    }
}
