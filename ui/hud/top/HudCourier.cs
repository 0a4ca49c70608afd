using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The courier's button, which shows whether it is dead, laden or under way, and the panel of its abilities.</summary>
internal sealed class HudCourier
{
    private const float PanelHeight = 100f;
    private const float PanelMargin = 12f;

    /// <summary>The panel ends this far left of the button's centre.</summary>
    private const float PanelDistance = 56f;
    private const float Btn = 80f;
    private const float Gap = 8f;

    private static readonly (CourierAbility Ability, string Icon, string Key, string Name)[] Abilities =
    [
        (CourierAbility.TakeStashAndDeliver, "courier_transfer_items", "KELVO_CourierAbility5", "Доставить предметы"),
        (CourierAbility.TakeStash, "courier_take_stash_items", "KELVO_Tooltip_ability_courier_take_stash_items", "Забрать предметы"),
        (CourierAbility.ReturnStash, "courier_return_stash_items", "KELVO_Tooltip_ability_courier_return_stash_items", "Вернуть предметы"),
        (CourierAbility.GoToSecretShop, "courier_go_to_secretshop", "KELVO_Tooltip_ability_courier_go_to_secretshop", "В потайную лавку"),
        (CourierAbility.Burst, "courier_burst", "KELVO_Tooltip_ability_courier_burst", "Ускорение"),
        (CourierAbility.Shield, "courier_shield", "KELVO_Tooltip_ability_courier_shield", "Щит"),
        (CourierAbility.AutoDeliver, "courier_autodeliver", "KELVO_Tooltip_ability_courier_autodeliver", "Автодоставка"),
    ];

    private readonly MobileHud hud;
    private readonly Image busy;
    private readonly Image dead;
    private readonly Image dot;
    private readonly Label respawn;
    private readonly UiRect panel;
    private readonly HudLayout.Element panelElement;
    private readonly AbilityButton[] buttons;
    private bool inTheWay;

    public HudCourier(MobileHud hud)
    {
        this.hud = hud;
        string tip = GameData.Localize("npc_kelvo_courier", "Курьер");
        var ring = RoundButton(hud.Controls, "Courier", SizeCorner, "ico_courier", Toggle, tip);
        busy = Disc(ring.PlaceAt(CornerPlace.Courier), "Busy", "ring_thin", size: 94, Gold);
        dead = Disc(ring, "Dead", "circle", size: 76, Scrim.WithAlpha(0.7f));
        respawn = Overprint(ring, "Respawn", 30, Color.White, font: Heading);
        dot = Disc(ring, "Items", "circle", size: 20, Gold);
        dot.Rect.Position = new Vector2(SizeCorner * 0.34f);
        hud.Layout.Register("courier", "Курьер", ring);
        hud.Layout.Reserve(ring, HudRoom.Corner);

        float width = Abilities.Length * (Btn + Gap) - Gap + 2 * PanelMargin;
        float centreX = CornerRow.CentreX(CornerPlace.Courier) - PanelDistance - width / 2;
        panel = Panel(hud.Controls, "CourierPanel", raycast: true).Rect.Batched();
        At(panel, Anchor.TR, centreX, CornerRow.CentreY, width, PanelHeight);
        buttons = [.. Enumerable.Range(0, Abilities.Length).Select(BuildButton)];
        panel.SetActive(false);
        panelElement = hud.Layout.Register("courier.panel", "Способности курьера", panel);
    }

    /// <summary>The room that the panel takes in the stack under the top bar; 0 unless it lies there.</summary>
    public float BlockHeight => Raised ? PanelHeight : 0f;

    /// <summary>A panel that the player has placed stays where it is.</summary>
    private bool Raised => inTheWay && panel.ActiveSelf && !panelElement.Changed;

    private InventoryMirror Items => hud.Hero.Items;

    /// <summary>Where the panel lies, or will when it is opened, in the coordinates of the safe area.</summary>
    public Rect PanelArea => panel.AreaIn(hud.Root);

    public void Toggle()
    {
        if (Items.Courier.Id == 0)
        {
            hud.Refuse(GameData.Localize("kelvo_hud_error_no_courier", "Нет курьера"));
            return;
        }

        panel.SetActive(!panel.ActiveSelf);
        hud.Layout.Apply(panelElement);
        inTheWay = CoversButton();
    }

    public void SetTop(float top)
    {
        if (Raised)
            panel.Position = new Vector2(-hud.Root.Width / 2, -top - PanelHeight / 2);
    }

    public void Use(CourierAbility ability)
    {
        bool nothingToFetch = ability == CourierAbility.TakeStashAndDeliver && Items.StashEmpty;
        if (nothingToFetch && Items.Courier.ItemCount == 0)
            hud.Refuse(GameData.Localize("kelvo_hud_error_no_items_to_deliver", "Нечего доставлять"));
        else
            GameClient.Send(GameCommand.Courier(nothingToFetch ? CourierAbility.Deliver : ability));
    }

    public void Show()
    {
        var courier = Items.Courier;
        dead.Enabled = courier.Id != 0 && !courier.Alive;
        respawn.Text = dead.Enabled ? Countdown(Items.CourierRespawnLeft) : "";
        dot.Enabled = courier.Alive && courier.ItemCount > 0;
        busy.Enabled = courier.Alive
            && courier.State is CourierState.Delivering or CourierState.Returning or CourierState.GoingToSecretShop;
        if (!panel.ActiveSelf)
            return;

        foreach (var button in buttons)
            Redraw(button, courier);
    }

    /// <summary>Whether an action button or one of the corner's lies where the panel does.</summary>
    private bool CoversButton()
    {
        var area = PanelArea.Inflated(Space6);
        return hud.Actions.ButtonAreas().Concat(hud.Layout.Reserved(HudRoom.Corner)).Any(area.Overlaps);
    }

    private AbilityButton BuildButton(int index)
    {
        var (ability, icon, key, name) = Abilities[index];
        var ring = RoundButton(panel, ability.ToString(), Btn, icon: null, () => Use(ability), GameData.Localize(key, name));
        Pos(ring, PanelMargin + (Btn + Gap) * index, (PanelHeight - Btn) / 2, Btn, Btn);
        return new AbilityButton(
            ability,
            RoundIcon(ring, 66, SpellIcon(icon)),
            Sweep(Disc(ring, "Cd", "circle", 66, CdItem)),
            Overprint(ring, "CdT", 28, Color.White),
            Disc(ring, "On", "ring_thin", 88, Gold));
    }

    private void Redraw(AbilityButton button, in CourierInfo courier)
    {
        (float left, float total, bool unlocked) = button.Ability switch
        {
            CourierAbility.Burst => (Items.BurstCooldownLeft, courier.BurstCooldownTotal, courier.BurstUnlocked),
            CourierAbility.Shield => (Items.ShieldCooldownLeft, courier.ShieldCooldownTotal, courier.ShieldUnlocked),
            _ => (0f, 0f, true),
        };
        button.Cooldown.FillAmount = Share(left, total);
        button.Seconds.Text = Countdown(left);
        button.Icon.Color = courier.Alive && unlocked ? Color.White : IconOff;
        button.On.Enabled = button.Ability switch
        {
            CourierAbility.GoToSecretShop => courier.InSecretShop,
            CourierAbility.AutoDeliver => courier.AutoDeliver,
            CourierAbility.TakeStashAndDeliver => courier.State == CourierState.Delivering,
            _ => false,
        };
    }

    private sealed record AbilityButton(CourierAbility Ability, Image Icon, Image Cooldown, Label Seconds, Image On);
}
