namespace Kelvo.Client;

/// <summary>
/// Runs the own hero ahead of the server, so that an order moves it at once although the answer takes a round trip and the playout's
/// delay. The prediction is active from an order until the shown world has caught up with the hero at rest. It lives as long as the
/// pipeline's timeline.
/// </summary>
public sealed partial class OwnMove
{
    private const float AckTimeout = 2;
    private const float FadeTime = 0.25f;
    private const float DefaultLead = 0.3f;
    private const float MinDirectionSquared = 1e-4f;

    /// <summary>Of its own speed: a hero that moves faster is carried or thrown.</summary>
    private const float CarriedFrom = 1.2f;

    /// <summary>In seconds. The slowest steady frame rates stay below it.</summary>
    private const float LongFrame = 0.15f;

    private readonly ClientPipeline pipeline;
    private readonly AttackRhythm rhythm = new();
    private readonly Ghost ghost;
    private readonly GhostView view;

    /// <summary>
    /// By how much the prediction was ahead when it ended. It fades, so that a hero who runs on slows down instead of going back.
    /// </summary>
    private ShownPose lead;

    private float fadeLeft;

    /// <summary>Where the stick pointed when the hero last ran by it.</summary>
    private Vector3 followed;

    /// <summary>The frame whose time the ghost has had.</summary>
    private int caughtUpIn;

    public OwnMove(ClientPipeline pipeline)
    {
        this.pipeline = pipeline;
        ghost = new Ghost(Actions, rhythm);
        view = new GhostView(ghost);
    }

    public bool Active { get; private set; }

    public bool Running => Active && ghost.Now.Steps > 0;

    /// <summary>A swing or a cast is under way, and holds its animation.</summary>
    public bool ActionBusy => Active && (ghost.Now.WindupEnd is not null || ghost.Now.Phase >= CastPhase.Point);

    internal ShownActions Actions { get; } = new();

    /// <summary>The metres a second that the predicted hero covers.</summary>
    internal float Speed => view.Speed;

    /// <summary>How many seconds the prediction is ahead of the shown world.</summary>
    private float LeadSeconds => pipeline.Metrics.CmdToShow is { Count: > 0 } toShow
        ? ClientWorld.InterpDelay + (float)toShow.Summary().P50 / 1000
        : DefaultLead;

    /// <summary>Called after the pipeline has taken the command, so that it knows the number the command will carry.</summary>
    public void OnCommand(in GameCommand command)
    {
        if (ClientWorld.Me is not { View: not null } me || (command.Flags & GameCommand.FlagSquad) != 0)
            return;

        // The time of a long frame passed before the order that it has brought. In any other the order shows at once.
        if (Time.UnscaledDelta > LongFrame)
            CatchUp();
        switch (command.Type)
        {
            case CommandType.Cast or CommandType.UseItem or CommandType.Teleport when Active && ghost.RefusesCasts:
                ghost.Obey(new GhostCommand(GhostOrder.Vain) { Sent = command });
                break;
            case CommandType.Cast:
                OnCast(command, me);
                break;
            case CommandType.Pickup or CommandType.Interact:
                OnErrand(command, me);
                break;
            default:
                if (Translate(command, me) is { } order)
                {
                    bool canFollow = CanMove(me) || (order.Order != GhostOrder.Chase && IsBrieflyStunned(me));
                    Give(canFollow ? order with { Sent = command } : default, me);
                }

                break;
        }
    }

    /// <summary>The server has refused a command: the hero goes on as if it had never been given.</summary>
    public void OnRefusal(in GameCommand command)
    {
        if (Active && view.Withdraw(command) && !ActionBusy)
            Actions.Stop();
    }

    /// <summary>Replaces the pose that the snapshots give the own hero in this frame.</summary>
    internal ShownPose Apply(ClientEntity me, ShownPose fromServer, float dt)
    {
        if (!Active)
        {
            fadeLeft = MathF.Max(0, fadeLeft - dt);
        }
        else if (!me.Alive || me.Dormant || me.Lifted)
        {
            End();
        }
        else
        {
            ghost.ShownTick = alignment is { } paired
                ? me.ShownTick - paired.Server + paired.Ghost
                : ghost.Tick - LeadSeconds / SimTime.Dt;

            CatchUp();

            // Nothing can be foreseen in a stun, except in that of his own cast.
            bool stunned = me.Activity == Activities.Disabled && !holdForeseen && !IsBrieflyStunned(me);
            if (!AnswerIsOverdue && !CaughtUp(me) && !stunned)
                return view.Pose;

            var last = view.Pose;
            End();
            lead = new ShownPose(last.Position - fromServer.Position, KelvoTurn.AngleDiff(last.Yaw, fromServer.Yaw));
            fadeLeft = FadeTime;
        }

        float share = fadeLeft / FadeTime;
        return new ShownPose(fromServer.Position + lead.Position * share, fromServer.Yaw + lead.Yaw * share);
    }

    /// <summary>Whether the hero is free to follow an order. A hold that was foreseen is over here before the server shows it.</summary>
    internal bool CanMove(ClientEntity me) =>
        me is { Alive: true, Dormant: false } && !me.Has(EntityFlags.Lifted | EntityFlags.NoDraw)
        && (!Ghost.Is(me, Mobility.Held) || (Active && holdForeseen));

    /// <summary>
    /// Such a stun is over before it is shown here, so the hero stands for its time, and then runs on from there.
    /// What he does in a fight is left to the server.
    /// </summary>
    private bool IsBrieflyStunned(ClientEntity me) =>
        Active && !ghost.Now.Casting && ghost.Now.Order != GhostOrder.Chase
        && me.Activity == Activities.Disabled && !Ghost.Is(me, Mobility.StunnedForLong);

    /// <summary>Once a frame. The server does not wait for a long one, which the scaled clock cuts short.</summary>
    private void CatchUp()
    {
        if (caughtUpIn == Time.Frame)
            return;

        caughtUpIn = Time.Frame;
        if (Active)
            view.Advance(Time.UnscaledDelta * Time.Scale);
    }

    /// <summary>Null for a command that leaves the hero's order alone.</summary>
    private GhostCommand? Translate(in GameCommand command, ClientEntity me) => command.Type switch
    {
        CommandType.Move => new(GhostOrder.Move, command.V),
        CommandType.MoveDir => Steer(command.V.Flat(), me),
        CommandType.Stop => new(GhostOrder.Stop),
        CommandType.Attack when CanChase(me, ClientWorld.Get(command.A)) => new(GhostOrder.Chase, Target: command.A),
        CommandType.AttackAuto or CommandType.LastHit or CommandType.Deny =>
            AttackChoice.Of(command, me, ghost.Prey) is { } target
                ? new(GhostOrder.Chase, command.Type == CommandType.AttackAuto ? ghost.Stick : default, target.Id)
                : null,
        CommandType.Teleport when GameClient.Hero.Items.Tp is not { CanUse: true } => null,
        CommandType.UseItem when CastPlanner.ItemKeepsOrders(command, me, ghost.Now.Order == GhostOrder.Chase) => null,
        CommandType.Buy or CommandType.Sell or CommandType.Courier or CommandType.Learn or CommandType.LearnTalent
            or CommandType.Glyph or CommandType.Buyback or CommandType.ChooseUpgrade or CommandType.ChatWheel or CommandType.Demo
            or CommandType.CraftNeutral or CommandType.ChooseNeutral or CommandType.Pause or CommandType.Resume
            or CommandType.SquadFollow or CommandType.Ping => null,
        _ => new(GhostOrder.None),
    };

    /// <summary>As on the server, a trembling stick calls nobody away.</summary>
    private GhostCommand? Steer(Vector3 stick, ClientEntity me)
    {
        if (stick.LengthSquared() < MinDirectionSquared)
        {
            ghost.Stick = followed = default;
            return ghost.Now.Order switch
            {
                GhostOrder.Direction => new(GhostOrder.Stop),
                GhostOrder.Chase when Active => new(GhostOrder.Chase, Target: ghost.Now.Target),
                _ => null,
            };
        }

        ghost.Stick = Vector3.Normalize(stick);
        if (!IsFreeToRun(me) && !KelvoTurn.CallsAway(ghost.Stick, followed))
            return null;

        followed = ghost.Stick;
        return new(GhostOrder.Direction, ghost.Stick);
    }

    /// <summary>False while the hero does something else, or while the server may have found him something that wasn't foreseen.</summary>
    private bool IsFreeToRun(ClientEntity me) => Active && !ghost.Now.Idle
        ? ghost.Now is { Order: GhostOrder.None or GhostOrder.Direction, Phase: not (CastPhase.Approach or CastPhase.Channel) }
        : Runs(me) && pendingAnchors == 0 && (Active || !KelvoTurn.CallsAway(me.Velocity.Flat().Normalized(), followed));

    private static bool CanChase(ClientEntity me, ClientEntity? target) =>
        target is { Alive: true, View: not null } && (target.Team != me.Team || ClientWorld.CanAttack(me, target));

    private void OnCast(in GameCommand command, ClientEntity me)
    {
        switch (CastPlanner.Plan(command, me, CanMove(me), out var plan))
        {
            case CastResult.Halt:
                Give(default, me);
                break;
            case CastResult.Predicted:
                Give(new GhostCommand(GhostOrder.Cast, Plan: plan) { Sent = command }, me);
                break;
            case CastResult.Instant when Active ? ghost.Now.Idle && !Running : me.Activity == Activities.Idle:
                Begin(me);
                Actions.StartCast(me, plan, CastPhase.Point, ghost.Tick + 1, replaying: false);
                Await(anchor: true);
                break;
        }
    }

    private void OnErrand(in GameCommand command, ClientEntity me)
    {
        if (ClientWorld.Get(command.A) is not { } thing || !(CanMove(me) || IsBrieflyStunned(me)))
        {
            Give(default, me);
            return;
        }

        var errand = new Errand(thing.Position, ReachOf(thing, me), Holds: command.Type == CommandType.Interact);
        if (!Active && errand.IsDone(me.ViewPos))
            return;

        // To a thing of no use he walks all the way, so that is what a refusal brings back.
        var walk = new GhostCommand(GhostOrder.Move, thing.Position);
        if (command.Type == CommandType.Interact)
            Give(walk, me);
        Give(walk with { Errand = errand, Sent = command }, me);
    }

    private static float ReachOf(ClientEntity thing, ClientEntity me) => thing.Kind == EntityKind.MapObject
        ? ((MapObjectKind)thing.Variant).Use()?.CastRange(1) + me.HullRadius ?? 0
        : IPickup.Reach;

    private void Give(GhostCommand command, ClientEntity me)
    {
        if (command.Order is GhostOrder.None or GhostOrder.Stop && (!Active || ghost.Now.Idle))
            return;

        Begin(me);
        bool changesCourse = ghost.Obey(command);
        if (changesCourse && !ActionBusy)
            Actions.Stop();
        Await(anchor: changesCourse);
    }

    private void Begin(ClientEntity me)
    {
        if (Active)
            return;

        float lead = LeadSeconds;

        // Whoever has just landed still has the velocity of his flight.
        bool runs = me.Activity == Activities.Run && ShareOfSpeed(me) < CarriedFrom;
        var ahead = runs ? me.ViewPos + me.Velocity * lead : me.Position;
        var start = KelvoNav.Walkable(ahead, ClientWorld.LocalTeam) ? KelvoHeight.Snap(ahead) : me.ViewPos;
        float serverTickNow = ClientWorld.RenderTick + lead / SimTime.Dt;
        float? nextAttack = ghost.Tick + (rhythm.LastSwing - serverTickNow) + rhythm.IntervalTicks(me);
        ghost.Begin(me, start, nextAttack ?? float.MinValue);
        view.Begin(me.ViewPos);
        Active = true;
        fadeLeft = 0;
        LastError = 0;
    }

    private void End()
    {
        fadeLeft = 0;
        Active = false;
        Actions.Reset();
        ForgetAlignment();
    }
}
