namespace Kelvo.Ui;

/// <summary>Turns drags on the screen into points and directions on the ground round the hero.</summary>
public sealed class HudAimSpace(KelvoCameraRig rig)
{
    /// <summary>Where a point ability lands without a drag, as a share of its reach.</summary>
    private const float TapDistance = 0.4f;

    /// <summary>In game units.</summary>
    private const float GlobalAimRange = 2500f;

    public Vector3 HeroPos => ClientWorld.Me?.ViewPos ?? rig.Focus;

    private static Vector3 HeroForward => Vector3.UnitZ.RotatedY(ClientWorld.Me?.Yaw ?? 0f);

    /// <summary>A drag on the screen as a vector of the same length on the ground: up is away from the camera.</summary>
    public Vector3 AimToWorld(Vector2 aim) => aim.LengthSquared() < 1e-6f
        ? Vector3.Zero
        : rig.Object.Forward.Flat().Normalized() * aim.Y + rig.Object.Right.Flat().Normalized() * aim.X;

    /// <summary>The ground under a screen point; null when the ray misses it.</summary>
    public Vector3? GroundAt(Vector2 screen) => rig.ScreenToGround(screen, out var point) ? KelvoHeight.Snap(point) : null;

    /// <summary>The ground at <paramref name="way"/> times a distance in game units from the hero.</summary>
    public Vector3 Reach(Vector3 way, float distance) => KelvoHeight.Snap(HeroPos + way * KelvoUnits.U(distance));

    public Vector3 AimedDirection(AbilityAim aim) => aim.Dragged ? AimToWorld(aim.Aim).Normalized() : HeroForward;

    public Vector3 GlobalPoint(Vector2 aim) => Reach(AimToWorld(aim), GlobalAimRange);

    /// <summary>As far along the drag as the finger went; without a drag, a little ahead of the hero.</summary>
    public Vector3 AimedPoint(AbilityAim aim, float distance) =>
        Reach(aim.Dragged ? AimToWorld(aim.Aim) : HeroForward * TapDistance, distance);

    public Vector3 VectorPoint(AbilityMirror ability, Vector2 aim) => AimedPoint(new AbilityAim(aim), ability.Aim.Distance);

    /// <summary>The dragged direction; without a drag, across the line from the hero to the start.</summary>
    public Vector3 VectorDir(Vector3 start, AbilityAim aim)
    {
        if (aim.Dragged)
            return AimedDirection(aim);

        var away = (start - HeroPos).Flat();
        return (away.LengthSquared() > 0.25f ? away.Normalized() : HeroForward).RotatedY(90f);
    }
}
