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

    private static void ScaleAbout(UiRect layer, Vector2 pivot, float scale, Vector2 shift)
    {
        var area = layer.Parent!.Area;
        layer.Pivot = (pivot - area.Min) / area.Size;
        layer.SetScale(scale);
        layer.Position = shift;
    }

    private void FitActions()
    {
        ScaleAbout(cluster.Rect, Vector2.Zero, 1f, Vector2.Zero);
        ScaleAbout(dock, Vector2.Zero, 1f, Vector2.Zero);
        cluster.Arrange(hud.Layout.Reserved().Append(hud.Courier.PanelArea));

        Rect[] buttons = [.. cluster.ButtonAreas()];
        Rect[] obstacles = [.. hud.Layout.Reserved(HudRoom.Corner).Select(area => area.Inflated(Margin))];
        var pivot = cluster.Attack.AreaIn(hud.Root).Center;
        var room = hud.Root.Area.Inflated(-Margin);

        Vector2 Lift(float scale) => new(0f, MathF.Max(0f, room.Y - buttons.Min(area => pivot.Y + (area.Y - pivot.Y) * scale)));
        IEnumerable<Rect> Scaled(float scale) =>
            buttons.Select(area => new Rect(pivot + (area.Min - pivot) * scale + Lift(scale), area.Size * scale));
        bool Collides(Rect area) => area.XMax > room.XMax || area.YMax > room.YMax || obstacles.Any(area.Overlaps);

        float fitting = ButtonScale;
        while (fitting > 1f && Scaled(fitting).Any(Collides))
            fitting = MathF.Max(fitting - ScaleStep, 1f);

        ScaleAbout(cluster.Rect, pivot, fitting, Lift(fitting));
        FitDock(Scaled(fitting));
    }

    /// <summary>Moves the dock left as far as the joystick allows, then shrinks it, until it is clear of the cluster.</summary>
    private void FitDock(IEnumerable<Rect> buttons)
    {
        if (HudLayout.Union(hud.Layout.Reserved(HudRoom.Dock)) is not { } area)
            return;

        float limit = buttons.Where(button => button.YMax > area.Y && button.Y < area.YMax)
            .Select(button => button.X).Append(area.XMax).Min();
        float joystickEdge = hud.Joystick.BaseRect.AreaIn(hud.Root).XMax + JoystickGap;
        float shift = MathF.Min(area.XMax - limit, MathF.Max(0f, area.X - joystickEdge));
        ScaleAbout(dock, area.Min, Maths.Clamp((limit - area.X + shift) / area.Width, SmallestDock, 1f), new Vector2(-shift, 0f));
    }
}
