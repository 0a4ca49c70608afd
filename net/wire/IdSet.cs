namespace Kelvo.Net;

/// <summary>A set of small numbers, one bit each.</summary>
internal sealed class IdSet
{
    private ulong[] words = new ulong[32];

    public bool Contains(int id) => id >> 6 < words.Length && (words[id >> 6] & (1UL << id)) != 0;

    /// <summary>False when it was there already.</summary>
    public bool Add(int id)
    {
        if (Contains(id))
            return false;

        if (id >> 6 >= words.Length)
            Array.Resize(ref words, Math.Max((id >> 6) + 1, 2 * words.Length));
        words[id >> 6] |= 1UL << id;
        return true;
    }

    public void Clear() => Array.Clear(words);
}
