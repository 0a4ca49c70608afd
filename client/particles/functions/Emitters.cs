/*
 * Decides at each step how many particles to create and passes the count with a time span to
 * EmitBatch. Emitters that work at a rate keep an amount owed in their state: a step adds rate
 * times time, whole particles are emitted, and the fraction waits for the next step.
 * EmissionWindow bounds the time in which they work, and Finished compares the system's time with
 * its end. The continuous and the instantaneous emitter share EmitFromKilled, which starts
 * particles where those of a parent system died.
 */
namespace Kelvo.Client.Particles;

/// <summary>Emits at a rate, for a time or for ever.</summary>
[PClass("C_OP_ContinuousEmitter")]
internal sealed class ContinuousEmitter : StatefulEmitter<ContinuousEmitter.Progress>
{
    private FloatInput duration = FloatInput.Zero;
    private FloatInput startTime = FloatInput.Zero;
    private FloatInput rate = FloatInput.Zero;
    private float scale;
    private float scalePerParentParticle;
    private bool fromKilledParents;
    /// <summary>
    /// A negative number means no limit.
    /// </summary>
    private int limitPerUpdate;
    private bool forceFirst;

    public override void Emit(PSystem s, float strength)
    {
        ref var progress = ref State(s);
        // Start and duration are evaluated at the first call and then kept, so inputs that change
        // later do not move the window until Restart clears the state.
        if (!progress.Begun)
        {
            progress.Begun = true;
            progress.Window = new EmissionWindow(startTime.EvalSystem(s), duration.EvalSystem(s));
        }

        float perSecond = Rate(s) * strength;
        if (s.Time <= progress.Window.Start || perSecond <= 0)
            return;

        // Counted is separate from Begun because earlier calls may have left above, before the
        // start or at a zero rate. The forced particle thus waits for the first update that can
        // emit.
        bool forced = forceFirst && !progress.Counted;
        progress.Counted = true;
        // Clips the step to the window. With a start at 1 s, a step of 0.1 s that ends at 1.04 s
        // counts for 0.04 s only, which at 100 per second is 4 particles and not 10.
        float t0 = MathF.Max(s.Time - s.Dt, progress.Window.Start);
        float t1 = MathF.Min(s.Time, progress.Window.End);
        // No time is left once the step lies past the end of the window, or when Dt is zero; only
        // a forced particle can still be due.
        if (t1 <= t0)
        {
            s.EmitBatch(forced ? 1 : 0, s.Time, s.Time);
            return;
        }

        // With 0.6 owed, 100 per second over 0.016 s makes 2.2: two are emitted and 0.2 stays.
        // Forcing lifts the sum to at least 1 and does not add a particle on top.
        progress.Owed = MathF.Max(progress.Owed + perSecond * (t1 - t0), forced ? 1 : 0);
        int count = (int)progress.Owed;
        // Taken off before the limit applies, so particles beyond limitPerUpdate are dropped and
        // not made up later.
        progress.Owed -= count;
        EmitDue(s, limitPerUpdate >= 0 ? Math.Min(count, limitPerUpdate) : count, t0, t1);
    }

    public override bool Finished(PSystem s) => State(s).Begun && s.Time >= State(s).Window.End;

    public override bool IsEndless(PSystem s) => duration.EvalSystem(s) <= 0;

    public override void Restart(PSystem s) => State(s) = default;

    protected override void Load(Kv kv)
    {
        duration = F(kv, "m_flEmissionDuration");
        startTime = F(kv, "m_flStartTime");
        rate = F(kv, "m_flEmitRate", 100);
        scale = kv.Float("m_flEmissionScale");
        scalePerParentParticle = kv.Float("m_flScalePerParentParticle");
        fromKilledParents = kv.Bool("m_bInitFromKilledParentParticles");
        limitPerUpdate = kv.Int("m_nLimitPerUpdate", -1);
        forceFirst = kv.Bool("m_bForceEmitOnFirstUpdate");
    }

    /// <summary>
    /// A positive factor per parent particle takes the place of scale: rate 10, factor 0.5 and 4
    /// parent particles give 20 per second, and no parent gives 0. A scale of zero or less counts
    /// as 1.
    /// </summary>
    private float Rate(PSystem s)
    {
        if (scalePerParentParticle > 0)
            return rate.EvalSystem(s) * scalePerParentParticle * (s.Parent?.Count ?? 0);

        return rate.EvalSystem(s) * (scale > 0 ? scale : 1);
    }

    private void EmitDue(PSystem s, int count, float t0, float t1)
    {
        if (fromKilledParents && s.Parent is { } parent)
        {
            InstantaneousEmitter.EmitFromKilled(s, parent, Math.Min(count, parent.KilledCount), t1);
        }
        else
        {
            s.EmitBatch(count, t0, t1);
        }
    }

    /// <summary>
    /// The default value means not yet begun, which Restart relies on.
    /// </summary>
    internal record struct Progress(bool Begun, bool Counted, EmissionWindow Window, float Owed);
}

/// <summary>Emits one burst, or replaces the particles that die in the parent system.</summary>
[PClass("C_OP_InstantaneousEmitter")]
internal sealed class InstantaneousEmitter : StatefulEmitter<InstantaneousEmitter.Burst>
{
    private FloatInput amount = FloatInput.Zero;
    private FloatInput startTime = FloatInput.Zero;
    /// <summary>
    /// A negative number lets the whole burst out in one step.
    /// </summary>
    private int maxPerStep;
    private float perKilledParent;

    /// <summary>New particles take the place and velocity of those that the parent's last step removed, in turn.</summary>
    public static void EmitFromKilled(PSystem s, PSystem parent, int count, float time)
    {
        // A negative index from EmitBatch ends the loop. The modulo goes round the dead again: 5
        // new particles for 2 dead use 0, 1, 0, 1, 0. With no dead the count must be 0, or the
        // modulo would divide by zero; both callers ensure this.
        for (int n = 0; n < count && s.EmitBatch(1, time, time) is >= 0 and var i; n++)
        {
            ref var killed = ref parent.Killed[n % parent.KilledCount];
            // The difference is how far the dead particle moved in its last step, a displacement
            // and not a speed per second.
            s.P[i].Place(killed.Pos, killed.Pos - killed.PrevPos);
            // Place has changed the particle since it was emitted, so its initial values are taken
            // again for operators that refer back to them.
            s.Init[i] = s.P[i];
        }
    }

    public override void Emit(PSystem s, float strength)
    {
        if (perKilledParent > 0 && s.Parent is { } parent)
        {
            // Halves round to the even number: at 0.5 per dead parent, one death gives 0 particles
            // and three give 2.
            EmitFromKilled(s, parent, (int)MathF.Round(perKilledParent * parent.KilledCount), s.Time);
            return;
        }

        ref var burst = ref State(s);
        if (!burst.Begun)
            burst = new Burst(true, Math.Max((int)amount.EvalSystem(s), 0), startTime.EvalSystem(s));

        if (burst.Left > 0 && s.Time >= burst.Start)
        {
            int batch = maxPerStep >= 0 ? Math.Min(burst.Left, maxPerStep) : burst.Left;
            // The full batch is taken off even when strength thins it: a burst of 100 at strength
            // 0.5 emits 50 and is then spent.
            burst.Left -= batch;
            s.EmitBatch((int)(batch * strength), burst.Start, burst.Start);
        }
    }

    /// <summary>
    /// Begun is tested as well because fresh state also has Left at 0 and would otherwise count as
    /// finished before the first Emit.
    /// </summary>
    public override bool Finished(PSystem s) =>
        perKilledParent > 0 ? s.Parent?.IsSelfFinished ?? true : State(s) is { Begun: true, Left: 0 };

    public override void Restart(PSystem s) => State(s) = default;

    protected override void Load(Kv kv)
    {
        amount = F(kv, "m_nParticlesToEmit", 100);
        startTime = F(kv, "m_flStartTime");
        maxPerStep = kv.Int("m_nMaxEmittedPerFrame", -1);
        perKilledParent = kv.Float("m_flInitFromKilledParentParticles");
    }

    internal record struct Burst(bool Begun, int Left, float Start);
}

/// <summary>Emits at a rate that wavers with noise.</summary>
[PClass("C_OP_NoiseEmitter")]
internal sealed class NoiseEmitter : StatefulEmitter<float>
{
    private EmissionWindow window;
    private float scale;
    private int scaleCp;
    private int scaleAxis;
    private int worldCp;
    private bool abs;
    private bool absInverted;
    private Vector3 origin;
    private PRange rate;
    private float noiseScale;
    private float worldNoiseScale;
    private float worldTimeScale;

    public override void Emit(PSystem s, float strength)
    {
        // The step is not clipped to the window here; one that overlaps either end counts with its
        // full Dt.
        if (s.Time <= window.Start || s.Time - s.Dt >= window.End)
            return;

        ref float owed = ref State(s);
        // Noise or the scaling coordinate can push the rate below zero; the clamp keeps that from
        // eating into what is owed.
        owed += MathF.Max(Rate(s) * strength, 0) * s.Dt;
        int count = (int)owed;
        owed -= count;
        s.EmitBatch(count, s.Time - s.Dt, s.Time);
    }

    public override bool Finished(PSystem s) => s.Time >= window.End;

    public override bool IsEndless(PSystem s) => window.IsEndless;

    protected override void Load(Kv kv)
    {
        window = EmissionWindow.Read(kv);
        scale = kv.Float("m_flEmissionScale");
        scaleCp = kv.Int("m_nScaleControlPoint", -1);
        scaleAxis = kv.Int("m_nScaleControlPointField", -1);
        worldCp = kv.Int("m_nWorldNoisePoint", -1);
        abs = kv.Bool("m_bAbsVal");
        absInverted = kv.Bool("m_bAbsValInv");
        // The offset runs along X, the axis on which time moves the sample point, so it shifts the
        // emitter along its own noise track.
        origin = kv.Vec3("m_vecOffsetLoc") + Vector3.UnitX * kv.Float("m_flOffset");
        rate = PRange.Read(kv, "m_flOutputMin", "m_flOutputMax", 0, 100);
        noiseScale = kv.Float("m_flNoiseScale", 0.1f);
        worldNoiseScale = kv.Float("m_flWorldNoiseScale", 0.001f);
        worldTimeScale = kv.Float("m_flWorldTimeScale");
    }

    private float Rate(PSystem s)
    {
        var point = origin + Vector3.UnitX * (s.Time * noiseScale);
        // Adding the position of a control point gives systems in different places different
        // noise.
        if (worldCp >= 0)
            point += s.Cp(worldCp).Pos * worldNoiseScale + Vector3.UnitY * (s.Time * worldTimeScale);

        float factor = scaleCp >= 0 && scaleAxis >= 0 ? s.Cp(scaleCp).Pos.Axis(scaleAxis) : 1;
        return rate.At(PNoise.Map(PNoise.Noise3(point), abs, absInverted)) * factor * (scale > 0 ? scale : 1);
    }
}

/// <summary>Keeps a number of particles alive.</summary>
[PClass("C_OP_MaintainEmitter")]
internal sealed class MaintainEmitter : StatefulEmitter<float>
{
    private FloatInput amount = FloatInput.Zero;
    private FloatInput scale = FloatInput.Zero;
    private EmissionWindow window;
    private float rate;

    public override void Emit(PSystem s, float strength)
    {
        // The amount is cut to a whole number before scaling and the product is cut again: 10.9 at
        // scale 0.25 gives 10 * 0.25 = 2.5, so 2.
        int target = Math.Max((int)((int)amount.EvalSystem(s) * scale.EvalSystem(s)), 0);
        int missing = (int)(target * strength) - s.Count;
        // Leaving before the rate is added means that a full system does not save up particles for
        // later.
        if (missing <= 0 || s.Time < window.Start || Finished(s))
            return;

        if (rate <= 0)
        {
            s.EmitBatch(missing, s.Time, s.Time);
            return;
        }

        ref float owed = ref State(s);
        owed += rate * s.Dt;
        // What exceeds the gap stays owed: with 2 missing and 5.5 owed, 2 are emitted and 3.5
        // remain.
        int count = Math.Min(missing, (int)owed);
        owed -= count;
        s.EmitBatch(count, s.Time - s.Dt, s.Time);
    }

    public override bool Finished(PSystem s) => s.Time > window.End;

    public override bool IsEndless(PSystem s) => window.IsEndless;

    protected override void Load(Kv kv)
    {
        amount = F(kv, "m_nParticlesToMaintain", 100);
        scale = F(kv, "m_flScale", 1);
        window = EmissionWindow.Read(kv);
        // A rate of 0 makes Emit fill the whole gap at once.
        rate = kv.Bool("m_bEmitInstantaneously") ? 0 : kv.Float("m_flEmissionRate");
    }
}

/// <summary>When an emitter works; without a duration it never ends.</summary>
internal readonly record struct EmissionWindow(float Start, float Duration)
{
    public bool IsEndless => Duration <= 0;
    /// <summary>
    /// Infinity lets callers compare with End, or take the minimum, with no special case for
    /// endless emitters.
    /// </summary>
    public float End => IsEndless ? float.PositiveInfinity : Start + Duration;

    public static EmissionWindow Read(Kv kv) => new(kv.Float("m_flStartTime"), kv.Float("m_flEmissionDuration"));
}
