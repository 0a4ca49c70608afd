using static Kelvo.Sim.KelvoUnits;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// What is shown on the ground while a control aims, and who may show it.
public sealed partial class MobileHud
{
    /// <summary>Where a point ability lands without a drag, as a share of its reach.</summary>
    private const float TapDistance = 0.4f;

    private const float SmallestUnitMark = 1.2f;

    private UiRect cancel = null!;
    private Component? aimOwner;
    private bool aimCamera;

    public HudAimIndicator Aim { get; private set; } = null!;

    /// <summary>Screen pixels for one unit of the canvas.</summary>
    internal float CanvasScale => canvas.ScaleFactor;

    private static Vector3 HeroForward => Vector3.UnitZ.RotatedY(ClientWorld.Me?.Yaw ?? 0f);

    /// <summary>A drag on the screen as a vector of the same length on the ground: up is away from the camera.</summary>
    public Vector3 AimToWorld(Vector2 aim) => aim.LengthSquared() < 1e-6f
        ? Vector3.Zero
        : Rig.Object.Forward.Flat().Normalized() * aim.Y + Rig.Object.Right.Flat().Normalized() * aim.X;

    /// <summary>The indicator, which belongs to the control that asked last.</summary>
    internal HudAimIndicator TakeAim(Component control)
    {
        aimOwner = control;
        return Aim;
    }

    /// <summary>Does nothing when another control has taken the indicator meanwhile.</summary>
    internal void HideAim(Component control)
    {
        if (aimOwner != control)
            return;

        aimOwner = null;
        Aim.Hide();
        ReturnAimCamera();
    }

    /// <summary>Returns whether the finger is over the zone.</summary>
    internal bool ShowCancelZone(Vector2 finger)
    {
        cancel.SetActive(true);
        bool over = cancel.Contains(finger);
        cancel.SetScale(over ? 1.12f : 1f);
        return over;
    }

    internal void HideCancelZone() => cancel.SetActive(false);

    internal Vector3? MapPoint(Vector2 screen) => minimap.ScreenToWorld(screen, out var point) ? point : null;

    internal void ShowAbilityAim(HudAbilityButton button, AbilityAim aim)
    {
        var ability = button.Slot;
        var shape = ability.Aim;
        var color = HudAimIndicator.ColorOf(aim.Cancel);
        TakeAim(button);
        if (shape.Kind == AimKind.Global && aim.World is { } onMap)
        {
            aimCamera = true;
            Rig.LookAt(onMap);
            Aim.Show(onMap, U(shape.Radius), null, color);
            return;
        }

        ReturnAimCamera();
        bool wall = WallSize(ability, out float length, out float width, out float place);
        switch (shape.Kind)
        {
            case AimKind.Unit:
                ShowTarget(AbilityTarget(ability, AimToWorld(aim.Aim)), shape, color);
                break;
            case AimKind.Vector:
                var start = aim.World ?? VectorPoint(ability, aim.Aim);
                Aim.ShowRect(start, VectorDir(start, aim.Vector ? aim : default), U(length), U(width), HeroPos, color);
                break;
            case AimKind.Global:
                Aim.Show(GlobalPoint(aim.Aim), U(shape.Radius), HeroPos, color);
                break;
            case AimKind.None or AimKind.Direction when wall:
                var ahead = AimedDirection(shape.Kind == AimKind.Direction ? aim : default);
                Aim.ShowRect(Reach(ahead, place), ahead.RotatedY(-90f), U(length), U(width), HeroPos, color);
                break;
            default:
                ShowAim(shape, aim);
                break;
        }
    }

    internal void ShowItemAim(HudItemSlot slot, ItemMirror item, AbilityAim aim)
    {
        TakeAim(slot);
        if (item.Aim.Kind == AimKind.Unit && !item.TargetsTree)
            ShowTarget(ItemTarget(item, AimToWorld(aim.Aim)), item.Aim, HudAimIndicator.ColorOf(aim.Cancel));
        else
            ShowAim(item.Aim, aim);
    }

    /// <summary>The rectangle that an ability covers, in game units; false when it is no wall and the numbers are only a guess.</summary>
    private static bool WallSize(AbilityMirror ability, out float length, out float width, out float place)
    {
        bool wall = ability.Def!.Has("wall_total_length") && ability.Def.Has("wall_width");
        length = wall ? ValueOf(ability, "wall_total_length") : 2f * ability.Aim.Radius;
        width = wall ? 2f * ValueOf(ability, "wall_width") : 0.12f * length;
        place = ValueOf(ability, "wall_place_distance");
        return wall;
    }

    private void BuildCancelZone()
    {
        cancel = Ring(Controls, "AimCancel", 150, "ico_cancel", GameData.Localize("KELVO_UI_Cancel", "ОТМЕНА"), "rim_red");
        cancel.Get<Image>()!.RaycastTarget = false;
        cancel.Find("Caption")!.Get<Label>()!.Color = CancelInk;
        cancel.SetActive(false);
    }

    private void ShowAim(AimShape shape, AbilityAim aim)
    {
        var color = HudAimIndicator.ColorOf(aim.Cancel);
        switch (shape.Kind)
        {
            case AimKind.None:
                Aim.Hide();
                break;
            case AimKind.Unit or AimKind.Area:
                Aim.Show(HeroPos, U(shape.Kind == AimKind.Unit ? shape.Distance : shape.Radius), null, color);
                break;
            case AimKind.Point:
                var way = aim.Dragged ? AimToWorld(aim.Aim) : shape.TapSelf ? Vector3.Zero : HeroForward * TapDistance;
                Aim.Show(Reach(way, shape.Distance), U(shape.Radius), HeroPos, color);
                break;
            default:
                Aim.Show(Reach(AimedDirection(aim), shape.Distance), U(shape.Radius), HeroPos, color);
                break;
        }
    }

    private void ShowTarget(ClientEntity? target, AimShape shape, Color color)
    {
        if (target is null)
            Aim.Show(HeroPos, U(shape.Distance), null, color);
        else
            Aim.Show(target.ViewPos, MathF.Max(U(shape.Radius), SmallestUnitMark), target == ClientWorld.Me ? null : HeroPos, color);
    }

    private Vector3 AimedDirection(AbilityAim aim) => aim.Dragged ? AimToWorld(aim.Aim).Normalized() : HeroForward;

    /// <summary>The ground at <paramref name="way"/> times a distance in game units from the hero.</summary>
    private Vector3 Reach(Vector3 way, float distance) => KelvoHeight.Snap(HeroPos + way * U(distance));

    private void ReturnAimCamera()
    {
        if (aimCamera)
            Rig.Recenter();
        aimCamera = false;
    }

    private void RefreshPendingAim()
    {
        foreach (var button in abilityButtons)
        {
            if (button.VectorPending && (aimOwner is null || aimOwner == button))
                ShowAbilityAim(button, button.PendingAim);
        }
    }
}
