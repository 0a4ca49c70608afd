using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// A button that shows whatever item its source names. A tap uses it, a drag aims it, a long press explains it; a double tap casts it
/// on the own hero where that is a choice.
/// </summary>
public sealed class HudItemSlot : HudAimControl
{
    private Func<ItemMirror?> item = null!;
    private Image icon = null!;
    private Image cooldown = null!;
    private Graphic stateRing = null!;
    private Label cooldownText = null!;
    private Label charges = null!;
    private string? shownIcon;
    private ItemMirror? pressedItem;
    private ItemMirror? pendingTap;
    private float pendingTapUntil;

    public ItemMirror? Shown { get; private set; }

    /// <summary>Whether letting go after a long press opens the item's menu.</summary>
    public bool HasMenu { get; set; }

    /// <summary>What a tap or a long press says while the slot is empty; null says nothing.</summary>
    public string? EmptyText { get; set; }

    /// <summary>Null when the slot has been given another item since the finger landed: that one was not meant.</summary>
    private ItemMirror? Touched => pressedItem == Shown ? Shown : null;

    public override object? Subject => Shown;

    protected override bool CanAim => Touched is { Active: true, Aim.Kind: not AimKind.None };

    protected override bool IsDone => Shown is { } item && (item.CooldownLeft > 0f || HudCasting.IsSingleDose(item));

    public static HudItemSlot Build(MobileHud hud, UiRect back, Func<ItemMirror?> source, bool round, bool rim)
    {
        float border = round ? 6f : 2f;
        float inset = rim ? back.Width * 0.05f : border;

        var stateRing = round ? StateRing(back) : StateFrame(back);

        // Item pictures are wider than high; a round slot shows their middle.
        var icon = Img(back, "Icon");
        var cooldown = Sweep(Img(back, "Cd", round ? "circle" : "white", CdItem));
        Fill(cooldown.Rect, inset, inset, inset, inset);
        float overhang = round ? cooldown.Rect.Width * (SizeItemW / SizeItemH - 1f) / 2f : 0f;
        Fill(icon.Rect, inset - overhang, inset, inset - overhang, inset);
        if (round)
        {
            MaskRound(icon);
            icon.MaskRect = cooldown.Rect;
        }

        if (rim)
            Disc(back, "Rim", "rim", back.Width);

        var slot = back.Object.Add(new HudItemSlot
        {
            hud = hud,
            item = source,
            icon = icon,
            cooldown = cooldown,
            stateRing = stateRing,
            cooldownText = Outlined(Overprint(back, "CdT", rim ? 36 : 30, Color.White, font: rim ? Heading : Bold)),
            charges = Overprint(back, "Ch", 21, Color.White, rim ? TextAlign.LowerCenter : TextAlign.LowerRight),
        });
        Fill(slot.charges.Rect, right: rim ? 0 : 6, bottom: 2);
        slot.Redraw();
        return slot;
    }

    public override void ResetInput()
    {
        base.ResetInput();
        pendingTap = null;
    }

    protected override void OnPress() => pressedItem = Shown;

    protected override void OnAim(Vector2 finger)
    {
        pendingTap = null;
        if (Touched is { } aimed)
            hud.Aiming.ShowItemAim(this, aimed, new AbilityAim(Aim, Cancel: OverCancel));
        else
            ResetInput();
    }

    protected override void OnAimReleased()
    {
        if (!OverCancel)
            hud.Casting.UseItem(Touched, Aim);
    }

    protected override void OnTap()
    {
        bool second = pendingTap is not null && pendingTap == Touched;
        pendingTap = null;
        if (Shown is null && EmptyText is not null)
        {
            hud.Refuse(EmptyText);
        }
        else if (second)
        {
            hud.Casting.UseItem(Touched, target: ClientWorld.Me);
        }
        else if (Touched is { Active: true } first && HudCasting.CanSelfCast(first))
        {
            pendingTap = first;
            pendingTapUntil = Time.Unscaled + DoubleTap;
        }
        else
        {
            hud.Casting.UseItem(Touched);
        }
    }

    protected override bool ShowTooltip()
    {
        if (Touched is { } explained)
            MobileTooltip.ShowItem(explained, Rect);
        else if (EmptyText is not null)
            MobileTooltip.ShowText(EmptyText, Rect);
        return Touched is not null || EmptyText is not null;
    }

    protected override void OnHoldReleased()
    {
        if (HasMenu && Touched is { } chosen)
            hud.OpenItemMenu(chosen, Rect);
    }

    protected override void OnFrame()
    {
        Redraw();
        if (pendingTap is { } single && Time.Unscaled > pendingTapUntil)
        {
            pendingTap = null;
            hud.Casting.UseItem(single == Shown ? single : null);
        }
        base.OnFrame();
    }

    private void Redraw()
    {
        var now = item();
        if (Change(ref shownIcon, now?.Icon) | now != Shown)
            icon.Sprite = now?.PresentSprite;

        Shown = now;
        icon.Enabled = icon.Sprite is not null;
        charges.Text = now is { Charges: >= 1 } or { Def.InitialCharges: >= 1 } ? Digits(now.Charges) : "";
        cooldown.FillAmount = now is null ? 0f : Share(now.CooldownLeft, now.CooldownTotal);
        cooldownText.Text = Countdown(now?.CooldownLeft ?? 0f);
        ShowState(stateRing, now is not null && now == hud.Casting.ArmedTree, now is { Toggled: true });
    }
}
