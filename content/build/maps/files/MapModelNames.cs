namespace Kelvo.Content;

/// <summary>The names of the models that show buildings.</summary>
public static class MapModelNames
{
    private const int HighestTowerLook = 3;

    public static string Side(bool living) => MapSource.Sides[living ? 0 : 1];

    public static string Of(MapBuilding building)
    {
        string variant = building.Kind switch
        {
            "tower" => Math.Min(building.Entry["tier"].Whole, HighestTowerLook).ToString(),
            "barracks" => building.Entry.Name.Contains("melee") ? "_melee" : "_ranged",
            _ => "",
        };
        return $"{Side(building.Living)}_{building.Kind}{variant}";
    }

    /// <summary>The path under which the game asks for a model in one of its two damaged states.</summary>
    public static string Damaged(string model, int level) => $"models/world/{model}_damaged{level}.qmdl";
}
