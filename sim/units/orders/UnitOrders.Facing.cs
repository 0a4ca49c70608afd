namespace Kelvo.Sim;

// Where the unit looks, and turning. Angles are game yaw: degrees from +x towards +z.
public sealed partial class UnitOrders
{
    /// <summary>The rotation that the walker's yaw stands for; a different one means other code turned the unit.</summary>
    private Quaternion? yawRotation;

    public float Yaw
    {
        get
        {
            SyncYaw();
            return walker.Yaw;
        }
    }

    private float TurnRate => unit.Def.TurnRate * unit.TurnRateMult;

    /// <summary>Turns the unit at once.</summary>
    public void SetYaw(float y)
    {
        Object.Rotation = Maths.YawRotation(KelvoTurn.ToOstra(y));
        walker.Yaw = y;
        yawRotation = Object.Rotation;
    }

    public void FaceTowards(Vector3 d)
    {
        if (!fixedFacing)
            walker.FaceTowards(d);
    }

    public void FaceYaw(float y)
    {
        if (!fixedFacing)
            walker.FaceYaw(y);
    }

    public bool IsFacing(Vector3 d, float tolerance)
    {
        SyncYaw();
        return walker.IsFacing(d, tolerance);
    }

    /// <summary>How closely the unit must face the direction before it may cast or attack.</summary>
    public float Tolerance(Vector3 d)
    {
        SyncYaw();
        return fixedFacing ? Walker.AnyFacing : walker.Tolerance(d, TurnRate);
    }

    private void SyncYaw()
    {
        var rotation = Object.Rotation;
        if (yawRotation == rotation)
            return;
        if (yawRotation.HasValue)
            walker.StopTurning();
        walker.Yaw = KelvoTurn.FromOstra(Object.Yaw);
        yawRotation = rotation;
    }

    private void Turn()
    {
        SyncYaw();
        if (fixedFacing || !walker.IsTurning)
            return;
        float before = walker.Yaw;
        walker.Turn(TurnRate, unit.Any(ModifierTrait.TripleTurnSpeed, static m => m.TripleTurnSpeed));
        if (walker.Yaw != before)
            SetYaw(walker.Yaw);
    }
}
