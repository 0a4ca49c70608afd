namespace Kelvo.Sim;

/// <summary>The ids of the attacks in flight that an on-hit passive has decided to affect.</summary>
public sealed class RecordSet
{
    private readonly List<int> ids = [];

    public int Count => ids.Count;

    public void Add(int id) => ids.Add(id);

    /// <summary>Removes one occurrence of the id and tells whether there was one.</summary>
    public bool Take(int id) => ids.Remove(id);

    public bool Has(int id) => ids.Contains(id);
}
