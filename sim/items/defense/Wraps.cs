namespace Kelvo.Sim;

/// <summary>Gathers stacks over time, each with a burst of speed; a hit turns all of them into a barrier.</summary>
[PassiveItem("item_consecrated_wraps")]
public sealed class WrapsPassive : ItemPassive
{
    /// <summary>The damage that was last answered, so that two wraps never answer the same one.</summary>
    private static int usedOn = -1;

    /// <summary>The stacks at the last look; null before the first.</summary>
    private int? seen;

    public override float ThinkInterval => 0.1f;

    [ClearAtWorldStart]
    public static void Reset() => usedOn = -1;

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        bool counts = d.Attacker is not null && d.Attacker != Parent
            && (V("damage_must_be_player_owned_or_roshan") <= 0 || ItemFx.IsPlayerSource(d.Attacker));
        if (!counts || amount <= V("stack_threshold_damage") || usedOn == Unit.DamageSerial || Item is not { AbilityCharges: > 0 } item)
            return;

        usedOn = Unit.DamageSerial;
        Parent.AddModifier(new WrapsBarrier(), Parent, item, V("duration"))?.Left = V("barrier_per_stack") * item.AbilityCharges;
        Parent.PlaySound("KELVO_Item.Armlet.Activate");
        for (int stacks = item.AbilityCharges; stacks > 0; stacks--)
            item.StartCooldown(0);

        ShowStacks(item);
    }

    public override void OnThink()
    {
        if (Item!.AbilityCharges > seen)
        {
            Parent.AddModifier(new WrapsSpeedBuff(), Parent, Ability, V("duration"));
            Fx.On("particles/items8_fx/consecrated_wraps_stack.qpcf", Parent, Attachments.HitLocation).Release();
        }

        ShowStacks(Item);
    }

    private void ShowStacks(Item item)
    {
        seen = item.AbilityCharges;
        item.SetCharges(item.AbilityCharges);
    }
}

/// <summary>Takes damage of any kind.</summary>
public sealed class WrapsBarrier : BarrierModifier
{
    protected override DamageType? Stops => null;
}

/// <summary>The burst of speed from a new stack.</summary>
public sealed class WrapsSpeedBuff : ItemModifier
{
    public override float MoveSpeedPct => V("movement_speed_pct_on_stack_gain");
}
