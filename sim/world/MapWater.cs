namespace Kelvo.Sim;

/// <summary>Where the map's water is.</summary>
public static class MapWater
{
    public static bool InWater(Vector3 feet) => KelvoHeight.UnderWater(feet);
}
