namespace Kelvo.Net;

/// <summary>Names in a reliable, ordered stream: the text goes with the first use, later ones carry only the id.</summary>
public sealed class ReliableStrings(NetStrings shared)
{
    private readonly IdSet sent = new();

    public void Write(NetWriter w, string? text)
    {
        int id = shared.Id(text);
        bool first = id != 0 && sent.Add(id);
        w.Var(2 * id + (first ? 1 : 0));
        if (first)
            w.Str(text);
    }

    public void Reset() => sent.Clear();

    public static string? Read(ref NetReader r, NetStrings strings)
    {
        uint code = r.Var();
        if (code % 2 == 1)
            strings.Define(code / 2, ref r);
        return strings.Get((int)(code / 2));
    }
}
