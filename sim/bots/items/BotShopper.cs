namespace Kelvo.Sim;

/// <summary>Buys a bot's items part by part, keeps its courier busy, and sells what is in the way.</summary>
internal sealed partial class BotShopper
{
    private const int WorthATrip = 1500;

    private readonly BotBrain brain;
    private readonly HeroUnit hero;

    /// <summary>What is still to buy, every part before the item made of it.</summary>
    private readonly List<ItemDef> shopList = [];

    private readonly HashSet<ItemDef> startItems;

    public BotShopper(BotBrain brain)
    {
        this.brain = brain;
        hero = brain.Hero;
        string name = hero.Def.Name;
        shopList.AddRange(Known(BotData.Consumables(name) is { Count: > 0 } consumables ? consumables : ItemBuilds.For(name, "starting")));
        startItems = [.. shopList];
        List<ItemDef> planned = [];
        var build = BotData.Loadout(name) is { Count: > 0 } loadout ? loadout : ItemBuilds.For(name, "early", "mid", "late");
        var alternatives = BotData.Alternatives(name);
        foreach (var item in Known(build.ConvertAll(Choose)))
            Expand(item, planned);

        string Choose(string usual) =>
            alternatives.TryGetValue(usual, out string? other) && SimRandom.Range(0, 2) == 0 ? other : usual;
    }

    public bool CoreItemsLeft => shopList.Count > 0 && !startItems.Contains(shopList[^1]);

    /// <summary>Something in the stash would fit into the bag.</summary>
    public bool HasErrandAtHome => !Items.StashEmpty && BagHasRoom;

    /// <summary>Purchases wait in the stash because the bag is full.</summary>
    public bool BagHoldsUpPurchases => !Items.StashEmpty && !BagHasRoom;

    /// <summary>
    /// What waits is worth going home for, where it can be combined or given a slot. While it is laning a bot doesn't leave for it.
    /// </summary>
    public bool NeedsTripHome =>
        BagHoldsUpPurchases && !Items.InShop && !brain.LaningPhase
        && (CompletesItem() || (BestWaiting() >= WorthATrip && ShouldGiveWay(CheapestSpare())));

    public int BagCount => Items.Bag.Count(static item => item is not null);

    private Inventory Items => hero.Items;
    private bool BagHasRoom => Array.IndexOf(Items.Bag, null) >= 0;

    public void Shop()
    {
        LayDownGifts();
        MakeRoom();

        // The shop does not count what the courier carries, so buying now would buy those parts again.
        bool underWay = Items.Courier?.HasItemsOf(hero) == true;
        if (!underWay && Situational() is { } extra)
            Items.Buy(extra);

        bool needsSecretShop = !underWay && BuyFromList();
        if (Items.Courier is { IsAlive: true, State: CourierState.Idle or CourierState.AtBase or CourierState.AtSecretShop } courier
            && ErrandFor(courier, needsSecretShop) is { } errand)
        {
            courier.Cast(errand);
        }
    }

    private static IEnumerable<ItemDef> Known(List<string> names) => names.Select(ItemDef.Get).OfType<ItemDef>();

    private void Expand(ItemDef item, List<ItemDef> planned)
    {
        foreach (var part in Known(item.Components).Where(part => !part.IsRecipe))
        {
            if (part.Components.Count == 0 || !planned.Remove(part))
            {
                Expand(part, planned);
                planned.Remove(part);
            }
        }

        shopList.Add(item);
        planned.Add(item);
    }

    /// <summary>Buys down the list as far as the gold goes. True when the next item waits only for somebody in a secret shop.</summary>
    private bool BuyFromList()
    {
        for (int i = 0; i < shopList.Count; i++)
        {
            var item = shopList[i];
            if (IsSuperfluous(item) || Items.Buy(item))
            {
                shopList.RemoveAt(i--);
            }
            else if (ShopStock.Count(hero.Team, item) > 0)
            {
                return hero.Gold >= Items.PriceFor(item) && Items.PartsNeedSecret(item);
            }
        }

        return false;
    }

    /// <summary>The shard may also have come from a boss.</summary>
    private bool IsSuperfluous(ItemDef item) => item.Name == ItemNames.Shard
        ? hero.HasShard
        : !item.Stackable && item.BuildsInto.Count == 0 && Items.Has(item.Name, withStash: true);

    private CourierAbility? ErrandFor(CourierUnit courier, bool needsSecretShop)
    {
        if (courier.HasItemsOf(hero))
            return hero.IsAlive && AnyFits(courier.Items) ? CourierAbility.Deliver : CourierAbility.ReturnStash;

        if (needsSecretShop)
            return courier.InSecretShop ? null : CourierAbility.GoToSecretShop;
        if (AnyFits(Items.Stash))
            return CourierAbility.TakeStashAndDeliver;

        return courier.InHomeShop ? null : CourierAbility.ReturnStash;
    }

    private bool AnyFits(Item?[] items)
    {
        foreach (var item in items)
        {
            if (item is not null && Items.CanReceive(item))
                return true;
        }

        return false;
    }

    /// <summary>A bot can neither use nor sell most of what a teammate has bought. Laid down, it can be fetched back.</summary>
    private void LayDownGifts()
    {
        foreach (var item in Items.Bag)
        {
            if (item?.UsableBy(hero) == false)
                ItemOrders.Drop(hero, item);
        }
    }

    /// <summary>
    /// At a shop, sells left-over consumables once lanes are over, and the cheapest item when a better one waits for its slot.
    /// </summary>
    private void MakeRoom()
    {
        if (!Items.InShop)
            return;

        if (CompletesItem())
            Items.CombineAll();

        var spare = CheapestSpare();
        if (ShouldGiveWay(spare) || (brain.Team.LateGame && spare is { Def.Consumable: true } && startItems.Contains(spare.Def)))
            Items.Sell(spare);
    }

    private bool ShouldGiveWay(Item? spare) => !BagHasRoom && spare?.Def.Cost < BestWaiting();

    /// <summary>A recipe is bought last, so one that lies about has all its parts in the bag or the stash.</summary>
    private bool CompletesItem() =>
        !Items.StashEmpty && (Array.Exists(Items.Stash, IsRecipe) || Array.Exists(Items.Bag, IsRecipe))
            && Items.Courier?.HasItemsOf(hero) != true;

    private static bool IsRecipe(Item? item) => item is { Def.IsRecipe: true };

    private int BestWaiting()
    {
        int cost = 0;
        foreach (var waiting in Items.Stash)
            cost = Math.Max(cost, waiting?.Def.Cost ?? 0);

        return cost;
    }

    private Item? CheapestSpare()
    {
        Nearest<Item> cheapest = new();
        foreach (var item in Items.Bag)
        {
            if (item is { Def.IsBoots: false, Logic: not WardLogic } && Items.CanSell(item) && !IsPartOfWish(item.Def))
                cheapest.Offer(item, item.Def.Cost);
        }

        return cheapest.Found;
    }

    private bool IsPartOfWish(ItemDef item)
    {
        foreach (var result in item.CombinesInto)
        {
            if (shopList.Contains(result))
                return true;
        }

        return false;
    }
}
