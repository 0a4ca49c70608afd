using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// What a finger on the open ground does.
public sealed partial class MobileHud
{
    /// <summary>How far from a unit, and from a thing on the ground, a tap still finds it; fractions of the screen's height.</summary>
    private const float TapReach = 0.065f;
    private const float PickupReach = 0.08f;

    /// <summary>A mouse points exactly, so it gets less help; else one could not walk to a spot beside an enemy.</summary>
    private const float MouseReachShare = 0.6f;

    private const float HoldResend = 40f;
    private const float PinchZoomPerLog = 0.91f;

    private Vector3? holdSent;

    public bool CanOrder => Hero.IsAlive;

    public Vector3 HeroPos => ClientWorld.Me?.ViewPos ?? Rig.Focus;

    public void SendOrder(GameCommand order)
    {
        if (CanOrder)
            GameClient.Send(order);
    }

    /// <summary>Attacks, picks up, uses or walks to what lies under the point; true when it became a move.</summary>
    public bool OnPress(Vector2 screen)
    {
        holdSent = null;
        if (!CanOrder)
            return false;

        var ground = GroundAt(screen);
        if (FireArmed(ground) || OrderOnEntity(screen) || ground is not { } point)
            return false;

        SendOrder(GameCommand.MoveTo(point));
        KelvoFxNames.Order(point, attack: false);
        holdSent = point;
        return true;
    }

    private void BuildTouchArea()
    {
        float pinchBase = 0f;
        Fill(Img(Root, "Touch", "white", Color.Clear, raycast: true).Rect).Object.Add(new HudTouchArea
        {
            onPress = OnPress,
            onHold = OnHoldMove,
            onHoldEnd = OnHoldEnd,
            onPressCancel = OnPressCancel,
            onPinchStart = () => pinchBase = Rig.ZoomAmount,
            onPinch = ratio => Rig.SetZoomAmount(pinchBase + PinchZoomPerLog * MathF.Log(MathF.Max(ratio, 0.01f)), true),
            canDrag = () => Rig.IsShowcase,
            onDrag = Rig.ShowcaseDrag,
            canPan = () => !Hero.IsAlive && !Rig.IsShowcase,
            onPan = PanCamera,
        });
    }

    private Vector3? GroundAt(Vector2 screen) => Rig.ScreenToGround(screen, out var point) ? KelvoHeight.Snap(point) : null;

    private bool FireArmed(Vector3? ground)
    {
        if (Armed is null && armedTree is null)
            return false;

        if (ground is { } point)
        {
            Armed?.FireAt(point);
            if (armedTree is { } item && Hero.Items.Holds(item))
                TreeAt(item, point);
        }
        CancelArmed();
        return true;
    }

    /// <summary>Buildings are drawn under the fog too, but cannot be attacked there; a press on one walks towards it.</summary>
    private static bool Attackable(ClientEntity unit) =>
        ClientWorld.CanAttack(ClientWorld.Me, unit)
        && (unit.Kind != EntityKind.Building || ClientFog.Instance?.VisibleAt(unit.Position) != false);

    private bool OrderOnEntity(Vector2 screen)
    {
        float reach = Screen.Height * (Input.UsesTouch ? 1f : MouseReachShare);
        if (ClientWorld.UnitAtScreen(Rig.Cam, screen, reach * TapReach, Attackable) is { } enemy)
        {
            Attack(enemy);
            return true;
        }

        var pickup = ClientWorld.PickupAtScreen(Rig.Cam, screen, reach * PickupReach);
        if ((pickup ?? ClientWorld.MapObjectAtScreen(Rig.Cam, screen, reach * PickupReach)) is not { } thing)
            return false;

        SendOrder(thing == pickup ? GameCommand.Pickup(thing.Id) : GameCommand.Interact(thing.Id));
        KelvoFxNames.Order(thing.Position, attack: false);
        return true;
    }

    internal void Attack(ClientEntity target)
    {
        CancelArmed();
        if (target.Kind == EntityKind.Building && target.Has(EntityFlags.Unselectable))
            Refuse(GameClient.MatchTime < 0f ? NotBeforeStart : "Постройка пока неуязвима: сначала разрушьте башни перед ней");
        SendOrder(GameCommand.Attack(target.Id));
        KelvoFxNames.Order(target.ViewPos, attack: true);
    }

    private void OnHoldMove(Vector2 screen)
    {
        if (holdSent is not { } sent || GroundAt(screen) is not { } point || Vector3.Distance(point, sent) < KelvoUnits.U(HoldResend))
            return;

        holdSent = point;
        SendOrder(GameCommand.MoveTo(point));
    }

    private void OnHoldEnd(Vector2 screen)
    {
        OnHoldMove(screen);
        if (holdSent is { } point)
            KelvoFxNames.Order(point, attack: false);
        holdSent = null;
    }

    private void OnPressCancel()
    {
        holdSent = null;
        if (!FireArmed(ground: null))
            SendOrder(GameCommand.Stop());
    }
}
