namespace Kelvo.Content;

/// <summary>The hash and value noise behind everything irregular on the map.</summary>
public static class MapNoise
{
    private const double HashRange = 4294967296.0;

    /// <summary>A number in 0..1 that depends only on its arguments.</summary>
    public static double Hash(int i, int j, int seed)
    {
        uint h = ((uint)i * 73856093u) ^ ((uint)j * 19349663u) ^ ((uint)seed * 83492791u);
        h ^= h >> 16;
        h *= 0x7feb352du;
        h ^= h >> 15;
        h *= 0x846ca68bu;
        h ^= h >> 16;
        return h / HashRange;
    }

    /// <summary>Smooth noise in 0..1 with features of the given size. With a period it repeats after that many features.</summary>
    public static double Value(MapPoint point, double size, int seed, int period = int.MaxValue)
    {
        double x = point.X / size;
        double y = point.Y / size;
        int a = (int)Math.Floor(x);
        int b = (int)Math.Floor(y);
        double u = Ease(x - a);
        double v = Ease(y - b);
        int nextA = (a + 1) % period;
        int nextB = (b + 1) % period;
        double lower = Blend(Hash(a, b, seed), Hash(nextA, b, seed), u);
        double upper = Blend(Hash(a, nextB, seed), Hash(nextA, nextB, seed), u);
        return Blend(lower, upper, v);
    }

    private static double Ease(double t) => t * t * (3 - 2 * t);

    private static double Blend(double from, double to, double t) => from + (to - from) * t;
}
