namespace Kelvo.Net;

/// <summary>
/// The tables of the latest ticks, any of which may be the base of a later snapshot. Those that cannot any more are used again at
/// once, so a healthy connection touches only a handful.
/// </summary>
internal sealed class FrameRing
{
    public const int Mask = NetConfig.RingTicks - 1;

    private readonly FrameSet?[] slots = new FrameSet?[NetConfig.RingTicks];
    private readonly Stack<FrameSet> spare = [];

    public FrameSet? Find(int tick) => slots[tick & Mask] is { } set && set.Tick == tick ? set : null;

    /// <summary>Empty tables for a tick, in place of those of the tick that shares its slot.</summary>
    public FrameSet Begin(int tick)
    {
        var set = slots[tick & Mask] ??= spare.TryPop(out var idle) ? idle : new FrameSet();
        set.Clear(tick);
        return set;
    }

    public void ForgetBefore(int tick)
    {
        for (int i = 0; i < slots.Length; i++)
        {
            if (slots[i] is not { } set || set.Tick >= tick)
                continue;

            set.LetGo();
            spare.Push(set);
            slots[i] = null;
        }
    }

    public void Clear() => ForgetBefore(int.MaxValue);
}
