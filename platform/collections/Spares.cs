using System.Runtime.CompilerServices;

namespace Kelvo.Platform;

/// <summary>
/// Arrays that wait for their next user, in lengths that are powers of two. Many small users, each of which is only now and then at
/// its largest, share them instead of each growing its own. Unlike the runtime's pool it keeps all it is given. Main thread only.
/// </summary>
public static class Spares<T>
{
    private const int ShortestLength = 4;

    private static readonly Stack<T[]>[] shelves = [.. Enumerable.Range(0, 31).Select(_ => new Stack<T[]>())];

    /// <summary>Makes an array at least this long and keeps its content. It must be empty or come from here.</summary>
    public static void Grow(ref T[] array, int length)
    {
        if (array.Length < length)
            Replace(ref array, (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(length, ShortestLength)));
    }

    /// <summary>Takes an array back and leaves an empty one in its place.</summary>
    public static void Return(ref T[] array)
    {
        if (array.Length == 0)
            return;

        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Array.Clear(array);
        ShelfOf(array.Length).Push(array);
        array = [];
    }

    /// <summary>Lays in so many arrays of the shortest length, and of each longer one half as many as of the one before.</summary>
    public static void Stock(int count, int shortest, int longest)
    {
        for (int length = shortest; length <= longest; length *= 2, count = Math.Max(count / 2, 1))
        {
            var shelf = ShelfOf(length);
            shelf.EnsureCapacity(2 * count);
            while (shelf.Count < count)
                shelf.Push(new T[length]);
        }
    }

    private static Stack<T[]> ShelfOf(int length) => shelves[BitOperations.Log2((uint)length)];

    private static void Replace(ref T[] array, int length)
    {
        var longer = ShelfOf(length).TryPop(out var spare) ? spare : new T[length];
        array.CopyTo(longer, 0);
        Return(ref array);
        array = longer;
    }
}
