namespace Kelvo.Engine;

/// <summary>
/// The bones of a figure, parents first, in figure space: x to the figure's left, y up, z forward. That is the mirror image of the
/// engine's space. In the bind pose no bone is turned.
/// </summary>
public sealed class Skeleton
{
    internal static readonly Matrix4x4 Mirror = Matrix4x4.CreateScale(-1, 1, 1);

    private const string Left = "_l";
    private const string Right = "_r";

    private readonly List<Bone> bones = [];

    public IReadOnlyList<Bone> Bones => bones;

    /// <summary>Degrees about x, then y, then z.</summary>
    internal static Quaternion Turn(Vector3 degrees)
    {
        var angles = degrees * Maths.Deg2Rad;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angles.Z)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, angles.Y)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, angles.X);
    }

    /// <summary>The name of the bone opposite; one in the middle is its own.</summary>
    internal static string OtherSide(string name)
    {
        if (name.EndsWith(Left))
            return name[..^Left.Length] + Right;
        return name.EndsWith(Right) ? name[..^Right.Length] + Left : name;
    }

    /// <summary>Whether a name in a pose or clip means this bone; a name without a side means both.</summary>
    internal static bool Names(string name, Bone bone) =>
        bone.Name.StartsWith(name, StringComparison.Ordinal) && bone.Name.AsSpan(name.Length) is "" or Left or Right;

    internal int IndexOf(string name) =>
        bones.FindIndex(bone => bone.Name == name) is >= 0 and var index ? index : throw new FormatException($"There is no bone {name}.");

    /// <summary>A left bone brings its right twin.</summary>
    internal void Add(string name, string? parent, Vector3 joint)
    {
        if (bones.Exists(bone => bone.Name == name))
            throw new FormatException($"There is a bone {name} already.");

        bones.Add(new Bone(name, parent is null ? -1 : IndexOf(parent), joint));
        if (name.EndsWith(Left))
            Add(OtherSide(name), parent is null ? null : OtherSide(parent), joint with { X = -joint.X });
    }

    internal void AddBiped(float hip, float neck, float shoulder, float hipHalf, float arm)
    {
        float shoulderHeight = neck - 0.12f;
        Add("root", null, Vector3.Zero);
        Add("pelvis", "root", new Vector3(0, hip, 0));
        Add("chest", "pelvis", new Vector3(0, float.Lerp(hip, neck, 0.35f), 0));
        Add("head", "chest", new Vector3(0, neck, 0.02f));
        Add("uarm_l", "chest", new Vector3(shoulder, shoulderHeight, 0));
        Add("farm_l", "uarm_l", new Vector3(shoulder, shoulderHeight - 0.46f * arm, 0));
        Add("hand_l", "farm_l", new Vector3(shoulder, shoulderHeight - 0.88f * arm, 0));
        Add("thigh_l", "pelvis", new Vector3(hipHalf, hip, 0));
        Add("shin_l", "thigh_l", new Vector3(hipHalf, 0.54f * hip, 0));
        Add("foot_l", "shin_l", new Vector3(hipHalf, 0.12f, 0));
        Add("cape", "chest", new Vector3(0, neck - 0.06f, -0.20f));
        Add("cape2", "cape", new Vector3(0, neck - 0.51f, -0.24f));
        Add("skirt", "pelvis", new Vector3(0, hip, 0));
    }

    /// <summary>
    /// A bone in the engine's space, after it was turned and shifted from its rest. Right bones take both as if they were left.
    /// </summary>
    internal BonePose Pose(int index, Vector3 turn = default, Vector3 shift = default, float scale = 1)
    {
        var bone = bones[index];
        int side = bone.IsRight ? -1 : 1;
        var position = bone.Joint - (bone.Parent < 0 ? Vector3.Zero : bones[bone.Parent].Joint) + shift * new Vector3(side, 1, 1);
        return new BonePose(Vector3.Transform(position, Mirror), Turn((bone.Rest + turn) * new Vector3(1, -side, -side)), scale);
    }

    /// <summary>From the mesh into each bone's space.</summary>
    internal Matrix4x4[] BindPoses() => [.. bones.Select(bone => Matrix4x4.CreateTranslation(-Vector3.Transform(bone.Joint, Mirror)))];

    /// <summary>From the mesh to the rest pose, for each bone.</summary>
    internal Matrix4x4[] RestSkinning() => Skinning(bone => Pose(bone));

    internal Matrix4x4[] Skinning(Func<int, BonePose> poseOf)
    {
        var placed = new Matrix4x4[bones.Count];
        for (int i = 0; i < placed.Length; i++)
            placed[i] = poseOf(i).ToMatrix() * (bones[i].Parent < 0 ? Matrix4x4.Identity : placed[bones[i].Parent]);

        return [.. BindPoses().Zip(placed, Matrix4x4.Multiply)];
    }

    /// <summary><paramref name="Parent"/> is an index, −1 for the root.</summary>
    public sealed record Bone(string Name, int Parent, Vector3 Joint)
    {
        /// <summary>The angles of the pose that all clips are added to.</summary>
        public Vector3 Rest { get; internal set; }

        public bool IsRight => Name.EndsWith(Right);
    }
}
