namespace Kelvo.Engine;

/// <summary>A value chosen along a horizontal track. Fill and handle are anchored by the value within their parents.</summary>
public sealed class Slider : Control, IPointerDrag
{
    private float value;

    public event Action<float>? Changed;

    public float Min { get; set => SetAndShow(ref field, value); }

    public float Max { get; set => SetAndShow(ref field, value); } = 1;

    public UiRect? Fill { get; set => SetAndShow(ref field, value); }

    public UiRect? Handle { get; set => SetAndShow(ref field, value); }

    public float Value
    {
        get => value;
        set
        {
            float before = this.value;
            SetQuietly(value);
            if (this.value != before)
                Changed?.Invoke(this.value);
        }
    }

    /// <summary>Sets the value without raising <see cref="Changed"/>.</summary>
    public void SetQuietly(float newValue) => SetAndShow(ref value, float.IsNaN(newValue) ? Min : Math.Clamp(newValue, Min, Max));

    public void OnDrag(PointerEvent pointer)
    {
        if (Accepts(pointer))
            OnPress(pointer);
    }

    protected override void OnPress(PointerEvent pointer)
    {
        var track = Handle?.Parent ?? Fill?.Parent ?? Rect;
        Value = Maths.Lerp(Min, Max, Maths.Clamp01(track.ScreenToFraction(pointer.Position).X));
    }

    private void SetAndShow<T>(ref T stored, T setting)
    {
        stored = setting;
        float fraction = Maths.InverseLerp(Min, Max, value);
        Fill?.SetAnchors(Vector2.Zero, new Vector2(fraction, 1));
        Handle?.SetAnchors(Handle.AnchorMin with { X = fraction }, Handle.AnchorMax with { X = fraction });
    }
}
