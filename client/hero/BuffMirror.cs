namespace Kelvo.Client;

/// <summary>A buff or debuff of the own hero.</summary>
public sealed class BuffMirror
{
    public string? Icon;
    public bool IsDebuff;
    public int Stacks;

    internal void Apply(in BuffState state)
    {
        Icon = state.Icon;
        IsDebuff = state.Debuff;
        Stacks = state.Stacks;
    }
}
