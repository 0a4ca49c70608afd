namespace Kelvo.Net;

/// <summary>Rebuilds snapshots from the payloads of a <see cref="SnapshotEncoder"/>.</summary>
public sealed class SnapshotDecoder(NetStrings strings)
{
    private readonly FrameRing ring = new();
    private readonly ArrayCache arrays = new();

    /// <summary>The newest tick decoded; 0 for none.</summary>
    public int LastComplete { get; private set; }

    /// <summary>A pooled snapshot that the caller owns; null for a stale tick, an unknown base or a malformed payload.</summary>
    public Snapshot? Decode(int tick, int baseTick, NetReader payload)
    {
        if (tick <= LastComplete)
            return null;

        var basis = baseTick > 0 && tick - baseTick is > 0 and < NetConfig.RingTicks ? ring.Find(baseTick) : null;
        if (baseTick != 0 && basis is null)
            return null;

        for (uint left = payload.Var(); left > 0 && !payload.Failed; left--)
            strings.Define(payload.Var(), ref payload);
        float time = payload.F32();
        if (payload.Failed)
            return null;

        var set = ring.Begin(tick);
        if (!ApplyDiffs(ref payload, basis, set))
        {
            set.Tick = -1;
            return null;
        }

        LastComplete = tick;

        // The server never returns to an older base.
        ring.ForgetBefore(baseTick);
        var snapshot = Snapshot.Rent();
        snapshot.Tick = tick;
        snapshot.Time = time;
        MiscRows.Read(set.Misc, snapshot);
        EntityRows.Read(set.Entities, snapshot.Entities, strings, arrays);
        ViewerRows.Read(set.Viewers, snapshot.Viewers);
        if (set.Self.Count > 0)
            SelfRows.Read(set.Self, snapshot.Self, strings);
        else
            snapshot.ClearSelf();
        PlayerRows.Read(set.Players, snapshot, strings);
        return snapshot;
    }

    private static bool ApplyDiffs(ref NetReader payload, FrameSet? basis, FrameSet set)
    {
        for (int i = 0; i < set.Tables.Length; i++)
        {
            if (!DeltaTable.ApplyDiff(ref payload, basis?.Tables[i], set.Tables[i]))
                return false;
        }

        return set.Misc.Count == 1;
    }
}
