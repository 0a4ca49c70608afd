namespace Kelvo.Engine;

/// <summary>
/// How a figure's feet meet the ground in a movement: <paramref name="Speed"/> is the metres per second at which whatever touches the
/// ground goes backward, and <paramref name="Slip"/> by what share of that it is faster or slower on average.
/// <paramref name="Depth"/> is how many metres the feet sink below the ground.
/// </summary>
public readonly record struct Gait(float Speed, float Slip, float Depth)
{
    private const int Samples = 60;

    /// <summary>Feet touch when they are no higher than this share of the figure's height above their lowest place.</summary>
    private const float ContactHeight = 0.015f;

    /// <summary>Follows the lowest vertex of the body through one round of the movement.</summary>
    public static Gait Measure(FigureRecipe recipe, Mesh body, Move move)
    {
        var frames = move.Sample(recipe.Skeleton, recipe.Height);
        var poses =
            Enumerable.Range(0, Samples + 1).Select(sample => Posed(recipe.Skeleton, body, frames, (float)sample / Samples)).ToList();
        var soles = poses.Zip(poses.Skip(1), (now, next) =>
        {
            var (index, lowest) = now.Index().MinBy(vertex => vertex.Item.Position.Y + next[vertex.Index].Position.Y);
            return (Height: lowest.Position.Y, Speed: (lowest.Position.Z - next[index].Position.Z) * Samples / move.Length);
        }).ToList();

        float deepest = soles.Min(sole => sole.Height);
        var speeds = soles.Where(sole => sole.Height <= deepest + ContactHeight * recipe.Height).Select(sole => sole.Speed).ToList();
        float mean = speeds.Average();
        return new Gait(mean, speeds.Average(speed => Math.Abs(speed - mean)) / Math.Abs(mean), -deepest);
    }

    private static MeshVertex[] Posed(Skeleton skeleton, Mesh body, PoseFrames frames, float phase)
    {
        var pose = new BonePose[skeleton.Bones.Count];
        frames.BlendInto(pose, phase, 1);
        return SkinnedMeshRenderer.Skin(body.GetVertices<MeshVertex>(), skeleton.Skinning(bone => pose[bone]));
    }
}
