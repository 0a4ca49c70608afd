using System.Collections;

namespace Kelvo.Net;

/// <summary>Puts together the snapshots that come in several datagrams.</summary>
internal sealed class PartAssembler
{
    private const int Slots = 6;
    private const int MaxTotal = 4 << 20;

    private readonly Slot[] slots = [.. Enumerable.Range(0, Slots).Select(_ => new Slot())];

    public enum Outcome
    {
        Rejected,
        Incomplete,
        Complete,
    }

    /// <summary>Snapshots that were given up with parts missing.</summary>
    public int Dropped { get; private set; }

    /// <summary>On completion <paramref name="bytes"/> becomes the whole payload, valid until the next call.</summary>
    public Outcome Add(in SnapshotPart part, ref NetReader bytes, int lastComplete)
    {
        if (part.Total is <= 0 or > MaxTotal || part.Offset < 0 || part.Offset > part.Total - bytes.Remaining)
            return Outcome.Rejected;

        var whole = part with { Index = 0, Offset = 0 };
        var slot = Find(part.Tick) ?? Begin(whole, lastComplete);
        if (slot.Whole != whole)
            return Outcome.Rejected;
        if (slot.Have[part.Index])
            return Outcome.Incomplete;

        slot.Have[part.Index] = true;
        bytes.Bytes(slot.Buffer, part.Offset, bytes.Remaining);
        if (--slot.Missing > 0)
            return Outcome.Incomplete;

        bytes = new NetReader(slot.Buffer, 0, part.Total);
        return Outcome.Complete;
    }

    private Slot? Find(int tick)
    {
        foreach (var slot in slots)
        {
            if (slot.Missing > 0 && slot.Whole.Tick == tick)
                return slot;
        }

        return null;
    }

    private Slot Begin(in SnapshotPart whole, int lastComplete)
    {
        var chosen = slots[0];
        foreach (var slot in slots)
        {
            if (slot.Whole.Tick <= lastComplete)
                GiveUp(slot);
            if (chosen.Missing > 0 && (slot.Missing == 0 || slot.Whole.Tick < chosen.Whole.Tick))
                chosen = slot;
        }

        GiveUp(chosen);
        chosen.Whole = whole;
        chosen.Missing = whole.Count;
        chosen.Have.SetAll(false);
        if (chosen.Buffer.Length < whole.Total)
            chosen.Buffer = new byte[Math.Clamp(2 * chosen.Buffer.Length, whole.Total, MaxTotal)];
        return chosen;
    }

    private void GiveUp(Slot slot)
    {
        if (slot.Missing > 0)
            Dropped++;
        slot.Missing = 0;
    }

    private sealed class Slot
    {
        public readonly BitArray Have = new(SnapshotPart.MaxCount);

        public SnapshotPart Whole;
        public byte[] Buffer = new byte[4096];

        /// <summary>0 while the slot is free.</summary>
        public int Missing;
    }
}
