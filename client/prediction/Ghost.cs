namespace Kelvo.Client;

/// <summary>
/// The own hero as it will be when the server has heard of the latest orders: stepped at the simulation's rate by the simulation's
/// rules on a timeline of its own, with the commands and states of the last seconds, so that it can be run again from any of them.
/// </summary>
internal sealed partial class Ghost(ShownActions shown, AttackRhythm rhythm)
{
    /// <summary>How many ticks back a state can be had.</summary>
    public const int Memory = History - 2;

    /// <summary>By how many ticks this timeline and the server's may be misaligned.</summary>
    public const int Slack = 2;

    private const int History = 256;

    /// <summary>The rest is left to the other unit.</summary>
    private const float ShareOfPush = 0.5f;

    private readonly GhostMoment[] history = new GhostMoment[History];
    private readonly List<GhostCommand> commands = [];
    private GhostMoment now;
    private ClientEntity me = null!;
    private bool replaying;

    /// <summary>Only ever grows, except within a replay.</summary>
    public int Tick { get; private set; }

    public ref readonly GhostMoment Now => ref now;

    /// <summary>The tick of this timeline at which the world was as it is shown now.</summary>
    public float ShownTick { get; set; }

    /// <summary>Where the stick points while it is held.</summary>
    public Vector3 Stick { get; set; }

    /// <summary>Whom the hero is attacking.</summary>
    public ClientEntity? Prey => now.Order == GhostOrder.Chase ? Living(now.Target) : null;

    /// <summary>During a cast point or a channel the server refuses other spells, and what items it allows change no pose.</summary>
    public bool RefusesCasts => now.Phase > CastPhase.Approach && now.CastEnd > Tick;

    private float TurnRate => me.TurnRate;

    private Pace Pace => new(ClientWorld.LocalTeam, me.MoveSpeed, TurnRate, Tick * SimTime.Dt)
    {
        Flight = Is(me, Mobility.Flies) ? Flight.Hero : Flight.None,
        Rooted = Is(me, Mobility.Rooted),
        Steered = now.Order == GhostOrder.Direction,
    };

    public static bool Is(ClientEntity unit, Mobility what) => (unit.Mobility & what) != 0;

    public ref GhostMoment At(int tick) => ref history[tick & (History - 1)];

    public bool Is(ClientEntity hero) => hero == me;

    /// <summary>Whether a cast held the hero at about that tick. Only after its cast point can it also stun him.</summary>
    public bool WasHeld(int tick, bool stunned)
    {
        for (int near = tick - Slack; near <= Math.Min(Tick, tick + Slack); near++)
        {
            if (stunned ? At(near).Phase == CastPhase.Held : At(near).Committed)
                return true;
        }

        return false;
    }

    public void Begin(ClientEntity hero, Vector3 position, float nextAttack)
    {
        me = hero;
        now = new GhostMoment { Pos = position, NextAttack = nextAttack, IdleSince = Tick };
        now.Walker.Yaw = KelvoTurn.FromOstra(hero.ShownYaw);
        commands.Clear();
        Array.Fill(history, now);
    }

    /// <summary>Takes a command for the next tick. True when it changes the course.</summary>
    public bool Obey(GhostCommand command)
    {
        var course = (now.Order, now.Phase == CastPhase.Channel, now.Walker.Leg);
        commands.Add(command with { Tick = Tick + 1 });
        Apply(commands[^1]);
        ForgetOldCommands();
        return course != (now.Order, now.Phase == CastPhase.Channel, now.Walker.Leg);
    }

    /// <summary>Makes later replays give everything up at that tick; the commands from then on still count.</summary>
    public void InsertHalt(int tick)
    {
        int place = commands.Count;
        while (place > 0 && commands[place - 1].Tick >= tick)
            place--;
        commands.Insert(place, new GhostCommand(GhostOrder.None) { Tick = tick });
    }

    /// <summary>Puts the hero where the server had it at that tick, and runs up to the present again.</summary>
    public void Replay(int from)
    {
        ref var then = ref At(from);
        then.Pos = KelvoHeight.Snap(me.Position);
        then.Walker.Yaw = KelvoTurn.FromOstra(me.Yaw);
        RunAgain(from);
    }

    /// <summary>Runs again without a command that the server has refused. False when the command had changed nothing.</summary>
    public bool Withdraw(GameCommand refused)
    {
        int place = commands.FindLastIndex(command => command.Sent == refused with { S = command.Sent.S });
        if (place < 0)
            return false;

        var withdrawn = commands[place];
        commands.RemoveAt(place);
        if (withdrawn.Order == GhostOrder.Vain)
            return false;

        RunAgain(withdrawn.Tick - 1);
        return true;
    }

    public void Step()
    {
        Tick++;
        if (now.Phase == CastPhase.Held && now.CastEnd < Tick)
            EndCast(stopAnimation: false);
        var stride = Stride.None;
        if (now.Casting)
            stride = GoOnCasting();
        else if (!GoOnWindingUp())
            stride = CarryOutOrder();
        if (stride == Stride.Walked)
            KeepOutOfUnits();
        now.Steps = stride == Stride.None ? 0 : now.Steps + 1;
        now.Walker.Turn(TurnRate);
        NoteIdle(Tick);
        At(Tick) = now;
    }

    private static ClientEntity? Living(int id) => ClientWorld.Get(id) is { Alive: true, Dormant: false } unit ? unit : null;

    /// <summary>A unit that is still where it was last seen, for all that is known.</summary>
    private static ClientEntity? OutOfSight(int id) => ClientWorld.Get(id) is { Alive: true, Dormant: true } unit ? unit : null;

    private void RunAgain(int from)
    {
        int present = Tick;
        Tick = from;
        now = At(from);
        replaying = true;
        foreach (var command in commands)
        {
            if (command.Tick <= from)
                continue;

            StepUntil(command.Tick - 1);
            Apply(command);
        }

        StepUntil(present);
        replaying = false;
        ForgetOldCommands();
    }

    private void StepUntil(int tick)
    {
        while (Tick < tick)
            Step();
    }

    private void ForgetOldCommands()
    {
        while (commands is [var oldest, ..] && oldest.Tick < Tick - Memory)
            commands.RemoveAt(0);
    }

    private void NoteIdle(int tick) => now.IdleSince = now.Idle ? now.IdleSince ?? tick : null;

    private void Apply(in GhostCommand command)
    {
        if (command.Order == GhostOrder.Vain)
            return;

        if (command.Order != GhostOrder.Chase || now.Order != GhostOrder.Chase || command.Target != now.Target)
            BreakOffAttack();
        if (command.Order == GhostOrder.None || !now.Committed)
            now.Phase = CastPhase.None;

        switch (command.Order)
        {
            case GhostOrder.Move:
                SetCourse(GhostOrder.Move, now.Walker.Destination(now.Pos, command.V, Pace), 0);
                now.Errand = command.Errand;
                break;
            case GhostOrder.Direction or GhostOrder.Chase:
                SetCourse(command.Order, command.V, command.Target);
                now.PassingUntil = command.Tick + KelvoRules.PassingAttackTime / SimTime.Dt;
                break;
            case GhostOrder.Cast:
                BeginCast(command.Plan);
                break;
            default:
                now.Order = GhostOrder.None;
                break;
        }

        NoteIdle(command.Tick - 1);
    }

    private void SetCourse(GhostOrder order, Vector3 v, int target)
    {
        bool sameWay = order == GhostOrder.Chase ? now.Target == target : Vector3.DistanceSquared(now.V, v) < 1e-10f;
        if (now.Order != order || !sameWay)
            now.Walker.NewLeg();
        now.Order = order;
        now.V = v;
        now.Target = target;
    }

    private Stride CarryOutOrder()
    {
        if (HasAttackedInPassing())
            SetCourse(GhostOrder.Direction, now.V, target: 0);
        switch (now.Order)
        {
            case GhostOrder.Direction:
                return now.Walker.Step(ref now.Pos, now.V, Pace);
            case GhostOrder.Move when !now.Walker.HasArrived(now.Pos, now.V, Pace) && !now.Errand.IsDone(now.Pos):
                return WalkToGoal();
            case GhostOrder.Move when Stick != default && !now.Errand.Holds:
                SetCourse(GhostOrder.Direction, Stick, target: 0);
                return now.Walker.Step(ref now.Pos, now.V, Pace);
            case GhostOrder.Chase when Living(now.Target) is { } target:
                return Chase(target);
            case GhostOrder.Chase when OutOfSight(now.Target) is { } lost && !now.Walker.HasArrived(now.Pos, lost.Position, Pace):
                return now.Walker.Travel(ref now.Pos, lost.Position, Pace);
            default:
                now.Order = GhostOrder.None;
                return Stride.None;
        }
    }

    /// <summary>The server pushes the hero out of whoever stands in its way. Those who walk make way themselves.</summary>
    private void KeepOutOfUnits()
    {
        if (Is(me, Mobility.Phased))
            return;

        foreach (var unit in ClientWorld.All)
        {
            if (unit == me || unit is not { IsUnit: true, Alive: true, Dormant: false } || unit.Activity == Activities.Run)
                continue;

            var away = (now.Pos - unit.ViewPos).Flat();
            float overlap = KelvoUnits.U(unit.HullRadius + me.HullRadius) - away.Length();
            if (overlap <= 0 || Is(unit, Mobility.Phased))
                continue;

            float share = unit.Kind == EntityKind.Building ? 1 : ShareOfPush;
            var way = away.Normalized();
            if (LeadsPast(unit))
                way = now.Walker.SlipPast(way);
            var aside = now.Pos + way * (overlap * share);
            if (KelvoNav.StepOpen(now.Pos, aside, Team.None))
                now.Pos = KelvoHeight.Snap(aside);
        }
    }

    private bool LeadsPast(ClientEntity unit) => now.Order == GhostOrder.Chase
        ? now.Target != unit.Id
        : now.Order == GhostOrder.Direction || KelvoUnits.Flat(now.V, unit.ViewPos) > me.HullRadius + unit.HullRadius;

    private Stride WalkToGoal()
    {
        var stride = now.Walker.Travel(ref now.Pos, now.V, Pace);
        if (now.Walker.HasNoWay)
            now.V = now.Walker.SettleFor(now.Pos, now.V, Pace);
        return stride;
    }
}
