namespace Kelvo.Net;

/// <summary>Repeats unacknowledged commands on the unreliable channel, so that a lost one need not wait for its resending.</summary>
internal sealed class CommandCopies
{
    private const int RedundantMax = 8;
    private const int RedundantTimes = 3;
    private const double RedundantEvery = 0.03;
    private const int MaxKept = 64;

    private readonly List<(int Seq, GameCommand Command, int Copies)> unacked = [];
    private double lastCopyAt = -1;
    private int ackKnown;

    public void Add(int seq, in GameCommand command) => unacked.Add((seq, command, 0));

    public void Acknowledge(int seq) => ackKnown = Math.Max(ackKnown, seq);

    /// <summary>Writes the message when copies are due, and gives their number.</summary>
    public int WriteDue(NetWriter w, double now)
    {
        int done = Math.Max(0, unacked.Count - MaxKept);
        while (done < unacked.Count && unacked[done].Seq <= ackKnown)
            done++;
        unacked.RemoveRange(0, done);
        if (unacked.Count == 0 || unacked[0].Copies >= RedundantTimes || now - lastCopyAt < RedundantEvery)
            return 0;

        lastCopyAt = now;
        int count = Math.Min(RedundantMax, unacked.Count);
        w.Begin(NetMsg.CmdsRe);
        w.Var(unacked[0].Seq);
        w.U8(count);
        for (int i = 0; i < count; i++)
        {
            CommandCodec.Write(w, unacked[i].Command);
            unacked[i] = unacked[i] with { Copies = unacked[i].Copies + 1 };
        }

        return count;
    }
}
