namespace Kelvo.Ui;

/// <summary>Turns the joystick into orders to walk in a direction, and brings the camera along.</summary>
internal sealed class HudSteering
{
    private const float DeadZone = 0.1f;
    private const float ResendAngle = 4f;

    private readonly MobileHud hud;
    private Vector3 sentDir;

    public HudSteering(MobileHud hud)
    {
        this.hud = hud;
        Joystick = HudJoystick.Build(hud);
        hud.Orders.ControlChanging += Halt;
    }

    public HudJoystick Joystick { get; }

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
            BringCamera();
    }

    private void BringCamera()
    {
        if (hud.Control == ControlTarget.Squad)
            hud.Rig.LookAt(hud.Orders.Origin);
        else
            hud.Rig.Recenter();
    }

    private void Halt()
    {
        if (sentDir != Vector3.Zero)
            hud.SendOrder(GameCommand.MoveDir(Vector3.Zero));
        sentDir = Vector3.Zero;
    }
}
