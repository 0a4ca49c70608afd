namespace Kelvo.Ui.Tests;

/// <summary>The HUD of a match that stands still, driven by the window's own input events.</summary>
public abstract class HudInputTest : PanelTest
{
    protected HudInputTest() => MobileUi.EnsureEventSystem();

    protected CommandType[] SentTypes => [.. Sent.Select(command => command.Type)];

    protected IEnumerable<string> Toasts => At("Toasts").Children.Where(toast => toast.ActiveSelf).Select(TextOf);

    protected Vector2 CentreOf(string part) => Hud.Part(part)!.ScreenArea.Center;

    protected static void Wait(float seconds)
    {
        for (int frames = Maths.RoundEven(seconds / 0.02f); frames > 0; frames--)
            Frame(0.02f);
    }

    protected static void Post(InputKind kind, Vector2 point, int pointer = Input.LeftMouse)
    {
        Input.PostPointer(kind, point, pointer);
        Frame(0f);
    }

    protected static void Click(Vector2 point)
    {
        Input.PostClick(point);
        Frame(0f);
    }

    protected static void Drag(Vector2 from, Vector2 to)
    {
        Post(InputKind.PointerDown, from);
        Post(InputKind.PointerMove, to);
        Post(InputKind.PointerUp, to);
    }
}
