namespace Kelvo.Client;

/// <summary>Seconds that keep running down on the frame clock between two snapshots.</summary>
internal readonly struct Countdown(float secondsLeft)
{
    private readonly float end = Time.Now + secondsLeft;

    public float Left => MathF.Max(0, end - Time.Now);
}
