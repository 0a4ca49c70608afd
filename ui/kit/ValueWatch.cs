using System.Runtime.InteropServices;

namespace Kelvo.Ui;

/// <summary>
/// Tells whether a list of values differs from the one before it: add them all, then ask. It makes no garbage.
/// </summary>
public sealed class ValueWatch<T>
{
    private readonly List<T> known = [];
    private readonly List<T> added = [];
    private bool fresh = true;

    public void Add(T value) => added.Add(value);

    public bool Changed()
    {
        bool changed = fresh || !CollectionsMarshal.AsSpan(added).SequenceEqual(CollectionsMarshal.AsSpan(known));
        fresh = false;
        known.Clear();
        known.AddRange(added);
        added.Clear();
        return changed;
    }
}
