namespace Kelvo.Ui;

// Placement. Design coordinates run rightward and downward from the top left; each operation returns the rectangle it was given.
public static partial class MobileUi
{
    private static readonly Vector2 Middle = new(0.5f);

    /// <summary>Stretches over the parent with insets; negative ones overhang.</summary>
    public static UiRect Fill(UiRect rect, float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        rect.Pivot = Middle;
        return rect.SetAnchors(Vector2.Zero, Vector2.One).SetOffsets(new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>Places the top left corner from the parent's top left.</summary>
    public static UiRect Pos(UiRect rect, float x, float y, float width, float height) => Pin(rect, Anchor.TL, width, height, x, -y);

    /// <summary>Places the centre from the parent's centre, y up.</summary>
    public static UiRect Center(UiRect rect, float width, float height, float dx = 0, float dy = 0) =>
        Pin(rect, Anchor.MC, width, height, dx, dy);

    /// <summary>Puts anchor and pivot on the same point and moves the element from there, y up.</summary>
    public static UiRect Pin(UiRect rect, Anchor anchor, float width, float height, float dx = 0, float dy = 0)
    {
        rect.SetAnchor(AnchorPoint(anchor));
        rect.Pivot = AnchorPoint(anchor);
        rect.SizeDelta = new Vector2(width, height);
        rect.Position = new Vector2(dx, dy);
        return rect;
    }

    /// <summary>Centres on a point of the design canvas, keeping the distance to the anchor on wider and narrower screens.</summary>
    public static UiRect At(UiRect rect, Anchor anchor, float cx, float cy, float width, float height)
    {
        var point = AnchorPoint(anchor);
        Pin(rect, anchor, width, height, cx - point.X * W, H - cy - point.Y * H).Pivot = Middle;
        return rect;
    }

    /// <summary>A strip as wide as the parent less a margin on each side, at a distance below the parent's top.</summary>
    public static UiRect TopStrip(UiRect rect, float y, float height, float margin = 0) =>
        Pin(rect, Anchor.TC, -2 * margin, height, 0, -y).SetAnchors(Vector2.UnitY, Vector2.One);

    /// <summary>A strip as wide as the parent less a margin on each side, at a distance above the parent's bottom.</summary>
    public static UiRect BottomStrip(UiRect rect, float y, float height, float margin = 0) =>
        Pin(rect, Anchor.BC, -2 * margin, height, 0, y).SetAnchors(Vector2.Zero, Vector2.UnitX);

    /// <summary>A band above the parent's bottom edge, between a margin on either side.</summary>
    public static UiRect BottomBand(UiRect rect, float y, float height, float left, float right) =>
        rect.SetAnchors(Vector2.Zero, Vector2.UnitX).SetOffsets(new Vector2(left, y), new Vector2(-right, y + height));

    /// <summary>A column as high as the parent less its insets, at a distance from the parent's left side, middle or right side.</summary>
    public static UiRect Upright(UiRect rect, Anchor side, float width, float dx = 0, float top = 0, float bottom = 0)
    {
        var point = AnchorPoint(side);
        Pin(rect, side, width, -top - bottom, dx, (bottom - top) / 2);
        return rect.SetAnchors(point with { Y = 0 }, point with { Y = 1 });
    }

    /// <summary>The anchor as fractions of the parent, y up.</summary>
    public static Vector2 AnchorPoint(Anchor anchor) =>
        anchor is >= Anchor.TL and < Anchor.BR ? new Vector2((int)anchor % 3 * 0.5f, 1 - (int)anchor / 3 * 0.5f) : Vector2.UnitX;

    /// <summary>Lays the children out from top to bottom, each as wide as the element.</summary>
    public static VerticalLayout Column(UiRect rect, float spacing = 0, Insets padding = default) =>
        rect.Object.Add(new VerticalLayout { Spacing = spacing, Padding = padding, ExpandWidth = true });

    /// <summary>Lays the children out from left to right, each as large as it asks.</summary>
    public static HorizontalLayout Line(UiRect rect, float spacing = 0, Insets padding = default, TextAlign align = TextAlign.MiddleLeft) =>
        rect.Object.Add(new HorizontalLayout { Spacing = spacing, Padding = padding, Align = align });

    /// <summary>Sets what an element asks of the layout it is in; a negative value leaves that to its content.</summary>
    public static UiRect Prefer(UiRect rect, float width = -1, float height = -1, float flexibleWidth = -1)
    {
        var element = rect.Object.GetOrAdd<LayoutElement>();
        element.PreferredWidth = width;
        element.PreferredHeight = height;
        element.FlexibleWidth = flexibleWidth;
        element.MinWidth = flexibleWidth > 0 ? 0 : width;
        return rect;
    }
}
