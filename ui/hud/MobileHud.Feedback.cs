/*
 * Turns the answers to the player's commands into short messages and sounds. OnFeedback takes a
 * command with its result and hands a success to Confirm; for a failure it asks Refusal, which
 * picks a text or returns null for silence. Refuse shows that text through the shared toasts
 * field, which Toast uses for plain notices. TreeAt also calls OnFeedback with a result of its own
 * making, so a refusal found on the client takes the same path. A failed interaction has a second
 * outcome: besides any message, the hero is ordered to walk to the object.
 */
using static Kelvo.Data.GameData;

namespace Kelvo.Ui;

// Toasts, and the answers to the player's commands.
public sealed partial class MobileHud
{
    private const float ToastTime = 3.8f;
    private const string CannotUse = "Невозможно применить";

    private HudToasts toasts = null!;

    /// <summary>
    /// Looked up at each read rather than kept in a static field, so the text is not fixed when the
    /// type is initialized.
    /// </summary>
    private static string NoGold => Error("not_enough_gold", "Недостаточно золота");

    private static string NoRoom => Error("cant_purchase_inventory_full", "Нет места");

    private static string NotBeforeStart => Error("not_available_before_game_start", "Недоступно до начала игры");

    public void Toast(ReadOnlySpan<char> text, Sprite? icon = null, float seconds = ToastTime) => toasts.Show(text, icon, seconds);

    /// <summary>Says why something cannot be done.</summary>
    public void Refuse(string reason)
    {
        // The deny sound depends on what Show returns, so a call that answers false makes no
        // noise.
        if (toasts.Show(reason, null, ToastTime))
            KelvoSound.PlayUi("ui_deny");
    }

    /// <summary>
    /// Compares only the low byte of Variant, so a Variant of 0x0203 matches the kind numbered 3.
    /// For an entity that is gone the left side is null, which equals no kind, and the answer is
    /// false.
    /// </summary>
    private static bool TargetsMapObject(in GameCommand command, MapObjectKind kind) =>
        (ClientWorld.Get(command.A)?.Variant & 0xFF) == (int)kind;

    private static bool UsesAbility(in GameCommand command) =>
        command.Type is CommandType.Cast or CommandType.UseItem or CommandType.Teleport;

    private static string Error(string key, string fallback) => Localize("kelvo_hud_error_" + key, fallback);

    /// <summary>
    /// The message and the walk are decided separately. A failed Interact on a Watcher gets no
    /// text, since Refusal returns null for it, yet the hero is still sent there; on an ordinary
    /// map object the player gets both. SendOrder drops the walk when the hero is dead.
    /// </summary>
    private void OnFeedback(GameCommand command, CommandResult result)
    {
        if (result == CommandResult.Ok)
            Confirm(command);
        else if (Refusal(command, result) is { } reason)
            Refuse(reason);

        // A press on a map object that cannot be used still means "go there".
        if (result == CommandResult.Failed && command.Type == CommandType.Interact && ClientWorld.Get(command.A) is { } place)
            SendOrder(GameCommand.MoveTo(place.Position));
    }

    private void Confirm(in GameCommand command)
    {
        // A type without a branch here, such as Cast, succeeds silently. A purchase can pass two
        // of the checks: it plays its sound and, made away from the shops, also gets the courier
        // toast.
        var done = command.Type;
        if (done == CommandType.Buyback)
            Toast(Chat(Localize("KELVO_Chat_BuyBack", "%s1 выкупается в игру!"), HeroLabel(Hero.Id, Hero.Npc, Hero.Team)));
        else if (done is CommandType.Buy or CommandType.Sell)
            KelvoSound.PlayUi(done == CommandType.Buy ? "buy" : "sell");

        // The HUD does not show the stash, so such a purchase would seem to have vanished. A scroll arrives at once.
        if (done == CommandType.Buy && command.S != ItemNames.TpScroll && Hero.Items is { InShop: false, CanBuySecret: false })
        {
            Toast(Hero.Items.Courier.AutoDeliver ? "Покупку принесёт курьер" : "Покупка ждёт в тайнике на базе. Отправьте за ней курьера",
                ItemIcon("item_courier"));
        }
    }

    /// <summary>
    /// The guards decide whether a result is worth a message for this kind of command. Dead speaks
    /// of the courier for a Courier command and of the hero for a Cast, but is silent for an attack
    /// order. NotYet is silent for an outpost. A result without an arm falls to the last one and
    /// stays silent too, so a new CommandResult needs its own arm to be heard.
    /// </summary>
    private string? Refusal(in GameCommand command, CommandResult result) => result switch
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
        CommandResult.CantBuy => PurchaseRefusal(ItemDef.Get(command.S)),
        CommandResult.StashEmpty => Error("no_items_to_deliver", "Нечего доставлять"),
        CommandResult.GlyphCooldown => Error("cant_glyph", "Перезарядка..."),
        CommandResult.CantBuyback => BuybackRefusal(),
        CommandResult.NotYet when !TargetsMapObject(command, MapObjectKind.Outpost) => NotBeforeStart,
        CommandResult.CastError => CastRefusal(command),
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

    /// <summary>
    /// CantBuyback does not say why, so the cause is worked out from the hero's present state, with
    /// the cooldown asked first.
    /// </summary>
    private string BuybackRefusal()
    {
        if (Hero.BuybackCooldown > 0f)
            return Localize("KELVO_Hud_BuybackOnCooldown", "Выкуп перезаряжается");
        // Gold is blamed only when the hero is dead and short of it. At a cost of 500, a dead hero
        // with 300 gold gets NoGold; with 600 the price cannot be the obstacle, so the general
        // text is used.
        return Hero.IsAlive || Hero.Gold >= Hero.BuybackCost ? Localize("KELVO_NoBuyback", "Выкупа нет") : NoGold;
    }

    // The simulation has one answer for every purchase that fails.
    private string PurchaseRefusal(ItemDef? item) =>
        item is null || Hero.Gold < Hero.Items.PriceFor(item) ? NoGold
        : Hero.Items.CanBuy(item) ? NoRoom
        : "Нет в продаже";

    private string CastRefusal(in GameCommand command)
    {
        // For a Cast, A is an index into Hero.Abilities, and ElementAtOrDefault turns an index
        // past the end into null instead of throwing. The other commands bring their message key
        // in S.
        string? key = command.Type == CommandType.Cast
            ? AbilityRegistry.CastErrorKey(Hero.Abilities.ElementAtOrDefault(command.A)?.Def?.Name)
            : command.S;
        // CannotUse serves twice: as the whole answer when there is no key, and as the fallback
        // given to Localize.
        return key is null ? CannotUse : Localize(key, CannotUse);
    }
}
