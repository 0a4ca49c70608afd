namespace Kelvo.Client;

/// <summary>Turns the own hero's view towards a new order at once, ahead of the snapshots that will show the same turn.</summary>
public static class OwnTurn
{
    private const float CatchUp = 3;
    private const float MaxLead = 1.2f;
    private const float BlendTime = 0.12f;
    private const float MaxRunTurn = 45;
    private const float MinDistance = 0.2f;
    private const EntityFlags CannotTurn = EntityFlags.Hexed | EntityFlags.Lifted | EntityFlags.NoDraw;

    private static bool active;
    private static float yaw;
    private static float angularSpeed;
    private static float ideal;
    private static KelvoTurn.Params turn;
    private static int target;
    private static float lastOrderAt;
    private static float blendLeft;

    public static void Reset()
    {
        active = false;
        blendLeft = 0;
    }

    public static void OnCommand(in GameCommand command)
    {
        if (ClientWorld.Me is not { } me || (command.Flags & GameCommand.FlagSquad) != 0)
            return;

        if (YawAlong(DirectionOf(command, me)) is not { } wanted || !CanTurn(me) || TooSharpWhileRunning(me, wanted))
        {
            End();
            return;
        }

        if (!active)
        {
            active = true;
            yaw = KelvoTurn.FromOstra(me.ShownYaw);
            angularSpeed = 0;
        }
        blendLeft = 0;
        ideal = wanted;
        target = command.Type == CommandType.Attack ? command.A : 0;
        lastOrderAt = Time.Now;
        turn = KelvoTurn.For(me.TurnRate);
    }

    /// <summary>The yaw to show in place of the one interpolated from the snapshots.</summary>
    public static float Apply(ClientEntity me, float serverYaw, float dt)
    {
        if (!active)
        {
            blendLeft = MathF.Max(0, blendLeft - dt);
        }
        else if (!CanTurn(me) || Time.Now - lastOrderAt > MaxLead || !FollowTarget(me))
        {
            End();
        }
        else if (MathF.Abs(KelvoTurn.AngleDiff(ideal, KelvoTurn.FromOstra(serverYaw))) <= CatchUp)
        {
            active = false;
        }
        else
        {
            KelvoTurn.Step(ref yaw, ref angularSpeed, ideal, turn, dt);
            return KelvoTurn.ToOstra(yaw);
        }

        return Maths.LerpAngle(serverYaw, KelvoTurn.ToOstra(yaw), blendLeft / BlendTime);
    }

    private static Vector3 DirectionOf(in GameCommand command, ClientEntity me) => command.Type switch
    {
        CommandType.Attack when ClientWorld.Get(command.A) is { View: not null } victim => victim.ViewPos - me.ViewPos,
        CommandType.MoveDir => command.V,
        CommandType.Move => command.V - me.ViewPos,
        _ => default,
    };

    private static float? YawAlong(Vector3 direction) =>
        direction.Flat().LengthSquared() < MinDistance * MinDistance ? null : KelvoTurn.YawOf(direction);

    private static bool TooSharpWhileRunning(ClientEntity me, float wanted) =>
        me.Activity == Activities.Run && MathF.Abs(KelvoTurn.AngleDiff(wanted, KelvoTurn.FromOstra(me.Yaw))) > MaxRunTurn;

    private static bool CanTurn(ClientEntity me) =>
        me.Alive && me.Visible && (me.Flags & CannotTurn) == 0 && !Ghost.Is(me, Mobility.Held)
        && (Activities.IsBase(me.Activity) || Activities.IsAttack(me.Activity));

    /// <summary>Keeps facing an attacked unit; false when it is gone.</summary>
    private static bool FollowTarget(ClientEntity me)
    {
        if (target == 0)
            return true;
        if (ClientWorld.Get(target) is not { Alive: true, Dormant: false } victim)
            return false;

        ideal = YawAlong(victim.ViewPos - me.ViewPos) ?? ideal;
        return true;
    }

    private static void End()
    {
        if (active)
        {
            active = false;
            blendLeft = BlendTime;
        }
    }
}
