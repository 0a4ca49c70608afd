using System.Diagnostics;

namespace Kelvo.Client;

// Pairing the ghost's timeline with the server's, and correcting the ghost from each snapshot.
public sealed partial class OwnMove
{
    private const float ReplayEps = 0.03f;
    private const float YawEps = 2;
    private const float SnapDist = 3;
    private const int AlignCandidates = 4;
    private const float LatenessShare = 0.2f;

    /// <summary>For so long the ghost may go after a target beside which the server's hero has stopped already.</summary>
    private const int StrayTicks = 10;

    /// <summary>Of the attack interval: beyond this a swing is nearer to another.</summary>
    private const float SwingWindowShare = 0.45f;

    /// <summary>The unacknowledged commands. An anchor changes the course, so it shows where the timelines meet.</summary>
    private readonly Queue<(int Seq, int Tick, float SentAt, bool Anchor)> pending = [];

    private int pendingAnchors;

    /// <summary>The ticks of both timelines at which the latest acknowledged anchor took effect.</summary>
    private (int Server, int Ghost)? alignment;

    /// <summary>By how many ticks the latest anchors took effect later than the timelines had it.</summary>
    private float lateness;

    /// <summary>The ghost was held by its cast when the latest snapshot was made.</summary>
    private bool holdForeseen;

    /// <summary>What the server's hero was seen at while he ran, until it ends.</summary>
    private string? carried;

    private int? serverSeq;
    private int serverSeqTick;

    /// <summary>The shown snapshot knows of every change of course.</summary>
    public bool ServerCurrent => alignment is not null && pendingAnchors == 0;

    /// <summary>In metres, at the latest comparison.</summary>
    public float LastError { get; private set; }

    /// <summary>The metres by which all replays together have moved the hero.</summary>
    public float Pulled { get; private set; }

    public int Replays { get; private set; }

    public double ReplayMs { get; private set; }

    public int ForeignSwings { get; private set; }

    private bool AnswerIsOverdue => pending.TryPeek(out var oldest) && Time.Now - oldest.SentAt > AckTimeout;

    /// <summary>Called when the client world has applied the snapshot of that tick.</summary>
    public void OnRelease(int tick)
    {
        var me = ClientWorld.Me;

        // On the server a hero's death ends the push of the stick. Whoever lets it go meanwhile sends nothing.
        if (me is { Alive: false })
            ghost.Stick = followed = default;

        bool newAction = me is not null && NoteServer(me, tick);
        if (me is not null && !newAction && Runs(me))
            carried = me.Activity;
        else if (me?.Activity != carried)
            carried = null;
        if (!Active)
            return;

        if (me is null || !ghost.Is(me))
        {
            End();
            return;
        }

        TakeAcknowledged(tick, me);
        if (alignment is not { } paired)
            return;

        int then = tick - paired.Server + paired.Ghost;
        if (then > ghost.Tick || then < ghost.Tick - Ghost.Memory)
            return;

        holdForeseen = ghost.WasHeld(then, stunned: me.Activity == Activities.Disabled);
        if (newAction)
            MatchAction(me, then);
        bool missedSwing = Actions.ForgetSwings(then);
        Correct(me, then, Disagrees(me, then, paired.Ghost, missedSwing));
    }

    /// <summary>Whether the server, knowing all orders, has begun something that the prediction did not show.</summary>
    internal bool ServerAction(ClientEntity me) =>
        ServerCurrent && me.ActivitySeq == serverSeq && serverSeqTick >= alignment!.Value.Server
        && !Activities.IsBase(me.Activity) && !Actions.Claimed(me.ActivitySeq);

    /// <summary>
    /// Whether no order ends what the hero does: he also runs meanwhile, as when he spins his blades, or is rooted, as by his slashes.
    /// </summary>
    internal bool GoesOnWith(ClientEntity me) =>
        !Activities.IsBase(me.Activity) && !Activities.IsAttack(me.Activity)
        && (me.Activity == carried || (me.Activity == Activities.Disabled && !holdForeseen)
            || (Ghost.Is(me, Mobility.Rooted) && Actions.Activity is null && !Actions.Claimed(me.ActivitySeq)));

    private void Await(bool anchor)
    {
        pending.Enqueue((pipeline.LastSubmitSeq, ghost.Tick + 1, Time.Now, anchor));
        if (anchor)
            pendingAnchors++;
    }

    private void ForgetAlignment()
    {
        pending.Clear();
        pendingAnchors = 0;
        alignment = null;
        holdForeseen = false;
    }

    private bool CaughtUp(ClientEntity me) =>
        ServerCurrent && alignment is { } paired && me.ShownTick - paired.Server + paired.Ghost >= ghost.Now.IdleSince;

    /// <summary>True when the snapshot carries a new action of the hero.</summary>
    private bool NoteServer(ClientEntity me, int tick)
    {
        if (me.ActivitySeq == serverSeq)
            return false;

        serverSeq = me.ActivitySeq;
        serverSeqTick = tick;
        if (Activities.IsAttack(me.Activity))
            rhythm.NoteSwing(me, tick);
        return true;
    }

    private void TakeAcknowledged(int tick, ClientEntity me)
    {
        int acknowledged = pipeline.AckOfTick(tick);
        while (pending.TryPeek(out var command) && command.Seq <= acknowledged)
        {
            pending.Dequeue();
            if (command.Anchor)
                pendingAnchors--;
            if (command.Anchor || alignment is null)
                alignment = Align(command.Tick, tick, TicksSinceEffect(tick, command.Tick, me), me);
        }
    }

    /// <summary>
    /// Commands arrive now earlier, now later. The timelines shift by that only where the position asks for it, or when it lasts, so
    /// that a steered hero doesn't run now faster, now slower.
    /// </summary>
    private (int Server, int Ghost) Align(int ghostTick, int tick, int sinceEffect, ClientEntity me)
    {
        int effect = tick - sinceEffect;
        if (alignment is { } before)
        {
            int then = tick - before.Server + before.Ghost;
            int expected = ghostTick - before.Ghost + before.Server;
            if (then <= ghost.Tick && then >= ghost.Tick - Ghost.Memory && ErrorAt(then, me) <= ErrorAt(ghostTick + sinceEffect, me))
            {
                lateness = float.Lerp(lateness, effect - expected, LatenessShare);
                int shift = (int)lateness;
                lateness -= shift;
                return (expected + shift, ghostTick);
            }
        }

        lateness = 0;
        return (effect, ghostTick);
    }

    /// <summary>The command may have taken effect in a snapshot that was lost: the position tells.</summary>
    private int TicksSinceEffect(int tick, int ghostTick, ClientEntity me)
    {
        int best = 0;
        for (int i = 1; i < AlignCandidates && ghostTick + i <= ghost.Tick && pipeline.AckOfTick(tick - i) < 0; i++)
        {
            if (ErrorAt(ghostTick + i, me) < ErrorAt(ghostTick + best, me) - 1e-4f)
                best = i;
        }

        return best;
    }

    private float ErrorAt(int ghostTick, ClientEntity me) => (me.Position - ghost.At(ghostTick).Pos).Flat().Length();

    private void MatchAction(ClientEntity me, int then)
    {
        if (Activities.IsBase(me.Activity))
            return;

        if (me.Activity == Activities.Disabled && holdForeseen)
        {
            Actions.Claim(me.ActivitySeq);
            return;
        }

        // The cast point is over here, and its channel on show.
        if (ghost.Now.Phase == CastPhase.Channel && me.Activity == ghost.Now.Plan.Activity && me.Activity != Actions.Activity)
        {
            Actions.Claim(me.ActivitySeq);
            me.SkipActivity();
            return;
        }

        if (!Activities.IsAttack(me.Activity))
        {
            Actions.MatchCast(me.ActivitySeq, me.Activity, then);
            return;
        }

        float window = MathF.Min(SwingWindowShare * rhythm.IntervalTicks(me), ShownActions.SwingGrace);
        if (Actions.MatchSwing(me.ActivitySeq, then, window) is { } swing)
        {
            ghost.ShiftNextAttack(swing, then - swing);
            return;
        }

        ghost.NoteForeignSwing(then);
        ForeignSwings++;
    }

    /// <summary>A hero may be shown at something else while it runs, such as spinning its blades.</summary>
    private static bool Runs(ClientEntity me)
    {
        if (me.Activity == Activities.Run)
            return true;

        return me.Activity != Activities.Disabled && ShareOfSpeed(me) is > 0.5f and < CarriedFrom;
    }

    private static float ShareOfSpeed(ClientEntity me) => me.Velocity.Flat().Length() / KelvoUnits.U(me.MoveSpeed);

    /// <summary>Whether the server is busy with something else than the ghost was at that tick.</summary>
    private bool Disagrees(ClientEntity me, int then, int lastAnchor, bool missedSwing)
    {
        bool runs = Runs(me);
        if (runs && ghost.At(then).Phase == CastPhase.Held)
            ghost.Release(then);
        if (!runs && Actions.GiveUpCast(then) && ghost.Now.Casting)
            return true;
        if (!ServerCurrent || then <= lastAnchor)
            return false;
        // The server says nothing when it gives up a target by itself: the hero just stands there.
        bool standsInstead = !runs && Activities.IsBase(me.Activity) && (missedSwing || ghost.At(then).Steps > StrayTicks);
        bool channelIsOver = ghost.At(then).Phase == CastPhase.Channel && Activities.IsBase(me.Activity);
        if (ghost.Now.Casting)
            return ServerAction(me) || standsInstead || channelIsOver;

        return ghost.Now.Order switch
        {
            GhostOrder.Chase => standsInstead || (ServerAction(me) && !Activities.IsAttack(me.Activity)),
            GhostOrder.Move or GhostOrder.Direction =>
                !runs && !IsBrieflyStunned(me) && ghost.At(then).Steps > 1 + Ghost.Slack && !Actions.Claimed(me.ActivitySeq),
            _ => false,
        };
    }

    private void Correct(ClientEntity me, int then, bool halt)
    {
        LastError = ErrorAt(then, me);
        float yawError = MathF.Abs(KelvoTurn.AngleDiff(ghost.At(then).Walker.Yaw, KelvoTurn.FromOstra(me.Yaw)));

        // Whoever was moved far gives up where he was going, but a held stick leads him on.
        if (halt || (LastError > SnapDist && ghost.Now.Order != GhostOrder.Direction))
            ghost.InsertHalt(then + 1);
        else if (LastError <= ReplayEps && yawError <= YawEps)
            return;

        long began = Stopwatch.GetTimestamp();
        Pulled += view.Replay(then, smoothly: LastError <= SnapDist);
        Replays++;
        ReplayMs += Stopwatch.GetElapsedTime(began).TotalMilliseconds;
    }
}
