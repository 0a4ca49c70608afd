namespace Kelvo.Client;

/// <summary>Finds the buildings and map objects that the drawn map already holds, and their entries in the map's data.</summary>
internal sealed class MapViews
{
    /// <summary>A map object's model stands within this many metres of its simulated position.</summary>
    private const float MapObjectTolerance = 4;

    public SceneObject? Root
    {
        get => field ??= Scenes.Find<KelvoInstancedRenderer>()?.Object.Parent;
        set;
    }

    private SceneObject? Entities => Root?.Find("Entities");

    /// <summary>A building's key is its group, a slash and its name.</summary>
    public SceneObject? Building(string? key) => key is null ? null : Entities?.Find(key);

    public MapData.Building? EntryOf(string? key) =>
        MapData.Buildings.FindLastIndex(entry => $"{entry.Group}/{entry.Name}" == key) is >= 0 and var index
            ? MapData.Buildings[index]
            : null;

    public SceneObject? MapObject(string? group, Vector3 position) => Building(group)?.Children
        .Where(child => Vector3.Distance(child.Position, position) < MapObjectTolerance)
        .MinBy(child => Vector3.Distance(child.Position, position));
}
