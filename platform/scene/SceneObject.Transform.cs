namespace Kelvo.Platform;

// Metres, y up; yaw 0 looks along +z and grows towards +x. A root returns exactly the bits that were stored.
public sealed partial class SceneObject
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 world;
    private bool worldStale = true;
    private int transformVersion;

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            InvalidateWorld();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            InvalidateWorld();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            InvalidateWorld();
        }
    }

    public Vector3 Position
    {
        get => Parent is null ? localPosition : LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Parent.Rotation * localRotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    /// <summary>The product of all scales down to here; exact unless a rotated child has an unevenly scaled ancestor.</summary>
    public Vector3 LossyScale => Parent is null ? localScale : Parent.LossyScale * localScale;

    /// <summary>Degrees about the vertical axis, 0 to 360. Setting it drops any pitch and roll.</summary>
    public float Yaw
    {
        get => Maths.YawOf(Rotation);
        set => Rotation = Maths.YawRotation(value);
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>For row vectors, like all of System.Numerics: world = local × this.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (worldStale)
                RefreshWorld();
            return ref world;
        }
    }

    /// <summary>Identity while a scale of zero makes the transform irreversible.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    /// <summary>Differs from its last reading when this transform or an ancestor's has been written since.</summary>
    public int TransformVersion
    {
        get
        {
            if (worldStale)
                RefreshWorld();
            return transformVersion;
        }
    }

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 point) => Vector3.Transform(point, WorldToLocal);

    private void RefreshWorld()
    {
        var local = Maths.Trs(localPosition, localRotation, localScale);
        world = Parent is null ? local : local * Parent.LocalToWorld;
        worldStale = false;
        transformVersion++;
    }

    // Everything below a stale object is stale already, which keeps repeated writes cheap.
    private void InvalidateWorld()
    {
        if (worldStale)
            return;

        worldStale = true;
        foreach (var child in children)
            child.InvalidateWorld();
    }

    private void RestoreWorld(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        SetPose(position, rotation);
        var inherited = Parent?.LossyScale ?? Vector3.One;
        if (inherited.X * inherited.Y * inherited.Z != 0f)
            LocalScale = scale / inherited;
    }
}
