namespace Kelvo.Ui;

/// <summary>Where the player has put each element of the HUD, how large and how faint, on top of where the HUD itself puts it.</summary>
public sealed class HudLayout(UiRect space)
{
    private readonly OrderedDictionary<string, Element> byKey = [];
    private readonly Dictionary<string, HudPlacement> saved = HudLayoutStore.Load();
    private readonly List<(UiRect Rect, HudRoom Room)> reserved = [];

    /// <summary>In the order of registration.</summary>
    public IReadOnlyList<Element> Elements => byKey.Values;

    public Element? Get(string key) => byKey.GetValueOrDefault(key);

    /// <summary>Registering a key again keeps the player's values and binds them to the new rectangle.</summary>
    public Element Register(string key, string title, UiRect rect, bool group = false)
    {
        if (!byKey.TryGetValue(key, out var element))
            byKey[key] = element = new Element(key, group) { Placement = saved.GetValueOrDefault(key, HudPlacement.Default) };

        element.Title = title;
        Bind(element, rect);
        return element;
    }

    /// <summary>Keeps the action buttons off a piece, also while it is hidden, so that nothing moves when it appears.</summary>
    public void Reserve(UiRect rect, HudRoom room) => reserved.Add((rect, room));

    /// <summary>The reserved areas of one kind, or all of them, in the coordinates of the safe area.</summary>
    public IEnumerable<Rect> Reserved(HudRoom? room = null) =>
        reserved.Where(piece => room is null || piece.Room == room).Select(piece => piece.Rect.AreaIn(space));

    public void SetExtraScale(string key, float scale)
    {
        byKey[key].ExtraScale = scale;
        Apply(byKey[key]);
    }

    /// <summary>Moves an element's rectangle by a distance in the coordinates of the safe area.</summary>
    public void MoveBy(Element element, Vector2 move)
    {
        if (element.Rect is { Parent: { } parent } rect)
            rect.Position += parent.ScreenToLocal(space.LocalToScreen(move)) - parent.ScreenToLocal(space.LocalToScreen(Vector2.Zero));
    }

    /// <summary>Takes the rectangle's present place and scale as the element's own, so it must stand where the HUD put it.</summary>
    public void Bind(Element element, UiRect rect)
    {
        element.Rect = rect;
        element.BasePos = rect.Position;
        element.BaseScale = rect.Scale;

        // Hidden children count: a group may be empty until the match has something to show in it.
        if (element.Group && rect.SizeDelta == Vector2.Zero && Union(rect.Children.Select(child => child.AreaIn(rect))) is { } children)
            rect.Pivot = (children.Center - rect.Area.Min) / rect.Size;
        Apply(element);
    }

    /// <summary>Without <paramref name="keep"/> an offset that had to be cut to fit the screen stays stored as it was.</summary>
    public void Apply(Element element, bool keep = false)
    {
        if (element.Rect is not { } rect || !Exists(rect))
            return;

        rect.Scale = element.BaseScale * (element.Placement.Scale * element.ExtraScale);
        rect.Position = element.BasePos + element.Placement.Offset;
        Clamp(element);
        if (keep)
            element.Placement = element.Placement with { Offset = rect.Position - element.BasePos };
        if (element.Placement.Alpha != 1f || element.Opacity is not null)
            (element.Opacity = rect.Object.GetOrAdd<OpacityGroup>()).Alpha = element.Placement.Alpha;
    }

    public void ApplyAll()
    {
        foreach (var element in Elements)
            Apply(element);
    }

    /// <summary>In the coordinates of the safe area; null while the element is hidden.</summary>
    public Rect? Bounds(Element element)
    {
        if (element.Rect is not { Object.ActiveInHierarchy: true } rect)
            return null;
        return element.Group ? ChildBounds(rect) : rect.AreaIn(space);
    }

    public void Reset(Element element)
    {
        element.Placement = HudPlacement.Default;
        Apply(element);
    }

    public void ResetAll()
    {
        saved.Clear();
        foreach (var element in Elements)
            Reset(element);
        Save();
    }

    /// <summary>What is stored for elements that this match does not have, such as a fifth ability, is kept.</summary>
    public void Save()
    {
        foreach (var element in Elements)
        {
            if (element.Changed)
                saved[element.Key] = element.Placement;
            else
                saved.Remove(element.Key);
        }
        HudLayoutStore.Save(saved);
    }

    internal static Rect? Union(IEnumerable<Rect> areas) => areas.Aggregate((Rect?)null, static (sum, area) =>
        sum is { } so ? Rect.FromMinMax(Vector2.Min(so.Min, area.Min), Vector2.Max(so.Max, area.Max)) : area);

    private static float PushInside(float min, float max, float lowest, float highest) =>
        max - min > highest - lowest ? 0f : MathF.Max(lowest - min, 0f) + MathF.Min(highest - max, 0f);

    private Rect? ChildBounds(UiRect rect) => Union(rect.Children.Where(child => child.ActiveSelf).Select(child => child.AreaIn(space)));

    private void Clamp(Element element)
    {
        if (Bounds(element) is not { } bounds)
            return;

        var area = space.Area;
        var move = new Vector2(PushInside(bounds.X, bounds.XMax, area.X, area.XMax), PushInside(bounds.Y, bounds.YMax, area.Y, area.YMax));
        if (move != Vector2.Zero)
            MoveBy(element, move);
    }

    /// <summary>One movable piece of the HUD.</summary>
    /// <param name="key">The name it is stored under.</param>
    /// <param name="group">Whether it is only a container, as large as its children.</param>
    public sealed class Element(string key, bool group)
    {
        public string Key { get; } = key;

        public bool Group { get; } = group;

        public string Title { get; internal set; } = "";

        public UiRect? Rect { get; internal set; }

        public HudPlacement Placement { get; set; }

        /// <summary>A factor from the settings that is never stored with the layout.</summary>
        public float ExtraScale { get; set; } = 1f;

        public bool Changed => Placement != HudPlacement.Default;

        internal Vector2 BasePos { get; set; }

        internal Vector2 BaseScale { get; set; }

        internal OpacityGroup? Opacity { get; set; }
    }
}
