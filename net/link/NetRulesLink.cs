namespace Kelvo.Net;

/// <summary>Sends one member its view of the pick: a changed view at once, an unchanged one twice a second.</summary>
public sealed class NetRulesLink(INetPipe pipe) : IRulesLink
{
    public const int RefreshSteps = 15;

    private readonly NetWriter w = new(512);
    private (GameState State, HeroPickState Pick, int Version)? last;
    private int since;

    public int Sent { get; private set; }

    public void Receive(RulesView view)
    {
        var current = (view.State, view.Pick, view.Version);
        if (++since < RefreshSteps && last == current)
            return;

        since = 0;
        last = current;
        RulesCodec.Write(w.Begin(NetMsg.RulesView), view);
        pipe.Send(NetChannel.Reliable, w);
        Sent++;
    }

    public void Feedback(RulesCommand command, CommandResult result)
    {
        CommandCodec.Write(w.Begin(NetMsg.RulesFeedback), command);
        CommandCodec.Write(w, result);
        pipe.Send(NetChannel.Reliable, w);
    }

    /// <summary>The next view is sent whatever it holds.</summary>
    public void Resend() => last = null;
}
