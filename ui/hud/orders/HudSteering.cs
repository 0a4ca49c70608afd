namespace Kelvo.Ui;

/// <summary>Turns the joystick into orders to walk in a direction, and brings the camera along.</summary>
internal sealed class HudSteering(MobileHud hud)
{
    private const float DeadZone = 0.1f;
    private const float ResendAngle = 4f;

    private Vector3 sentDir;

    public HudJoystick Joystick { get; } = HudJoystick.Build(hud);

    public void SendDirection()
    {
        var dir = Joystick.Value.Length() < DeadZone ? Vector3.Zero : hud.AimSpace.AimToWorld(Joystick.Value).Normalized();
        bool pushed = dir != Vector3.Zero;
        bool wasPushed = sentDir != Vector3.Zero;
        if (pushed && !wasPushed)
            hud.Casting.CancelArmed();

        if (pushed != wasPushed || Maths.Angle(dir, sentDir) > ResendAngle)
        {
            sentDir = dir;
            hud.SendOrder(GameCommand.MoveDir(dir));
        }

        if (pushed && hud.CameraFollows)
            hud.Rig.Recenter();
    }
}
