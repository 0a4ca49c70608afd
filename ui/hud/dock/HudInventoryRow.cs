using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The six slots of the bag, the neutral item and its enchantment.</summary>
internal static class HudInventoryRow
{
    public const float NeutralCentreX = DockX + NeutralX + SizeRoundItem / 2;

    private const float DockX = 690f;
    private const float ItemsY = 935f;
    private const float ItemsW = 762f;
    private const float ItemPitch = 112f;
    private const float SeparatorX = 674f;
    private const float NeutralX = 686f;
    private const float EnchantmentX = 770f;

    private static readonly Vector2 SeparatorSize = new(2f, 56f);

    public static void Build(MobileHud hud, UiRect dock)
    {
        var items = hud.Hero.Items;
        var row = At(MobileUi.Rect(dock, "Items"), Anchor.BL, DockX + ItemsW / 2, ItemsY, ItemsW, SizeItemH).Batched();
        foreach (int i in Enumerable.Range(0, items.Bag.Length))
        {
            var back = Pos(Img(row, $"Slot{i}", "slot", raycast: true).Rect, ItemPitch * i, 0, SizeItemW, SizeItemH);
            HudItemSlot.Build(hud, back, () => items.Bag[i], round: false, rim: false).HasMenu = true;
        }

        Pin(Img(row, "Sep", "white", Gold2.WithAlpha(0.3f)).Rect, Anchor.ML, SeparatorSize.X, SeparatorSize.Y, SeparatorX);
        var neutral = Pos(Img(row, "Slot6", "slot_round", raycast: true).Rect, NeutralX, 0, SizeRoundItem, SizeRoundItem);
        HudItemSlot.Build(hud, neutral, () => items.Neutral, round: true, rim: false);
        hud.Layout.Register("items", "Инвентарь", row);
        hud.Layout.Reserve(row, HudRoom.Dock);

        var enchantment = Ring(dock, "Enchantment", SizeRoundItem, icon: null, rim: "slot_round");
        enchantment.PlaceAt(Anchor.BL, DockX + EnchantmentX + SizeRoundItem / 2, ItemsY).Batched();
        HudItemSlot.Build(hud, enchantment, () => items.NeutralPassive, round: true, rim: false);
        hud.Layout.Register("items.enchant", "Зачарование", enchantment);
        hud.Layout.Reserve(enchantment, HudRoom.Dock);
    }
}
