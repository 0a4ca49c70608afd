namespace Kelvo.Engine;

/// <summary>
/// Whoever clicks twice, or clicks on because nothing seems to happen, means what he has clicked first. Once that is gone or stands for
/// something else, his next presses there are strays: they count for nothing, or they would reach what the click has opened or uncovered.
/// </summary>
internal sealed class DoubleClickRule
{
    /// <summary>How many seconds after a click the next press may still belong to it.</summary>
    private const float Moment = 0.4f;

    /// <summary>How far apart the two lie at most, as a share of the screen's height.</summary>
    private const float Reach = 0.05f;

    private PointerAim clicked;
    private Vector2 point;
    private float time = float.NegativeInfinity;
    private bool startsAnew;

    /// <summary>Only now does the player see what his last click has done, however long that took.</summary>
    public void BeginFrame()
    {
        if (startsAnew)
            time = Time.Unscaled;
        startsAnew = false;
    }

    public void Remember(PointerEvent click)
    {
        clicked = click.Aim;
        point = click.PressPosition;
        time = Time.Unscaled;
        startsAnew = true;
    }

    /// <summary>Whoever still holds a stray press after a moment means it after all, if it began on what is still there.</summary>
    public bool IsMeantAfterAll(PointerEvent press) => press.IsStray
        && Time.Unscaled - press.PressedAt >= Moment && !MayBelong(press) && PointerAim.At(press.PressPosition) == press.Aim;

    /// <summary>Tells whether the press goes on with what was clicked, or is a stray.</summary>
    public void Judge(PointerEvent press)
    {
        bool belongs = MayBelong(press);
        press.Repeats = belongs && press.Aim == clicked;
        press.IsStray = belongs && !press.Repeats && PointerAim.At(point) != clicked;

        // For a button the moment begins anew: whoever hammers on has to pause. On the ground people click on and on to walk.
        if (press.IsStray && !press.Aim.TakesManyClicks)
            startsAnew = true;
    }

    /// <summary>Whether the press is so soon after the last click, and so near it, that it may belong to it.</summary>
    private bool MayBelong(PointerEvent press) => press.Button == PointerButton.Primary
        && Time.Unscaled - time < Moment && Vector2.Distance(press.PressPosition, point) < Reach * Screen.Height;
}
