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
    // For each bone its poses; only one where it keeps still, as about half of them do.
    private readonly BonePose[][] tracks;
    private readonly int intervals;

    /// <param name="poseAt">The pose of a bone at a phase.</param>
    public PoseFrames(int boneCount, int intervals, Func<int, float, BonePose> poseAt)
    {
        this.intervals = intervals;
        tracks = new BonePose[boneCount][];
        var track = new BonePose[intervals + 1];
        for (int bone = 0; bone < boneCount; bone++)
        {
            for (int frame = 0; frame <= intervals; frame++)
                track[frame] = poseAt(bone, (float)frame / intervals);

            tracks[bone] = track.AsSpan().ContainsAnyExcept(track[0]) ? [.. track] : [track[0]];
        }
    }

    /// <summary>
    /// Moves a pose toward the one at a phase by a weight, on the bones of a mask (null for all). A phase that is not a number, as in a
    /// clip without length, counts as 0.
    /// </summary>
    public void BlendInto(Span<BonePose> pose, float phase, float weight, bool[]? mask = null)
    {
        float place = phase > 0 ? Math.Min(phase, 1) * intervals : 0;
        int frame = Math.Min((int)place, intervals - 1);
        for (int bone = 0; bone < tracks.Length; bone++)
        {
            if (mask is null || mask[bone])
            {
                var track = tracks[bone];
                var sampled = track.Length == 1 ? track[0] : BonePose.Lerp(track[frame], track[frame + 1], place - frame);
                pose[bone] = weight >= 1 ? sampled : BonePose.Lerp(pose[bone], sampled, weight);
            }
        }
    }
}
