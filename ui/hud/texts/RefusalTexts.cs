using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

/// <summary>Why a command was refused, in the player's words.</summary>
public static class RefusalTexts
{
    private const string CannotUse = "Невозможно применить";

    private static string NoGold => Error("not_enough_gold", "Недостаточно золота");

    private static string NoRoom => Error("cant_purchase_inventory_full", "Нет места");

    private static string NotBeforeStart => Error("not_available_before_game_start", "Недоступно до начала игры");

    public static string ProtectedBuilding(float matchTime) =>
        matchTime < 0f ? NotBeforeStart : "Постройка пока неуязвима: сначала разрушьте башни перед ней";

    /// <summary>Null when there is nothing to say.</summary>
    public static string? For(HeroMirror hero, in GameCommand command, CommandResult result) => result switch
    {
        CommandResult.Failed when command.Type == CommandType.Interact
            && !TargetsMapObject(command, MapObjectKind.Watcher) && !TargetsMapObject(command, MapObjectKind.Outpost) =>
            Error("cant_cast_on_other", "Невозможно применить на это"),
        CommandResult.Failed when UsesAbility(command) => CannotUse,
        CommandResult.Failed when command.Type == CommandType.Courier => "Курьер этого пока не умеет",
        CommandResult.Dead when command.Type == CommandType.Courier => Error("no_courier", "Нет курьера"),
        CommandResult.Dead when UsesAbility(command) => "Герой мёртв",
        CommandResult.Disabled => Error("unit_command_restricted", "Невозможно действовать"),
        CommandResult.NoMana => Error("not_enough_mana", "Недостаточно маны"),
        CommandResult.Cooldown => Error(command.Type == CommandType.UseItem ? "item_in_cooldown" : "ability_in_cooldown", "Перезарядка..."),
        CommandResult.NoTarget when UsesAbility(command) || command.Type == CommandType.GiveItem => Error("no_target", "Нет цели"),
        CommandResult.NoTree => Error("ability_no_tree_in_range", "Поблизости нет деревьев"),
        CommandResult.NoCreeps => Error("no_target", "Нет цели"),
        CommandResult.NoDenyTarget => Error("cant_deny_health_too_high", "Невозможно добить, здоровье цели слишком высоко"),
        CommandResult.CantBuy => Purchase(hero, ItemDef.Get(command.S)),
        CommandResult.StashEmpty => Error("no_items_to_deliver", "Нечего доставлять"),
        CommandResult.GlyphCooldown => Error("cant_glyph", "Перезарядка..."),
        CommandResult.CantBuyback => Buyback(hero),
        CommandResult.NotYet when !TargetsMapObject(command, MapObjectKind.Outpost) => NotBeforeStart,
        CommandResult.CastError => Cast(hero, command),
        CommandResult.Silenced => Error("unit_silenced", "Нельзя колдовать под безмолвием"),
        CommandResult.Muted => Error("unit_muted", "Вы заглушены"),
        CommandResult.Rooted => Error("ability_disabled_by_root", "Нельзя применить при оцепенении"),
        CommandResult.NoCharges => Error("no_charges", "Нет зарядов"),
        CommandResult.CantDrop => Error("item_cant_be_dropped", "Нельзя выложить"),
        CommandResult.CantGiveToEnemy => Error("cant_give_item_to_enemy", "Нельзя отдавать предметы врагам"),
        CommandResult.InventoryFull => NoRoom,
        CommandResult.CantMoveToStash => Error("cant_move_item_to_stash", "Невозможно перенести в тайник"),
        CommandResult.NeedSecretShop => Localize("KELVO_Shop_Item_Error_Need_SecretShop", "Доступен в потайной лавке"),
        CommandResult.CantSell => Error("cant_sell_item", "Невозможно продать"),
        CommandResult.NeutralTierChosen => Error("unique_neutral_token_per_tier", "Нельзя выбрать дважды на одном разряде"),
        CommandResult.CantSellNoShop => Error("cant_sell_shop_not_in_range", "Поблизости нет лавок"),
        CommandResult.CantSellDead => Error("cant_sell_item_while_dead", "Нельзя продать предмет, будучи мертвым"),
        _ => null,
    };

    private static string Error(string key, string fallback) => Localize("kelvo_hud_error_" + key, fallback);

    private static bool TargetsMapObject(in GameCommand command, MapObjectKind kind) =>
        (ClientWorld.Get(command.A)?.Variant & 0xFF) == (int)kind;

    private static bool UsesAbility(in GameCommand command) =>
        command.Type is CommandType.Cast or CommandType.UseItem or CommandType.Teleport;

    private static string Buyback(HeroMirror hero)
    {
        if (hero.BuybackCooldown > 0f)
            return Localize("KELVO_Hud_BuybackOnCooldown", "Выкуп перезаряжается");
        return hero.IsAlive || hero.Gold >= hero.BuybackCost ? Localize("KELVO_NoBuyback", "Выкупа нет") : NoGold;
    }

    // The simulation has one answer for every purchase that fails.
    private static string Purchase(HeroMirror hero, ItemDef? item)
    {
        if (item is null || hero.Gold < hero.Items.PriceFor(item))
            return NoGold;
        return hero.Items.CanBuy(item) ? NoRoom : "Нет в продаже";
    }

    private static string Cast(HeroMirror hero, in GameCommand command)
    {
        string? key = command.Type == CommandType.Cast
            ? AbilityRegistry.CastErrorKey(hero.Abilities.ElementAtOrDefault(command.A)?.Def?.Name)
            : command.S;
        return key is null ? CannotUse : Localize(key, CannotUse);
    }
}
