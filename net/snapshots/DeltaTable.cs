namespace Kelvo.Net;

/// <summary>
/// A table as its difference from a base: the rows that are new or changed, with only the groups that differ, then the keys of the
/// rows that are gone. Keys travel as steps from the key before.
/// </summary>
public static class DeltaTable
{
    // No table that fits into a full snapshot is larger; a chain of forged differences could grow one for ever.
    private const int MaxBytes = 1 << 19;
    private const int MaxRows = 1 << 15;

    private static readonly NetWriter changedBuf = new(4096);
    private static readonly NetWriter removedBuf = new(256);

    public static void WriteDiff(DeltaFrame current, DeltaFrame? basis, NetWriter w)
    {
        var changed = new KeyList(changedBuf);
        var removed = new KeyList(removedBuf);
        var keys = current.Keys;
        var baseKeys = basis is null ? [] : basis.Keys;
        int b = 0;
        for (int row = 0; row < keys.Length; row++)
        {
            while (b < baseKeys.Length && baseKeys[b] < keys[row])
                removed.Add(baseKeys[b++]);

            bool known = b < baseKeys.Length && baseKeys[b] == keys[row];
            int mask = known ? ChangedGroups(current, row, basis!, b++) : current.AllGroups;
            if (mask == 0)
                continue;

            changed.Add(keys[row]);
            WriteGroups(current, row, mask);
        }

        while (b < baseKeys.Length)
            removed.Add(baseKeys[b++]);
        changed.AppendTo(w);
        removed.AppendTo(w);
    }

    /// <summary>Fills a cleared table. False for a malformed difference, which leaves the table useless.</summary>
    public static bool ApplyDiff(ref NetReader r, DeltaFrame? basis, DeltaFrame target)
    {
        if (basis is not null && basis.Groups != target.Groups)
            return false;

        var changed = new KeyCursor(ref r);
        for (uint left = changed.Left; left > 0 && !r.Failed; left--)
            SkipRow(ref r, target.Groups);
        var removed = new KeyCursor(ref r);
        for (uint left = removed.Left; left > 0 && !r.Failed; left--)
            r.VarL();
        return !r.Failed && Merge(changed, removed, basis, target);
    }

    public static bool GroupEqual(DeltaFrame a, int rowA, DeltaFrame b, int rowB, int group) =>
        a.Group(rowA, group).SequenceEqual(b.Group(rowB, group));

    private static int ChangedGroups(DeltaFrame current, int row, DeltaFrame basis, int baseRow)
    {
        if (current.RowEquals(row, basis, baseRow))
            return 0;

        int mask = 0;
        for (int group = 0; group < current.Groups; group++)
            mask |= Mask.If(!GroupEqual(current, row, basis, baseRow, group), 1 << group);
        return mask;
    }

    private static void WriteGroups(DeltaFrame table, int row, int mask)
    {
        changedBuf.U8(mask);
        for (int group = 0; group < table.Groups; group++)
        {
            if (!mask.Bit(group))
                continue;

            changedBuf.Var(table.GroupLength(row, group));
            changedBuf.Bytes(table.Group(row, group));
        }
    }

    private static void SkipRow(ref NetReader r, int groups)
    {
        r.VarL();
        int mask = r.U8();
        for (int group = 0; group < groups; group++)
        {
            if (mask.Bit(group))
                r.Skip(r.VarInt());
        }
    }

    private static bool Merge(KeyCursor changed, KeyCursor removed, DeltaFrame? basis, DeltaFrame target)
    {
        var baseKeys = basis is null ? [] : basis.Keys;
        int b = 0;
        changed.Next();
        removed.Next();
        while (changed.Pending || b < baseKeys.Length)
        {
            if (target.Count >= MaxRows || target.ArenaLength > MaxBytes)
                return false;

            if (b < baseKeys.Length && (!changed.Pending || baseKeys[b] < changed.Key))
            {
                if (!removed.Reaches(baseKeys[b]))
                    target.CopyRow(baseKeys[b], basis!, b);
                b++;
                continue;
            }

            bool known = b < baseKeys.Length && baseKeys[b] == changed.Key;
            bool ascends = target.Count == 0 || changed.Key > target.Keys[^1];
            if (!ascends || !ReadRow(ref changed, known ? basis : null, b, target))
                return false;

            if (known)
                b++;
            changed.Next();
        }

        return true;
    }

    private static bool ReadRow(ref KeyCursor changed, DeltaFrame? basis, int baseRow, DeltaFrame target)
    {
        int mask = changed.Reader.U8() & target.AllGroups;
        if (basis is null && mask != target.AllGroups)
            return false;

        var w = target.BeginRow(changed.Key);
        for (int group = 0; group < target.Groups; group++)
        {
            w.Bytes(mask.Bit(group) ? changed.Reader.Take(changed.Reader.VarInt()) : basis!.Group(baseRow, group));
            target.EndGroup();
        }

        return true;
    }

    private struct KeyList
    {
        private readonly NetWriter buffer;
        private long last;
        private int count;

        public KeyList(NetWriter buffer)
        {
            this.buffer = buffer;
            buffer.Reset();
        }

        public void Add(long key)
        {
            buffer.ZVarL(key - last);
            last = key;
            count++;
        }

        public readonly void AppendTo(NetWriter w)
        {
            w.Var(count);
            w.Bytes(buffer);
        }
    }

    private struct KeyCursor
    {
        public NetReader Reader;
        public uint Left;
        public long Key;
        public bool Pending;

        public KeyCursor(ref NetReader r)
        {
            Left = r.Var();
            Reader = r;
        }

        public void Next()
        {
            Pending = Left > 0;
            if (!Pending)
                return;

            Left--;
            Key += Reader.ZVarL();
        }

        /// <summary>Passes the smaller keys; whether it then stands at this one.</summary>
        public bool Reaches(long key)
        {
            while (Pending && Key < key)
                Next();
            return Pending && Key == key;
        }
    }
}
