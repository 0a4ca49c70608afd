namespace Kelvo.Client;

/// <summary>
/// Runs the own hero ahead of the server, so that an order moves it at once although the answer takes a round trip and the playout's
/// delay. The prediction is active from an order until the shown world has caught up with the hero at rest.
/// </summary>
public static partial class OwnMove
{
    private const float AckTimeout = 2;
    private const float BlendTime = 0.15f;
    private const float DefaultLead = 0.3f;
    private const float MinDirectionSquared = 1e-4f;

    private static ShownActions actions = new();
    private static AttackRhythm rhythm = new();
    private static Ghost ghost = new(actions, rhythm);
    private static GhostView view = new(ghost);
    private static ShownPose blendFrom;
    private static float blendLeft;

    public static bool Active { get; private set; }

    public static bool Running => Active && ghost.Now.Steps > 0;

    /// <summary>A swing or a cast is under way, and holds its animation.</summary>
    public static bool ActionBusy => Active && (ghost.Now.WindupEnd is not null || ghost.Now.Phase >= CastPhase.Point);

    internal static ShownActions Actions => actions;

    /// <summary>The metres a second that the predicted hero covers.</summary>
    internal static float Speed => view.Speed;

    /// <summary>How many seconds the prediction is ahead of the shown world.</summary>
    private static float LeadSeconds => GameClient.Sink is ClientPipeline { Metrics.CmdToShow: { Count: > 0 } toShow }
        ? ClientWorld.InterpDelay + (float)toShow.Summary().P50 / 1000
        : DefaultLead;

    /// <summary>Forgets all, also what it has learnt of the server: the next snapshots come from another timeline.</summary>
    public static void Reset()
    {
        End(blend: false);
        actions = new ShownActions();
        rhythm = new AttackRhythm();
        ghost = new Ghost(Actions, rhythm);
        view = new GhostView(ghost);
        serverSeq = null;
    }

    /// <summary>Called after the pipeline has taken the command, so that it knows the number the command will carry.</summary>
    public static void OnCommand(in GameCommand command, ClientPipeline pipeline)
    {
        if (ClientWorld.Me is not { View: not null } me || (command.Flags & GameCommand.FlagSquad) != 0)
            return;

        if (command.Type == CommandType.Cast)
            OnCast(command, me, pipeline);
        else if (Translate(command, me) is { } order)
            Give(CanMove(me) ? order with { Sent = command } : default, me, pipeline);
    }

    /// <summary>The server has refused a command: the hero goes on as if it had never been given.</summary>
    public static void OnRefusal(in GameCommand command)
    {
        if (Active && view.Withdraw(command) && !ActionBusy)
            Actions.Stop();
    }

    /// <summary>Replaces the pose that the snapshots give the own hero in this frame.</summary>
    internal static ShownPose Apply(ClientEntity me, ShownPose fromServer, float dt)
    {
        if (!Active)
        {
            blendLeft = MathF.Max(0, blendLeft - dt);
        }
        else if (!me.Alive || me.Dormant || me.Lifted)
        {
            End(blend: false);
        }
        else
        {
            view.Advance(dt);
            if (!AnswerIsOverdue && !CaughtUp(me))
                return view.Pose;
            End(blend: true);
        }

        return blendLeft > 0 ? ShownPose.Lerp(fromServer, blendFrom, blendLeft / BlendTime) : fromServer;
    }

    /// <summary>Whether the hero is free to follow an order. A hold that was foreseen is over here before the server shows it.</summary>
    internal static bool CanMove(ClientEntity me) =>
        me is { Alive: true, Dormant: false } && !me.Has(EntityFlags.Lifted | EntityFlags.NoDraw)
        && (!Ghost.Is(me, Mobility.Held) || (Active && holdForeseen));

    /// <summary>Null for a command that leaves the hero's order alone.</summary>
    private static GhostCommand? Translate(in GameCommand command, ClientEntity me) => command.Type switch
    {
        CommandType.Move => new(GhostOrder.Move, command.V),
        CommandType.MoveDir when command.V.Flat().LengthSquared() >= MinDirectionSquared =>
            new(GhostOrder.Direction, Vector3.Normalize(command.V.Flat())),
        CommandType.MoveDir when ghost.Now.Order != GhostOrder.Direction => null,
        CommandType.MoveDir or CommandType.Stop => new(GhostOrder.Stop),
        CommandType.Attack when CanChase(me, ClientWorld.Get(command.A)) => new(GhostOrder.Chase, Target: command.A),
        CommandType.AttackAuto or CommandType.LastHit or CommandType.Deny =>
            AttackChoice.Of(command, me, ghost.Prey) is { } target ? new(GhostOrder.Chase, Target: target.Id) : null,
        CommandType.UseItem when CastPlanner.ItemKeepsOrders(command, me, ghost.Now.Order == GhostOrder.Chase) => null,
        CommandType.Buy or CommandType.Sell or CommandType.Courier or CommandType.Learn or CommandType.LearnTalent
            or CommandType.Glyph or CommandType.Buyback or CommandType.ChooseUpgrade or CommandType.ChatWheel or CommandType.Demo
            or CommandType.CraftNeutral or CommandType.ChooseNeutral or CommandType.Pause or CommandType.Resume
            or CommandType.SquadFollow or CommandType.Ping => null,
        _ => new(GhostOrder.None),
    };

    private static bool CanChase(ClientEntity me, ClientEntity? target) =>
        target is { Alive: true, View: not null } && (target.Team != me.Team || ClientWorld.CanAttack(me, target));

    private static void OnCast(in GameCommand command, ClientEntity me, ClientPipeline pipeline)
    {
        // The server refuses a second cast during a cast point.
        if (Active && ghost.Now.Committed)
        {
            ghost.Obey(new GhostCommand(GhostOrder.Vain) { Sent = command });
            return;
        }

        switch (CastPlanner.Plan(command, me, out var plan))
        {
            case CastResult.Halt:
                Give(default, me, pipeline);
                break;
            case CastResult.Predicted:
                Give(new GhostCommand(GhostOrder.Cast, Plan: plan) { Sent = command }, me, pipeline);
                break;
            case CastResult.Instant when Active ? ghost.Now.Idle && !Running : me.Activity == Activities.Idle:
                Begin(me);
                Actions.StartCast(me, plan, CastPhase.Point, ghost.Tick + 1, replaying: false);
                Await(pipeline, anchor: true);
                break;
        }
    }

    private static void Give(GhostCommand command, ClientEntity me, ClientPipeline pipeline)
    {
        if (command.Order is GhostOrder.None or GhostOrder.Stop && (!Active || ghost.Now.Idle))
            return;

        Begin(me);
        bool changesCourse = ghost.Obey(command);
        if (changesCourse && !ActionBusy)
            Actions.Stop();
        Await(pipeline, anchor: changesCourse);
    }

    private static void Begin(ClientEntity me)
    {
        if (Active)
            return;

        float lead = LeadSeconds;
        var ahead = me.Activity == Activities.Run ? me.ViewPos + me.Velocity * lead : me.ViewPos;
        var start = KelvoNav.Walkable(ahead, ClientWorld.LocalTeam) ? KelvoHeight.Snap(ahead) : me.ViewPos;
        float serverTickNow = ClientWorld.RenderTick + lead / SimTime.Dt;
        float? nextAttack = ghost.Tick + (rhythm.LastSwing - serverTickNow) + rhythm.IntervalTicks(me);
        ghost.Begin(me, start, nextAttack ?? float.MinValue);
        view.Begin(me.ViewPos);
        Active = true;
        blendLeft = 0;
        LastError = 0;
    }

    private static void End(bool blend)
    {
        blendFrom = view.Pose;
        blendLeft = blend ? BlendTime : 0;
        Active = false;
        Actions.Reset();
        ForgetAlignment();
    }
}
