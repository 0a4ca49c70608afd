namespace Kelvo.Sim;

/// <summary>Gives the objects that clients must be able to name an id. Ids start at 1 and are never reused within a world.</summary>
public static class Entities
{
    private static readonly Dictionary<int, object> byId = [];
    private static readonly List<int> removed = [];
    private static int lastId;

    public static int Register(object entity)
    {
        byId[++lastId] = entity;
        return lastId;
    }

    public static void Unregister(int id)
    {
        if (byId.Remove(id))
            removed.Add(id);
    }

    /// <summary>Appends the ids unregistered since the last call.</summary>
    public static void DrainRemoved(List<int> into)
    {
        into.AddRange(removed);
        removed.Clear();
    }

    public static T? Get<T>(int id)
        where T : class => byId.GetValueOrDefault(id) as T;

    [ClearAtWorldStart]
    public static void Reset()
    {
        lastId = 0;
        byId.Clear();
        removed.Clear();
    }
}
