/*
 * Evaluates a number input for one particle or for the whole system. Eval returns plain literals
 * directly and sends the rest through Compute, which gets a raw value from Base, maps it and may
 * flip its sign. Base answers what the system, control points and camera can tell, and passes on
 * to OfParticle when there is a particle to read. A negative index stands for the system
 * throughout. Random draws are hashes of a key and a salt, so evaluating again in the same step
 * repeats them.
 */
namespace Kelvo.Client.Particles;

/// <summary>
/// A number of a definition: where it comes from (a literal, chance, a control point, the particle) and how it is mapped.
/// </summary>
public sealed partial class FloatInput
{
    /// <summary>
    /// Changes the salt for the sign draw, so that the sign does not follow from the random value
    /// itself.
    /// </summary>
    private const int SignSalt = 0x5BD1E995;

    /// <summary>Its mapping, if any, is not considered.</summary>
    public bool IsConstant => source == Source.Literal && !signFlip;

    /// <summary>
    /// A sign flip counts because its key contains the particle's id. The range relies on the order
    /// of the enum.
    /// </summary>
    public bool NeedsParticle =>
        signFlip || source is Source.RandomUniform or Source.RandomBiased or >= Source.ParticleNoise and <= Source.RopeSegmentNormalized;

    /// <summary>True where that is cheap to tell: for inputs of the system, and for the ages of particles of one burst.</summary>
    public bool IsSameFor(in Particle a, in Particle b) => !signFlip && source switch
    {
        Source.Literal or Source.CollectionAge or Source.EndCapAge or Source.CpComponent => true,
        Source.ParticleAge or Source.ParticleAgeNormalized => a.Age == b.Age && a.Lifetime == b.Lifetime,
        _ => false,
    };

    public float EvalSystem(PSystem s) => Eval(s, -1);

    /// <summary>The value for particle <paramref name="i"/>, or for the system when that is negative.</summary>
    public float Eval(PSystem s, int i) => isPlain ? Literal : Compute(s, i);

    private float Compute(PSystem s, int i)
    {
        float value = Map(Base(s, i));
        // The flip comes after the mapping, so an output range of 2 to 3 gives values from 2 to 3
        // or from -3 to -2.
        return signFlip && PRandom.Hash(RandomKey(s, i), salt ^ SignSalt) < 0.5f ? -value : value;
    }

    /// <summary>
    /// Particle sources give 0 for the system, which also keeps a negative index away from the
    /// particle array. Detail levels outside 0 to 2 use the last entry.
    /// </summary>
    private float Base(PSystem s, int i) => source switch
    {
        Source.Literal => Literal,
        Source.RandomUniform => random.At(PRandom.Hash(RandomKey(s, i), salt)),
        Source.RandomBiased => random.At(PMath.BiasCurve(PRandom.Hash(RandomKey(s, i), salt), bias, biasParameter)),
        Source.CollectionAge => s.Time,
        Source.EndCapAge => s.InEndCap ? s.Time - s.EndCapTime : 0,
        Source.CpComponent => s.Cp(cp).Pos.Axis(component),
        Source.CpChangeAge => s.Time - s.Cp(cp).ChangeTime,
        Source.CpSpeed => s.CpVelocity(cp).Length(),
        Source.CpIsSet => s.Cp(cp).IsSet ? 1 : 0,
        Source.DetailLevel => byDetail[ParticleWorld.DetailLevel is >= 0 and < 3 ? ParticleWorld.DetailLevel : 3],
        Source.ConcurrentDefCount => s.Def.LiveCount,
        Source.CameraDistance => FromCamera(s, i).Length(),
        Source.CameraDot => Vector3.Dot(PMath.SafeNormalize(FromCamera(s, i)), ParticleWorld.CameraFwd),
        _ => i < 0 ? 0 : OfParticle(s, i, ref s.P[i]),
    };

    /// <summary>
    /// Zero lifetime, zero step length and a single particle would each lead to a division by zero,
    /// so they give 0. In a rope of 5, index 1 has the normalized segment 0.25.
    /// </summary>
    private float OfParticle(PSystem s, int i, ref Particle p) => source switch
    {
        Source.ParticleNoise => Noise(p.GetVec(noiseAttr), s.Time),
        Source.ParticleAge => p.Age,
        Source.ParticleAgeNormalized => p.Lifetime > 0 ? p.Age / p.Lifetime : 0,
        Source.ParticleFloat => p.GetFloat(scalarAttr),
        Source.ParticleInitialFloat => s.Init[i].GetFloat(scalarAttr),
        Source.ParticleVectorComponent => p.GetComponent(vectorAttr, component),
        Source.ParticleInitialVectorComponent => s.Init[i].GetComponent(vectorAttr, component),
        Source.ParticleSpeed => s.Dt > 0 ? s.Velocity(i).Length() : 0,
        Source.ParticleNumber => p.Id,
        Source.ParticleNumberNormalized => NumberShare(p.Id, s.Def.MaxParticles),
        Source.RopeSegment => p.RopeSegment,
        Source.RopeSegmentNormalized => s.Count > 1 ? (float)i / (s.Count - 1) : 0,
        _ => 0,
    };

    /// <summary>
    /// The system has no position of its own here, so control point 0 stands in for it.
    /// </summary>
    private static Vector3 FromCamera(PSystem s, int i) => (i < 0 ? s.Cp(0).Pos : s.P[i].Pos) - ParticleWorld.CameraPos;

    private float NumberShare(float id, int maxParticles)
    {
        // Ids count from 0, hence the - 1: with 101 particles at most, id 25 gives 0.25, or 0.75
        // reversed. Higher ids are clamped to 1, and the lower bound of 1 avoids dividing by zero.
        float share = PMath.Clamp01(id / Math.Max(1, maxParticles - 1));
        return reverseOrder ? 1 - share : share;
    }

    private float Noise(Vector3 point, float time) =>
        noiseOutput.At(PNoise.Noise3(point * noiseScale + noiseOffsetRate * time + new Vector3(noiseOffset)) * 0.5f + 0.5f);

    /// <summary>
    /// Without varying, the step is left out, so a particle keeps its draw for life. A fixed seed
    /// replaces the system's, so particles with equal ids draw alike across systems.
    /// </summary>
    private int RandomKey(PSystem s, int i)
    {
        int seed = randomSeed >= 0 ? randomSeed : s.Seed;
        if (i < 0)
            return seed * 31 + (varying ? s.StepIndex : 0);

        int id = (int)s.P[i].Id;
        return varying ? PRandom.StepKey(seed, id, s.StepIndex) : id + seed * PRandom.SystemStride;
    }

    /// <summary>
    /// Round goes to multiples of mult: 12 with mult 5 gives 10 to the nearest and 15 with ceil. A
    /// mult of 0 rounds to whole numbers instead of dividing by it.
    /// </summary>
    private float Map(float value) => mapping switch
    {
        Mapping.Mult => mult * value,
        Mapping.Remap => input.Remap(value, output),
        Mapping.RemapBiased => output.At(PMath.BiasCurve(input.Progress(value), bias, biasParameter)),
        Mapping.Curve => curve?.Eval(value, curveLooped) ?? value,
        Mapping.Notched => notch.Contains(value) ? notchInside : notchOutside,
        Mapping.Round => mult == 0 ? MathF.Round(value, rounding) : mult * MathF.Round(value / mult, rounding),
        _ => value,
    };
}
