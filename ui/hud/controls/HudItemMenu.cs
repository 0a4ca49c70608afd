using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>What can be done with a carried item besides using it: sell, drop, stash, give away.</summary>
public sealed class HudItemMenu : UiComponent
{
    private const float Row = 64f;
    private const float Width = 360f;
    private const float Margin = 10f;

    private HeroMirror hero = null!;
    private UiRect panel = null!;
    private ItemMirror item = null!;

    public static HudItemMenu Build(UiRect root, HeroMirror hero)
    {
        var backdrop = Fill(Img(root, "ItemMenu", "white", Color.Clear, raycast: true).Rect).Batched();
        backdrop.SetActive(false);
        var menu = backdrop.Object.Add(new HudItemMenu { hero = hero, panel = Panel(backdrop, "Panel").Rect });
        OnClick(backdrop, menu.Hide).TintsWhenPressed = false;
        return menu;
    }

    public void Show(ItemMirror chosen, UiRect anchor)
    {
        item = chosen;
        Clear(panel);
        if (chosen.Def is { } def)
            AddRows(def);

        float height = panel.Children.Count * Row + 2 * Margin - 8;
        var slot = anchor.AreaIn(Rect);
        float x = Maths.Clamp(slot.Center.X, Rect.Area.X + Width / 2, Rect.Area.XMax - Width / 2);
        Center(panel, Width, height, x, MathF.Min(slot.YMax + 8, Rect.Area.YMax - height) + height / 2);
        SetActive(panel.Children.Count > 0);
        Rect.MoveToFront();
    }

    public void Hide() => SetActive(false);

    protected override void OnFrame()
    {
        if (!hero.IsAlive || !hero.Items.Holds(item))
            Hide();
    }

    private void AddRows(ItemDef def)
    {
        if (def.Sellable && item.SellPrice > 0)
        {
            string sell = GameData.Localize("KELVO_InventoryMenu_Sell", "Продать");
            AddRow("Row", $"{sell}  <color=#5a3a00>{item.SellPrice}</color>", slot => GameCommand.Sell(slot), gold: true);
        }
        if (!def.Droppable)
            return;

        AddRow("Row", GameData.Localize("KELVO_InventoryMenu_DropImmediate", "Выложить"), slot => GameCommand.DropItem(slot));
        string toStash = GameData.Localize("KELVO_InventoryMenu_MoveToStash", "Положить в тайник");
        if (hero.Items.InShop)
            AddRow("Row", toStash, slot => GameCommand.DropItem(slot, stash: true));
        if (def.Shareability == ItemShareability.Not)
            return;

        foreach (var ally in ClientWorld.All.Where(IsLivingAlly))
            AddGiveRow(ally);
    }

    private bool IsLivingAlly(ClientEntity entity) =>
        entity is { Kind: EntityKind.Hero, Alive: true, Visible: true } && entity.Team == hero.Team && entity.Id != hero.Id;

    private void AddGiveRow(ClientEntity ally)
    {
        var text = AddRow("Give", "→ " + MobileHud.HeroName(ally.Npc), slot => GameCommand.GiveItem(slot, ally.Id));
        text.Font = Semi;
        text.Align = TextAlign.MiddleLeft;
        text.BestFit(16, 22);
        Fill(text.Rect, left: 100, right: 8);

        var portrait = Img(text.Rect.Parent!, "P", MobileHud.HeroPortrait(ally.Npc));
        portrait.KeepAspect = true;
        Pos(portrait.Rect, 8, 4, 84, 48);
    }

    private Label AddRow(string kind, string text, Func<int, GameCommand> command, bool gold = false)
    {
        int index = panel.Children.Count;
        var row = Panel(panel, kind + index, gold ? "btn_gold" : "btn_ghost", raycast: true).Rect;
        OnClick(Pos(row, Margin, Margin + index * Row, Width - 2 * Margin, Row - 8), () =>
        {
            // The slot may hold another item by now.
            if (hero.Items.Holds(item))
                GameClient.Send(command(item.Slot));
            Hide();
        });

        var label = Txt(row, "T", text, 24, gold ? GoldInk : Ink);
        Fill(label.Rect);
        return label;
    }
}
