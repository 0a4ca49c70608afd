namespace Kelvo.Client;

/// <summary>
/// The match camera: looks down on the own hero or where the player panned, and can come down to a close view of the hero.
/// </summary>
public sealed partial class KelvoCameraRig : Component
{
    /// <summary>In game units.</summary>
    public const float DistanceNormal = 1200;

    public const float PitchNormal = 60;
    public const float FovMax = 70;

    /// <summary>In metres.</summary>
    public const float NormalFar = 90;

    // The dark side's enemies come from below, where the view is half as deep as above and ends under the item bar.
    private const float AheadOfTheDark = 250;

    private const float YawNormal = 180;
    private const float NearClip = 1;
    private const float ShakeReach = 40;
    private const int GroundPasses = 5;

    // The HUD's bands at the top and bottom of a reference screen; the design angle spans what lies between them.
    private const int HudBandA = 117;
    private const int HudBandB = 31;
    private const int ProportionalBase = 768;
    private const int DefaultScreenHeight = 1080;

    /// <summary>What the rig follows while it is locked: the own hero's view.</summary>
    public SceneObject? Target;

    public bool Locked = true;

    private readonly CameraShake shake = new();

    public Camera Cam => field ??= Object.GetOrAdd<Camera>();

    /// <summary>The point that the normal view looks at.</summary>
    public Vector3 Focus { get; private set; }

    protected override int FrameOrder => FrameOrders.Camera;

    /// <summary>The vertical field of view in degrees for a design angle on a screen of the given height.</summary>
    public static float VFov(float fov, int height)
    {
        if (height < 1)
            height = DefaultScreenHeight;
        int between = height - HudBandA * height / ProportionalBase - HudBandB * height / ProportionalBase;
        return 2 * MathF.Atan(MathF.Tan(fov / 2 * Maths.Deg2Rad) * 0.75f * height / between) * Maths.Rad2Deg;
    }

    public static float VFovNormal(int height) => VFov(FovMax, height);

    /// <summary>The nearest focus for which the camera itself stays above the map's camera bounds.</summary>
    public static Vector3 Bounded(Vector3 point)
    {
        var bounds = MapData.CameraBounds;
        float behind = DistanceNormal * MathF.Cos(PitchNormal * Maths.Deg2Rad);
        return new Vector3(
            Maths.Clamp(point.X, KelvoUnits.U(bounds.X), KelvoUnits.U(bounds.XMax)),
            point.Y,
            Maths.Clamp(point.Z, KelvoUnits.U(bounds.Y + behind), KelvoUnits.U(bounds.YMax + behind)));
    }

    /// <summary>What a player of that side looks at while his units stand there.</summary>
    public static Vector3 FocusFor(Vector3 units, Team side) => Bounded(units + Ahead(side));

    public void SnapTo(Vector3 point)
    {
        Focus = point;
        Place(0);
    }

    public void LookAt(Vector3 point)
    {
        Locked = false;
        Focus = Bounded(point);
    }

    public void Recenter() => Locked = true;

    public void PanBy(Vector3 delta)
    {
        FollowTarget();
        LookAt(Focus + delta.Flat());
    }

    /// <summary>The ground under a screen point; false when the view there misses the ground.</summary>
    public bool ScreenToGround(Vector2 screen, out Vector3 point)
    {
        var ray = Cam.ScreenPointToRay(screen);
        point = Focus;
        for (int pass = 0; pass < GroundPasses; pass++)
        {
            if (!ray.HitsHeight(point.Y, out var hit))
                return ray.HitsHeight(Focus.Y, out point);
            point = KelvoHeight.Snap(hit);
        }

        return true;
    }

    /// <summary>Shakes the camera, the less the further the place is from the focus.</summary>
    public void Shake(Vector3 at, float amplitude, float duration)
    {
        float weight = 1 - (at - Focus).Flat().Length() / ShakeReach;
        if (weight > 0)
            shake.Add(weight * amplitude, duration);
    }

    protected override void OnCreate() => Cam.NearClip = NearClip;

    protected override void OnEnable()
    {
        KelvoFxShake.Shake += Shake;
        ClientWorld.Removed += LetGo;
    }

    protected override void OnDisable()
    {
        KelvoFxShake.Shake -= Shake;
        ClientWorld.Removed -= LetGo;
    }

    protected override void OnLateFrame()
    {
        ReadDesktopInput();
        UpdateCloseView(Time.UnscaledDelta);
        Locked |= Steered && IsZoomed;
        Steered = false;
        FollowTarget();

        // Only the hero is seen from close by. Whoever looks elsewhere sees that place, and not one on the way there.
        Place(Locked ? close : 0);
    }

    private static Vector3 Ahead(Team side) => side == Team.Dire ? new Vector3(0, 0, -KelvoUnits.U(AheadOfTheDark)) : default;

    /// <summary>The view of an entity that has left lives on in its pool, and will serve another.</summary>
    private void LetGo(ClientEntity gone)
    {
        if (gone.View == Target)
            Target = null;
    }

    private void FollowTarget()
    {
        if (Locked && Exists(Target))
            Focus = FocusFor(Target.Position, ClientWorld.LocalTeam);
    }

    private void Place(float blend)
    {
        CloseBlend = ClientWorld.Me is { View: not null } ? Maths.SmoothStep(0, 1, blend) : 0;
        float distance = KelvoUnits.U(DistanceNormal * MathF.Pow(DistanceClose / DistanceNormal, CloseBlend));
        float yaw = Maths.LerpAngle(YawNormal, orbit.X, CloseBlend) * Maths.Deg2Rad;
        float pitch = Maths.Lerp(PitchNormal, orbit.Y, CloseBlend) * Maths.Deg2Rad;
        var lookAt = Focus;
        if (CloseBlend > 0)
        {
            // What lies ahead of the hero turns with the camera, or he would stand beside the middle on the way.
            var ahead = Ahead(ClientWorld.LocalTeam);
            var turned = ahead.RotatedY(yaw * Maths.Rad2Deg - YawNormal);
            lookAt = Vector3.Lerp(Focus - ahead + turned, HeadOf(ClientWorld.Me!), CloseBlend);
        }

        var position = lookAt
            + distance * new Vector3(MathF.Cos(pitch) * MathF.Sin(yaw), MathF.Sin(pitch), MathF.Cos(pitch) * MathF.Cos(yaw));
        position = KeepAboveGround(position);
        Object.SetPose(CloseBlend > 0 ? position : position + shake.Offset, Maths.LookRotation(lookAt - position));
        Cam.FieldOfView = Maths.Lerp(VFovNormal(Cam.PixelHeight), VFov(FovClose, Cam.PixelHeight), CloseBlend);
        Cam.FarClip = Maths.Lerp(NormalFar, KelvoUnits.U(CloseZFar), CloseBlend);
    }
}
