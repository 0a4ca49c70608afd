namespace Kelvo.Client;

/// <summary>Shakes the camera when its object becomes active. Particle effects raise the same event.</summary>
public sealed class KelvoFxShake : Component
{
    public float Amplitude = 0.2f;
    public float Duration = 0.3f;
    public float Delay;

    private float? fireAt;

    /// <summary>Where, how many metres, and for how many seconds.</summary>
    public static event Action<Vector3, float, float>? Shake;

    public static void Raise(Vector3 position, float amplitude, float duration) => Shake?.Invoke(position, amplitude, duration);

    protected override void OnEnable()
    {
        fireAt = Time.Now + Delay;
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (Time.Now >= fireAt)
        {
            fireAt = null;
            Raise(Object.Position, Amplitude, Duration);
        }
    }
}
