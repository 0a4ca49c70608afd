namespace Kelvo.Sim;

// Buying the starting items in strategy time.
public static partial class GameRules
{
    public static int GoldOf(Player player)
    {
        int gold = StartingGold - player.Penalty - player.SellLoss;
        foreach (var (item, _) in player.PreBuy)
            gold -= ItemDef.Get(item)?.Cost ?? 0;

        return gold;
    }

    private static CommandResult PreBuy(Player player, ItemDef? def)
    {
        if (State != GameState.StrategyTime || player.Hero is null)
            return CommandResult.NotYet;

        if (def is not { Purchasable: true, SecretShop: false, IsRecipe: false } || GoldOf(player) < def.Cost || !InStock(player.Team, def))
            return CommandResult.CantBuy;

        var kinds = player.PreBuy.Select(bought => bought.Item).Append(def.Name).CountBy(name => name);
        if (kinds.Sum(kind => ItemDef.Get(kind.Key)!.Stackable ? 1 : kind.Value) > 2 * Inventory.Slots)
            return CommandResult.InventoryFull;

        player.PreBuy.Add((def.Name, Clock));
        version++;
        return CommandResult.Ok;
    }

    private static bool InStock(Team team, ItemDef def)
    {
        int bought = Players.Where(player => player.Team == team).Sum(player => player.PreBuy.Count(entry => entry.Item == def.Name));
        return def.InitialStockTime <= 0 && (!ShopStock.Limited(def) || bought < ShopStock.InitialCount(def));
    }

    private static CommandResult PreSell(Player player, int index)
    {
        if (State != GameState.StrategyTime || index < 0 || index >= player.PreBuy.Count)
            return CommandResult.NotYet;

        var (name, boughtAt) = player.PreBuy[index];
        if (ItemDef.Get(name) is not { Sellable: true } def)
            return CommandResult.CantSell;

        player.SellLoss += Clock - boughtAt > Inventory.FullRefundTime ? def.Cost - def.Cost / 2 : 0;
        player.PreBuy.RemoveAt(index);
        version++;
        return CommandResult.Ok;
    }
}
