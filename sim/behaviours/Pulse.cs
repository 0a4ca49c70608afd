namespace Kelvo.Sim;

/// <summary>Lets polled work run at most once per interval, the first time at once.</summary>
public struct Pulse(float interval)
{
    private float next;

    public bool IsDue()
    {
        if (SimTime.Now < next)
            return false;
        next = SimTime.Now + interval;
        return true;
    }
}
