namespace Kelvo.Client.Particles;

/// <summary>The smooth curve from the second of four points to the third.</summary>
internal readonly struct CatmullRom(Vector3 before, Vector3 from, Vector3 to, Vector3 after)
{
    private readonly Vector3 start = from;
    private readonly Vector3 linear = 0.5f * (to - before);
    private readonly Vector3 square = before - 2.5f * from + 2 * to - 0.5f * after;
    private readonly Vector3 cube = 1.5f * (from - to) + 0.5f * (after - before);

    public Vector3 At(float t) => start + t * (linear + t * (square + t * cube));
}
