namespace Kelvo.Client;

/// <summary>The painted place that each hero stands before in the menu.</summary>
public static class HeroPlaces
{
    private const string Folder = "LoadoutBg/";

    private static Json Places => field ??= Resources.Json(Folder + "places") ?? Json.NewObject();

    /// <summary>The path of the whole picture; null for a hero without a place.</summary>
    public static string? Backdrop(string npc) => Places.Str(npc) is { } place ? Folder + place : null;

    /// <summary>The middle of the place in the shape of a hero card, with the lights that the hero has on the stage.</summary>
    public static FigurePortrait.Place? ForCard(string npc)
    {
        if (Places.Str(npc) is not { } place || Resources.Load<Texture>($"{Folder}Cards/{place}") is not { } ground)
            return null;

        var lights = GameData.LoadoutPortrait(npc);
        return new FigurePortrait.Place(
            ground,
            KelvoHeroLighting.Rgb(lights?["PortraitLightColor"], LightingPreset.Day.Sun),
            KelvoHeroLighting.Rgb(lights?["PortraitAmbientColor"], LightingPreset.Day.Rim));
    }
}
