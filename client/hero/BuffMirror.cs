namespace Kelvo.Client;

/// <summary>A buff or debuff of the own hero. Both times are -1 when it has no end.</summary>
public sealed class BuffMirror
{
    public string? Icon;
    public bool IsDebuff;
    public int Stacks;
    public float Remaining;
    public float Duration;

    internal void Apply(in BuffState state) =>
        (Icon, IsDebuff, Stacks, Remaining, Duration) = (state.Icon, state.Debuff, state.Stacks, state.Remaining, state.Duration);
}
