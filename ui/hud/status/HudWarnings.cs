namespace Kelvo.Ui;

/// <summary>Names the troubles that follow from no refused command: a tower's fire, and purchases that find no room in the bag.</summary>
public sealed class HudWarnings : Component
{
    private const float RepeatAfter = 40f;

    /// <summary>A delivery that completes a recipe needs no room, and has arrived by then.</summary>
    private const float DeliveryTime = 1.5f;

    private const float CourierReach = 600;

    private MobileHud hud = null!;
    private float towerWarningAt;
    private float bagWarningAt;

    protected override void OnCreate()
    {
        hud = Object.Get<MobileHud>()!;
        GameClient.MatchEvent += OnMatchEvent;
    }

    protected override void OnDestroy() => GameClient.MatchEvent -= OnMatchEvent;

    protected override void OnFrame()
    {
        if (!PurchaseWaitsForRoom())
        {
            bagWarningAt = Time.Now + DeliveryTime;
        }
        else if (Time.Now >= bagWarningAt)
        {
            bagWarningAt = Time.Now + RepeatAfter;
            hud.Refuse("Покупке нет места в инвентаре. Удерживайте ненужный предмет, чтобы выложить или продать его");
        }
    }

    private bool PurchaseWaitsForRoom()
    {
        var items = hud.Hero.Items;
        if (!hud.Hero.IsAlive || Array.IndexOf(items.Bag, null) >= 0)
            return false;

        return (items.InShop && !items.StashEmpty)
            || (items.Courier is { Alive: true, ItemCount: > 0 } && ClientWorld.Get(items.Courier.Id) is { } courier
                && KelvoUnits.Flat(courier.Position, hud.HeroPos) < CourierReach);
    }

    private void OnMatchEvent(GameEvent e)
    {
        if (e is not { Kind: GameEventKind.DamageTaken, OtherKind: EntityKind.Building } || Time.Now < towerWarningAt)
            return;

        towerWarningAt = Time.Now + RepeatAfter;
        hud.Toast(MobileUi.Colored("По вам стреляет башня!", MobileUi.CancelInk) + " Отойдите за своих крипов");
    }
}
