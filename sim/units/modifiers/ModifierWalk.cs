namespace Kelvo.Sim;

/// <summary>
/// A <c>foreach</c> over a rented copy of some modifiers, for calls that may add or remove modifiers: none is visited twice, and one that
/// has left its unit meanwhile is skipped.
/// </summary>
public ref struct ModifierWalk
{
    private readonly RentedList<Modifier>? copy;
    private readonly int step;
    private int index;

    internal ModifierWalk(RentedList<Modifier> copy, bool oldestFirst)
    {
        this.copy = copy;
        step = oldestFirst ? 1 : -1;
        index = oldestFirst ? -1 : copy.Count;
    }

    public readonly Modifier Current => copy![index];

    public readonly ModifierWalk GetEnumerator() => this;

    public bool MoveNext()
    {
        if (copy is null)
            return false;
        for (index += step; (uint)index < (uint)copy.Count; index += step)
        {
            if (copy[index].IsAttached)
                return true;
        }
        return false;
    }

    public readonly void Dispose() => copy?.Dispose();
}
