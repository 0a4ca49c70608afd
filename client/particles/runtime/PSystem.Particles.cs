namespace Kelvo.Client.Particles;

public sealed partial class PSystem
{
    private const int StartCapacity = 16;
    private const int MaxConstraintPasses = 3;

    // Systems step one after another, so they can share the room for their accelerations.
    private static Vector3[] accel = [];

    // Borrowed while the system plays, so that a waiting system is small and many can wait.
    private Particle[] particles = [];
    private Particle[] initial = [];
    private Particle[] killed = [];
    private Vector3 center;

    /// <summary>The particles in order of emission. The array is replaced as it grows: hold no reference across an emission.</summary>
    public Particle[] P => particles;

    /// <summary>Each particle as its initializers left it.</summary>
    public Particle[] Init => initial;

    /// <summary>The particles that the last step removed. Only child systems read them, so only parents keep them.</summary>
    public Particle[] Killed => killed;

    public int Count { get; private set; }
    public int KilledCount { get; private set; }
    public int Emitted { get; private set; }
    public Span<Particle> Live => P.AsSpan(0, Count);

    /// <summary>The particles of this system and all below it.</summary>
    public int TreeCount
    {
        get
        {
            int count = Count;
            foreach (var child in Children)
                count += child.TreeCount;
            return count;
        }
    }

    public bool IsDrawn => Count > 0 && Def.Renderers.Length > 0;

    /// <summary>The place whose distance from the camera orders the system among others, as of the last <see cref="Measure"/>.</summary>
    public Vector3 SortPosition => IsCp(Def.SortOverrideCp) ? Cp(Def.SortOverrideCp).Pos : center;

    /// <summary>Creates and initialises particles born evenly over (t0, t1]. Returns the first one's index, or -1 when full.</summary>
    public int EmitBatch(int count, float t0, float t1)
    {
        int first = Count;
        count = Math.Min(count, Def.MaxParticles - first);
        if (count < 1)
            return -1;

        Spares<Particle>.Grow(ref particles, Math.Max(StartCapacity, first + count));
        Spares<Particle>.Grow(ref initial, particles.Length);
        for (int i = 0; i < count; i++)
        {
            ref var p = ref P[first + i];
            p = Def.Blank;
            p.Place(Cp(0).Pos);
            p.Id = Emitted++;
            p.CreationTime = PMath.Lerp(t0, t1, (i + 1f) / count);
            p.Age = Time - p.CreationTime;
        }

        Count += count;
        InitParticles(first, count);
        Array.Copy(P, first, Init, first, count);
        return first;
    }

    /// <summary>Has the system emit again as it did from its start.</summary>
    public void RestartEmitters()
    {
        foreach (var emitter in Def.Emitters)
            emitter.Restart(this);
    }

    /// <summary>The particle is removed at the end of the step.</summary>
    public void Kill(int i) => P[i].Dead = true;

    public Vector3 Velocity(int i) => VelDt > 0 ? (P[i].Pos - P[i].PrevPos) / VelDt : Vector3.Zero;

    public void SetVelocity(int i, Vector3 velocity) => P[i].PrevPos = P[i].Pos - velocity * VelDt;

    /// <summary>Gravity plus every force of the definition, for each particle; valid until the next call on any system.</summary>
    public Span<Vector3> GatherForces(Vector3 gravity)
    {
        var sums = Scratch.Take(ref accel, Count);
        sums.Fill(gravity);
        foreach (var force in Def.Forces)
        {
            if (force.Strength(this) is > 0 and var strength)
                force.AddForces(this, sums, strength);
        }
        return sums;
    }

    /// <summary>Grows a box by the centres of the tree's drawn particles, and a radius to the largest of theirs.</summary>
    public void Measure(ref PBox box, ref float radius)
    {
        if (IsDrawn)
        {
            var (min, max) = PBox.Empty;
            foreach (ref var p in Live)
            {
                min = Vector3.MinNumber(min, p.Pos);
                max = Vector3.MaxNumber(max, p.Pos);
                radius = p.Radius > radius ? p.Radius : radius;
            }
            center = (min + Def.BoundsMin + max + Def.BoundsMax) / 2;
            box = box.Including(new PBox(min, max));
        }

        foreach (var child in Children)
            child.Measure(ref box, ref radius);
    }

    public void Step(float dt)
    {
        KilledCount = 0;
        StepIndex++;
        Time += dt;
        Dt = dt;
        foreach (ref var p in Live)
            p.Age = Time - p.CreationTime;

        RunPreEmission();
        RunEmitters();
        RunOperators();
        RunConstraints();
        RemoveDead();
        VelDt = dt;
    }

    private void ReturnParticles()
    {
        Spares<Particle>.Return(ref particles);
        Spares<Particle>.Return(ref initial);
        Spares<Particle>.Return(ref killed);
    }

    private void InitParticles(int start, int count)
    {
        ulong written = PInitializer.Bit(PAttr.CREATION_TIME);
        foreach (var initializer in Def.Initializers)
        {
            bool yields = initializer.Index < Def.FirstMultipleOverride && !initializer.MultipleOverride;
            if (!(yields && (initializer.Writes & written) != 0) && initializer.Strength(this) is > 0 and var strength)
            {
                using var timing = PProf.For(initializer);
                initializer.Init(this, start, count, strength);
                written |= initializer.Writes;
            }
        }
    }

    private void RunPreEmission()
    {
        foreach (var op in Def.PreEmission)
        {
            if (!(op.RunOnce && preRan[op.SectionPos]) && op.Strength(this) is > 0 and var strength)
            {
                using var timing = PProf.For(op);
                preRan[op.SectionPos] = true;
                op.Operate(this, strength);
            }
        }
    }

    private void RunEmitters()
    {
        foreach (var emitter in Stopped ? [] : Def.Emitters)
        {
            if (emitter.Strength(this) is > 0 and var strength)
            {
                using var timing = PProf.For(emitter);
                emitter.Emit(this, strength);
            }
        }
    }

    private void RunOperators()
    {
        foreach (var op in Def.Operators)
        {
            if ((Count > 0 || !op.NeedsParticles) && op.Strength(this) is > 0 and var strength)
            {
                using var timing = PProf.For(op);
                op.Operate(this, strength);
            }
        }
    }

    private void RunConstraints()
    {
        int passes = Def.Constraints.Length > 1 ? MaxConstraintPasses : 1;
        for (bool moved = true; moved && passes > 0; passes--)
        {
            moved = false;
            foreach (var constraint in Def.Constraints)
            {
                using var timing = PProf.For(constraint);
                moved |= constraint.Strength(this) > 0 && constraint.Apply(this);
            }
        }
    }

    private void RemoveDead()
    {
        var live = Live;
        int kept = 0;
        for (int i = 0; i < live.Length; i++)
        {
            if (live[i].Dead)
            {
                RememberKilled(live[i]);
                continue;
            }

            if (kept != i)
            {
                live[kept] = live[i];
                Init[kept] = Init[i];
            }
            kept++;
        }
        Count = kept;
    }

    private void RememberKilled(in Particle particle)
    {
        if (Children.Length == 0)
            return;

        Spares<Particle>.Grow(ref killed, P.Length);
        Killed[KilledCount++] = particle;
    }
}
