namespace Kelvo.Sim;

/// <summary>One purchase as a transaction: parts are placed and combined on trial, then committed or undone as a whole.</summary>
internal sealed class Purchase(Inventory inventory)
{
    private readonly List<(ItemPlace Place, Item? Item, int Charges)> undo = [];
    private readonly List<Item> made = [];
    private readonly List<ItemDef> eaten = [];
    private Item? undoTp;
    private int undoTpCharges;
    private bool combined;

    private HeroUnit Hero => inventory.Owner;

    /// <summary>Places every part; when one finds no room, everything is as before and the answer is false.</summary>
    public bool TryPlace(List<ItemDef> buys)
    {
        Remember();
        foreach (var part in buys)
        {
            if (!PlaceOne(part))
            {
                Restore();
                return false;
            }
        }

        return true;
    }

    public bool CombineHeld(params ReadOnlySpan<Item?[]?> containers)
    {
        using var places = ItemPlace.Of(containers);
        Combine(places);
        if (!combined)
            return false;

        Commit();
        return true;
    }

    public void Commit()
    {
        if (combined)
            SimFx.Sound("General.Combine", Hero.Position, Hero, Hero.Team);

        foreach (var def in eaten)
            inventory.ConsumeOnBuy(def);

        using var fresh = RentedList<Item>.CopyOf(made);
        Forget();
        foreach (var item in fresh)
        {
            if (inventory.Holds(item) || inventory.Courier?.Carries(item) == true)
                item.Logic?.OnPurchased();
        }

        inventory.Notify();
    }

    private void Remember()
    {
        undoTp = inventory.Tp;
        undoTpCharges = undoTp?.Charges ?? 0;
        using var places = ItemPlace.Of(inventory.Bag, inventory.Stash, inventory.Courier?.Items);
        foreach (var place in places)
            undo.Add((place, place.Item, place.Item?.Charges ?? 0));
    }

    private void Restore()
    {
        inventory.Tp = undoTp;
        undoTp?.Charges = undoTpCharges;
        foreach (var (place, item, charges) in undo)
        {
            place.Item = item;
            item?.Charges = charges;
        }

        Forget();
    }

    private void Forget()
    {
        undo.Clear();
        made.Clear();
        eaten.Clear();
        combined = false;
    }

    private bool PlaceOne(ItemDef def)
    {
        if (def.Name == ItemNames.TpScroll)
        {
            inventory.Tp?.Charges += 1;
            inventory.Tp ??= Make(def);
            return true;
        }

        if (inventory.WouldConsume(def))
        {
            eaten.Add(def);
            return true;
        }

        using var places = PlacesFor(def);
        return Stack(def, places) || PlaceNew(def, places);
    }

    /// <summary>Where a bought item may go: to whoever stands in the shop that sells it, else into the stash.</summary>
    private RentedList<ItemPlace> PlacesFor(ItemDef def)
    {
        var buyer = def.SecretShop ? inventory.SecretShopBuyer : Inventory.SecretBuyer.None;
        if (buyer == Inventory.SecretBuyer.Courier)
            return ItemPlace.Of(inventory.Courier!.Items);
        if (inventory.InShop)
            return ItemPlace.Of(inventory.Bag, inventory.Stash);
        return ItemPlace.Of(buyer == Inventory.SecretBuyer.Hero ? inventory.Bag : inventory.Stash);
    }

    private bool Stack(ItemDef def, List<ItemPlace> places)
    {
        int charges = Inventory.ChargesPerPurchase(def);
        foreach (var place in places)
        {
            if (place.Item is { } stack && stack.Purchaser == Hero && stack.CanStack(def, charges))
            {
                stack.Charges += charges;
                return true;
            }
        }

        return false;
    }

    private bool PlaceNew(ItemDef def, List<ItemPlace> places)
    {
        int free = places.FindIndex(static place => place.Item is null);
        if (free >= 0)
        {
            places[free].Item = Make(def);
            Combine(places);
        }

        return free >= 0;
    }

    private Item Make(ItemDef def)
    {
        var item = new Item(def, Hero) { PurchasedWhileDead = !Hero.IsAlive };
        made.Add(item);
        return item;
    }

    private void Combine(List<ItemPlace> places)
    {
        while (RecipeCombiner.CombineOnce(Hero, places) is { Item: { } result } place)
        {
            combined = true;
            if (inventory.WouldConsume(result.Def) && !eaten.Contains(result.Def))
            {
                place.Item = null;
                eaten.Add(result.Def);
            }
            else
            {
                made.Add(result);
            }
        }
    }
}
