using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The starting items bought so far. A tap on one sells it; of a stack, the copy that was bought last.</summary>
internal sealed class BoughtItems
{
    public const float Width = 780;

    private const int Columns = 6;
    private const int Rows = 2;
    private const float Gap = 10;

    private static readonly Vector2 SlotSize = new(116, 84);

    private readonly List<(Image Icon, Label Charges)> slots = [];
    private readonly List<Pile> piles = [];

    /// <param name="parent">The hero's panel.</param>
    /// <param name="sell">Gets an index into the list of purchases.</param>
    public BoughtItems(UiRect parent, Action<int> sell)
    {
        Root = Pin(Panel(parent, "Bought", "panel_solid").Rect, Anchor.BC, Width, Rows * (SlotSize.Y + Gap) + 2 * Gap);
        Root.Object.Add(new GridLayout
        {
            Columns = Columns,
            CellSize = SlotSize,
            Spacing = new Vector2(Gap),
            Align = TextAlign.MiddleCenter,
        });
        foreach (int index in Enumerable.Range(0, Rows * Columns))
        {
            var slot = Panel(Root, $"Slot{index}", "slot", raycast: true).Rect;
            var icon = Img(slot, "I");
            Fill(icon.Rect, 3, 3, 3, 3);
            var charges = Txt(slot, "C", "", 20, Ink, TextAlign.LowerRight, shadow: true);
            Fill(charges.Rect, right: 8, bottom: 2);
            slots.Add((icon, charges));
            OnClick(slot, () =>
            {
                if (index < piles.Count)
                    sell(piles[index].Latest);
            });
        }
    }

    public UiRect Root { get; }

    public void Show(List<string> bought)
    {
        piles.Clear();
        foreach (var (index, name) in bought.Index())
        {
            if (ItemDef.Get(name) is not { } item)
                continue;

            int charges = Math.Max(1, item.InitialCharges);
            if (item.Stackable && piles.FindIndex(pile => pile.Item == item) is >= 0 and var stack)
                piles[stack] = new Pile(item, piles[stack].Charges + charges, index);
            else
                piles.Add(new Pile(item, charges, index));
        }

        foreach (var (index, (icon, charges)) in slots.Index())
        {
            var pile = piles.ElementAtOrDefault(index);
            icon.SetActive(pile is not null);
            icon.Sprite = pile?.Item.IconSprite;
            charges.Text = pile is { Charges: > 1 } ? $"{pile.Charges}" : "";
        }
    }

    private sealed record Pile(ItemDef Item, int Charges, int Latest);
}
