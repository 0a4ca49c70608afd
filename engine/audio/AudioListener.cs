namespace Kelvo.Engine;

/// <summary>The ear that positional sounds are panned for. The one enabled last is in use.</summary>
public sealed class AudioListener : Component
{
    /// <summary>Within about this many metres a sound stays near the middle instead of flipping from side to side.</summary>
    private const float CentreRadius = 10f;

    private const float WidestPan = 0.8f;

    public static AudioListener? Current { get; private set; }

    /// <summary>-1 is left, 1 is right.</summary>
    internal static float PanOf(Vector3 position)
    {
        if (Current is null)
            return 0f;

        var offset = position - Current.Object.Position;
        return WidestPan * Vector3.Dot(offset, Current.Object.Right) / MathF.Sqrt(offset.LengthSquared() + CentreRadius * CentreRadius);
    }

    protected override void OnEnable() => Current = this;

    protected override void OnDisable()
    {
        if (Current == this)
            Current = null;
    }
}
