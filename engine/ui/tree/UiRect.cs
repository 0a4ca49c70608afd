namespace Kelvo.Engine;

/// <summary>
/// The rectangle of an interface element: an anchor box in fractions of the parent, a size added to it, and a pivot placed relative
/// to it. Local space has its origin at the pivot and y up. Whatever is read is up to date, pending layout included.
/// </summary>
public sealed partial class UiRect : Component
{
    private static readonly Vector2 Middle = new(0.5f);

    private Vector2 anchorMin = Middle;
    private Vector2 anchorMax = Middle;
    private Vector2 pivot = Middle;
    private Vector2 position;
    private Vector2 sizeDelta = new(100);
    private Vector2 scale = Vector2.One;
    private float pressScale = 1;
    private float angle;

    /// <summary>Raised when the size may have changed, by the element's own values or by a parent's.</summary>
    public event Action? Resized;

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Reshape(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Reshape(ref anchorMax, value);
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => Reshape(ref pivot, value);
    }

    /// <summary>Where the pivot lies relative to the same fraction of the anchor box.</summary>
    public Vector2 Position
    {
        get
        {
            Layout.Settle();
            return position;
        }
        set => Displace(ref position, value);
    }

    /// <summary>What is added to the anchor box; the size itself when both anchors are one point.</summary>
    public Vector2 SizeDelta
    {
        get
        {
            Layout.Settle();
            return sizeDelta;
        }
        set => Reshape(ref sizeDelta, value);
    }

    public Vector2 Scale
    {
        get => scale;
        set => Displace(ref scale, value);
    }

    /// <summary>What a press makes of the element: a factor on top of its scale.</summary>
    public float PressScale
    {
        get => pressScale;
        set
        {
            if (pressScale == value)
                return;
            pressScale = value;
            Moved();
        }
    }

    /// <summary>The turn about the pivot in degrees, counter-clockwise.</summary>
    public float Angle
    {
        get => angle;
        set
        {
            if (angle == value)
                return;
            angle = value;
            Moved();
        }
    }

    public Vector2 Size
    {
        get
        {
            Layout.Settle();
            return CurrentSize;
        }
    }

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>The rectangle in the element's own space.</summary>
    public Rect Area
    {
        get
        {
            var size = Size;
            return new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    private bool Stretches => anchorMin != anchorMax;

    private Vector2 CurrentSize
    {
        get
        {
            if (Parent is null)
                return Canvas?.DesignSize ?? sizeDelta;
            return Stretches ? Parent.CurrentSize * (anchorMax - anchorMin) + sizeDelta : sizeDelta;
        }
    }

    public void SetScale(float uniform) => Scale = new Vector2(uniform);

    /// <summary>Puts both anchors on one point of the parent.</summary>
    public UiRect SetAnchor(Vector2 point) => SetAnchors(point, point);

    public UiRect SetAnchors(Vector2 min, Vector2 max)
    {
        AnchorMin = min;
        AnchorMax = max;
        return this;
    }

    /// <summary>Places the lower left and the upper right corner relative to those of the anchor box.</summary>
    public UiRect SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        Position = min + sizeDelta * pivot;
        return this;
    }

    /// <summary>Gives one axis (0 = x, 1 = y) this length, whatever the anchors are.</summary>
    public void SetLength(int axis, float length)
    {
        float anchored = Parent is null ? 0 : Parent.Size[axis] * (anchorMax[axis] - anchorMin[axis]);
        SizeDelta = sizeDelta.WithElement(axis, length - anchored);
    }

    /// <summary>Places one axis at a distance from the parent's left or top edge.</summary>
    internal void PlaceFromCorner(int axis, float inset, float length)
    {
        SetAnchor(Vector2.UnitY);
        SizeDelta = sizeDelta.WithElement(axis, length);
        Position = position.WithElement(axis, axis == 0 ? inset + length * pivot.X : -inset - length * (1 - pivot.Y));
    }

    /// <summary>Tells the element and everything that stretches with it that its size may be another now.</summary>
    internal void SizeChanged()
    {
        Moved();
        Layout.MarkDirty(this);
        Resized?.Invoke();
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].Stretches)
                children[i].SizeChanged();
        }
    }

    private void Reshape(ref Vector2 stored, Vector2 value)
    {
        if (stored == value)
            return;
        stored = value;
        SizeChanged();
    }

    private void Displace(ref Vector2 stored, Vector2 value)
    {
        if (stored == value)
            return;
        stored = value;
        Moved();
    }
}
