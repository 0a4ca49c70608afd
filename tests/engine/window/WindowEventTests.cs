using SDL;
using static SDL.SDL_EventType;

namespace Kelvo.Engine.Tests;

/// <summary>Events put into the system's own queue, on their way through the window to the interface.</summary>
public sealed class WindowEventTests : IDisposable
{
    private const ulong Thumb = 7_000_000_001;
    private const ulong Forefinger = 42;
    private const SDL_MouseID Mouse = (SDL_MouseID)1;

    private readonly GameHost host = OffscreenHost.Open(200, 100);
    private readonly Slider slider;
    private int clicks;

    // The left half of the screen is a slider, the right half a button.
    public WindowEventTests()
    {
        var root = Canvas.Create("Canvas", 0, default).Rect;
        root.Add<EventSystem>();
        slider = Half(root, 0).Add<Slider>();
        Half(root, 0.5f).Add<Button>().Clicked += () => clicks++;
    }

    public void Dispose()
    {
        Input.ReleaseAll();
        Frame();
        Scenes.Clear(includeKept: true);
        host.Dispose();
        Screen.SetSize(1920, 1080);
    }

    [SkippableFact]
    public void One_finger_drags_while_another_taps_and_each_keeps_its_number()
    {
        Finger(SDL_EVENT_FINGER_DOWN, Forefinger, 0.75f);
        Finger(SDL_EVENT_FINGER_DOWN, Thumb, 0.125f);
        Frame();
        Assert.Equal([new Touch(0, new(150, 75), default), new Touch(1, new(25, 75), default)], Input.Touches.ToArray());

        Finger(SDL_EVENT_FINGER_UP, Forefinger, 0.75f);
        Finger(SDL_EVENT_FINGER_MOTION, Thumb, 0.375f);
        Frame();

        Assert.Equal([new Touch(1, new(75, 75), new(50, 0))], Input.Touches.ToArray());
        Assert.Equal((0.75f, 1, true), (slider.Value, clicks, Input.UsesTouch));
    }

    [SkippableFact]
    public void Fingers_of_two_screens_are_two_even_with_the_same_number_and_a_cancelled_one_clicks_nothing()
    {
        Finger(SDL_EVENT_FINGER_DOWN, Thumb, 0.75f, device: 1);
        Finger(SDL_EVENT_FINGER_DOWN, Thumb, 0.25f, device: 2);
        Finger(SDL_EVENT_FINGER_CANCELED, Thumb, 0.75f, device: 1);
        Frame();

        Assert.Equal([new Touch(1, new(50, 75), default)], Input.Touches.ToArray());
        Assert.Equal(0, clicks);
    }

    [SkippableFact]
    public void Losing_the_focus_ends_a_drag_and_a_press_for_good()
    {
        Finger(SDL_EVENT_FINGER_DOWN, Thumb, 0.125f);
        Finger(SDL_EVENT_FINGER_MOTION, Thumb, 0.25f);
        Finger(SDL_EVENT_FINGER_DOWN, Forefinger, 0.75f);
        Push(new SDL_Event { type = (uint)SDL_EVENT_WINDOW_FOCUS_LOST });
        Finger(SDL_EVENT_FINGER_MOTION, Thumb, 0.375f);
        Finger(SDL_EVENT_FINGER_UP, Forefinger, 0.75f);
        Frame();
        Assert.Equal((0.5f, 0, 0, false), (slider.Value, clicks, Input.Touches.Length, Screen.HasFocus));

        // The thumb's release was never heard; the next finger is the first one all the same.
        Finger(SDL_EVENT_FINGER_DOWN, Forefinger, 0.75f);
        Frame();
        Assert.True(Input.IsDown(0));
    }

    [SkippableFact]
    public void A_tap_that_the_system_also_reports_as_a_mouse_click_counts_once()
    {
        Finger(SDL_EVENT_FINGER_DOWN, Thumb, 0.75f);
        Finger(SDL_EVENT_FINGER_UP, Thumb, 0.75f);
        MouseClick(SDL3.SDL_TOUCH_MOUSEID);
        Frame();
        Assert.Equal(1, clicks);
    }

    [SkippableFact]
    public void Both_halves_of_a_double_click_count_when_they_waited_for_one_slow_frame()
    {
        MouseClick(Mouse);
        MouseClick(Mouse);
        Frame();
        Assert.Equal(2, clicks);
    }

    private static UiRect Half(UiRect root, float left)
    {
        var half = UiRect.Create(root, "Half").SetAnchors(new(left, 0), new(left + 0.5f, 1)).SetOffsets(default, default);
        half.Add<Image>().RaycastTarget = true;
        return half;
    }

    private static void Finger(SDL_EventType type, ulong finger, float x, ulong device = 1) => Push(new SDL_Event
    {
        tfinger = new() { type = type, touchID = (SDL_TouchID)device, fingerID = (SDL_FingerID)finger, x = x, y = 0.25f },
    });

    private static void MouseClick(SDL_MouseID mouse)
    {
        var press = new SDL_MouseButtonEvent { which = mouse, button = (byte)SDLButton.SDL_BUTTON_LEFT, x = 150, y = 25 };
        Push(new SDL_Event { button = press with { type = SDL_EVENT_MOUSE_BUTTON_DOWN, down = true } });
        Push(new SDL_Event { button = press with { type = SDL_EVENT_MOUSE_BUTTON_UP } });
    }

    private static unsafe void Push(SDL_Event happened) => Assert.True(SDL3.SDL_PushEvent(&happened));

    private void Frame() => host.Step(draw: false);
}
