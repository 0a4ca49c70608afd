namespace Kelvo.Sim;

/// <summary>The heights of the selected map's ground and water. It loads itself on first use.</summary>
[SurvivesWorld]
public static class KelvoHeight
{
    public const string FileName = "vhcg";

    /// <summary>The height, in game units, that stands for none.</summary>
    public const float None = -16384;

    private static HeightField? heights;
    private static int loadedVersion = -1;

    public static bool Ready => Field is not null;

    private static HeightField? Field
    {
        get
        {
            if (loadedVersion != MapData.Version)
                Load();
            return heights;
        }
    }

    public static void Load()
    {
        loadedVersion = MapData.Version;
        heights = HeightField.Read(Resources.Bytes(MapData.Res(FileName)));
    }

    /// <summary>The ground height, all in game units. Beyond the map it is the height at its edge.</summary>
    public static float Ground(float x, float y) => Field?.Ground(x, y) ?? None;

    /// <summary>The height of the water's surface, all in game units.</summary>
    public static float Water(float x, float y) => Field?.Water(x, y) ?? None;

    /// <summary>The ground height under a scene position, in metres.</summary>
    public static float Sample(Vector3 world, float fallback = 0) =>
        Field is { } loaded ? KelvoUnits.U(loaded.Ground(world.X * KelvoUnits.FromOstra, world.Z * KelvoUnits.FromOstra)) : fallback;

    public static Vector3 Snap(Vector3 world) => world with { Y = Sample(world, world.Y) };

    public static bool UnderWater(Vector3 world) =>
        world.Y < KelvoUnits.U(Water(world.X * KelvoUnits.FromOstra, world.Z * KelvoUnits.FromOstra));
}
