namespace Kelvo.Engine;

/// <summary>Feeds the frame's input to the interface, before any other component runs.</summary>
public sealed class EventSystem : Component
{
    public PointerRouter Router { get; } = new();

    protected override int FrameOrder => FrameOrders.Interface;

    protected override void OnFrame()
    {
        Router.BeginFrame();
        Dispatch();
        Router.EndFrame();
        if (Input.Touches.IsEmpty && Input.Events is [.., { PointerId: Input.LeftMouse } last])
            Router.Hover(last.Position);
    }

    private void Dispatch()
    {
        foreach (ref readonly var happened in Input.Events)
        {
            switch (happened.Kind)
            {
                case InputKind.PointerDown:
                    var button = happened.PointerId == Input.RightMouse ? PointerButton.Secondary : PointerButton.Primary;
                    Router.Press(happened.PointerId, happened.Position, button);
                    break;
                case InputKind.PointerMove:
                    Router.Move(happened.PointerId, happened.Position);
                    break;
                case InputKind.PointerUp:
                    Router.Release(happened.PointerId, happened.Position);
                    break;
                case InputKind.PointerCancel:
                    Router.Cancel(happened.PointerId);
                    break;
                case InputKind.Wheel when Router.Wheel(happened.Position, happened.Wheel):
                    Input.ConsumeWheel();
                    break;
                case InputKind.Text:
                    TextField.Focused?.Type(happened.Text ?? "");
                    break;
                case InputKind.KeyDown:
                    TextField.Focused?.Press(happened.Key);
                    break;
            }
        }
    }
}
