namespace Kelvo.Client.Particles;

/// <summary>A position and right-handed frame (or just three numbers) through which the game steers an effect.</summary>
public struct ControlPoint
{
    public static readonly ControlPoint Identity = new() { Fwd = Vector3.UnitX, Left = Vector3.UnitY, Up = Vector3.UnitZ };

    public Vector3 Pos;
    public Vector3 Fwd;
    public Vector3 Left;
    public Vector3 Up;

    /// <summary>The position at the end of the previous frame.</summary>
    public Vector3 PrevPos;
    public float ChangeTime;
    public bool IsSet;
    public IParticleEntity? Entity;

    public Quaternion Rotation
    {
        readonly get => PMath.FromAxes(Fwd, Left, Up);
        set
        {
            Fwd = Vector3.Transform(Vector3.UnitX, value);
            Left = Vector3.Transform(Vector3.UnitY, value);
            Up = Vector3.Transform(Vector3.UnitZ, value);
        }
    }

    public readonly ControlPoint WithAxesOf(in ControlPoint other) => this with { Fwd = other.Fwd, Left = other.Left, Up = other.Up };

    /// <summary>With the axes of an ordinary object that has a rotation in engine space.</summary>
    public readonly ControlPoint TurnedLike(Quaternion rotation) => WithAxes(rotation, Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitY);

    /// <summary>The same for a unit's attachment, whose axes follow another convention.</summary>
    public readonly ControlPoint TurnedLikeAttachment(Quaternion rotation) =>
        WithAxes(rotation, -Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);

    public readonly Vector3 TransformPoint(Vector3 local) => Pos + TransformDir(local);

    public readonly Vector3 TransformDir(Vector3 local) => Fwd * local.X + Left * local.Y + Up * local.Z;

    public readonly Vector3 InverseTransformPoint(Vector3 world) => InverseTransformDir(world - Pos);

    public readonly Vector3 InverseTransformDir(Vector3 dir) => new(Vector3.Dot(dir, Fwd), Vector3.Dot(dir, Left), Vector3.Dot(dir, Up));

    /// <summary>Aims the frame and keeps it as upright as it can be; the zero vector changes nothing.</summary>
    public void SetForward(Vector3 forward)
    {
        var aim = PMath.SafeNormalize(forward);
        if (PMath.IsZero(aim))
            return;

        var reference = MathF.Abs(aim.Z) > 0.999f ? Vector3.UnitX : Vector3.UnitZ;
        Fwd = aim;
        Left = Vector3.Normalize(Vector3.Cross(reference, aim));
        Up = Vector3.Cross(aim, Left);
    }

    private readonly ControlPoint WithAxes(Quaternion rotation, Vector3 fwd, Vector3 left, Vector3 up) => this with
    {
        Fwd = PMath.DirToSource(Vector3.Transform(fwd, rotation)),
        Left = PMath.DirToSource(Vector3.Transform(left, rotation)),
        Up = PMath.DirToSource(Vector3.Transform(up, rotation)),
    };
}
