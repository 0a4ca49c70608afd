namespace Kelvo.Client.Particles;

public sealed partial class PSystem
{
    public const int MaxCp = 64;

    // Borrowed while the system plays. Effects use two or three of their points; only those in the mask hold anything.
    private ControlPoint[] cps = [];
    private ulong usedCps;
    private bool framed;

    /// <summary>The system's time at the start of the current frame, and the time that the frame simulates.</summary>
    public float FrameStart { get; private set; }
    public float FrameSpan { get; private set; }

    public static bool IsCp(int index) => (uint)index < MaxCp;

    /// <summary>The identity for a point that was never written, or an index out of range.</summary>
    public ref readonly ControlPoint Cp(int index) => ref IsUsed(index) ? ref cps[index] : ref ControlPoint.Identity;

    /// <summary>How fast a point moved during this frame; an index out of range is clamped.</summary>
    public Vector3 CpVelocity(int index)
    {
        ref readonly var point = ref Cp(Math.Clamp(index, 0, MaxCp - 1));
        return FrameDt > 0 ? (point.Pos - point.PrevPos) / FrameDt : Vector3.Zero;
    }

    /// <summary>Where a point that moved during this frame was at <paramref name="time"/>.</summary>
    public Vector3 CpPosAt(in ControlPoint point, float time) =>
        FrameSpan > 0 ? PMath.Lerp(point.PrevPos, point.Pos, PMath.Clamp01((time - FrameStart) / FrameSpan)) : point.Pos;

    /// <summary>Writes a point in this system and all below it.</summary>
    public void SetCp(int index, in ControlPoint point)
    {
        if (!IsCp(index))
            return;

        ref var stored = ref Use(index);
        float changeTime = stored.IsSet && PMath.IsZero(stored.Pos - point.Pos) ? stored.ChangeTime : Time;
        var previous = stored.IsSet && framed ? stored.PrevPos : point.Pos;
        stored = point;
        stored.IsSet = true;
        stored.ChangeTime = changeTime;
        stored.PrevPos = previous;
        foreach (var child in Children)
            child.SetCp(index, point);
    }

    public void SetCpPos(int index, Vector3 position) => SetCp(index, Cp(index) with { Pos = position });

    /// <summary>Sets one coordinate of a point's position, counted as <see cref="PMath.Axis"/> does.</summary>
    public void SetCpComponent(int index, int component, float value) =>
        SetCpPos(index, Cp(index).Pos.WithElement(Math.Clamp(component, 0, 2), value));

    public void SetCpEntity(int index, IParticleEntity? entity)
    {
        if (!IsCp(index))
            return;

        Use(index).Entity = entity;
        foreach (var child in Children)
            child.SetCpEntity(index, entity);
    }

    /// <summary>Takes a unit off every point of the tree.</summary>
    public void Forget(IParticleEntity entity)
    {
        for (ulong left = usedCps; left != 0; left &= left - 1)
        {
            ref var point = ref cps[BitOperations.TrailingZeroCount(left)];
            if (point.Entity == entity)
                point.Entity = null;
        }
        foreach (var child in Children)
            child.Forget(entity);
    }

    /// <summary>The point cloud that this definition, or the nearest above it, puts on a control point.</summary>
    public PSnapshot? CpSnapshot(int index) =>
        Def.Snapshot is { } snapshot && Def.SnapshotControlPoint == index ? snapshot : Parent?.CpSnapshot(index);

    /// <summary>Makes the tree's current control point positions the previous ones.</summary>
    public void EndFrame()
    {
        framed = true;
        for (ulong left = usedCps; left != 0; left &= left - 1)
        {
            ref var point = ref cps[BitOperations.TrailingZeroCount(left)];
            point.PrevPos = point.Pos;
        }
        foreach (var child in Children)
            child.EndFrame();
    }

    private bool IsUsed(int index) => IsCp(index) && (usedCps >> index & 1) != 0;

    private ref ControlPoint Use(int index)
    {
        if (!IsUsed(index))
        {
            Spares<ControlPoint>.Grow(ref cps, MaxCp);
            cps[index] = ControlPoint.Identity;
            usedCps |= 1UL << index;
        }
        return ref cps[index];
    }

    private void ResetControlPoints()
    {
        framed = false;
        usedCps = 0;
        Spares<ControlPoint>.Return(ref cps);
    }
}
