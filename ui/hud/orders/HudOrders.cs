namespace Kelvo.Ui;

/// <summary>The way of every order to move or to attack.</summary>
internal sealed class HudOrders(MobileHud hud)
{
    public bool CanOrder => hud.Hero.IsAlive;

    public void Send(GameCommand order)
    {
        if (CanOrder)
            GameClient.Send(order);
    }

    public void Attack(ClientEntity target)
    {
        hud.Casting.CancelArmed();
        if (target.Kind == EntityKind.Building && target.Has(EntityFlags.Unselectable))
            hud.Refuse(RefusalTexts.ProtectedBuilding(GameClient.MatchTime));
        Send(GameCommand.Attack(target.Id));
        KelvoFxNames.Order(target.ViewPos, attack: true);
    }
}
