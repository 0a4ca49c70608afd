namespace Kelvo.Client;

/// <summary>A buff or debuff of the own hero. Both times are -1 when it has no end.</summary>
public sealed class BuffMirror
{
    public string? Icon;
    public bool IsDebuff;
    public int Stacks;
    public float Remaining;
    public float Duration;

    internal void Apply(in BuffState state)
    {
        Icon = state.Icon;
        IsDebuff = state.Debuff;
        Stacks = state.Stacks;
        Remaining = state.Remaining;
        Duration = state.Duration;
    }
}
