namespace Kelvo.Engine.Tests;

public sealed class InputTests : IDisposable
{
    public void Dispose()
    {
        Input.ReleaseAll();
        Input.BeginFrame();
        Input.BeginFrame();
    }

    [Fact]
    public void Fingers_and_mouse_buttons_are_held_side_by_side_and_report_this_frames_movement()
    {
        Input.PostPointer(InputKind.PointerDown, new Vector2(10, 10), 0);
        Input.PostPointer(InputKind.PointerDown, new Vector2(50, 50));
        Input.PostPointer(InputKind.PointerMove, new Vector2(12, 10), 0);
        Input.PostPointer(InputKind.PointerMove, new Vector2(15, 11), 0);
        Input.BeginFrame();
        Assert.Equal([new Touch(0, new(15, 11), new(5, 1)), new Touch(Input.LeftMouse, new(50, 50), default)], Input.Touches.ToArray());

        Input.PostPointer(InputKind.PointerUp, new Vector2(50, 50));
        Input.BeginFrame();
        Assert.Equal([new Touch(0, new(15, 11), default)], Input.Touches.ToArray());
    }

    [Fact]
    public void A_key_tapped_within_one_frame_is_seen_in_that_frame_only()
    {
        Input.PostKey(Key.Escape);
        Input.BeginFrame();
        Assert.True(Input.KeyDown(Key.Escape) && !Input.KeyHeld(Key.Escape));

        Input.BeginFrame();
        Assert.False(Input.KeyDown(Key.Escape));
    }

    [Fact]
    public void Losing_the_focus_cancels_what_is_held_and_the_late_release_is_no_click()
    {
        Input.PostPointer(InputKind.PointerDown, Vector2.One);
        Input.Post(new InputEvent(InputKind.KeyDown) { Key = Key.LeftShift });
        Input.BeginFrame();

        Input.ReleaseAll();
        Input.PostPointer(InputKind.PointerUp, Vector2.One);
        Input.BeginFrame();

        Assert.Equal([InputKind.PointerCancel, InputKind.KeyUp], Input.Events.ToArray().Select(happened => happened.Kind));
        Assert.False(Input.Shift || Input.IsDown(Input.LeftMouse));
    }
}
