using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The round buttons of the bag's usable items and of the teleport scroll.</summary>
internal sealed class HudQuickItems
{
    private const int QuickItemCount = 6;
    private const float QuickItemSize = 108f;
    private const float TpSize = 88f;

    private readonly MobileHud hud;
    private readonly RingPlace[] slots;
    private readonly List<ItemMirror> items = [];
    private int shownCount = -1;

    public HudQuickItems(MobileHud hud, UiRect cluster)
    {
        this.hud = hud;
        Rect = Fill(MobileUi.Rect(cluster, "ItemButtons")).Batched();
        slots = [.. Enumerable.Range(0, QuickItemCount).Select(BuildSlot)];

        var teleport = RoundSlot("Tp", TpSize, () => hud.Hero.Items.Tp);
        teleport.EmptyText = $"{ItemDef.Get(ItemNames.TpScroll)?.LocalizedName} можно купить в лавке";
        HudWidgets.Disc(teleport.Rect, "Empty", "ico_rally", TpSize / 2, Dim).Rect.MoveToBack();
        HudActionCluster.PutHome(teleport.Rect, radius: 300f, angle: 90f);
        Teleport = new RingPlace(hud.Layout.Register("tp", "Телепорт", teleport.Rect));
    }

    public UiRect Rect { get; }

    public RingPlace Teleport { get; }

    public IEnumerable<RingPlace> AllPlaces => slots;

    public IEnumerable<RingPlace> Places => slots.Take(shownCount);

    /// <summary>True when the number of buttons has changed. The layout editor shows all of them.</summary>
    public bool Refresh()
    {
        items.Clear();
        foreach (var item in hud.Hero.Items.Bag)
        {
            if (item is { Active: true } && item.Def?.Name != ItemNames.TpScroll && items.Count < QuickItemCount)
                items.Add(item);
        }

        int count = hud.EditingLayout ? QuickItemCount : items.Count;
        if (shownCount == count)
            return false;

        shownCount = count;
        for (int i = count; i < slots.Length; i++)
            slots[i].Rect.SetActive(false);
        return true;
    }

    private RingPlace BuildSlot(int index)
    {
        var slot = RoundSlot($"Item{index}", QuickItemSize, () => index < items.Count ? items[index] : null);
        HudActionCluster.PutHome(slot.Rect, radius: 456f, angle: 169f - 16f * index);
        return new RingPlace(hud.Layout.Register($"items.quick.{index}", $"Кнопка предмета {index + 1}", slot.Rect));
    }

    private HudItemSlot RoundSlot(string name, float size, Func<ItemMirror?> source) =>
        HudItemSlot.Build(hud, Ring(Rect, name, size, icon: null, rim: "btn_fill"), source, round: true, rim: true);
}
