namespace Kelvo.Client;

/// <summary>The painted place that each hero stands before in the menu.</summary>
public static class HeroPlaces
{
    private const string Folder = "LoadoutBg/";

    private static Json Places => field ??= Resources.Json(Folder + "places") ?? Json.NewObject();

    /// <summary>The path of the whole picture; null for a hero without a place.</summary>
    public static string? Backdrop(string npc) => Places.Str(npc) is { } place ? Folder + place : null;

    /// <summary>The middle of the place, in the shape of a hero card.</summary>
    public static Texture? CardGround(string npc) =>
        Places.Str(npc) is { } place ? Resources.Load<Texture>($"{Folder}Cards/{place}") : null;
}
