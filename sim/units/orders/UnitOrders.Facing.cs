namespace Kelvo.Sim;

// Where the unit looks, and turning. Angles are game yaw: degrees from +x towards +z.
public sealed partial class UnitOrders
{
    /// <summary>Square game units below which a direction says nothing.</summary>
    private const float NoDirectionSquared = 0.1f;

    private float yaw;

    /// <summary>The rotation that <see cref="yaw"/> stands for; a different one means other code turned the unit.</summary>
    private Quaternion? yawRotation;

    private bool turning;
    private float idealYaw;
    private float angularSpeed;

    public float Yaw
    {
        get
        {
            SyncYaw();
            return yaw;
        }
    }

    public KelvoTurn.Params TurnParams => KelvoTurn.For(unit.Def.TurnRate * unit.TurnRateMult);

    /// <summary>Turns the unit at once.</summary>
    public void SetYaw(float y)
    {
        Object.Rotation = Maths.YawRotation(KelvoTurn.ToOstra(y));
        yaw = y;
        yawRotation = Object.Rotation;
    }

    public void FaceTowards(Vector3 d)
    {
        if (d.Flat().LengthSquared() >= 1e-12f)
            FaceYaw(KelvoTurn.YawOf(d));
    }

    public void FaceYaw(float y)
    {
        if (fixedFacing)
            return;
        idealYaw = y;
        turning = true;
    }

    public void StopFacing() => turning = false;

    public bool IsFacing(Vector3 d, float tolerance) => UnitsSquared(d) < NoDirectionSquared || AngleTo(d) <= tolerance;

    /// <summary>How closely the unit must face the direction before it may cast or attack.</summary>
    public float Tolerance(Vector3 d) =>
        fixedFacing || UnitsSquared(d) < NoDirectionSquared ? 180 : KelvoTurn.CastTolerance(AngleTo(d), TurnParams);

    private static float UnitsSquared(Vector3 d) => (d.Flat() * KelvoUnits.FromOstra).LengthSquared();

    private float AngleTo(Vector3 d) => MathF.Abs(KelvoTurn.AngleDiff(KelvoTurn.YawOf(d), Yaw));

    private void SyncYaw()
    {
        var rotation = Object.Rotation;
        if (yawRotation == rotation)
            return;
        if (yawRotation.HasValue)
        {
            turning = false;
            angularSpeed = 0;
        }
        yaw = KelvoTurn.FromOstra(Object.Yaw);
        yawRotation = rotation;
    }

    private void Turn()
    {
        SyncYaw();
        if (fixedFacing || !turning || (yaw == idealYaw && angularSpeed == 0))
            return;
        float turned = yaw;
        bool triple = unit.Any(ModifierTrait.TripleTurnSpeed, static m => m.TripleTurnSpeed);
        KelvoTurn.Step(ref turned, ref angularSpeed, idealYaw, TurnParams, SimTime.Dt, triple);
        if (turned != yaw)
            SetYaw(turned);
    }
}
