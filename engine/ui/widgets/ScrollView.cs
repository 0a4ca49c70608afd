namespace Kelvo.Engine;

/// <summary>Moves tall content, anchored to the element's top, up and down by drag, fling and wheel, never past its ends.</summary>
public sealed class ScrollView : UiComponent, IPointerDown, IPointerDrag, IPointerWheel
{
    private const float LinesPerNotch = 3;
    private const float LineHeight = 40;
    private const float SpeedKeptPerSecond = 0.05f;
    private const float SpeedSmoothing = 12;
    private const float RestingSpeed = 5;

    private bool dragged;
    private float speed;
    private float lastOffset;

    public UiRect? Content { get; set; }

    /// <summary>An optional bar that shows which part is in view; hidden while everything fits.</summary>
    public UiRect? Thumb { get; set; }

    /// <summary>How far the content is scrolled down from its top.</summary>
    public float Offset
    {
        get => Content?.Position.Y ?? 0;
        set => Content?.Position = Content.Position with { Y = Math.Clamp(value, 0, MaxOffset) };
    }

    public float MaxOffset => Math.Max(0, (Content?.Height ?? 0) - Rect.Height);

    public void OnPointerDown(PointerEvent pointer) => speed = 0;

    public void OnDrag(PointerEvent pointer)
    {
        dragged = true;
        Offset += Rect.ScreenToLocal(pointer.Position).Y - Rect.ScreenToLocal(pointer.Position - pointer.Delta).Y;
    }

    public void OnDragEnd(PointerEvent pointer) => dragged = false;

    public void OnWheel(float notches) => JumpTo(Offset - notches * LinesPerNotch * LineHeight);

    /// <summary>Scrolls to an offset and stops there.</summary>
    public void JumpTo(float offset)
    {
        speed = 0;
        Offset = offset;
    }

    protected override void OnDisable()
    {
        dragged = false;
        speed = 0;
    }

    protected override void OnLateFrame()
    {
        float delta = Time.UnscaledDelta;
        if (dragged && delta > 0)
            speed = Maths.Lerp(speed, (Offset - lastOffset) / delta, Maths.Clamp01(delta * SpeedSmoothing));
        else
            speed = Math.Abs(speed) < RestingSpeed ? 0 : speed * MathF.Pow(SpeedKeptPerSecond, delta);
        Offset += dragged ? 0 : speed * delta;
        lastOffset = Offset;
        ShowThumb();
    }

    private void ShowThumb()
    {
        if (Thumb is null || Content is null)
            return;
        Thumb.SetActive(MaxOffset >= 1);
        if (!Thumb.ActiveSelf)
            return;
        float top = 1 - Offset / Content.Height;
        Thumb.SetAnchors(Thumb.AnchorMin with { Y = top - Rect.Height / Content.Height }, Thumb.AnchorMax with { Y = top });
    }
}
