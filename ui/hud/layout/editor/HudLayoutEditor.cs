using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The screen on which the player rearranges the HUD: a tap selects, a drag moves, a pinch or the wheel resizes.</summary>
public sealed class HudLayoutEditor : UiComponent, IPointerDown, IPointerDrag, IPointerUp, IPointerWheel
{
    /// <summary>In screen pixels.</summary>
    private const float SmallestPinch = 10f;
    private const float ScalePerNotch = 0.08f;

    private readonly HudLayout layout;
    private readonly Action placeAgain;
    private readonly HudEditorOutlines outlines;
    private readonly HudEditorToolbar toolbar;
    private readonly List<PointerEvent> fingers = [];
    private PointerEvent? dragFinger;
    private Vector2 dragStartPosition;
    private float pinchStartDistance;
    private float pinchStartScale;

    private HudLayoutEditor(UiRect space, HudLayout layout, Action placeAgain)
    {
        this.layout = layout;
        this.placeAgain = placeAgain;
        var backdrop = Fill(Img(space, "HudLayoutEditor", "white", Scrim.WithAlpha(0.28f), raycast: true).Rect).Batched();
        backdrop.SetActive(false);
        backdrop.Object.Add(this);
        Fill(MobileUi.Rect(backdrop, "Grid")).Add<HudGrid>();
        outlines = new HudEditorOutlines(backdrop, layout);
        toolbar = new HudEditorToolbar(this);
    }

    public bool IsOpen => Object.ActiveSelf;

    public HudLayout.Element? Selected { get; private set; }

    private float PinchDistance => Vector2.Distance(fingers[0].Position, fingers[1].Position);

    public static HudLayoutEditor Build(UiRect space, HudLayout layout, Action placeAgain) => new(space, layout, placeAgain);

    public void Open()
    {
        Rect.MoveToFront();
        SetActive(true);
        Select(null);
    }

    public void Done()
    {
        placeAgain();
        layout.Save();
        Select(null);
        SetActive(false);
    }

    public void Select(HudLayout.Element? element)
    {
        Selected = element;
        toolbar.Sync(element);
    }

    public void SetScale(float scale) =>
        Edit(placement => placement with { Scale = Maths.Clamp(scale, HudPlacement.MinScale, HudPlacement.MaxScale) });

    public void SetAlpha(float alpha) => Edit(placement => placement with { Alpha = alpha });

    /// <summary>Without a selection it resets everything.</summary>
    public void ResetSelected()
    {
        if (Selected is null)
            layout.ResetAll();
        else
            layout.Reset(Selected);
        toolbar.Sync(Selected);
        placeAgain();
    }

    public void ResetAll()
    {
        layout.ResetAll();
        toolbar.Sync(Selected);
        placeAgain();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary)
            return;

        fingers.Add(pointer);
        if (fingers.Count == 1)
        {
            Select(Pick(pointer.Position));
            dragFinger = pointer;
            dragStartPosition = Selected?.Rect?.Position ?? Vector2.Zero;
        }
        else if (fingers.Count == 2 && Selected is not null)
        {
            dragFinger = null;
            pinchStartDistance = PinchDistance;
            pinchStartScale = Selected.Placement.Scale;
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (Selected is null)
            return;

        if (fingers.Count > 1 && pinchStartDistance > SmallestPinch)
            SetScale(pinchStartScale * PinchDistance / pinchStartDistance);
        else if (fingers.Count == 1 && pointer == dragFinger)
            Drag(Selected, Rect.ScreenToLocal(pointer.Position) - Rect.ScreenToLocal(pointer.PressPosition));
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        fingers.Remove(pointer);
        if (pointer == dragFinger)
            dragFinger = null;
        if (fingers.Count < 2)
            pinchStartDistance = 0f;
        placeAgain();
    }

    public void OnWheel(float notches)
    {
        if (Selected is not null)
            SetScale(Selected.Placement.Scale * (1f + notches * ScalePerNotch));
    }

    protected override void OnLateFrame()
    {
        outlines.Show(Selected);
        toolbar.Avoid(Selected is null ? null : layout.Bounds(Selected));
    }

    protected override void OnDisable() => fingers.Clear();

    /// <summary>The smallest element under the point, so that a button inside a panel can be reached.</summary>
    private HudLayout.Element? Pick(Vector2 screen)
    {
        var point = Rect.ScreenToLocal(screen);
        HudLayout.Element? picked = null;
        float smallest = float.MaxValue;
        foreach (var element in layout.Elements)
        {
            if (layout.Bounds(element) is { } bounds && bounds.Contains(point) && bounds.Width * bounds.Height < smallest)
            {
                picked = element;
                smallest = bounds.Width * bounds.Height;
            }
        }
        return picked;
    }

    private void Drag(HudLayout.Element element, Vector2 travelled)
    {
        if (element.Rect is not { } rect || !Exists(rect))
            return;

        rect.Position = dragStartPosition + travelled;
        if (layout.Bounds(element) is { } bounds)
            rect.Position += HudSnap.SnapDelta(bounds, Rect.Area);
        layout.Clamp(element);
        element.Placement = element.Placement with { Offset = rect.Position - element.Home };
    }

    private void Edit(Func<HudPlacement, HudPlacement> change)
    {
        if (Selected is null)
            return;

        Selected.Placement = change(Selected.Placement);
        layout.Apply(Selected);
        toolbar.Sync(Selected);
    }
}
