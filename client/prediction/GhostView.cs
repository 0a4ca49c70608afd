namespace Kelvo.Client;

/// <summary>A position and an engine yaw.</summary>
internal readonly record struct ShownPose(Vector3 Position, float Yaw)
{
    public static ShownPose Lerp(ShownPose a, ShownPose b, float t) =>
        new(Vector3.Lerp(a.Position, b.Position, t), Maths.LerpAngle(a.Yaw, b.Yaw, t));
}

/// <summary>Shows the ghost at any frame rate, and hides its corrections by letting them fade.</summary>
internal sealed class GhostView(Ghost ghost)
{
    /// <summary>A ghost that falls behind the server is not corrected until the next order.</summary>
    private const int MaxTicksPerFrame = Ghost.Memory;

    private const float SmoothTime = 0.08f;

    private float sinceTick;
    private Vector3 offset;
    private float yawOffset;

    public ShownPose Pose => new(Exact.Position + offset, Exact.Yaw + yawOffset);

    /// <summary>In metres a second.</summary>
    public float Speed => (ghost.Now.Pos - Previous.Pos).Flat().Length() / SimTime.Dt;

    private ref readonly GhostMoment Previous => ref ghost.At(ghost.Tick - 1);

    private ShownPose Exact => ShownPose.Lerp(PoseOf(Previous), PoseOf(ghost.Now), Maths.Clamp01(sinceTick / SimTime.Dt));

    public void Begin(Vector3 shownAt)
    {
        sinceTick = 0;
        offset = shownAt - ghost.Now.Pos;
        yawOffset = 0;
    }

    public void Advance(float dt)
    {
        sinceTick += dt;
        for (int ticks = 0; sinceTick >= SimTime.Dt && ticks < MaxTicksPerFrame; ticks++)
        {
            sinceTick -= SimTime.Dt;
            ghost.Step();
        }

        sinceTick = MathF.Min(sinceTick, SimTime.Dt);
        float kept = MathF.Exp(-dt / SmoothTime);
        offset = offset.LengthSquared() < 1e-8f ? default : offset * kept;
        yawOffset *= kept;
    }

    /// <summary>Replays the ghost, and gives the metres by which that moved it.</summary>
    public float Replay(int from, bool smoothly)
    {
        var before = Exact;
        ghost.Replay(from);
        if (smoothly)
            return GlideFrom(before);

        offset = default;
        yawOffset = 0;
        return (before.Position - Exact.Position).Length();
    }

    /// <summary>Takes a refused command out of the ghost's past. False when the command had changed nothing.</summary>
    public bool Withdraw(in GameCommand refused)
    {
        var before = Exact;
        bool changed = ghost.Withdraw(refused);
        GlideFrom(before);
        return changed;
    }

    private float GlideFrom(in ShownPose before)
    {
        var pull = before.Position - Exact.Position;
        offset += pull;
        yawOffset += KelvoTurn.AngleDiff(before.Yaw, Exact.Yaw);
        return pull.Length();
    }

    private static ShownPose PoseOf(in GhostMoment state) => new(state.Pos, KelvoTurn.ToOstra(state.Walker.Yaw));
}
