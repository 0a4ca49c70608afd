namespace Kelvo.Client;

/// <summary>
/// Turns notches of the mouse wheel into short stretches of steady zooming. A lone notch only arms it, so a slip does nothing.
/// </summary>
internal sealed class WheelZoom
{
    private const float ZoomPerSecond = 3.6f;
    private const float Window = 0.1f;
    private const float StartDelay = 0.1f;
    private const float DisarmAfter = 1;

    private float direction;
    private float windowEnd = -1;
    private float lastNotch = float.NegativeInfinity;
    private float armedAt;

    public void Notch(float delta, float now)
    {
        if (now >= lastNotch + DisarmAfter)
            armedAt = now + StartDelay;
        lastNotch = now;

        float wanted = delta >= 0 ? 1 : -1;
        if (now >= armedAt && (wanted != direction || now > windowEnd))
        {
            direction = wanted;
            windowEnd = now + Window;
        }
    }

    /// <summary>How fast the zoom amount changes now; positive towards the close view.</summary>
    public float Rate(float now) => now <= windowEnd ? direction * ZoomPerSecond : 0;
}
