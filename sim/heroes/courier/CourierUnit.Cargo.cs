namespace Kelvo.Sim;

// Loading and unloading.
public sealed partial class CourierUnit
{
    private const float DropSpread = 50;

    /// <summary>Seconds between two refusal sounds; automatic delivery retries several times a second.</summary>
    private const float RefusalSoundInterval = 3;

    public readonly Item?[] Items = new Item?[Slots];

    private float refusalSoundAt;

    public bool Empty => Array.TrueForAll(Items, static item => item is null);

    public bool Carries(Item item) => Array.IndexOf(Items, item) >= 0;

    public bool HasItemsOf(HeroUnit hero)
    {
        foreach (var item in Items)
        {
            if (item?.Owner == hero)
                return true;
        }

        return false;
    }

    /// <summary>Loads an item, onto a stack of the same purchaser if there is one; false when there is no room.</summary>
    public bool Put(Item? item)
    {
        if (item is null)
            return false;

        foreach (var stack in Items)
        {
            if (stack is not null && stack.Purchaser == item.Purchaser && stack.CanStack(item.Def, item.Charges))
            {
                stack.Charges += item.Charges;
                return true;
            }
        }

        int free = Array.IndexOf(Items, null);
        if (free >= 0)
        {
            item.MoveTo(Owner);
            Items[free] = item;
        }

        return free >= 0;
    }

    private void TakeStash()
    {
        var stash = Owner.Items.Stash;
        bool taken = false;
        for (int i = 0; i < stash.Length; i++)
        {
            if (Put(stash[i]))
            {
                stash[i] = null;
                taken = true;
            }
        }

        if (taken)
            Owner.Items.Notify();
    }

    private void ReturnStash()
    {
        for (int i = 0; i < Slots; i++)
        {
            if (Items[i] is { } item && !Owner.Items.PutInStash(item))
            {
                var offset = new Vector3(SimRandom.Range(-DropSpread, DropSpread), 0, SimRandom.Range(-DropSpread, DropSpread));
                GroundItem.Drop(item, Orders.SnapToGround(KelvoNav.NearestWalkable(Position + offset * KelvoUnits.U(1))));
            }

            Items[i] = null;
        }

        Owner.Items.Notify();
    }

    private bool HandOver(HeroUnit hero)
    {
        bool handed = false;
        for (int i = 0; i < Slots; i++)
        {
            if (Items[i] is { } item && item.Owner == hero && hero.Items.Receive(item))
            {
                Items[i] = null;
                handed = true;
            }
        }

        return handed;
    }

    /// <summary>Hands over what fits or completes a recipe, which may make room for more; whether anything did.</summary>
    private bool Transfer(HeroUnit hero)
    {
        bool handed = HandOver(hero);
        while (hero.Items.CombineAll(Items))
        {
            handed = true;
            HandOver(hero);
        }

        if (handed)
        {
            SimFx.Sound("General.CourierGivesItem", hero.Position);
        }
        else if (HasItemsOf(hero) && SimTime.Now >= refusalSoundAt)
        {
            refusalSoundAt = SimTime.Now + RefusalSoundInterval;
            SimFx.Sound("General.CastFail_InvalidTarget_MagicImmune", Position);
        }

        return handed;
    }
}
