namespace Kelvo.Platform;

/// <summary>
/// A list borrowed from a pool for the length of a <c>using</c>. Loops whose body can come back into the same code walk one of
/// these instead of a shared or live list.
/// </summary>
public sealed class RentedList<T> : List<T>, IDisposable
{
    [ThreadStatic]
    private static Stack<RentedList<T>>? pool;

    private bool rented;

    private RentedList() { }

    public static RentedList<T> Rent()
    {
        var list = pool is { Count: > 0 } ? pool.Pop() : new RentedList<T>();
        list.rented = true;
        return list;
    }

    public static RentedList<T> CopyOf(IEnumerable<T> source)
    {
        var list = Rent();
        list.AddRange(source);
        return list;
    }

    public void Dispose()
    {
        if (!rented)
            return;

        rented = false;
        Clear();
        (pool ??= new Stack<RentedList<T>>()).Push(this);
    }
}
