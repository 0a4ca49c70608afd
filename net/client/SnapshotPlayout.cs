namespace Kelvo.Net;

/// <summary>How a playout chooses the size of its buffer.</summary>
public enum PlayoutPolicy : byte
{
    /// <summary>A whole tick more after running dry, one less after a calm.</summary>
    Classic,

    /// <summary>From the measured jitter and loss.</summary>
    Adaptive,
}

/// <summary>
/// The jitter buffer. A fractional play tick runs a little behind the newest snapshot, at most a tenth faster or slower than time to
/// keep that distance, and releases the snapshots that it reaches.
/// </summary>
public sealed class SnapshotPlayout(PlayoutPolicy mode)
{
    public const int MaxQueue = 32;

    private const double RateGain = 0.08;

    /// <summary>Seconds. The lead leaps with every arrival; steering by it unsmoothed makes everybody's pace waver by a tenth.</summary>
    private const double SteeringTime = 0.15;

    private const double MinRate = 0.9;
    private const double MaxRate = 1.1;
    private const double JumpSlack = 8;
    private const float CalmToShrink = 10;
    private const double EvalEvery = 0.5;
    private const double ShrinkPerEval = 0.25;
    private const double StarveHold = 4;

    /// <summary>Running dry in a longer frame is the device's fault, not the network's.</summary>
    private const float LongFrame = 0.05f;

    private const double FedLead = 0.5;
    private const double Epsilon = 1e-6;

    /// <summary>For new buffers.</summary>
    public static PlayoutPolicy Policy = PlayoutPolicy.Adaptive;

    private readonly List<Snapshot> queue = new(MaxQueue + 1);
    private readonly ArrivalJitter jitter = new();
    private bool started;
    private bool frozen;
    private bool starving;
    private int latest;
    private double elapsed;
    private double nextEval;
    private double holdUntil;
    private float calm;

    public SnapshotPlayout()
        : this(Policy)
    {
    }

    public PlayoutPolicy Mode => mode;

    public double PlayTick { get; private set; }

    public int LastReleased { get; private set; }

    /// <summary>How many ticks between the last two released snapshots never came.</summary>
    public int Skipped { get; private set; }

    /// <summary>How many ticks the play tick should stay behind.</summary>
    public double Target { get; private set; } = NetConfig.BufferTicksMin;

    public int BufferTicks => (int)Math.Ceiling(Target - Epsilon);

    public double Rate { get; private set; } = 1;

    public double Lead => started ? latest - PlayTick : 0;

    public int Starved { get; private set; }

    public double StarvedTime { get; private set; }

    public int Jumps { get; private set; }

    public int Late { get; private set; }

    public int Released { get; private set; }

    public static string PolicyName(PlayoutPolicy policy) => policy == PlayoutPolicy.Classic ? "classic" : "adaptive";

    /// <summary>Takes the snapshot over.</summary>
    public void Push(Snapshot snapshot)
    {
        int tick = snapshot.Tick;
        if (!Enqueue(snapshot))
        {
            Snapshot.Return(snapshot);
            return;
        }

        if (started && tick <= latest)
            return;

        jitter.Add(elapsed * SimTime.Rate - tick, started ? tick - latest - 1 : 0);
        if (!started)
            PlayTick = tick - Target;
        started = true;
        latest = tick;
    }

    public void Update(float dt, Action<Snapshot> release)
    {
        if (!started || frozen)
            return;

        elapsed += dt;
        if (mode == PlayoutPolicy.Adaptive && elapsed >= nextEval)
            Evaluate();
        Steer(dt);
        double wanted = PlayTick + Rate * dt * SimTime.Rate;
        PlayTick = Math.Min(latest, wanted);
        while (queue.Count > 0 && DueTick(queue[0]) <= PlayTick + Epsilon)
            ReleaseFirst(release);

        if (wanted >= latest && queue.Count == 0)
            Starve(dt);
        else if (Lead > FedLead)
            starving = false;
        if (mode == PlayoutPolicy.Classic && !starving)
            Calm(dt);
    }

    /// <summary>Releases the oldest snapshot, due or not.</summary>
    public void ReleaseFirst(Action<Snapshot> release)
    {
        if (queue.Count == 0)
            return;

        var snapshot = queue[0];
        queue.RemoveAt(0);
        Skipped = snapshot.Tick - DueTick(snapshot);
        LastReleased = snapshot.Tick;
        Released++;
        release(snapshot);
    }

    public void Freeze(bool on) => frozen = on;

    /// <summary>Starts afresh, with the target that it has learnt.</summary>
    public void Clear()
    {
        queue.ForEach(Snapshot.Return);
        queue.Clear();
        jitter.Clear();
        started = false;
        starving = false;
        PlayTick = 0;
        LastReleased = 0;
        latest = 0;
        calm = 0;
        elapsed = 0;
        nextEval = 0;
        holdUntil = 0;
    }

    /// <summary>
    /// A snapshot that follows a lost one leaves in its place: whoever moves sets out for the farther point in time, and does not
    /// stand still for a step.
    /// </summary>
    private int DueTick(Snapshot snapshot) => LastReleased > 0 ? Math.Min(snapshot.Tick, LastReleased + 1) : snapshot.Tick;

    private bool Enqueue(Snapshot snapshot)
    {
        if (started && snapshot.Tick <= LastReleased)
        {
            Late++;
            return false;
        }

        int place = queue.Count;
        while (place > 0 && queue[place - 1].Tick > snapshot.Tick)
            place--;
        if (place > 0 && queue[place - 1].Tick == snapshot.Tick)
            return false;

        queue.Insert(place, snapshot);
        if (queue.Count > MaxQueue)
        {
            Snapshot.Return(queue[0]);
            queue.RemoveAt(0);
        }

        return true;
    }

    private void Steer(float dt)
    {
        double wanted = Math.Clamp(1 + RateGain * (Lead - Target), MinRate, MaxRate);
        Rate = double.Lerp(wanted, Rate, Math.Exp(-dt / SteeringTime));
        if (Lead <= Target + JumpSlack)
            return;

        // The frame itself still counts, and may have been long: the buffer must not be empty after it.
        Jumps++;
        Rate = 1;
        PlayTick = latest - Target - dt * SimTime.Rate;
    }

    private void Starve(float dt)
    {
        StarvedTime += dt;
        if (starving)
            return;

        starving = true;
        calm = 0;
        Starved++;
        if (mode == PlayoutPolicy.Adaptive && dt > LongFrame)
            return;

        Target = Math.Min(NetConfig.BufferTicksMax, Target + 1);
        holdUntil = elapsed + StarveHold;
    }

    private void Calm(float dt)
    {
        calm += dt;
        if (calm < CalmToShrink || Target <= NetConfig.BufferTicksMin)
            return;

        Target--;
        calm = 0;
    }

    private void Evaluate()
    {
        nextEval = elapsed + EvalEvery;
        if (jitter.WantedTicks() is not { } wanted)
            return;

        if (wanted > Target)
            Target = wanted;
        else if (elapsed >= holdUntil)
            Target = Math.Max(wanted, Target - ShrinkPerEval);
    }
}
