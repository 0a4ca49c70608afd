namespace Kelvo.Sim;

/// <summary>A timer for work that is done now and then; it is due at once the first time.</summary>
internal struct Cadence
{
    private float next;

    public void Delay(float seconds) => next = SimTime.Now + seconds;

    public bool Due(float interval) => Due(interval, interval);

    /// <summary>True when the time has come, and then again after a random interval.</summary>
    public bool Due(float shortest, float longest)
    {
        // Half a step of slack keeps an interval of whole steps from taking one step more through rounding.
        if (SimTime.Now + (SimTime.Dt / 2) < next)
            return false;

        Delay(shortest < longest ? SimRandom.Range(shortest, longest) : shortest);
        return true;
    }
}
