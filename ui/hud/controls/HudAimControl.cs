namespace Kelvo.Ui;

/// <summary>
/// A button that can be tapped, held for its tooltip, or dragged to aim. While it aims the cancel zone shows, and a release over
/// that does nothing; nor does a press that is taken away or called off by a right click.
/// </summary>
public abstract class HudAimControl : UiComponent, IPointerDown, IPointerDrag, IPointerUp, IPointerSubject
{
    protected const float DoubleTap = 0.35f;

    /// <summary>Canvas units from the centre and from where the press began. A hurried click moves a little too, and is no aim.</summary>
    private const float AimStart = 28f;
    private const float HoldForTooltip = 0.45f;

    protected MobileHud hud = null!;

    private PointerEvent? press;
    private float pressedAt;
    private Vector2 centre;
    private bool showingTooltip;

    /// <summary>What the button stands for at present.</summary>
    public abstract object? Subject { get; }

    protected bool Pressed => press is not null;

    protected bool Aiming { get; private set; }

    protected bool OverCancel { get; private set; }

    /// <summary>The finger's offset from the centre as a share of <see cref="AimRadius"/>, at most 1 long.</summary>
    protected Vector2 Aim { get; private set; }

    /// <summary>Canvas units of drag that give the full reach.</summary>
    protected virtual float AimRadius => 170f;

    protected abstract bool CanAim { get; }

    /// <summary>Whether the first half of a double click has done all there was to do.</summary>
    protected virtual bool IsDone => false;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (Pressed || pointer.Button != PointerButton.Primary || (pointer.Repeats && IsDone))
            return;

        press = pointer;
        pointer.RightClickCancels = true;
        pressedAt = Time.Unscaled;
        centre = Rect.ScreenArea.Center;
        OverCancel = false;
        Aim = Vector2.Zero;
        OnPress();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != press || !CanAim)
            return;

        var offset = (pointer.Position - centre) / hud.CanvasScale;
        float way = Vector2.Distance(pointer.Position, pointer.PressPosition) / hud.CanvasScale;
        if (!Aiming && MathF.Min(offset.Length(), way) < AimStart)
            return;

        HideTooltip();
        Aiming = true;
        Aim = (offset / AimRadius).ClampLength(1f);
        OverCancel = hud.CancelZone.Show(pointer.Position);
        OnAim(pointer.Position);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != press)
            return;

        if (pointer.Cancelled)
        {
            ResetInput();
            return;
        }

        bool aimed = Aiming;
        bool held = showingTooltip;
        EndPress();
        if (aimed)
            OnAimReleased();
        else if (held)
            OnHoldReleased();
        else if (!SlidOff(pointer))
            OnTap();
    }

    /// <summary>Abandons whatever gesture is under way.</summary>
    public virtual void ResetInput() => EndPress();

    protected virtual void OnPress() { }

    /// <summary>Called on every move while aiming, and every frame, because hero and targets move too.</summary>
    protected abstract void OnAim(Vector2 finger);

    protected abstract void OnAimReleased();

    protected abstract void OnTap();

    /// <summary>Shows the tooltip of a long press; false when there is none.</summary>
    protected virtual bool ShowTooltip() => false;

    protected virtual void OnHoldReleased() { }

    protected override void OnFrame()
    {
        if (press is null)
            return;

        if (Aiming && Input.KeyDown(Key.Escape))
            ResetInput();
        else if (Aiming)
            OnAim(press.Position);
        else if (!showingTooltip && Time.Unscaled - pressedAt >= HoldForTooltip)
            showingTooltip = ShowTooltip();
    }

    protected override void OnDisable() => ResetInput();

    /// <summary>Whoever slides off a button that cannot be aimed has changed his mind.</summary>
    private bool SlidOff(PointerEvent pointer) =>
        !Rect.ScreenArea.Contains(pointer.Position)
            && Vector2.Distance(pointer.Position, pointer.PressPosition) / hud.CanvasScale > 2f * AimStart;

    private void EndPress()
    {
        press = null;
        HideTooltip();
        if (!Aiming)
            return;

        Aiming = false;
        hud.CancelZone.Hide();
        hud.Aiming.HideAim(this);
    }

    private void HideTooltip()
    {
        if (showingTooltip)
            MobileTooltip.Hide();
        showingTooltip = false;
    }
}
