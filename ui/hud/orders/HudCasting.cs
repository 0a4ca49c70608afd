namespace Kelvo.Ui;

/// <summary>From a finished gesture on an ability or an item to its command, and what waits for a point on the ground.</summary>
internal sealed class HudCasting(MobileHud hud)
{
    /// <summary>The ability that waits for a point on the ground or the map.</summary>
    public HudAbilityButton? Armed { get; private set; }

    /// <summary>The item that waits for a tree; none once that has left its slot.</summary>
    public ItemMirror? ArmedTree { get => hud.Hero.Items.Holds(field) ? field : null; private set; }

    private HudAimSpace Space => hud.AimSpace;

    public static bool AltCast(AbilityMirror ability) => HudTargets.ValueOf(ability, "cataclysm_count") > 0f;

    public static bool CanSelfCast(ItemMirror item) => item.Def?.Name is "item_cyclone" or "item_wind_waker";

    /// <summary>Whether a second one right after the first would only renew it.</summary>
    public static bool IsSingleDose(ItemMirror item) => item.Def?.Name is "item_flask" or "item_clarity" or "item_bottle";

    public void CastAbility(AbilityMirror ability, AbilityAim aim)
    {
        CancelArmed();
        hud.Actions.CloseFan();
        if (CastCommand(ability, aim) is { } command)
            GameClient.Send(command);
    }

    public void UseItem(ItemMirror? item, Vector2 aim = default, ClientEntity? target = null)
    {
        if (item is null)
            return;

        CancelArmed();
        hud.Actions.CloseFan();
        if (item.Def?.Name == ItemNames.TpScroll && item.CooldownLeft <= 0f)
            hud.OpenTeleport();
        else if (item.Active && target is not null)
            GameClient.Send(GameCommand.UseItem(item.Slot, Space.AimToWorld(aim), target.Id, alt: target == ClientWorld.Me));
        else if (item.Active)
            UseAimed(item, new AbilityAim(aim));
    }

    public void OnArm(HudAbilityButton button)
    {
        CancelArmed();
        Armed = button;
    }

    public void CancelArmed()
    {
        Armed = null;
        ArmedTree = null;
    }

    /// <summary>Gives the point to what waits for one, or calls that off when there is no point; false when nothing waits.</summary>
    public bool FireArmed(Vector3? ground)
    {
        if (Armed is null && ArmedTree is null)
            return false;

        if (ground is { } point)
        {
            Armed?.FireAt(point);
            if (ArmedTree is { } item)
                UseOnTree(item, point);
        }
        CancelArmed();
        return true;
    }

    public void NotReady(AbilityMirror ability) =>
        hud.Feed.OnFeedback(GameCommand.Cast(ability.Index), ability.CooldownLeft > 0f ? CommandResult.Cooldown : CommandResult.NoMana);

    public void NotLearned(AbilityMirror ability)
    {
        if (!ability.Passive)
            hud.Refuse(ability.CanLearn ? "Сначала изучите способность: нажмите «+»" : "Способность ещё не изучена");
    }

    private GameCommand? CastCommand(AbilityMirror ability, AbilityAim aim)
    {
        int slot = ability.Index;
        if (aim.Alt)
            return GameCommand.CastAt(slot, KelvoHeight.Snap(Space.HeroPos), alt: true);

        switch (ability.Aim.Kind)
        {
            case AimKind.Global:
                return aim.World is not null || aim.Dragged ? GameCommand.CastAt(slot, aim.World ?? Space.GlobalPoint(aim.Aim)) : null;
            case AimKind.Vector:
                return aim is { Vector: true, World: { } start }
                    ? GameCommand.CastAt(slot, start, vectorDir: Space.VectorDir(start, aim))
                    : GameCommand.Cast(slot);
            default:
                var way = aim.Dragged && ability.Aim.Kind is not (AimKind.None or AimKind.Area) ? Space.AimToWorld(aim.Aim) : Vector3.Zero;
                var target = ability.NeedsTarget ? HudTargets.AbilityTarget(ability, way) : null;
                return GameCommand.Cast(slot, way, target?.Id ?? 0);
        }
    }

    private void UseAimed(ItemMirror item, AbilityAim aim)
    {
        var way = Space.AimToWorld(aim.Aim);
        var point = Space.Reach(way, item.Aim.Distance);
        if (aim.Dragged && HudTargets.HeroAt(item, point) is { } hero)
            GameClient.Send(GameCommand.UseItem(item.Slot, way, hero.Id));
        else if (aim.Dragged && (item.TargetsTree || HudTargets.FallsBackOnTree(item, way, point)))
            UseOnTree(item, point);
        else if (item.TargetsTree)
            ArmedTree = item;
        else if (aim.Dragged && !item.NeedsTarget && item.Aim.Kind is AimKind.Direction or AimKind.Point)
            GameClient.Send(GameCommand.UseItemAt(item.Slot, point));
        else
            GameClient.Send(GameCommand.UseItem(item.Slot, way, HudTargets.ItemTarget(item, way)?.Id ?? 0));
    }

    private void UseOnTree(ItemMirror item, Vector3 point)
    {
        int tree = HudTargets.TreeAt(point);
        var use = GameCommand.UseItemOnTree(item.Slot, tree);
        if (tree < 0)
            hud.Feed.OnFeedback(use, CommandResult.NoTree);
        else
            GameClient.Send(use);
    }
}
