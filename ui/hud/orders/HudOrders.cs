namespace Kelvo.Ui;

/// <summary>The way of every order to move or to attack: to the hero, to its squad, or to both.</summary>
internal sealed class HudOrders(MobileHud hud)
{
    /// <summary>Raised while orders still go to the old target, so that what is running there can be stopped.</summary>
    public event Action? ControlChanging;

    public ControlTarget Control { get; private set; }

    /// <summary>The living illusions and summons of the hero, as of the last scan.</summary>
    public List<ClientEntity> SquadUnits { get; } = new(32);

    public bool CanOrder => Control != ControlTarget.Hero || hud.Hero.IsAlive;

    /// <summary>Where those stand who take the orders; with the hero among them, where the hero does.</summary>
    public Vector3 Origin => Control == ControlTarget.Squad && SquadUnits.Count > 0 ? SquadCenter() : hud.HeroPos;

    public static GameCommand Addressed(GameCommand order, ControlTarget target) =>
        target != ControlTarget.Hero && order.IsSquadOrder ? order.ForSquad(squadOnly: target == ControlTarget.Squad) : order;

    public void Send(GameCommand order)
    {
        if (CanOrder)
            GameClient.Send(Addressed(order, Control));
    }

    public void Attack(ClientEntity target)
    {
        hud.Casting.CancelArmed();
        if (target.Kind == EntityKind.Building && target.Has(EntityFlags.Unselectable))
            hud.Refuse(RefusalTexts.ProtectedBuilding(GameClient.MatchTime));
        Send(GameCommand.Attack(target.Id));
        KelvoFxNames.Order(target.ViewPos, attack: true);
    }

    /// <summary>Without a squad the orders stay with the hero.</summary>
    public void SetControl(ControlTarget wanted)
    {
        var target = SquadUnits.Count > 0 ? wanted : ControlTarget.Hero;
        if (Control == target)
            return;

        // When the last of a squad dies, the hero goes on with what both were told.
        if (Control != ControlTarget.All || SquadUnits.Count > 0)
            ControlChanging?.Invoke();
        Control = target;
        if (target == ControlTarget.Hero && hud.CameraFollows)
            hud.Rig.Recenter();
    }

    public void ScanSquad()
    {
        SquadUnits.Clear();
        foreach (var unit in ClientWorld.All)
        {
            if (unit is { Alive: true, Unselectable: false, Owner: not 0, Kind: EntityKind.Unit or EntityKind.Illusion }
                && unit.Owner == hud.Hero.Id)
                SquadUnits.Add(unit);
        }
        SetControl(Control);
    }

    private Vector3 SquadCenter()
    {
        var sum = Vector3.Zero;
        foreach (var unit in SquadUnits)
            sum += unit.ViewPos;
        return sum / SquadUnits.Count;
    }
}
