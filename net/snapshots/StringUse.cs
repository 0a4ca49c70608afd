namespace Kelvo.Net;

/// <summary>The names that one snapshot refers to.</summary>
public sealed class StringUse(NetStrings strings)
{
    private readonly IdSet members = new();

    /// <summary>In the order of their first use.</summary>
    public List<int> Ids { get; } = [];

    public void Add(int id)
    {
        if (id != 0 && members.Add(id))
            Ids.Add(id);
    }

    public void Clear()
    {
        members.Clear();
        Ids.Clear();
    }

    public void Write(NetWriter w, string? text)
    {
        int id = strings.Id(text);
        w.Var(id);
        Add(id);
    }

    /// <summary>Writes every entry and no count: both ends know the length.</summary>
    public void WriteEach(NetWriter w, ReadOnlySpan<string?> texts)
    {
        foreach (string? text in texts)
            Write(w, text);
    }

    public static string? Read(ref NetReader r, NetStrings strings) => strings.Get(r.VarInt());

    public static void ReadEach(ref NetReader r, NetStrings strings, Span<string?> texts)
    {
        foreach (ref string? text in texts)
            text = Read(ref r, strings);
    }
}
