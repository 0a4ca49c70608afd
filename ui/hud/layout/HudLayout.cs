namespace Kelvo.Ui;

/// <summary>Where the player has put each element of the HUD, how large and how faint. What he has moved, the HUD leaves there.</summary>
public sealed class HudLayout(UiRect space)
{
    private readonly OrderedDictionary<string, Element> byKey = [];
    private readonly Dictionary<string, HudPlacement> saved = HudLayoutStore.Load();
    private readonly List<(UiRect Rect, HudRoom Room)> reserved = [];

    /// <summary>In the order of registration.</summary>
    public IReadOnlyList<Element> Elements => byKey.Values;

    public Element? Get(string key) => byKey.GetValueOrDefault(key);

    /// <summary>The player's place is counted from where the rectangle stands now. Registering again keeps the player's values.</summary>
    public Element Register(string key, string title, UiRect rect, bool group = false)
    {
        if (!byKey.TryGetValue(key, out var element))
            byKey[key] = element = new Element(key, group) { Placement = saved.GetValueOrDefault(key, HudPlacement.Default) };
        else if (element.Rect is { } other && other != rect)
            Log.Error($"[Kelvo] под ключом «{key}» в HUD стоят и «{other.Name}», и «{rect.Name}»");

        element.Title = title;
        element.Rect = rect;
        element.Home = rect.Position;

        // Hidden children count: a group may be empty until the match has something to show in it.
        if (group && rect.SizeDelta == Vector2.Zero && Union(rect.Children.Select(child => child.AreaIn(rect))) is { } children)
            rect.Pivot = (children.Center - rect.Area.Min) / rect.Size;
        Place(element, element.Home);
        return element;
    }

    /// <summary>Keeps the action buttons off a piece, also while it is hidden, so that nothing moves when it appears.</summary>
    public void Reserve(UiRect rect, HudRoom room) => reserved.Add((rect, room));

    /// <summary>The reserved areas of one kind, or all of them, in the coordinates of the safe area.</summary>
    public IEnumerable<Rect> Reserved(HudRoom? room = null) =>
        reserved.Where(piece => room is null || piece.Room == room).Select(piece => piece.Rect.AreaIn(space));

    /// <summary>The area of the dock, without the pieces that the player has moved elsewhere.</summary>
    public Rect? DockArea() => Union(reserved
        .Where(piece => piece.Room == HudRoom.Dock && !Elements.Any(element => element.Moved && element.Rect == piece.Rect))
        .Select(piece => piece.Rect.AreaIn(space)));

    /// <summary>Where the HUD wants an element, and how large. The place counts only until the player moves the element.</summary>
    public void Place(Element element, Vector2 position, float scale = 1f)
    {
        element.Position = position;
        element.Scale = scale;
        Apply(element);
    }

    /// <summary>An offset that has to be cut to fit the screen stays stored as it was.</summary>
    public void Apply(Element element)
    {
        if (element.Rect is not { } rect || !Exists(rect))
            return;

        rect.SetScale(element.Scale * element.Placement.Scale);
        rect.Position = element.Moved ? element.Home + element.Placement.Offset : element.Position;
        Clamp(element);
        if (element.Placement.Alpha != 1f || element.Opacity is not null)
            (element.Opacity = rect.Object.GetOrAdd<OpacityGroup>()).Alpha = element.Placement.Alpha;
    }

    public void ApplyAll()
    {
        foreach (var element in Elements)
            Apply(element);
    }

    /// <summary>Keeps an element on the screen, also while it is hidden, since nothing is placed again when it appears.</summary>
    public void Clamp(Element element)
    {
        if ((element.Group ? Bounds(element) : element.Rect?.AreaIn(space)) is not { } bounds)
            return;

        var area = space.Area;
        element.Rect!.Position += new Vector2(
            PushInside(bounds.X, bounds.XMax, area.X, area.XMax),
            PushInside(bounds.Y, bounds.YMax, area.Y, area.YMax));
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

        public bool Moved => Placement.Offset != Vector2.Zero;

        public bool Changed => Placement != HudPlacement.Default;

        /// <summary>Where the player's offset is counted from: the same in every match, whatever room the other elements leave.</summary>
        public Vector2 Home { get; internal set; }

        /// <summary>Where the HUD wants it.</summary>
        internal Vector2 Position { get; set; }

        internal float Scale { get; set; }

        internal OpacityGroup? Opacity { get; set; }
    }
}
