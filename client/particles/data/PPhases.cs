namespace Kelvo.Client.Particles;

/// <summary>Decides how many particles a step creates.</summary>
public abstract class PEmitter : PFunction
{
    public abstract void Emit(PSystem s, float strength);

    /// <summary>True once no more particles will come.</summary>
    public virtual bool Finished(PSystem s) => true;

    /// <summary>True if only a stop will end the emission.</summary>
    public virtual bool IsEndless(PSystem s) => false;

    public virtual void Restart(PSystem s)
    {
    }
}

/// <summary>Sets attributes of new particles.</summary>
public abstract class PInitializer : PFunction
{
    protected const ulong Motion = 1UL << PAttr.XYZ | 1UL << PAttr.PREV_XYZ;

    /// <summary>The <see cref="Bit"/>s of the attributes that it writes.</summary>
    public ulong Writes { get; private set; }

    /// <summary>It runs even when an earlier initializer wrote the same attribute.</summary>
    public bool MultipleOverride { get; private set; }

    public static ulong Bit(int attr) => attr is >= 0 and < 64 ? 1UL << attr : 0;

    public abstract void Init(PSystem s, int start, int count, float strength);

    protected static int SeedOf(PSystem s, in Particle p) => (int)p.Id + s.Seed * PRandom.SystemStride;

    protected void Declare(ulong writes, bool multipleOverride = false)
    {
        Writes = writes;
        MultipleOverride = multipleOverride;
    }

    /// <summary>The particle's random number <paramref name="n"/> for this function, from 0 to 1.</summary>
    protected float Random(PSystem s, in Particle p, int n = 0) => PRandom.Hash(SeedOf(s, p), Salt + n);

    protected Vector3 Random3(PSystem s, in Particle p, int n = 0) => PRandom.Hash3(SeedOf(s, p), Salt + n);
}

/// <summary>Changes the living particles in every step.</summary>
public abstract class POperator : PFunction
{
    /// <summary>It removes particles in time without anybody stopping the system.</summary>
    public virtual bool EndsParticles => false;

    /// <summary>It has no work in a system without particles, unless it tracks something from step to step.</summary>
    public virtual bool NeedsParticles => StateSlot < 0;

    public abstract void Operate(PSystem s, float strength);

    /// <summary>The particle's random number <paramref name="n"/> for this function, from 0 to 1 and fixed for its life.</summary>
    protected float Random(PSystem s, in Particle p, int n = 0) => PRandom.Hash(s.Seed + (int)p.Id, Salt + n);

    protected Vector3 Random3(PSystem s, in Particle p, int n = 0) => PRandom.Hash3(s.Seed + (int)p.Id, Salt + n);
}

/// <summary>An operator that runs ahead of the emitters, to prepare control points.</summary>
public abstract class PPreEmission : POperator
{
    public bool RunOnce { get; protected set; }
}

/// <summary>Adds to the accelerations that the movement operator integrates.</summary>
public abstract class PForce : PFunction
{
    public abstract void AddForces(PSystem s, Span<Vector3> accel, float strength);
}

/// <summary>Corrects positions after the operators ran.</summary>
public abstract class PConstraint : PFunction
{
    /// <summary>True when it moved a particle.</summary>
    public abstract bool Apply(PSystem s);
}
