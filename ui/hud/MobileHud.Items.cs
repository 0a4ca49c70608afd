/*
 * Carries an item press from its button to a command for the game, and keeps the item buttons
 * filled. UseItem picks the route by item, aim and target; tree items go through UseOnTree, which
 * either calls TreeAt at once or leaves the item in armedTree until the player taps the ground.
 * RefreshQuickItems rebuilds quickList, which the buttons made by BuildQuickItems read by index,
 * and asks for a new layout when the count changes. SetFan arranges the buttons collected in fan,
 * so it relies on the last run of the ring solver.
 */
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// Using items, and their buttons in the action cluster.
public sealed partial class MobileHud
{
    /// <summary>In game units.</summary>
    private const float TreePickRadius = 200f;

    private const int QuickItemCount = 6;
    private const float QuickItemSize = 108f;
    private const float TpSize = 88f;
    private const float MoreSize = 92f;
    private const float FanGap = 16f;

    private readonly UiRect[] quickSlots = new UiRect[QuickItemCount];
    private readonly List<ItemMirror> quickList = [];
    private readonly List<UiRect> fan = [];
    private UiRect tpButton = null!;
    private UiRect moreButton = null!;
    private Label moreText = null!;
    private HudItemMenu? itemMenu;
    /// <summary>
    /// The item waiting for a tap on a tree, or null. FireArmed checks that the hero still holds it
    /// before using it.
    /// </summary>
    private ItemMirror? armedTree;
    private bool fanOpen;

    public static bool CanSelfCast(ItemMirror item) => item.Def?.Name is "item_cyclone" or "item_wind_waker";

    public void UseItem(ItemMirror? item, Vector2 aim = default, ClientEntity? target = null)
    {
        if (item is null)
            return;

        SetFan(open: false);
        // Must come before the routes below: UseOnTree may arm this very item, and cancelling
        // afterwards would undo that.
        CancelArmed();
        bool dragged = new AbilityAim(aim).Dragged;
        var way = AimToWorld(aim);
        // A scroll still on cooldown does not open the map; it falls through to the ordinary
        // routes.
        if (item.Def?.Name == ItemNames.TpScroll && item.CooldownLeft <= 0f)
        {
            Open(mapPanel);
            mapPanel.StartTeleport();
        }
        else if (!item.Active)
        {
            Toast("Предмет действует сам. Удерживайте, чтобы прочитать описание");
        }
        else if (target is not null)
        {
            GameClient.Send(GameCommand.UseItem(item.Slot, way, target.Id, alt: target == ClientWorld.Me));
        }
        else if (item.TargetsTree)
        {
            UseOnTree(item, dragged ? Reach(way, item.Aim.Distance) : null);
        }
        else if (dragged && !item.NeedsTarget && item.Aim.Kind is AimKind.Direction or AimKind.Point)
        {
            GameClient.Send(GameCommand.UseItemAt(item.Slot, Reach(way, item.Aim.Distance)));
        }
        else
        {
            // When ItemTarget finds nobody the command goes out with id 0, so a missing target is
            // reported by the answer to the command, not here.
            GameClient.Send(GameCommand.UseItem(item.Slot, way, ItemTarget(item, way)?.Id ?? 0));
        }
    }

    internal void OpenItemMenu(ItemMirror item, UiRect anchor)
    {
        if (Hero.IsAlive && IsActiveAndEnabled)
            (itemMenu ??= HudItemMenu.Build(Root, Hero)).Show(item, anchor);
    }

    private ClientEntity? ItemTarget(ItemMirror item, Vector3 way)
    {
        // The limit is on the squared length, so a direction shorter than 0.01 counts as none. A
        // plain tap on an item that allows it thus picks the player's own hero.
        if (item.AllowSelfTarget && way.LengthSquared() <= 1e-4f)
            return ClientWorld.Me;
        if (!item.NeedsTarget || item.Def is not { } def)
            return null;

        // With no allies allowed, a TargetTeam containing CUSTOM but not FRIENDLY narrows the pick
        // to enemies; one containing both does not.
        bool enemyOnly = !item.CanTargetAllies && def.TargetTeam.Contains("CUSTOM") && !def.TargetTeam.Contains("FRIENDLY");
        return ClientWorld.PickUnitTarget(def, Math.Max(item.Level, 1), Hero, item.CanTargetAllies, way, enemyOnly);
    }

    private void UseOnTree(ItemMirror item, Vector3? near)
    {
        if (near is { } point)
        {
            TreeAt(item, point);
            return;
        }

        armedTree = item;
        Toast("Укажите дерево", item.Def?.IconSprite);
    }

    private void TreeAt(ItemMirror item, Vector3 point)
    {
        int nearest = -1;
        float distance = TreePickRadius;
        for (int i = 0; i < KelvoTrees.All.Count; i++)
        {
            if (KelvoTrees.All[i] is { Alive: true } tree && KelvoUnits.Flat(tree.Position, point) < distance)
            {
                nearest = i;
                distance = KelvoUnits.Flat(tree.Position, point);
            }
        }

        // The search for a planted tree starts from the distance already reached, so it must beat
        // the map tree. With a map tree at 150, a planted one at 120 wins and one at 180 is not
        // found. Without a map tree the limit is still TreePickRadius.
        int planted = KelvoTempTrees.Nearest(point, KelvoUnits.U(distance), out _);
        var use = GameCommand.UseItemOnTree(item.Slot, planted >= 0 ? planted : nearest);
        // Nothing is sent when no tree is near; the command only serves to produce the usual
        // refusal.
        if (planted < 0 && nearest < 0)
            OnFeedback(use, CommandResult.NoTree);
        else
            GameClient.Send(use);
    }

    private void BuildQuickItems()
    {
        var buttons = Fill(MobileUi.Rect(actions, "ItemButtons")).Batched();
        UiRect RoundSlot(string name, float size, Func<ItemMirror?> source) =>
            HudItemSlot.Build(this, Ring(buttons, name, size, icon: null, rim: "btn_fill"), source, round: true, rim: true).Rect;

        // foreach gives each lambda its own i. A for loop would share one variable, and after it
        // every source would ask for index 6.
        foreach (int i in Enumerable.Range(0, QuickItemCount))
            quickSlots[i] = RoundSlot($"Item{i}", QuickItemSize, () => i < quickList.Count ? quickList[i] : null);
        tpButton = RoundSlot("Tp", TpSize, () => Hero.Items.Tp);
        var noScroll = HudWidgets.Disc(tpButton, "Empty", "ico_rally", TpSize / 2, Dim);
        noScroll.Rect.MoveToBack();
        tpButton.Get<HudItemSlot>()!.EmptyText = "Нет свитка телепортации. Его можно купить в лавке";

        moreButton = HudWidgets.RoundButton(buttons, "More", MoreSize, icon: null, () => SetFan(!fanOpen), "Остальные кнопки");
        moreText = HudWidgets.Overprint(moreButton, "N", 30, Gold2);
    }

    private void RefreshQuickItems()
    {
        int before = quickList.Count;
        quickList.Clear();
        foreach (var item in Hero.Items.Bag)
        {
            if (item is { Active: true } && item.Def?.Name != ItemNames.TpScroll && quickList.Count < QuickItemCount)
                quickList.Add(item);
        }
        // Only the count matters to the layout. An item swapped for another shows up by itself,
        // because the buttons read quickList through their sources.
        fitDirty |= quickList.Count != before;
    }

    /// <summary>Shows or hides the buttons that found no place on the rings, in a row to the left of the "more" button.</summary>
    private void SetFan(bool open)
    {
        fanOpen = open && fan.Count > 0;
        // x is the left edge of what is already laid out. A button 108 wide is centred 16 + 54 =
        // 70 to the left of it, and the next one starts from 124. The scale is reset because an
        // earlier solve may have shrunk the button.
        float x = solver.More.X - MoreSize / 2;
        foreach (var button in fan)
        {
            button.SetActive(fanOpen);
            button.PlaceAt(Anchor.BR, x - FanGap - button.Width / 2, solver.More.Y).SetScale(1f);
            button.MoveToFront();
            x -= FanGap + button.Width;
        }
    }
}
