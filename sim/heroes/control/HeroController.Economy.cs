namespace Kelvo.Sim;

// Commands that reach the shop, the courier, the ground and the map.
public sealed partial class HeroController
{
    private CommandResult Buy(ItemDef? def)
    {
        if (hero.Items.PartsNeedSecret(def) && hero.Items.SecretShopBuyer == Inventory.SecretBuyer.None)
            return CommandResult.NeedSecretShop;

        return Ordered(hero.Items.Buy(def), OrderCode.Buy, CommandResult.CantBuy);
    }

    private CommandResult Sell(Item? item)
    {
        if (item is null)
            return CommandResult.Failed;

        var result = hero.Items.SellOrder(item);
        if (result == CommandResult.Ok)
            hero.Items.Sell(item);

        return Ordered(result, OrderCode.Sell);
    }

    private CommandResult CommandCourier(GameCommand command) =>
        hero.Items.Courier?.Cast((CourierAbility)command.A, Has(command, GameCommand.FlagAlt)) ?? CommandResult.Failed;

    private CommandResult OrderTeleport(GameCommand command)
    {
        var scroll = hero.Items.Tp;
        var check = CheckItem(scroll);
        if (check != CommandResult.Ok)
            return check;

        return Answer(UseItem(scroll, Vector3.Zero, null, command.A != 0 ? command.V : null), CommandResult.Failed);
    }

    private CommandResult OrderDrop(GameCommand command)
    {
        var item = hero.Items.ItemAt(command.A);
        return Has(command, GameCommand.FlagStash)
            ? ItemOrders.ToStash(hero, item)
            : Ordered(ItemOrders.Drop(hero, item), OrderCode.DropItem);
    }

    private CommandResult OrderGive(GameCommand command) =>
        Ordered(ReplacesWalk(ItemOrders.Give(hero, hero.Items.ItemAt(command.A), Entities.Get<HeroUnit>(command.B))), OrderCode.GiveItem);

    private CommandResult OrderPickup(IPickup? pickup)
    {
        if (pickup is null || !pickup.Available || !pickup.VisibleTo(hero.Team))
            return CommandResult.NoTarget;
        if (pickup is GroundItem item && !item.CanPickup(hero))
            return CommandResult.InventoryFull;

        hero.NotifyOrder(pickup is RuneObject ? OrderCode.PickUpRune : OrderCode.PickUpItem);
        Pickups.Order(hero, pickup);
        return ReplacesWalk(CommandResult.Ok);
    }

    /// <summary>To a thing that is of no use now the hero walks at least.</summary>
    private CommandResult OrderInteraction(MapObject? target)
    {
        if (!Exists(target))
            return CommandResult.NoTarget;

        var result = ReplacesWalk(Interactions.Order(hero, target));
        if (result != CommandResult.Ok)
            MoveTo(target.Position);
        return result;
    }

    /// <summary>An accepted order that walks somewhere ends the walk towards a pending cast.</summary>
    private CommandResult ReplacesWalk(CommandResult result)
    {
        if (result == CommandResult.Ok)
            pending = default;

        return result;
    }
}
