namespace Kelvo.Client.Particles;

/// <summary>Pitch, yaw and roll of a control point that is turned by an offset, and perhaps its up axis as the normal.</summary>
internal readonly record struct FrameAngles(TransformInput Frame, Quaternion Offset, bool WithNormal)
{
    public static FrameAngles Read(TransformInput frame, Kv kv) =>
        new(frame, PMath.QAngle(kv.Vec3("m_vecRotation")), kv.Bool("m_bWriteNormal"));

    public void WriteTo(PSystem s, Span<Particle> particles)
    {
        var rotation = Frame.Get(s).Rotation * Offset;
        var normal = Vector3.Transform(Vector3.UnitZ, rotation);
        PMath.QuaternionToAngles(rotation, out float pitch, out float yaw, out float roll);
        foreach (ref var p in particles)
        {
            p.Pitch = pitch;
            p.Yaw = yaw;
            p.Rotation = roll;
            if (WithNormal)
                p.Normal = normal;
        }
    }
}
