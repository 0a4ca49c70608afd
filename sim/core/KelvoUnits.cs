namespace Kelvo.Sim;

/// <summary>Converts between game units, in which the rules are written, and the scene's metres.</summary>
public static class KelvoUnits
{
    /// <summary>Metres per game unit.</summary>
    public const float ToOstra = 0.0254f;

    /// <summary>Game units per metre.</summary>
    public const float FromOstra = 39.37008f;

    /// <summary>Game units to metres.</summary>
    public static float U(float units) => units * ToOstra;

    /// <summary>The scene position that many game units higher.</summary>
    public static Vector3 Above(Vector3 point, float units) => point + Vector3.UnitY * U(units);

    /// <summary>The ground-plane distance between two scene positions, in game units.</summary>
    public static float Flat(Vector3 a, Vector3 b) => MathF.Sqrt(FlatMetresSquared(a, b)) * FromOstra;

    /// <summary>The squared ground-plane distance between two scene positions, in metres.</summary>
    public static float FlatMetresSquared(Vector3 a, Vector3 b)
    {
        float dx = a.X - b.X;
        float dz = a.Z - b.Z;
        return dz * dz + dx * dx;
    }
}
