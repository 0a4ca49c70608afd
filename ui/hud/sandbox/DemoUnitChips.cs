using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The player's hero and the units that the sandbox has spawned; one of them is the target of its actions.</summary>
internal sealed class DemoUnitChips(DemoSheet sheet)
{
    private const float TeamStripHeight = 4f;

    private readonly UiRect grid = sheet.Grid("Selected", DemoHeroPicker.TileSize, DemoHeroPicker.Columns);
    private readonly ValueWatch<(int Id, Team Side, bool Alive)> watch = new();

    /// <summary>The id of a spawned unit; 0 for the player's own hero.</summary>
    public int Selected { get; private set; }

    public void Show()
    {
        if (!GameClient.DemoUnits.Contains(Selected))
            Selected = 0;
        if (!AnythingChanged())
            return;

        Clear(grid);
        AddChip(GameClient.LocalHero, selects: 0, GameClient.Hero.Npc);
        foreach (int id in GameClient.DemoUnits)
            AddChip(id, selects: id, ClientWorld.Get(id)?.Npc);
    }

    private bool AnythingChanged()
    {
        watch.Add((Selected, Team.None, false));
        Watch(GameClient.LocalHero);
        foreach (int id in GameClient.DemoUnits)
            Watch(id);
        return watch.Changed();
    }

    private void Watch(int id)
    {
        var unit = ClientWorld.Get(id);
        watch.Add((id, unit?.Team ?? Team.None, unit?.Alive == true));
    }

    private void AddChip(int id, int selects, string? npc)
    {
        if (npc is null)
            return;

        var unit = ClientWorld.Get(id);
        var sprite = unit is null or { Kind: EntityKind.Hero } ? HeroPortrait(npc) : Resources.Load<Sprite>("DemoIcons/" + npc);
        var picture = DemoSheet.Tile(grid, $"Unit{id}", sprite, KelvoText.HeroName(npc), () => Selected = selects);
        picture.Color = unit is { Alive: false } ? IconOff : Color.White;
        if (unit is not null)
            BottomStrip(Img(picture.Rect, "Team", "white", unit.Team == GameClient.LocalTeam ? Radiant : Dire).Rect, 0, TeamStripHeight);
        if (selects == Selected)
            Fill(Img(picture.Rect.Parent!, "Frame", "m_frame_hi").Rect);
    }
}
