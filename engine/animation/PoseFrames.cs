namespace Kelvo.Engine;

/// <summary>A bone relative to its parent.</summary>
public readonly record struct BonePose(Vector3 Position, Quaternion Rotation, float Scale = 1)
{
    public static BonePose Lerp(in BonePose from, in BonePose to, float t) => new(
        Vector3.Lerp(from.Position, to.Position, t), Quaternion.Lerp(from.Rotation, to.Rotation, t), float.Lerp(from.Scale, to.Scale, t));

    public Matrix4x4 ToMatrix() => Maths.Trs(Position, Rotation, new Vector3(Scale));
}

/// <summary>
/// A movement as evenly spaced poses of all bones, from phase 0 to phase 1. Shared by every clip and player that uses it.
/// </summary>
public sealed class PoseFrames
{
    private readonly BonePose[] poses;
    private readonly int boneCount;
    private readonly int intervals;

    /// <param name="poseAt">The pose of a bone at a phase.</param>
    public PoseFrames(int boneCount, int intervals, Func<int, float, BonePose> poseAt)
    {
        this.boneCount = boneCount;
        this.intervals = intervals;
        poses = new BonePose[boneCount * (intervals + 1)];
        for (int i = 0; i < poses.Length; i++)
            poses[i] = poseAt(i % boneCount, (float)(i / boneCount) / intervals);
    }

    /// <summary>
    /// Moves a pose toward the one at a phase by a weight, on the bones of a mask (null for all). A phase that is not a number, as in a
    /// clip without length, counts as 0.
    /// </summary>
    public void BlendInto(Span<BonePose> pose, float phase, float weight, bool[]? mask = null)
    {
        float place = phase > 0 ? Math.Min(phase, 1) * intervals : 0;
        int frame = Math.Min((int)place, intervals - 1);
        var pair = poses.AsSpan(frame * boneCount, 2 * boneCount);
        for (int bone = 0; bone < boneCount; bone++)
        {
            if (mask is null || mask[bone])
            {
                var sampled = BonePose.Lerp(pair[bone], pair[boneCount + bone], place - frame);
                pose[bone] = weight >= 1 ? sampled : BonePose.Lerp(pose[bone], sampled, weight);
            }
        }
    }
}
