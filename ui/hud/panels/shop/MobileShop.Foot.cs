using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The bottom strip: bag, stash, selling and delivery.
public sealed partial class MobileShop
{
    private readonly List<(Image Frame, Image Icon)> footSlots = [];
    private Button deliver = null!;
    private ItemMirror? selectedOwned;
    private (int Slot, int Uid) selectedOwnedAt;

    private bool CanDeliver =>
        !Items.InShop && Items.Courier is { Id: not 0, Alive: true } courier && (!Items.StashEmpty || courier.ItemCount > 0);

    /// <summary>Picks the item in a slot of the strip (0 to 5 the bag, 6 to 11 the stash), which offers it for sale.</summary>
    public void SelectOwned(int slot)
    {
        if (OwnedIn(slot) is not { } item)
            return;
        selectedOwned = item;
        selectedOwnedAt = (slot, item.Uid);
        ShowDetailOf(item.Def);
        Restyle();
    }

    private ItemMirror? OwnedIn(int slot) => slot < HeroState.BagSlots ? Items.Bag[slot] : Items.Stash[slot - HeroState.BagSlots];

    /// <summary>
    /// An item that has moved, combined or been used up leaves its slot to another one, which must not be sold in its place.
    /// </summary>
    private void ForgetOwnedIfGone()
    {
        if (selectedOwned is not null && OwnedIn(selectedOwnedAt.Slot)?.Uid != selectedOwnedAt.Uid)
            selectedOwned = null;
    }

    private void Sell()
    {
        ForgetOwnedIfGone();
        if (selectedOwned is not null)
            GameClient.Send(GameCommand.Sell(selectedOwned.Slot));
        selectedOwned = null;
        Restyle();
    }

    private void BuildFoot()
    {
        var foot = BottomStrip(Img(body, "Foot", "white", A(Scrim, 0.25f)).Rect, 4, FootHeight - 4, 4);
        TopStrip(Img(foot, "Line", "white", A(Gold2, 0.15f)).Rect, 0, 2);
        var bag = SectionLabel(foot, "Bag", Localize("KELVO_HUD_Scoreboard_inventory", "Инвентарь"), TextAlign.MiddleLeft);
        Pin(bag.Rect, Anchor.ML, 160, 60, 24);
        Pin(SectionLabel(foot, "Stash", Localize("KELVO_Stash", "ТАЙНИК"), TextAlign.MiddleLeft).Rect, Anchor.ML, 120, 60, 840);
        foreach (int slot in Enumerable.Range(0, 2 * HeroState.BagSlots))
        {
            var frame = Panel(foot, "S" + slot, "slot", raycast: true);
            Pin(frame.Rect, Anchor.ML, 96, 70, slot * 104 + (slot < HeroState.BagSlots ? 190 : 336));
            var icon = Img(frame.Rect, "Icon");
            Fill(icon.Rect, 3, 3, 3, 3);
            OnClick(frame.Rect, () => SelectOwned(slot)).Target = icon;
            footSlots.Add((frame, icon));
        }

        deliver = Capsule(foot, "Deliver", Localize("KELVO_CourierAbility5", "Доставить предметы"), gold: false, 24);
        Pin(deliver.Rect, Anchor.MR, 300, 72, -24);
        deliver.Clicked += () =>
            GameClient.Send(GameCommand.Courier(Items.StashEmpty ? CourierAbility.Deliver : CourierAbility.TakeStashAndDeliver, false));
    }

    private void RestyleFoot()
    {
        foreach (var (slot, (frame, icon)) in footSlots.Index())
        {
            icon.Sprite = OwnedIn(slot)?.PresentSprite;
            icon.Enabled = icon.Sprite is not null;
            frame.Sprite = S(selectedOwned is not null && slot == selectedOwnedAt.Slot ? "card_gold" : "slot");
        }
        deliver.SetActive(CanDeliver);
    }
}
