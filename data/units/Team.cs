namespace Kelvo.Data;

/// <summary>The side something belongs to. As a filter or an audience, None means everybody.</summary>
public enum Team
{
    None = 0,
    Radiant = 2,
    Dire = 3,
    Neutral = 4,
}

/// <summary>What is known of the two playing sides.</summary>
public static class Teams
{
    /// <summary>The opposing one of the two playing sides.</summary>
    public static Team Other(this Team team) => team == Team.Radiant ? Team.Dire : Team.Radiant;

    /// <summary>The word for a playing side in the names of resources, map entries and speech criteria.</summary>
    public static string Word(this Team team) => team == Team.Radiant ? "radiant" : "dire";
}
