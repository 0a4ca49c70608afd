using System.Runtime.InteropServices;

namespace Kelvo.Net;

/// <summary>
/// Turns one player's snapshots into payloads: the texts of the names that the client may lack, the time, and the five tables as
/// differences from the newest snapshot that the client has acknowledged.
/// </summary>
public sealed class SnapshotEncoder(LinkGroup group)
{
    private readonly FrameRing ring = new();
    private readonly StringUse use = new(group.Names);
    private readonly IdSet confirmed = new();
    private readonly List<long> order = new(256);

    /// <summary>0 for none.</summary>
    public int Acked { get; private set; }

    /// <summary>Gives the tick of the base; 0 for a full snapshot.</summary>
    public int Encode(Snapshot snapshot, NetWriter payload)
    {
        var set = ring.Begin(snapshot.Tick);
        var side = SideOf(snapshot);
        set.Hold(side);
        MiscRows.Write(set.Misc, snapshot);
        use.Clear();
        foreach (int id in side.Use.Ids)
        {
            if (!confirmed.Contains(id))
                use.Add(id);
        }

        if (snapshot.HeroId != 0)
            SelfRows.Write(set.Self, snapshot.Self, use);

        payload.Reset();
        WriteUnconfirmedNames(set, payload);
        payload.F32(snapshot.Time);
        bool baseInReach = Acked >= 1 && snapshot.Tick - Acked is > 0 and < NetConfig.RingTicks;
        var basis = baseInReach ? ring.Find(Acked) : null;
        DeltaTable.WriteDiff(set.Misc, basis?.Misc, payload);
        side.Entities.WriteDiff(basis?.Side?.Entities, payload);
        side.Viewers.WriteDiff(basis?.Side?.Viewers, payload);
        DeltaTable.WriteDiff(set.Self, basis?.Self, payload);
        side.Players.WriteDiff(basis?.Side?.Players, payload);
        return basis?.Tick ?? 0;
    }

    public void OnAck(int tick)
    {
        if (tick <= Acked || ring.Find(tick) is not { } set)
            return;

        foreach (int id in set.StringIds)
            confirmed.Add(id);
        Acked = tick;
        ring.ForgetBefore(tick);
    }

    /// <summary>The next snapshot is a full one and carries all its names.</summary>
    public void Reset()
    {
        Acked = 0;
        confirmed.Clear();
        ring.Clear();
    }

    private static long IdThenPlace(int id, int place) => ((long)id << 32) + place;

    private SideFrame SideOf(Snapshot snapshot)
    {
        var side = group.RowsOf(snapshot.Team).Take(snapshot.Tick, out bool fresh);
        if (fresh)
        {
            WriteEntities(side, CollectionsMarshal.AsSpan(snapshot.Entities));
            WriteViewers(side.Viewers.Rows, CollectionsMarshal.AsSpan(snapshot.Viewers));
            PlayerRows.Write(side.Players.Rows, snapshot.Players, side.Use);
        }

        return side;
    }

    private void WriteUnconfirmedNames(FrameSet set, NetWriter payload)
    {
        foreach (int id in use.Ids)
        {
            if (!confirmed.Contains(id))
                set.StringIds.Add(id);
        }

        payload.Var(set.StringIds.Count);
        foreach (int id in set.StringIds)
        {
            payload.Var(id);
            payload.Str(group.Names.Get(id));
        }
    }

    private void WriteEntities(SideFrame side, ReadOnlySpan<EntityState> entities)
    {
        var table = side.Entities.Rows;
        order.Clear();
        for (int i = 0; i < entities.Length; i++)
            order.Add(IdThenPlace(entities[i].Id, i));
        order.Sort();
        foreach (long entry in order)
        {
            ref readonly var entity = ref entities[(int)entry];
            if (table.Count == 0 || table.Keys[^1] != entity.Id)
                EntityRows.Write(table, entity, side.Use);
        }
    }

    private void WriteViewers(DeltaFrame table, ReadOnlySpan<FowViewer> viewers)
    {
        order.Clear();
        for (int i = 0; i < viewers.Length; i++)
            order.Add(IdThenPlace(viewers[i].Id, i));
        order.Sort();
        int repeat = 0;
        for (int i = 0; i < order.Count; i++)
        {
            bool sameId = i > 0 && order[i] >> 32 == order[i - 1] >> 32;
            repeat = sameId ? repeat + 1 : 0;
            if (repeat < ViewerRows.MaxRepeats)
                ViewerRows.Write(table, viewers[(int)order[i]], repeat);
        }
    }
}
