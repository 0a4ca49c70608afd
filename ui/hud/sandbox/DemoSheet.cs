using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One tall sheet of the sandbox panel, and the rows, buttons and tiles that fill its list from the top down.</summary>
internal sealed class DemoSheet
{
    public const float Margin = 22f;

    private const float HeadH = 96f;
    private const float RowH = 74f;
    private const float HeaderH = 52f;
    private const float CloseSize = 72f;
    private const float ListPadding = 20f;
    private const float LineWidth = 2f;

    private static readonly Vector2 MoreSize = new(150f, 48f);

    private readonly List<(Button Button, DemoFlags Flag)> switches = [];

    public DemoSheet(UiRect panel, string name, float x, float width, string title, Action close, float footer = 0f)
    {
        Rect = Pin(Panel(panel, name, "panel_solid", raycast: true).Rect, Anchor.ML, width, -2 * Margin, x);
        Rect.SetAnchors(Vector2.Zero, Vector2.UnitY);

        var head = TopStrip(MobileUi.Rect(Rect, "Head"), 0, HeadH);
        var heading = Txt(head, "Title", title.ToUpperInvariant(), 34, Gold2, TextAlign.MiddleLeft, Heading, shadow: true);
        Fill(heading.Rect, left: 26, right: 110);
        OnClick(Pin(Ring(head, "Close", CloseSize, "ico_close"), Anchor.MR, CloseSize, CloseSize, -Space14), close);
        TopStrip(Img(Rect, "HeadLine", "white", Gold2.WithAlpha(0.25f)).Rect, HeadH, LineWidth);

        List = MobilePanel.Scroll(Rect, "List", out var scroll, ListPadding, Space10);
        Fill(scroll.Rect, top: HeadH + LineWidth, bottom: MathF.Max(footer, Space6));
    }

    public UiRect Rect { get; }

    public UiRect List { get; }

    public static void Send(DemoAction action, int target = 0, string? npc = null) =>
        GameClient.Send(GameCommand.Demo(action, target, npc));

    public static Button Btn(UiRect row, string key, string fallback, Action clicked, Color? ink = null)
    {
        var button = MobilePanel.Capsule(row, key, GameData.Localize(key, fallback), gold: false, size: 24);
        Prefer(button.Rect, width: 0, flexibleWidth: 1);
        LabelOf(button).Color = ink ?? Ink;
        button.Clicked += clicked;
        return button;
    }

    public static Label LabelOf(Button button) => button.Object.GetInChildren<Label>(includeInactive: true)!;

    public static void SetOn(Button button, bool on)
    {
        button.Object.Get<Image>()!.Sprite = S(on ? "btn_gold" : "btn_ghost");
        LabelOf(button).Color = on ? GoldInk : Ink;
    }

    /// <summary>A picture that can be clicked and names itself when held; without a sprite it shows that name.</summary>
    public static Image Tile(UiRect grid, string name, Sprite? sprite, string title, Action clicked)
    {
        const float Border = 3f;
        var tile = Panel(grid, name, "slot", raycast: true).Rect;
        var picture = Img(tile, "P", sprite);
        picture.Enabled = sprite is not null;
        Fill(picture.Rect, Border, Border, Border, Border);
        if (sprite is null)
            Fill(Fitted(Txt(tile, "N", title, 18, Ink, shadow: true), 12).Rect, Space4, Space4, Space4, Space4);
        OnClick(tile, clicked).Target = picture;
        HudLongPressTip.Add(tile, title);
        return picture;
    }

    /// <summary>A tile for pictures that are too much alike to go without their names.</summary>
    public static void NamedTile(UiRect grid, string name, Sprite? sprite, string title, Action clicked)
    {
        const float PictureWidth = 104f;
        var tile = Panel(grid, name, "slot", raycast: true).Rect;
        Pin(Img(tile, "P", sprite).Rect, Anchor.ML, PictureWidth, -2 * Space4, Space4).SetAnchors(Vector2.Zero, Vector2.UnitY);
        Fill(Fitted(Txt(tile, "N", title, 21, Ink, TextAlign.MiddleLeft, Semi), 15).Rect, PictureWidth + Space14, Space4, Space6, Space4);
        OnClick(tile, clicked);
    }

    public static UiRect ButtonRow(UiRect parent)
    {
        var row = Prefer(MobileUi.Rect(parent, "Row"), height: RowH);
        Line(row, Space10).ExpandHeight = true;
        return row;
    }

    public UiRect Row() => ButtonRow(List);

    public void Switch(UiRect row, string key, string fallback, DemoAction action, DemoFlags flag)
    {
        var button = Btn(row, key, fallback, () => Send(action));
        button.Once = true;
        switches.Add((button, flag));
    }

    public void Header(string key, string fallback, Action? more = null)
    {
        var row = Prefer(MobileUi.Rect(List, key), height: HeaderH);
        Fill(Txt(row, "T", Caps(key, fallback), 27, Gold2, TextAlign.MiddleLeft, Heading, shadow: true).Rect, left: Space4);
        if (more is null)
            return;

        var pill = Pin(Panel(row, "More", "pill_dark", raycast: true).Rect, Anchor.MR, MoreSize.X, MoreSize.Y);
        Fill(Txt(pill, "T", GameData.Localize("KELVO_More", "Ещё"), 22, Ink).Rect, right: 30);
        Arrow(pill, size: 24, fromRight: 28).Angle = 180f;
        OnClick(pill, more).Once = true;
    }

    /// <summary>Points to the left until it is turned.</summary>
    public static UiRect Arrow(UiRect parent, float size, float fromRight) =>
        Center(Img(parent, "Arrow", "ico_back", Muted).Rect, size, size, -fromRight).SetAnchor(AnchorPoint(Anchor.MR));

    public void Caption(string key) =>
        Prefer(Txt(List, key, GameData.Localize(key, key), 24, Muted, TextAlign.MiddleLeft, Semi).Rect, height: 34);

    public UiRect Grid(string name, Vector2 cell, int columns) =>
        MobileUi.Rect(List, name).Object.Add(new GridLayout { CellSize = cell, Spacing = new Vector2(Space8), Columns = columns }).Rect;

    public void Rule() => Prefer(Img(List, "Rule", "white", Gold2.WithAlpha(0.15f)).Rect, height: LineWidth);

    public void Empty()
    {
        Clear(List);
        switches.Clear();
    }

    public void ShowSwitches(DemoFlags flags)
    {
        foreach (var (button, flag) in switches)
            SetOn(button, (flags & flag) != 0);
    }
}
