namespace Kelvo.Client.Particles;

/// <summary>Three-dimensional gradient noise over a fixed permutation, so that effects look the same in every run.</summary>
public static class PNoise
{
    private const float CurlStep = 0.01f;

    private static readonly int[] Perm = BuildPerm();

    /// <summary>From -1 to 1, and 0 at whole coordinates.</summary>
    public static float Noise3(Vector3 point)
    {
        var cell = Vector3.Round(point, MidpointRounding.ToNegativeInfinity);
        var f = point - cell;
        var ease = f * f * f * (f * (6 * f - new Vector3(15)) + new Vector3(10));
        int x = (int)cell.X & 255;
        int y = (int)cell.Y & 255;
        int z = (int)cell.Z & 255;

        float Corner(int dx, int dy, int dz) => Grad(Perm[Perm[Perm[x + dx] + y + dy] + z + dz], f.X - dx, f.Y - dy, f.Z - dz);
        float Edge(int dy, int dz) => PMath.Lerp(Corner(0, dy, dz), Corner(1, dy, dz), ease.X);
        float Face(int dz) => PMath.Lerp(Edge(0, dz), Edge(1, dz), ease.Y);
        return Math.Clamp(PMath.Lerp(Face(0), Face(1), ease.Z), -1, 1);
    }

    public static Vector3 Noise3Vec(Vector3 point) => new(
        Noise3(point),
        Noise3(point + new Vector3(31.416f, -47.853f, 12.793f)),
        Noise3(point + new Vector3(-63.718f, 19.282f, -85.111f)));

    public static Vector3 Curl(Vector3 point)
    {
        Vector3 Change(Vector3 axis) => Noise3Vec(point + axis * CurlStep) - Noise3Vec(point - axis * CurlStep);

        var dx = Change(Vector3.UnitX);
        var dy = Change(Vector3.UnitY);
        var dz = Change(Vector3.UnitZ);
        return new Vector3(dy.Z - dz.Y, dz.X - dx.Z, dx.Y - dy.X) / (2 * CurlStep);
    }

    /// <summary>Brings noise into [0, 1]: folded and inverted, folded, or shifted.</summary>
    public static float Map(float noise, bool abs, bool absInverted)
    {
        if (absInverted)
            return 1 - MathF.Abs(noise);

        return abs ? MathF.Abs(noise) : noise * 0.5f + 0.5f;
    }

    private static float Grad(int hash, float x, float y, float z)
    {
        float u = (hash & 8) != 0 ? y : x;
        float v = (hash & 15) switch
        {
            < 4 => y,
            12 or 14 => x,
            _ => z,
        };
        return ((hash & 1) != 0 ? -u : u) + ((hash & 2) != 0 ? -v : v);
    }

    private static int[] BuildPerm()
    {
        int[] order = [.. Enumerable.Range(0, 256)];
        uint state = 0x01234567;
        for (int i = 255; i > 0; i--)
        {
            state = state * 1664525 + 1013904223;
            int j = (int)((state >> 8) % (i + 1));
            (order[i], order[j]) = (order[j], order[i]);
        }
        return [.. order, .. order];
    }
}
