using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine;

// Turns the system's events into input events and screen changes.
internal sealed unsafe partial class Window
{
    // The system's finger numbers are arbitrary; a finger's place in this list is its pointer id.
    private readonly List<(SDL_TouchID, SDL_FingerID)?> fingers = [];

    private bool wasHidden;

    public void PollEvents()
    {
        SDL_Event polled;
        while (SDL_PollEvent(&polled))
        {
            HandleWindowEvent(polled.Type);
            HandleInputEvent(polled);
            if (polled.Type is SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED or SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED)
                AudioOutput.OnDeviceChange(polled.adevice.which);
        }
    }

    private static void PostKey(in SDL_KeyboardEvent key)
    {
        if (key.down && !key.repeat && key.scancode == SDL_Scancode.SDL_SCANCODE_F11)
            Screen.Fullscreen = !Screen.Fullscreen;

        Input.Post(new InputEvent(key.down ? InputKind.KeyDown : InputKind.KeyUp) { Key = (Key)key.scancode, IsRepeat = key.repeat });
    }

    private void HandleWindowEvent(SDL_EventType type)
    {
        switch (type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED or SDL_EventType.SDL_EVENT_WINDOW_DESTROYED:
                CloseRequested = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED when !IsOffscreen:
                PublishSize();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                // The desktop has its own ways to switch, and the next F11 must go the other way.
                Screen.Fullscreen = applied.Fullscreen = type == SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED
                or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED when IsHidden != wasHidden:
                wasHidden = IsHidden;
                Device.ReportPause(wasHidden);
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                Device.ReportLowMemory();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Screen.SetFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                fingers.Clear();
                Input.ReleaseAll();
                Screen.SetFocus(false);
                break;
        }
    }

    private void HandleInputEvent(in SDL_Event polled)
    {
        switch (polled.Type)
        {
            // A system may report the first finger as a mouse too; it must count once.
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when polled.button.which != SDL_TOUCH_MOUSEID:
                PostButton(polled.button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when polled.motion.which != SDL_TOUCH_MOUSEID:
                PostMotion(polled.motion);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.PostWheel(polled.wheel.y, ToPixels(polled.wheel.mouse_x, polled.wheel.mouse_y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                PostFinger(InputKind.PointerDown, polled.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                PostFinger(InputKind.PointerMove, polled.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                PostFinger(InputKind.PointerUp, polled.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                PostFinger(InputKind.PointerCancel, polled.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                PostKey(polled.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Input.PostText(polled.text.GetText() ?? "");
                break;
        }
    }

    private void PostButton(in SDL_MouseButtonEvent button)
    {
        if (button.Button is SDLButton.SDL_BUTTON_LEFT or SDLButton.SDL_BUTTON_RIGHT)
        {
            int id = button.Button == SDLButton.SDL_BUTTON_LEFT ? Input.LeftMouse : Input.RightMouse;
            Input.PostPointer(button.down ? InputKind.PointerDown : InputKind.PointerUp, ToPixels(button.x, button.y), id);
        }
    }

    private void PostMotion(in SDL_MouseMotionEvent motion)
    {
        var position = ToPixels(motion.x, motion.y);
        Input.PostPointer(InputKind.PointerMove, position);
        if ((motion.state & SDL_MouseButtonFlags.SDL_BUTTON_RMASK) != 0)
            Input.PostPointer(InputKind.PointerMove, position, Input.RightMouse);
    }

    private void PostFinger(InputKind kind, in SDL_TouchFingerEvent finger)
    {
        // A touch pad reports fingers too, but their places mean nothing on the screen.
        if (SDL_GetTouchDeviceType(finger.touchID)
            is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE)
            return;

        var name = (finger.touchID, finger.fingerID);
        if (kind == InputKind.PointerDown && !fingers.Contains(name))
            AddFinger(name);

        int id = fingers.IndexOf(name);
        if (id < 0)
            return;

        if (kind is InputKind.PointerUp or InputKind.PointerCancel)
            fingers[id] = null;

        Input.PostPointer(kind, new Vector2(finger.x, 1 - finger.y) * Screen.Size, id);
    }

    private void AddFinger((SDL_TouchID, SDL_FingerID) name)
    {
        if (!fingers.Contains(null))
            fingers.Add(null);

        fingers[fingers.IndexOf(null)] = name;
    }
}
