namespace Kelvo.Ui;

/// <summary>Scales the action cluster to the player's wish as far as the screen allows, and makes the dock give way to it.</summary>
internal sealed class HudActionFit(MobileHud hud, HudActionCluster cluster, UiRect dock)
{
    private const float Margin = 6f;
    private const float JoystickGap = 8f;
    private const float ScaleStep = 0.01f;
    private const float SmallestDock = 0.75f;

    private bool dirty = true;

    public float ButtonScale
    {
        get;
        set
        {
            field = value;
            MarkDirty();
        }
    } = 1f;

    public void MarkDirty() => dirty = true;

    public void FitIfDirty()
    {
        if (dirty)
            FitActions();
        dirty = false;
    }

    private void FitActions()
    {
        PlaceDock(Vector2.Zero, 1f, 0f);
        cluster.Arrange(hud.Layout.Reserved().Append(hud.Courier.PanelArea));

        Rect[] buttons = [.. cluster.ButtonAreas()];
        Rect[] obstacles = [.. hud.Layout.Reserved(HudRoom.Corner).Select(area => area.Inflated(Margin))];
        var pivot = cluster.Attack.AreaIn(hud.Root).Center;
        var room = hud.Root.Area.Inflated(-Margin);

        float Lift(float scale) => MathF.Max(0f, room.Y - buttons.Min(area => pivot.Y + (area.Y - pivot.Y) * scale));
        IEnumerable<Rect> Scaled(float scale) =>
            buttons.Select(area => new Rect(pivot + (area.Min - pivot) * scale + new Vector2(0f, Lift(scale)), area.Size * scale));
        bool Collides(Rect area) =>
            area.X < room.X || area.XMax > room.XMax || area.YMax > room.YMax || obstacles.Any(area.Overlaps);

        float fitting = ButtonScale;
        while (fitting > 1f && Scaled(fitting).Any(Collides))
            fitting = MathF.Max(fitting - ScaleStep, 1f);

        cluster.Grow(fitting, Lift(fitting));
        FitDock();
    }

    /// <summary>Moves the dock left as far as the joystick allows, then shrinks it, until it is clear of the cluster.</summary>
    private void FitDock()
    {
        if (hud.Layout.DockArea() is not { } area)
            return;

        // It can't give way to a button that the player has put on its left.
        float limit = cluster.ButtonAreas()
            .Where(button => button.YMax > area.Y && button.Y < area.YMax && button.Center.X > area.Center.X)
            .Select(button => button.X).Append(area.XMax).Min();
        float joystickEdge = hud.Joystick.BaseRect.AreaIn(hud.Root).XMax + JoystickGap;
        float shift = MathF.Min(area.XMax - limit, MathF.Max(0f, area.X - joystickEdge));
        PlaceDock(area.Min - hud.Root.Area.Min, Maths.Clamp((limit - area.X + shift) / area.Width, SmallestDock, 1f), shift);
    }

    /// <summary>Scales the dock about a point, counted from the lower left corner, and moves it left.</summary>
    private void PlaceDock(Vector2 pivot, float scale, float shift)
    {
        foreach (var piece in hud.Layout.Elements.Where(element => element.Rect?.Parent == dock))
            hud.Layout.Place(piece, pivot + (piece.Home - pivot) * scale - new Vector2(shift, 0f), piece.Moved ? 1f : scale);
    }
}
