namespace Kelvo.Sim;

/// <summary>The caches of one side's viewers by viewer id. A viewer that misses an update gives its cache back to a pool.</summary>
public sealed class FowCaches
{
    private const int WordsOfWideView = 256;

    private readonly Stack<FowViewerCache> idle = [];
    private Dictionary<int, FowViewerCache> current = [];
    private Dictionary<int, FowViewerCache> previous = [];

    /// <summary>Makes room for that many viewers ahead of need.</summary>
    public void Reserve(int viewers)
    {
        current.EnsureCapacity(viewers);
        previous.EnsureCapacity(viewers);
        while (idle.Count < viewers)
            idle.Push(new FowViewerCache(WordsOfWideView));
    }

    /// <summary>The viewer's cache for the running update.</summary>
    public FowViewerCache Use(int id)
    {
        if (current.TryGetValue(id, out var cache))
            return cache;

        if (!previous.Remove(id, out cache))
        {
            cache = idle.Count > 0 ? idle.Pop() : new FowViewerCache();
            cache.Invalidate();
        }

        return current[id] = cache;
    }

    /// <summary>Ends an update and drops the caches it did not use.</summary>
    public void Purge()
    {
        foreach (var cache in previous.Values)
            idle.Push(cache);
        previous.Clear();
        (current, previous) = (previous, current);
    }

    /// <summary>Between updates: invalidates the caches that the map's last tree change touches.</summary>
    public void InvalidateChanged(VisionMap map)
    {
        foreach (var cache in previous.Values)
            map.InvalidateChanged(cache);
    }
}
