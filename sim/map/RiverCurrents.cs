namespace Kelvo.Sim;

/// <summary>The currents of the river. They do not carry anybody yet.</summary>
public sealed class RiverCurrents : Component
{
    public static RiverCurrents? Create()
    {
        if (MapData.RiverPaths.Count > 0)
            return new SceneObject(nameof(RiverCurrents)).Add<RiverCurrents>();

        if (MapData.Name == MapData.Default)
            Log.Warning("[Kelvo] в map_server.json нет течений реки");

        return null;
    }
}
