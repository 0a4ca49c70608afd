namespace Kelvo.Client.Particles;

/// <summary>
/// Ties particles to a unit's body. A hitbox from 0 on is a bone, and from -2 down a point of a snapshot; -1 is none.
/// </summary>
internal static class PHitbox
{
    public static float OfSnapshotPoint(int point) => -point - 2;

    /// <summary>-1 for a particle that is not on a snapshot.</summary>
    public static int SnapshotPointOf(in Particle p) => p.Hitbox <= -2 ? (int)(-p.Hitbox - 2) : -1;

    /// <summary>The control point that a model input names, if the definition has that block.</summary>
    public static int CpOf(Kv block, int otherwise) => block.IsObject ? block.Int("m_nControlPoint") : otherwise;

    /// <summary>A point in the desired hitbox, or in a random one if the unit has no such box.</summary>
    public static bool RandomPoint(IParticleEntity? unit, int desired, Vector3 boxScale, int key, int salt, out int hitbox, out Vector3 rel)
    {
        hitbox = -1;
        rel = Vector3.Zero;
        if (unit is not { IsValid: true, HitboxCount: > 0 and var count })
            return false;

        int chosen = (uint)desired < count ? desired : Math.Min(count - 1, (int)(count * PRandom.Hash(key, salt)));
        if (!unit.GetHitbox(chosen, out _, out var mins, out var maxs, out _))
            return false;

        hitbox = chosen;
        rel = boxScale * PMath.Lerp(mins, maxs, PRandom.Hash3(key, salt + 1));
        return true;
    }

    public static bool World(IParticleEntity? unit, int bone, Vector3 rel, out Vector3 world)
    {
        world = Vector3.Zero;
        if (unit is not { IsValid: true } || !unit.GetBone(bone, out var position, out var rotation))
            return false;

        world = position + Vector3.Transform(rel, rotation);
        return true;
    }

    public static bool Closest(IParticleEntity? unit, Vector3 world, out int bone, out Vector3 rel)
    {
        bone = -1;
        rel = Vector3.Zero;
        if (unit is not { IsValid: true })
            return false;

        float nearest = float.MaxValue;
        for (int i = 0; i < unit.BoneCount; i++)
        {
            if (unit.GetBone(i, out var position, out var rotation) && Vector3.DistanceSquared(world, position) < nearest)
            {
                nearest = Vector3.DistanceSquared(world, position);
                bone = i;
                rel = Vector3.Transform(world - position, Quaternion.Conjugate(rotation));
            }
        }
        return bone >= 0;
    }
}
