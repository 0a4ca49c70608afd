namespace Kelvo.Engine;

/// <summary>Shows a mesh of <see cref="MeshVertex"/> whose vertices follow bone objects.</summary>
public sealed class SkinnedMeshRenderer : Renderer
{
    // A swung weapon or a fallen body leaves the box of the rest pose, by about this share of its diagonal.
    private const float PoseReach = 0.6f;

    private Matrix4x4[] pose = [];

    public SceneObject[] Bones { get; set => (field, pose) = (value, new Matrix4x4[value.Length]); } = [];

    /// <summary>For each bone the matrix from the mesh into that bone's space.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    public SceneObject? RootBone => Bones.Length > 0 ? Bones[0] : null;

    internal override Bounds CullingBounds
    {
        get
        {
            var rest = Bounds;
            return new Bounds(rest.Center, rest.Size + new Vector3(rest.Size.Length() * PoseReach));
        }
    }

    /// <summary>A rigid copy of the mesh in its present pose, in the space of this renderer's object.</summary>
    public Mesh BakeMesh()
    {
        var source = Mesh ?? throw new InvalidOperationException("The renderer has no mesh.");
        var toLocal = Object.WorldToLocal;
        var bones = Array.ConvertAll(PoseBones().ToArray(), bone => bone * toLocal);
        return source.WithVertices<MeshVertex>(Skin(source.GetVertices<MeshVertex>(), bones));
    }

    internal static MeshVertex[] Skin(ReadOnlySpan<MeshVertex> vertices, ReadOnlySpan<Matrix4x4> bones)
    {
        var posed = vertices.ToArray();
        foreach (ref var vertex in posed.AsSpan())
        {
            var matrix = Matrix4x4.Lerp(bones[(int)vertex.Bone], bones[(int)vertex.SecondBone], vertex.SecondBoneWeight);
            vertex.Position = Vector3.Transform(vertex.Position, matrix);
            vertex.Normal = Vector3.TransformNormal(vertex.Normal, matrix).Normalized();
        }

        return posed;
    }

    internal override ReadOnlySpan<Matrix4x4> PoseBones()
    {
        for (int i = 0; i < pose.Length; i++)
            pose[i] = BindPoses[i] * Bones[i].LocalToWorld;

        return pose;
    }
}
