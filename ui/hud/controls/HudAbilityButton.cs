namespace Kelvo.Ui;

/// <summary>
/// One ability of the player's hero. A tap casts, a drag aims, a long press explains. An ability for anywhere on the map is armed by
/// a tap and waits for its point; a vector ability takes its start from one drag and its direction from the next.
/// </summary>
public sealed partial class HudAbilityButton : HudAimControl
{
    private const float VectorWait = 4f;
    private const float ArmedWait = 5f;

    private bool firedOnDown;
    private bool wasActive;
    private Vector3? mapWorld;
    private Vector3? vectorFrom;
    private float vectorUntil;
    private float armedAt;

    public AbilityMirror Slot { get; private set; } = null!;

    public AimKind Kind => Slot.Aim.Kind;

    public bool Castable => LevelWithScepter >= 1 && !Slot.Passive;

    public bool Armed => hud.Casting.Armed == this;

    public bool VectorPending => vectorFrom is not null && !Aiming;

    public AbilityAim PendingAim => new(World: vectorFrom, Vector: true);

    public override object Subject => Slot;

    protected override bool CanAim => !firedOnDown && Castable;

    protected override bool IsDone => Slot.CooldownLeft > 0f;

    private int LevelWithScepter => Slot.Level + Slot.Def!.ScepterBonusLevels(Slot.Owner);

    private AbilityAim Current => new(Aim, vectorFrom ?? mapWorld, vectorFrom is not null, OverCancel);

    /// <summary>Whether the ability needs no aim at all, so that it can fire as the finger lands.</summary>
    public static bool IsImmediate(AbilityMirror slot) =>
        slot.Aim.Kind == AimKind.None && slot.Def!.Is(AbilityBehavior.Immediate) && slot.Def.Is(AbilityBehavior.NoTarget);

    public void Bind(AbilityMirror slot)
    {
        if (slot == Slot)
            return;

        ResetInput();
        Slot = slot;
        Object.Name = slot.Def!.Name;
        icon.Sprite = MobileUi.SpellIcon(slot);
        Redraw();
    }

    /// <summary>Completes an armed cast.</summary>
    public void FireAt(Vector3 point)
    {
        if (Armed && Castable)
            hud.Casting.CastAbility(Slot, new AbilityAim(World: point));
        Disarm();
    }

    public void Disarm()
    {
        if (Armed)
            hud.Casting.CancelArmed();
    }

    public override void ResetInput()
    {
        base.ResetInput();
        DropVector();
        Disarm();
    }

    protected override void OnPress()
    {
        mapWorld = null;
        wasActive = Slot.Active;
        firedOnDown = Castable && IsImmediate(Slot);
        if (firedOnDown)
            hud.Casting.CastAbility(Slot, default);
    }

    protected override void OnAim(Vector2 finger)
    {
        Disarm();
        mapWorld = Kind == AimKind.Global && !OverCancel ? hud.Minimap.MapPoint(finger) : null;
        hud.Aiming.ShowAbilityAim(this, Current);
    }

    protected override void OnAimReleased()
    {
        if (OverCancel || !Castable)
        {
            DropVector();
        }
        else if (Kind == AimKind.Vector && vectorFrom is null)
        {
            vectorFrom = hud.AimSpace.VectorPoint(Slot, Aim);
            vectorUntil = Time.Unscaled + VectorWait;
        }
        else
        {
            Cast(Current);
        }
    }

    protected override void OnTap()
    {
        if (firedOnDown)
            return;

        if (!Castable)
            hud.Casting.NotLearned(Slot);
        else if (vectorFrom is not null)
            Cast(PendingAim);
        else if (Kind != AimKind.Global)
            Cast(default);
        else if (Armed)
            TapAgain();
        else
            Arm();
    }

    protected override bool ShowTooltip()
    {
        MobileTooltip.ShowAbility(Slot, Rect);
        return true;
    }

    /// <summary>Whoever held a toggle wanted to read about it, not to switch it.</summary>
    protected override void OnHoldReleased()
    {
        if (firedOnDown && Slot.Active != wasActive && Slot.Def!.Is(AbilityBehavior.Toggle))
            hud.Casting.CastAbility(Slot, default);
    }

    protected override void OnFrame()
    {
        if (VectorPending && (Time.Unscaled > vectorUntil || !Castable))
            DropVector();
        if (Time.Unscaled > armedAt + ArmedWait || !Castable)
            Disarm();

        base.OnFrame();
        Redraw();
    }

    private void Arm()
    {
        if (Slot.CooldownLeft > 0f || Slot.Owner.Mana < Slot.ManaCost)
        {
            hud.Casting.NotReady(Slot);
            return;
        }

        armedAt = Time.Unscaled;
        hud.Casting.OnArm(this);
    }

    private void TapAgain()
    {
        Disarm();
        if (Time.Unscaled - armedAt <= DoubleTap && HudCasting.AltCast(Slot))
            Cast(new AbilityAim(Alt: true));
    }

    private void Cast(AbilityAim aim)
    {
        DropVector();
        hud.Casting.CastAbility(Slot, aim);
    }

    private void DropVector()
    {
        vectorFrom = null;
        hud.Aiming.HideAim(this);
    }
}
