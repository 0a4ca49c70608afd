using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The courier's button, which shows whether it is dead, laden or under way, and the panel of its abilities.</summary>
public sealed class HudCourier : UiComponent
{
    private const float Size = 84f;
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

    private MobileHud hud = null!;
    private Image busy = null!;
    private Image dead = null!;
    private Image dot = null!;
    private Label respawn = null!;
    private AbilityButton[] buttons = [];

    public UiRect PanelRect { get; private set; } = null!;

    private InventoryMirror Items => hud.Hero.Items;

    public static HudCourier Build(MobileHud hud, UiRect parent, float cx, float cy)
    {
        var courier = new HudCourier { hud = hud };
        var ring = RoundButton(parent, "Courier", Size, "ico_courier", courier.Toggle, GameData.Localize("npc_kelvo_courier", "Курьер"));
        courier.busy = Disc(ring.PlaceAt(Anchor.TR, cx, cy), "Busy", "ring_thin", 94, Gold);
        courier.dead = Disc(ring, "Dead", "circle", 76, Scrim.WithAlpha(0.7f));
        courier.respawn = Overprint(ring, "Respawn", 30, Color.White, font: Heading);
        courier.dot = Disc(ring, "Items", "circle", 20, Gold);
        courier.dot.Rect.Position = new Vector2(Size * 0.34f);

        float width = Abilities.Length * (Btn + Gap) - Gap + 24;
        courier.PanelRect = At(Panel(parent, "CourierPanel", raycast: true).Rect, Anchor.TR, cx - 56 - width / 2, cy, width, 100).Batched();
        courier.buttons = [.. Enumerable.Range(0, Abilities.Length).Select(courier.BuildButton)];
        courier.PanelRect.SetActive(false);
        return ring.Object.Add(courier);
    }

    public void Toggle()
    {
        if (Items.Courier.Id == 0)
        {
            hud.Refuse(GameData.Localize("kelvo_hud_error_no_courier", "Нет курьера"));
            return;
        }

        PanelRect.SetActive(!PanelRect.ActiveSelf);
        if (PanelRect.ActiveSelf)
            hud.PlaceCourierPanel();
    }

    public void Use(CourierAbility ability)
    {
        bool nothingToFetch = ability == CourierAbility.TakeStashAndDeliver && Items.StashEmpty;
        if (nothingToFetch && Items.Courier.ItemCount == 0)
            hud.Refuse(GameData.Localize("kelvo_hud_error_no_items_to_deliver", "Нечего доставлять"));
        else
            GameClient.Send(GameCommand.Courier(nothingToFetch ? CourierAbility.Deliver : ability));
    }

    protected override void OnFrame()
    {
        var courier = Items.Courier;
        dead.Enabled = courier.Id != 0 && !courier.Alive;
        respawn.Text = dead.Enabled ? Countdown(Items.CourierRespawnLeft) : "";
        dot.Enabled = courier.Alive && courier.ItemCount > 0;
        busy.Enabled = courier.Alive
            && courier.State is CourierState.Delivering or CourierState.Returning or CourierState.GoingToSecretShop;
        if (!PanelRect.ActiveSelf)
            return;

        foreach (var button in buttons)
            Redraw(button, courier);
    }

    private AbilityButton BuildButton(int index)
    {
        var (ability, icon, key, name) = Abilities[index];
        var ring = RoundButton(PanelRect, ability.ToString(), Btn, icon: null, () => Use(ability), GameData.Localize(key, name));
        Pos(ring, 12 + (Btn + Gap) * index, 10, Btn, Btn);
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
