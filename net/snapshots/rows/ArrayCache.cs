using System.Runtime.InteropServices;

namespace Kelvo.Net;

/// <summary>Lists of names in rows. Equal lists are read as one shared array, which nobody may change.</summary>
public sealed class ArrayCache
{
    private const int MaxEntries = 4096;
    private const int MaxArrays = 4096;
    private const ulong HashSeed = 0x14650FB0739D0383;
    private const ulong HashPrime = 0x100000001B3;

    private readonly Dictionary<ulong, string[]> byHash = [];
    private readonly List<string> names = [];

    public static void Write(NetWriter w, string[]? array, StringUse use)
    {
        w.Var(array?.Length ?? 0);
        use.WriteEach(w, array);
    }

    /// <summary>Null for an empty list.</summary>
    public string[]? Read(ref NetReader r, NetStrings strings)
    {
        uint count = r.Var();
        if (count > MaxEntries)
            r.Fail();
        ulong hash = HashSeed ^ count;
        names.Clear();
        while (names.Count < count && !r.Failed)
        {
            uint id = r.Var();
            hash = (hash ^ id) * HashPrime;
            names.Add(strings.Get((int)id) ?? "");
        }

        if (r.Failed || count == 0)
            return null;
        if (byHash.TryGetValue(hash, out string[]? known) && CollectionsMarshal.AsSpan(names).SequenceEqual(known))
            return known;

        if (byHash.Count > MaxArrays)
            byHash.Clear();
        return byHash[hash] = [.. names];
    }
}
