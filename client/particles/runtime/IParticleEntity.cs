using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>The unit behind a control point, as particle functions see it. Everything is in particle space.</summary>
public interface IParticleEntity
{
    bool IsValid { get; }
    int BoneCount { get; }
    int HitboxCount { get; }
    float ModelScale { get; }

    bool GetAttachment(string name, out Vector3 pos, out Vector3 fwd, out Vector3 left, out Vector3 up);

    bool GetBone(int index, out Vector3 pos, out Quaternion rot);

    bool GetHitbox(int index, out int bone, out Vector3 mins, out Vector3 maxs, out float radius);

    /// <summary>Where a point of a skinned snapshot lies as the unit stands now.</summary>
    bool SnapshotPoint(PSnapshot? snapshot, int index, out Vector3 world);
}
