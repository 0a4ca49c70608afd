using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The hero that the sandbox spawns or changes to, and the grid in which it is chosen.</summary>
internal sealed class DemoHeroPicker
{
    public const int Columns = 5;

    public static readonly Vector2 TileSize = new(116f, 65f);

    private const float RowHeight = 92f;

    private static readonly Vector2 PortraitSize = new(128f, 72f);

    private readonly Image portrait;
    private readonly Label name;
    private readonly UiRect grid;

    public DemoHeroPicker(DemoSheet sheet, IReadOnlyList<string> offered)
    {
        var row = Prefer(Panel(sheet.List, "SpawnHero", "pill_dark", raycast: true).Rect, height: RowHeight);
        portrait = Img(row, "Portrait");
        Pin(portrait.Rect, Anchor.ML, PortraitSize.X, PortraitSize.Y, Space14);
        name = Txt(row, "Name", "", 27, Ink, TextAlign.MiddleLeft, Semi);
        Fill(name.Rect, left: Space14 + PortraitSize.X + Space18, right: 80);
        DemoSheet.Arrow(row, size: 34, fromRight: 40).Angle = 90f;

        grid = sheet.Grid("HeroPicker", TileSize, Columns);
        foreach (string npc in offered)
            DemoSheet.Tile(grid, npc, HeroPortrait(npc), KelvoText.HeroName(npc), () => Choose(npc));
        OnClick(row, () => grid.SetActive(!grid.ActiveSelf)).Once = true;
        Choose(offered.Contains(DemoCatalog.DefaultEnemy) ? DemoCatalog.DefaultEnemy : offered.ElementAtOrDefault(0));
    }

    /// <summary>Null when no hero is offered.</summary>
    public string? Chosen { get; private set; }

    private void Choose(string? npc)
    {
        Chosen = npc;
        portrait.Sprite = HeroPortrait(npc);
        portrait.Enabled = portrait.Sprite is not null;
        name.Text = KelvoText.HeroName(npc);
        grid.SetActive(false);
    }
}
