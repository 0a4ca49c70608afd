namespace Kelvo.Ui;

/// <summary>The open ground beneath all controls. One finger presses, holds, or drags the camera; two fingers pinch and pan.</summary>
internal sealed class HudTouchArea(IGroundTouches ground) : UiComponent, IPointerDown, IPointerUp, IPointerClick, IPointerSubject
{
    private const float DragThreshold = 1f / 36f;
    private const float HoldStart = 0.2f;
    private const float HoldRepeat = 0.1f;
    private const float QuickPinch = 0.18f;
    private const float SmallestPinch = 10f;

    private readonly List<PointerEvent> fingers = [];
    private float startDist;
    private bool pinched;
    private bool dragged;
    private Vector2 dragFrom;
    private Vector2 dragLast;
    private bool pressMove;
    private bool holding;
    private float pressAt;
    private float nextHold;

    public object? Subject => ground.Addressee;

    public bool TakesManyClicks => true;

    private bool MovesCamera => ground.TurnsCamera || ground.PansCamera;

    private float FingerDistance => Vector2.Distance(fingers[0].Position, fingers[1].Position);

    private Vector2 FingerCentre => (fingers[0].Position + fingers[1].Position) / 2f;

    public static void Build(UiRect parent, IGroundTouches ground) =>
        MobileUi.Fill(MobileUi.Img(parent, "Touch", "white", Color.Clear, raycast: true).Rect).Object.Add(new HudTouchArea(ground));

    public void OnPointerDown(PointerEvent pointer)
    {
        // A mouse has no second finger; its right button stands for the quick one that takes an order back.
        if (pointer.Button == PointerButton.Secondary)
        {
            EndMove();
            ground.TakeBack();
            return;
        }

        fingers.Add(pointer);
        if (fingers.Count == 1)
            BeginPress(pointer.Position);
        else if (fingers.Count == 2 && FingerDistance > SmallestPinch)
            BeginPinch();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!fingers.Remove(pointer) || fingers.Count > 1)
            return;

        startDist = 0f;
        if (fingers.Count > 0)
            return;

        if (holding && !pointer.Cancelled)
            ground.EndHold(pointer.Position);
        EndMove();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary && MovesCamera && !pinched && !dragged)
            ground.Press(pointer.Position);
    }

    protected override void OnFrame()
    {
        if (fingers.Count == 1 && !pinched)
            FollowFinger(fingers[0].Position);

        if (fingers.Count < 2 || startDist <= SmallestPinch)
            return;

        ground.Pinch(FingerDistance / startDist);
        if (Drag(FingerCentre, out var from))
            ground.PanCamera(from, dragLast);
    }

    protected override void OnDisable()
    {
        fingers.Clear();
        startDist = 0f;
        EndMove();
    }

    private void BeginPress(Vector2 position)
    {
        pinched = false;
        holding = false;
        BeginDrag(position);
        pressAt = Time.Unscaled;
        nextHold = pressAt + HoldStart;
        pressMove = !MovesCamera && ground.Press(position);
    }

    private void EndMove()
    {
        pressMove = false;
        holding = false;
    }

    private void BeginPinch()
    {
        startDist = FingerDistance;
        pinched = true;
        if (pressMove && Time.Unscaled - pressAt <= QuickPinch)
            ground.TakeBack();
        EndMove();
        ground.BeginPinch();
        BeginDrag(FingerCentre);
    }

    private void BeginDrag(Vector2 position)
    {
        dragged = false;
        dragFrom = position;
        dragLast = position;
    }

    private void FollowFinger(Vector2 position)
    {
        if (MovesCamera)
            MoveCamera(position);
        else if (pressMove)
            Hold(position);
    }

    private void MoveCamera(Vector2 position)
    {
        if (!Drag(position, out var from))
            return;

        if (ground.TurnsCamera)
            ground.TurnCamera(position - from);
        else
            ground.PanCamera(from, position);
    }

    private void Hold(Vector2 position)
    {
        holding |= Time.Unscaled >= pressAt + HoldStart || PastThreshold(position);
        if (!holding || Time.Unscaled < nextHold)
            return;

        nextHold = Time.Unscaled + HoldRepeat;
        ground.Hold(position);
    }

    /// <summary>True when there is movement to deliver. The way up to the threshold is never delivered.</summary>
    private bool Drag(Vector2 position, out Vector2 from)
    {
        from = dragLast;
        dragLast = position;
        bool moved = dragged && position != from;
        dragged |= PastThreshold(position);
        return moved;
    }

    private bool PastThreshold(Vector2 position) => Vector2.Distance(position, dragFrom) >= Screen.Height * DragThreshold;
}
