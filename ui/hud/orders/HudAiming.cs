using static Kelvo.Sim.KelvoUnits;

namespace Kelvo.Ui;

/// <summary>What is shown on the ground while a control aims, and which control may show it.</summary>
internal sealed class HudAiming(KelvoCameraRig rig, HudAimSpace space)
{
    private const float SmallestUnitMark = 1.2f;

    /// <summary>How wide a vector ability without a width of its own is drawn, as a share of its length.</summary>
    private const float GuessedWidth = 0.12f;

    private Component? owner;
    private bool movedCamera;

    public HudAimIndicator Indicator { get; } = HudAimIndicator.Create();

    /// <summary>The indicator, which belongs to the control that asked last.</summary>
    public HudAimIndicator TakeAim(Component control)
    {
        owner = control;
        return Indicator;
    }

    /// <summary>Does nothing when another control has taken the indicator meanwhile.</summary>
    public void HideAim(Component control)
    {
        if (owner != control)
            return;

        owner = null;
        Indicator.Hide();
        ReturnCamera();
    }

    /// <summary>Keeps the start of a vector cast on the ground while it waits for its direction.</summary>
    public void RefreshPendingAim(IReadOnlyList<HudAbilityButton> buttons)
    {
        for (int i = 0; i < buttons.Count; i++)
        {
            if (buttons[i].VectorPending && (owner is null || owner == buttons[i]))
                ShowAbilityAim(buttons[i], buttons[i].PendingAim);
        }
    }

    public void ShowAbilityAim(HudAbilityButton button, AbilityAim aim)
    {
        var ability = button.Slot;
        var shape = ability.Aim;
        var color = HudAimIndicator.ColorOf(aim.Cancel);
        TakeAim(button);
        if (shape.Kind == AimKind.Global && aim.World is { } onMap)
        {
            movedCamera = true;
            rig.LookAt(onMap);
            Indicator.Show(onMap, U(shape.Radius), null, color);
            return;
        }

        ReturnCamera();
        bool wall = WallSize(ability, out float length, out float width, out float place);
        switch (shape.Kind)
        {
            case AimKind.Unit:
                ShowTarget(HudTargets.AbilityTarget(ability, space.AimToWorld(aim.Aim)), shape, color);
                break;
            case AimKind.Vector:
                var start = aim.World ?? space.VectorPoint(ability, aim.Aim);
                Indicator.ShowRect(start, space.VectorDir(start, aim.Vector ? aim : default), U(length), U(width), space.HeroPos, color);
                break;
            case AimKind.Global:
                Indicator.Show(space.GlobalPoint(aim.Aim), U(shape.Radius), space.HeroPos, color);
                break;
            case AimKind.None or AimKind.Direction when wall:
                var ahead = space.AimedDirection(shape.Kind == AimKind.Direction ? aim : default);
                Indicator.ShowRect(space.Reach(ahead, place), ahead.RotatedY(-90f), U(length), U(width), space.HeroPos, color);
                break;
            default:
                ShowAim(shape, aim);
                break;
        }
    }

    public void ShowItemAim(HudItemSlot slot, ItemMirror item, AbilityAim aim)
    {
        TakeAim(slot);
        var way = space.AimToWorld(aim.Aim);
        var color = HudAimIndicator.ColorOf(aim.Cancel);
        var point = space.Reach(way, item.Aim.Distance);
        if (aim.Dragged && HudTargets.FallsBackOnTree(item, way, point))
            Indicator.Show(point, SmallestUnitMark, space.HeroPos, color);
        else if (item.Aim.Kind == AimKind.Unit && !item.TargetsTree)
            ShowTarget(HudTargets.ItemTarget(item, way), item.Aim, color);
        else if (HudTargets.HeroAt(item, point) is { } chosen)
            Indicator.Show(chosen.ViewPos, SmallestUnitMark, space.HeroPos, color);
        else
            ShowAim(item.Aim, aim);
    }

    /// <summary>The rectangle that an ability covers, in game units; false when it is no wall and the numbers are only a guess.</summary>
    private static bool WallSize(AbilityMirror ability, out float length, out float width, out float place)
    {
        bool wall = ability.Def!.Has("wall_total_length") && ability.Def.Has("wall_width");
        length = wall ? HudTargets.ValueOf(ability, "wall_total_length") : 2f * ability.Aim.Radius;
        width = wall ? 2f * HudTargets.ValueOf(ability, "wall_width") : GuessedWidth * length;
        place = HudTargets.ValueOf(ability, "wall_place_distance");
        return wall;
    }

    private void ShowAim(AimShape shape, AbilityAim aim)
    {
        var color = HudAimIndicator.ColorOf(aim.Cancel);
        switch (shape.Kind)
        {
            case AimKind.None:
                Indicator.Hide();
                break;
            case AimKind.Unit or AimKind.Area:
                Indicator.Show(space.HeroPos, U(shape.Kind == AimKind.Unit ? shape.Distance : shape.Radius), null, color);
                break;
            case AimKind.Point:
                var point = space.AimedPoint(aim, shape.TapSelf && !aim.Dragged ? 0f : shape.Distance);
                Indicator.Show(point, U(shape.Radius), space.HeroPos, color);
                break;
            default:
                Indicator.Show(space.Reach(space.AimedDirection(aim), shape.Distance), U(shape.Radius), space.HeroPos, color);
                break;
        }
    }

    private void ShowTarget(ClientEntity? target, AimShape shape, Color color)
    {
        if (target is null)
        {
            Indicator.Show(space.HeroPos, U(shape.Distance), null, color);
            return;
        }

        Vector3? from = target == ClientWorld.Me ? null : space.HeroPos;
        Indicator.Show(target.ViewPos, MathF.Max(U(shape.Radius), SmallestUnitMark), from, color);
    }

    private void ReturnCamera()
    {
        if (movedCamera)
            rig.Recenter();
        movedCamera = false;
    }
}
