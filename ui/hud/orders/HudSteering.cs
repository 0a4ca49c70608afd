namespace Kelvo.Ui;

/// <summary>Turns the joystick into orders to walk in a direction, and brings the camera along.</summary>
internal sealed class HudSteering
{
    private const float ResendAngle = 4f;

    private readonly MobileHud hud;
    private ClientEntity? steered;

    /// <summary>The direction that the server knows of; zero for a stick that is let go.</summary>
    private Vector3 told;

    public HudSteering(MobileHud hud)
    {
        this.hud = hud;
        Joystick = HudJoystick.Build(hud);
        hud.Orders.ControlChanging += Halt;
    }

    public HudJoystick Joystick { get; }

    public void SendDirection()
    {
        var dir = hud.AimSpace.AimToWorld(Joystick.Value).Normalized();
        bool pushed = dir != Vector3.Zero;
        if (pushed && told == Vector3.Zero)
            hud.Casting.CancelArmed();

        bool changed = pushed != (told != Vector3.Zero) || Maths.Angle(dir, told) > ResendAngle;

        // On the server a hero's death ends the push, and a new hero begins without one. What the thumb does in a pause is told after it.
        if (!hud.CanOrder || steered != ClientWorld.Me)
        {
            told = Vector3.Zero;
        }
        else if (changed && HudPauseButton.Pause is not { Paused: true })
        {
            told = dir;
            hud.SendOrder(GameCommand.MoveDir(dir));
        }

        steered = ClientWorld.Me;
        hud.Rig.Steered = pushed && hud.Control != ControlTarget.Squad && (hud.CameraFollows || hud.Rig.CloseBlend > 0);
        if (pushed && hud.CameraFollows)
            BringCamera();
    }

    private void BringCamera()
    {
        if (hud.Control == ControlTarget.Squad)
            hud.Rig.LookAt(KelvoCameraRig.FocusFor(hud.Orders.Origin, ClientWorld.LocalTeam));
        else
            hud.Rig.Recenter();
    }

    private void Halt()
    {
        if (told != Vector3.Zero)
            hud.SendOrder(GameCommand.MoveDir(Vector3.Zero));
        told = Vector3.Zero;
    }
}
