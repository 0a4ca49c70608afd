using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The six slots of the bag, and the neutral item and its enchantment once there are any.</summary>
internal sealed class HudInventoryRow
{
    public const float NeutralCentreX = DockX + NeutralX + SizeRoundItem / 2;

    private const float DockX = 690f;
    private const float ItemsY = 935f;
    private const float ItemsW = 762f;
    private const float ItemPitch = 112f;
    private const float NeutralX = 686f;
    private const float EnchantmentX = 770f;

    private readonly MobileHud hud;
    private readonly UiRect neutral;
    private readonly UiRect enchantment;

    public HudInventoryRow(MobileHud hud, UiRect dock)
    {
        this.hud = hud;
        var row = At(MobileUi.Rect(dock, "Items"), Anchor.BL, DockX + ItemsW / 2, ItemsY, ItemsW, SizeItemH).Batched();
        foreach (int i in Enumerable.Range(0, Items.Bag.Length))
        {
            var back = Pos(Img(row, $"Slot{i}", "slot", raycast: true).Rect, ItemPitch * i, 0, SizeItemW, SizeItemH);
            HudItemSlot.Build(hud, back, () => Items.Bag[i], round: false, rim: false).HasMenu = true;
        }

        neutral = Pos(Img(row, "Slot6", "slot_round", raycast: true).Rect, NeutralX, 0, SizeRoundItem, SizeRoundItem);
        HudItemSlot.Build(hud, neutral, () => Items.Neutral, round: true, rim: false);
        hud.Layout.Register("items", "Инвентарь", row);
        hud.Layout.Reserve(row, HudRoom.Dock);

        enchantment = Ring(dock, "Enchantment", SizeRoundItem, icon: null, rim: "slot_round");
        enchantment.PlaceAt(Anchor.BL, DockX + EnchantmentX + SizeRoundItem / 2, ItemsY).Batched();
        HudItemSlot.Build(hud, enchantment, () => Items.NeutralPassive, round: true, rim: false);
        hud.Layout.Register("items.enchant", "Зачарование", enchantment);
        hud.Layout.Reserve(enchantment, HudRoom.Dock);
    }

    private InventoryMirror Items => hud.Hero.Items;

    public void Show()
    {
        neutral.SetActive(Items.Neutral is not null || hud.EditingLayout);
        enchantment.SetActive(Items.NeutralPassive is not null || hud.EditingLayout);
    }
}
