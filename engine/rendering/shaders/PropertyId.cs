using System.Collections.Concurrent;

namespace Kelvo.Engine;

/// <summary>
/// The name of a shader value as a small number. Strings convert by a table lookup; hot code keeps the id in a static field.
/// </summary>
public readonly record struct PropertyId
{
    private static readonly ConcurrentDictionary<string, int> indices = new();
    private static int count;

    private PropertyId(int index) => Index = index;

    internal int Index { get; }

    public static implicit operator PropertyId(string name) => new(indices.GetOrAdd(name, static _ => Interlocked.Increment(ref count)));
}
