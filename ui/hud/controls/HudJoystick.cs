using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The stick that the hero walks by. Under a thumb it comes to wherever its zone is pressed.</summary>
public sealed class HudJoystick : UiComponent, IPointerDown, IPointerDrag, IPointerUp
{
    public const string LayoutKey = "joystick";

    /// <summary>How high above the screen's lower edge the stick reaches at rest.</summary>
    public const float RestingTop = RestHeight + BaseSize / 2;

    private const float RestHeight = 250f;
    private const float BaseSize = 290f;
    private const float Radius = 100f;
    private const float DeadZone = 10f;

    /// <summary>For a thumb that has come to rest after a push: it trembles, and means nothing by it.</summary>
    private const float RestingZone = 20f;

    private const float RestAlpha = 0.55f;

    private static readonly Vector2 RestPos = new(320f, RestHeight);

    public bool Floating = true;

    private Image zone = null!;
    private UiRect knob = null!;
    private OpacityGroup opacity = null!;
    private PointerEvent? finger;
    private bool wasPushed;

    /// <summary>At most 1 long; zero at rest, also under a resting thumb.</summary>
    public Vector2 Value { get; private set; }

    public UiRect BaseRect { get; private set; } = null!;

    public static HudJoystick Build(MobileHud hud)
    {
        var zone = Img(hud.Controls, "JoystickZone", "white", Color.Clear);
        At(zone.Rect, Anchor.BL, 350, 770, 700, 620).Batched();
        var baseRect = Pin(Img(zone.Rect, "Base", "joy_base", raycast: true).Rect, Anchor.BL, BaseSize, BaseSize);
        baseRect.Pivot = new Vector2(0.5f);

        var joystick = zone.Object.Add(new HudJoystick
        {
            zone = zone,
            BaseRect = baseRect,
            knob = HudWidgets.Disc(baseRect, "Knob", "btn", 124).Rect,
            opacity = baseRect.Add<OpacityGroup>(),
        });
        joystick.Rest();
        hud.Layout.Register(LayoutKey, "Джойстик", zone.Rect);
        return joystick;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (finger is not null || pointer.Button != PointerButton.Primary)
            return;

        finger = pointer;
        if (Floating && pointer.Id >= 0)
            BaseRect.Position = Rect.ScreenToLocal(pointer.Position) - Rect.Area.Min;
        opacity.Alpha = 1f;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != finger)
            return;

        knob.Position = BaseRect.ScreenToLocal(pointer.Position).ClampLength(Radius);
        float deadZone = wasPushed && Value == Vector2.Zero ? RestingZone : DeadZone;
        Value = knob.Position.Length() < deadZone ? Vector2.Zero : knob.Position / Radius;
        wasPushed |= Value != Vector2.Zero;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer == finger)
            Rest();
    }

    protected override void OnDisable() => Rest();

    // With a mouse only the stick itself is the stick: a click on the ground beside it must still walk there.
    protected override void OnFrame() => zone.RaycastTarget = Input.UsesTouch;

    private void Rest()
    {
        finger = null;
        wasPushed = false;
        Value = Vector2.Zero;
        knob.Position = Vector2.Zero;
        BaseRect.Position = RestPos;
        opacity.Alpha = RestAlpha;
    }
}
