namespace Kelvo.Client.Particles;

/// <summary>One running instance of a definition, with a child system for each of its children. This file is its life cycle.</summary>
public sealed partial class PSystem
{
    private const int MaxStepsPerFrame = 10;
    private const int MaxTreeDepth = 16;

    private static int seedCounter = 0x1234;

    private readonly object?[] state;
    private readonly bool[] preRan;
    private bool waiting;

    public PSystem(PDef def, ParticleEffect? owner, PSystem? parent = null, PChildRef? childRef = null)
    {
        Def = def;
        Owner = owner;
        Parent = parent;
        ChildRef = childRef;
        if (Depth > MaxTreeDepth)
            throw new InvalidDataException($"{def.Path} is its own descendant");

        state = [.. def.StateFns.Select(function => function.CreateState())];
        preRan = new bool[def.PreEmission.Length];
        Children =
            [.. def.Children.Where(child => child.Playable is not null).Select(child => new PSystem(child.Def!, owner, this, child))];
    }

    public PDef Def { get; }
    public ParticleEffect? Owner { get; }
    public PSystem? Parent { get; }
    public PChildRef? ChildRef { get; }
    public PSystem[] Children { get; }

    public float Time { get; private set; }

    /// <summary>The length of the current step.</summary>
    public float Dt { get; private set; }

    /// <summary>The length of the previous step, over which the particles' velocities are measured.</summary>
    public float VelDt { get; private set; } = 1f / 30;

    public float FrameDt { get; private set; }
    public int StepIndex { get; private set; }
    public int Seed { get; private set; }
    public bool Started { get; private set; }

    /// <summary>The emitters no longer run; the particles live on.</summary>
    public bool Stopped { get; private set; }

    public bool InEndCap { get; private set; }
    public float EndCapTime { get; private set; }

    /// <summary>The definition's time limit is reached: the system stands still without ending.</summary>
    public bool IsSuspended => Def.StopSimulationAfter > 0 && Time >= Def.StopSimulationAfter;

    public bool IsSelfFinished => Started && Count == 0 && (waiting || Stopped || EmittersFinished());

    /// <summary>A child that still waits for its delay, or for an end cap that has not come, does not hold the tree open.</summary>
    public bool IsFinished
    {
        get
        {
            if (!IsSelfFinished)
                return false;

            foreach (var child in Children)
            {
                if ((!child.waiting || (child.IsEndCapChild && InEndCap)) && !child.IsFinished)
                    return false;
            }
            return true;
        }
    }

    private bool IsEndCapChild => ChildRef is { EndCap: true };
    private int Depth => Parent is null ? 0 : Parent.Depth + 1;

    /// <summary>Lays in the memory that the systems of a large fight borrow.</summary>
    public static void StockMemory()
    {
        const int Systems = 256;
        Spares<ControlPoint>.Stock(Systems, MaxCp, MaxCp);
        Spares<Particle>.Stock(2 * Systems, StartCapacity, StartCapacity);
        Spares<Particle>.Stock(Systems / 4, 2 * StartCapacity, 512);
        Scratch.Take(ref accel, 1024);
    }

    /// <summary>What a function keeps for this system.</summary>
    public T State<T>(PFunction function) where T : class => (T)(state[function.StateSlot] ??= function.CreateState()!);

    /// <summary>From 0 to 1 over the first <paramref name="duration"/> seconds of the end cap.</summary>
    public float EndCapProgress(float duration) => duration > 0 ? PMath.Clamp01((Time - EndCapTime) / duration) : 1;

    public void Start()
    {
        Started = true;
        seedCounter = seedCounter * 1103515245 + 12345;
        Seed = seedCounter & int.MaxValue;
        Def.LiveCount++;
        waiting = ChildRef is { Delay: > 0 } || IsEndCapChild;
        if (!waiting)
            BeginEmission();
    }

    public void BeginEmission()
    {
        waiting = false;
        for (int i = 0; i < Def.InitialParticles; i++)
            EmitBatch(1, Time, Time);
        for (float left = Def.PreSimulationTime; left > 0.00001f; left -= Dt)
            Step(MathF.Min(left, Def.MaxTimeStep));
    }

    /// <summary>Advances the tree by one frame, in steps no longer than each definition allows.</summary>
    public void Update(float frameDt)
    {
        if (!Started)
            Start();

        FrameDt = frameDt;
        if (waiting)
        {
            if (!(IsEndCapChild ? Parent!.InEndCap : Parent!.Time >= ChildRef!.Delay))
                return;
            BeginEmission();
        }

        if (!IsSuspended)
        {
            FrameStart = Time;
            FrameSpan = MathF.Min(frameDt, MaxStepsPerFrame * Def.MaxTimeStep);
            for (float left = FrameSpan; left > 0.000001f; left -= Dt)
                Step(left > Def.MaxTimeStep ? Def.MaxTimeStep : MathF.Max(left, Def.MinTimeStep));
        }

        foreach (var child in Children)
            child.Update(frameDt);
    }

    /// <summary>Ends emission in the tree; with <paramref name="endCap"/> the end-cap functions and children run.</summary>
    /// <param name="spareFinite">Leaves alone the systems that come to an end by themselves.</param>
    public void Stop(bool endCap, bool spareFinite = false)
    {
        if (!spareFinite || !EndsByItself())
        {
            Stopped = true;
            if (endCap && !InEndCap)
            {
                InEndCap = true;
                EndCapTime = Time;
            }
        }

        foreach (var child in Children)
        {
            if (!child.IsEndCapChild)
            {
                child.Stop(endCap, spareFinite);
            }
            else if (endCap && child.waiting)
            {
                child.BeginEmission();
            }
        }
    }

    /// <summary>Makes the tree as new for another play, and gives back the memory that it borrowed.</summary>
    public void Reset()
    {
        if (Started)
            Def.LiveCount--;

        Dt = Time = EndCapTime = 0;
        Count = Emitted = KilledCount = StepIndex = 0;
        Started = Stopped = InEndCap = waiting = false;
        for (int slot = 0; slot < state.Length; slot++)
        {
            if (state[slot] is { } kept && !Def.StateFns[slot].ResetState(kept))
                state[slot] = null;
        }

        Array.Clear(preRan);
        ReturnParticles();
        ResetControlPoints();
        foreach (var child in Children)
            child.Reset();
    }

    private bool EmittersFinished()
    {
        foreach (var emitter in Def.Emitters)
        {
            if (!emitter.Finished(this))
                return false;
        }
        return true;
    }

    /// <summary>Both its emission and its particles end without a stop.</summary>
    private bool EndsByItself()
    {
        if (Array.Exists(Def.PreEmission, static op => op.EndsParticles && op.RunsBeforeEndCap))
            return true;

        foreach (var emitter in Def.Emitters)
        {
            if (emitter.IsEndless(this))
                return false;
        }
        foreach (var op in Def.Operators)
        {
            if (op.EndsParticles && op.RunsBeforeEndCap)
                return true;
        }
        return false;
    }
}
