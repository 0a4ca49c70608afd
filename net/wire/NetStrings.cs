using System.Runtime.CompilerServices;

namespace Kelvo.Net;

/// <summary>The names that travel as small numbers. Id 0 is null; ids are given in the order of first use and never freed.</summary>
public sealed class NetStrings
{
    /// <summary>A peer that defines a larger id is refused: the table grows to whatever id it is given.</summary>
    public const int MaxId = (1 << 20) - 1;

    /// <summary>Far more than the game has names. Each costs the client memory, and an unknown one a line in the log.</summary>
    private const int MaxDefinitions = 1 << 14;

    private const int MaxNameBytes = 1024;

    private const int RecentSlots = 1024;

    private readonly List<string?> byId = [null];
    private readonly Dictionary<string, int> ids = [];

    /// <summary>Nearly every name is the same object as in the step before, and found here without a look at its letters.</summary>
    private readonly (string? Text, int Id)[] recent = new (string?, int)[RecentSlots];

    private int definitions;

    public int Count => byId.Count;

    public int Id(string? text)
    {
        if (text is null)
            return 0;

        ref var slot = ref recent[RuntimeHelpers.GetHashCode(text) % RecentSlots];
        if (!ReferenceEquals(slot.Text, text))
            slot = (text, Find(text));
        return slot.Id;
    }

    public string? Get(int id) => (uint)id < (uint)byId.Count ? byId[id] : null;

    public void Set(int id, string? text)
    {
        if (id is <= 0 or > MaxId || text is null)
            return;

        while (byId.Count <= id)
            byId.Add(null);
        if (byId[id] is { } replaced)
            ids.Remove(replaced);
        byId[id] = text;
        ids[text] = id;
        Array.Clear(recent);
    }

    /// <summary>Reads the text that a peer gives for an id.</summary>
    internal void Define(uint id, ref NetReader r)
    {
        string text = r.Str(MaxNameBytes) ?? "";
        if (r.Failed || Get((int)id) == text)
            return;

        if (id > MaxId || definitions == MaxDefinitions)
        {
            r.Fail();
            return;
        }

        definitions++;
        Set((int)id, text);
    }

    private int Find(string text)
    {
        if (ids.TryGetValue(text, out int id))
            return id;

        ids[text] = byId.Count;
        byId.Add(text);
        return byId.Count - 1;
    }
}
