namespace Kelvo.Sim;

/// <summary>
/// The orders that move an item out of the bag: onto the ground, into the stash, or to an ally, walking there if need be.
/// </summary>
public static class ItemOrders
{
    public const float GiveRange = 150;

    private const int FollowEveryTicks = 8;

    private static readonly List<PendingGive> pending = [];

    [ClearAtWorldStart]
    public static void Reset() => pending.Clear();

    public static bool CanDrop(Item? item) => item?.Def is { Droppable: true, IsNeutralActiveDrop: false, IsNeutralPassiveDrop: false };

    public static CommandResult CanGive(HeroUnit from, Item? item, HeroUnit? to) => to switch
    {
        _ when item is null || !Exists(to) || to == from => CommandResult.NoTarget,
        _ when to.Team != from.Team => CommandResult.CantGiveToEnemy,
        { IsAlive: false } => CommandResult.NoTarget,
        _ when !CanDrop(item) || item.Def.Shareability == ItemShareability.Not => CommandResult.CantDrop,
        _ => to.Items.CanReceive(item) ? CommandResult.Ok : CommandResult.InventoryFull,
    };

    public static CommandResult Drop(HeroUnit hero, Item? item)
    {
        var result = CanMove(hero, item);
        if (result == CommandResult.Ok)
            hero.Items.DropOnGround(item!);

        return result;
    }

    public static CommandResult ToStash(HeroUnit hero, Item? item)
    {
        if (CanMove(hero, item) is not CommandResult.Ok and var refusal)
            return refusal;

        // The item leaves its slot only once the stash has taken it, so a refusal cannot lose it.
        int slot = hero.Items.SlotOf(item);
        if (!hero.Items.InShop || !hero.Items.PutInStash(item))
            return CommandResult.CantMoveToStash;

        hero.Items.At(slot) = null;
        hero.Items.Stowed.Add(item!);
        hero.Items.Notify();
        return CommandResult.Ok;
    }

    public static CommandResult Give(HeroUnit hero, Item? item, HeroUnit? to)
    {
        if (!hero.IsAlive)
            return CommandResult.Dead;
        var result = Carries(hero, item) ? CanGive(hero, item, to) : CommandResult.Failed;
        if (result != CommandResult.Ok)
            return result;

        if (IndexOf(hero) is >= 0 and var earlier)
            pending.RemoveAt(earlier);

        if (hero.DistanceTo(to!) <= GiveRange)
        {
            Hand(hero, item!, to!);
        }
        else
        {
            pending.Add(new PendingGive(hero, item!, to!) { Destination = to!.Position });
            hero.Orders.MoveTo(to.Position);
        }

        return CommandResult.Ok;
    }

    /// <summary>The hand-over itself; false, with nothing changed, when the receiver cannot take the item.</summary>
    public static bool Hand(HeroUnit hero, Item item, HeroUnit to)
    {
        if (CanGive(hero, item, to) != CommandResult.Ok || !hero.Items.Holds(item))
            return false;

        hero.Items.Remove(item);
        hero.Items.Notify();
        to.Items.Receive(item);
        hero.Orders.Stop();
        return true;
    }

    public static void Tick()
    {
        for (int i = 0; i < pending.Count; i++)
        {
            if (!Advance(pending[i]))
                pending.RemoveAt(i--);
        }
    }

    /// <summary>Whether the give is still under way after this step.</summary>
    private static bool Advance(PendingGive give)
    {
        var (giver, item, receiver) = give;
        if (!giver.IsAlive || !receiver.IsAlive || !giver.Orders.IsWalkingTo(give.Destination) || !Carries(giver, item))
            return false;

        if (giver.DistanceTo(receiver) <= GiveRange)
        {
            Hand(giver, item, receiver);
            return false;
        }

        if (SimTime.Tick % FollowEveryTicks == 0)
        {
            give.Destination = receiver.Position;
            giver.Orders.MoveTo(give.Destination);
        }

        return true;
    }

    private static bool Carries(HeroUnit hero, Item? item) => hero.Items.Holds(item) && !Inventory.IsStashSlot(hero.Items.SlotOf(item));

    private static CommandResult CanMove(HeroUnit hero, Item? item) => item switch
    {
        null => CommandResult.Failed,
        _ when !hero.IsAlive => CommandResult.Dead,
        _ when !CanDrop(item) => CommandResult.CantDrop,
        _ => Carries(hero, item) ? CommandResult.Ok : CommandResult.Failed,
    };

    private static int IndexOf(HeroUnit giver)
    {
        for (int i = 0; i < pending.Count; i++)
        {
            if (pending[i].Giver == giver)
                return i;
        }

        return -1;
    }

    private sealed record PendingGive(HeroUnit Giver, Item Item, HeroUnit Receiver)
    {
        /// <summary>Where the giver was last sent; a move order to any other point ends the give.</summary>
        public Vector3 Destination;
    }
}
