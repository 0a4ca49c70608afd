namespace Kelvo.Ui;

/// <summary>What fingers on the open ground do: one gives orders, two move the camera.</summary>
internal sealed class HudGroundOrders : IGroundTouches
{
    /// <summary>How far from a unit, and from a thing on the ground, a tap still finds it; fractions of the screen's height.</summary>
    private const float TapReach = 0.065f;
    private const float PickupReach = 0.08f;

    /// <summary>A mouse points exactly, so it gets less help; else one could not walk to a spot beside an enemy.</summary>
    private const float MouseReachShare = 0.6f;

    private const float HoldResend = 40f;

    /// <summary>How far a held pointer may stray and still count as standing still; a fraction of the screen's height.</summary>
    private const float HoldStray = 0.015f;
    private const float PinchZoomPerLog = 0.91f;

    /// <summary>Two fingers that pan the camera are never quite as far apart as they were; less than this is no wish to zoom.</summary>
    private const float LeastPinchZoom = 0.1f;

    /// <summary>The same once the camera has left the hero: zooming would take it back to him.</summary>
    private const float LeastPinchZoomElsewhere = 0.4f;

    private readonly MobileHud hud;
    private readonly KelvoCameraRig rig;
    private Vector3? holdSent;
    private Vector2 heldAt;
    private float pinchBase;

    public HudGroundOrders(MobileHud hud)
    {
        this.hud = hud;
        rig = hud.Rig;
        hud.Orders.ControlChanging += () => holdSent = null;
    }

    public bool TurnsCamera => rig.IsShowcase;

    public object Addressee => (object?)hud.Casting.Armed ?? (object?)hud.Casting.ArmedTree
        ?? (hud.Control == ControlTarget.Squad ? hud.Orders.SquadUnits : hud.Hero);

    public bool PansCamera => !hud.CanOrder && !rig.IsShowcase;

    /// <summary>Beside a pushed stick a touch of the ground is a palm, or a thumb that has missed its button.</summary>
    private bool Steers => hud.Joystick.Value != Vector2.Zero;

    public bool Press(Vector2 screen)
    {
        holdSent = null;
        if (!hud.CanOrder)
            return false;

        var ground = hud.AimSpace.GroundAt(screen);
        if (hud.Casting.FireArmed(ground) || OrderOnEntity(screen) || ground is not { } point || Steers)
            return false;

        SendHeld(screen, point);
        KelvoFxNames.Order(point, attack: false);
        return true;
    }

    public void Hold(Vector2 screen)
    {
        if (holdSent is not { } sent || Steers || hud.AimSpace.GroundAt(screen) is not { } point)
            return;

        // The ground under a still pointer moves with the hero. Where he goes round something it moves back, and would turn him round.
        bool still = Vector2.Distance(screen, heldAt) < Screen.Height * HoldStray;
        var way = point - sent;
        float progress = still ? Vector3.Dot(way, (point - hud.Orders.Origin).Flat().Normalized()) : way.Length();
        if (progress >= KelvoUnits.U(HoldResend))
            SendHeld(screen, point);
    }

    public void EndHold(Vector2 screen)
    {
        Hold(screen);
        if (holdSent is { } point && !Steers)
            KelvoFxNames.Order(point, attack: false);
        holdSent = null;
    }

    public void TakeBack()
    {
        holdSent = null;
        if (!hud.Casting.FireArmed(ground: null))
            hud.SendOrder(GameCommand.Stop());
    }

    public void BeginPinch()
    {
        if (!rig.Locked)
            rig.ResetZoom();
        pinchBase = rig.ZoomAmount;
    }

    public void Pinch(float ratio)
    {
        float zoom = pinchBase + PinchZoomPerLog * MathF.Log(MathF.Max(ratio, 0.01f));
        rig.SetZoomAmount(zoom < (rig.Locked ? LeastPinchZoom : LeastPinchZoomElsewhere) ? 0f : zoom, true);
    }

    public void TurnCamera(Vector2 movement) => rig.ShowcaseDrag(movement);

    public void PanCamera(Vector2 from, Vector2 to)
    {
        if (!rig.IsZoomed && rig.ScreenToGround(from, out var start) && rig.ScreenToGround(to, out var end))
            rig.PanBy(start - end);
    }

    private void SendHeld(Vector2 screen, Vector3 point)
    {
        heldAt = screen;
        holdSent = point;
        hud.SendOrder(GameCommand.MoveTo(point));
    }

    /// <summary>
    /// Buildings are drawn under the fog too, but cannot be attacked there; a press on one walks towards it. Nobody means his own
    /// squad, which crowds around the hero.
    /// </summary>
    private static bool Attackable(ClientEntity unit) =>
        ClientWorld.CanAttack(ClientWorld.Me, unit) && unit.Owner != ClientWorld.LocalHero
        && (unit.Kind != EntityKind.Building || ClientFog.Instance?.VisibleAt(unit.Position) != false);

    private bool OrderOnEntity(Vector2 screen)
    {
        float reach = Screen.Height * (Input.UsesTouch ? 1f : MouseReachShare);
        if (ClientWorld.UnitAtScreen(rig.Cam, screen, reach * TapReach, Attackable) is { } enemy)
        {
            hud.Orders.Attack(enemy);
            return true;
        }

        // Only the hero picks up and uses things; a squad that is addressed too walks along.
        if (hud.Control == ControlTarget.Squad || !hud.Hero.IsAlive)
            return false;

        var pickup = ClientWorld.PickupAtScreen(rig.Cam, screen, reach * PickupReach);
        if ((pickup ?? ClientWorld.MapObjectAtScreen(rig.Cam, screen, reach * PickupReach)) is not { } thing)
            return false;

        hud.SendOrder(thing == pickup ? GameCommand.Pickup(thing.Id) : GameCommand.Interact(thing.Id));
        if (hud.Control == ControlTarget.All)
            GameClient.Send(GameCommand.MoveTo(thing.Position).ForSquad(squadOnly: true));
        KelvoFxNames.Order(thing.Position, attack: false);
        return true;
    }
}
