using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The chat button. Held or dragged, it shows the wheel and says the phrase in whose direction it is let go; a tap leaves the wheel open.
/// </summary>
public sealed class HudChatWheel : UiComponent, IPointerDown, IPointerDrag, IPointerUp
{
    private const float HoldTime = 0.22f;

    /// <summary>In screen pixels.</summary>
    private const float DragStart = 24f;

    private readonly MobileHud hud;
    private readonly ChatWheelView wheel;
    private PointerEvent? press;
    private float downAt;

    private HudChatWheel(MobileHud hud)
    {
        this.hud = hud;
        wheel = new ChatWheelView(hud.Root, hud.Hero);
    }

    public bool IsOpen => wheel.IsOpen;

    public static HudChatWheel Build(MobileHud hud)
    {
        var ring = Ring(hud.Controls, "Chat", SizeComms, "ico_chat").PlaceAt(CommsPlace.Chat);
        hud.Layout.Register("chat", "Колесо чата", ring);
        MenuPress.On(ring);
        return ring.Object.Add(new HudChatWheel(hud));
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (press is not null || pointer.Button != PointerButton.Primary)
            return;

        press = pointer;
        downAt = Time.Unscaled;
        pointer.RightClickCancels = true;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != press)
            return;

        var drag = pointer.Position - pointer.PressPosition;
        if (!wheel.IsOpen && drag.Length() > DragStart)
            wheel.Open(sticky: false);
        if (wheel.IsOpen)
            wheel.Select(drag / hud.CanvasScale);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != press)
            return;

        if (pointer.Cancelled)
        {
            Close();
        }
        else if (wheel.IsOpen)
        {
            wheel.SendSelected();
            Close();
        }
        else
        {
            press = null;
            wheel.Open(sticky: true);
        }
    }

    protected override void OnFrame()
    {
        if (Input.KeyDown(Key.Escape))
            Close();
        if (press is not null && !wheel.IsOpen && Time.Unscaled - downAt >= HoldTime)
            wheel.Open(sticky: false);
    }

    protected override void OnDisable() => Close();

    private void Close()
    {
        press = null;
        wheel.Close();
    }
}
