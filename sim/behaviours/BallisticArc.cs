namespace Kelvo.Sim;

/// <summary>A throw or leap between two places under gravity. Heights and speeds are game units.</summary>
public readonly struct BallisticArc
{
    private const float MinTime = 0.05f;

    private readonly Vector3 from;
    private readonly Vector3 to;
    private readonly float gravity;
    private readonly float launchSpeed;

    /// <summary>Its top lies the rise over the lower end, but at least the clearance over the higher.</summary>
    public BallisticArc(Vector3 from, Vector3 to, float rise, float clearance, float gravity)
    {
        this.from = from;
        this.to = to;
        this.gravity = gravity;
        float climb = (to.Y - from.Y) * KelvoUnits.FromOstra;
        float top = MathF.Max(MathF.Min(0, climb) + rise, MathF.Max(0, climb) + clearance);
        launchSpeed = MathF.Sqrt(MathF.Max(0, 2 * gravity * top));
        float landingSpeed = MathF.Sqrt(MathF.Max(0, 2 * gravity * (top - climb)));
        Time = MathF.Max(MinTime, (launchSpeed + landingSpeed) / gravity);
    }

    /// <summary>Seconds in the air.</summary>
    public float Time { get; }

    /// <summary>The place after so many seconds. Beyond the end it falls straight on.</summary>
    public Vector3 At(float seconds)
    {
        float height = launchSpeed * seconds - gravity / 2 * seconds * seconds;
        return Vector3.Lerp(from, to, Maths.Clamp01(seconds / Time)) with { Y = from.Y + KelvoUnits.U(height) };
    }
}
