namespace Kelvo.Client;

/// <summary>A tremor of the camera that fades out. Of two overlapping ones the stronger amplitude and the later end hold.</summary>
internal sealed class CameraShake
{
    private const float Frequency = 30;
    private const float MinDuration = 0.01f;

    private float amplitude;
    private float end;
    private float duration = MinDuration;

    public Vector3 Offset
    {
        get
        {
            float phase = Time.Now * Frequency;
            return new Vector3(Maths.Perlin(phase, 0) - 0.5f, 0, Maths.Perlin(0, phase) - 0.5f) * (2 * Strength);
        }
    }

    private float Strength => amplitude * Maths.Clamp01((end - Time.Now) / duration);

    public void Add(float metres, float seconds)
    {
        amplitude = MathF.Max(Strength, metres);
        duration = MathF.Max(seconds, MinDuration);
        end = Time.Now + seconds;
    }
}
