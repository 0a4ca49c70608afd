using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The joystick, and the camera's leaving the hero and coming back.
public sealed partial class MobileHud
{
    private const float DeadZone = 0.1f;
    private const float ResendAngle = 4f;
    private const float DeadAlpha = 0.45f;
    private const float LookW = 440f;
    private const float LookH = 64f;

    private UiRect lookChip = null!;
    private Vector3 sentDir;
    private bool shownAlive = true;

    public HudJoystick Joystick { get; private set; } = null!;

    /// <summary>Whether pushing the stick brings the camera back to the hero.</summary>
    public bool CameraFollows { get; set; } = true;

    private void BuildJoystick() => Joystick = HudJoystick.Build(Controls);

    private void SendJoystickDirection()
    {
        var dir = Joystick.Value.Length() < DeadZone ? Vector3.Zero : AimToWorld(Joystick.Value).Normalized();
        bool pushed = dir != Vector3.Zero;
        bool wasPushed = sentDir != Vector3.Zero;
        if (pushed && !wasPushed)
            CancelArmed();

        if (pushed != wasPushed || Maths.Angle(dir, sentDir) > ResendAngle)
        {
            sentDir = dir;
            SendOrder(GameCommand.MoveDir(dir));
        }

        if (pushed && CameraFollows)
            Rig.Recenter();
    }

    private void PanCamera(Vector2 from, Vector2 to)
    {
        if (!Rig.IsZoomed && Rig.ScreenToGround(from, out var start) && Rig.ScreenToGround(to, out var end))
            Rig.PanBy(start - end);
    }

    private void BuildLook()
    {
        lookChip = At(Panel(Controls, "Look", "pill", raycast: true).Rect, Anchor.TC, W / 2, 136, LookW, LookH);
        Pos(Img(lookChip, "Icon", "ico_showcase", Muted).Rect, 20, 14, 36, 36);
        Pos(Txt(lookChip, "T", "ОБЗОР", 22, Muted, TextAlign.MiddleLeft).Rect, 66, 0, 140, LookH);
        var toHero = Pos(Panel(lookChip, "ToHero", "btn_gold", raycast: true).Rect, 224, 8, 204, 48);
        Fill(Txt(toHero, "T", "К ГЕРОЮ", 22, GoldInk).Rect);
        OnClick(toHero, Rig.Recenter);
        lookChip.SetActive(false);
    }

    private void UpdateLook()
    {
        if (Change(ref shownAlive, Hero.IsAlive))
        {
            actionsGroup.Alpha = shownAlive ? 1f : DeadAlpha;
            if (shownAlive)
                Rig.Recenter();
        }
        lookChip.SetActive(!Rig.Locked && !PanelOpen);
    }
}
