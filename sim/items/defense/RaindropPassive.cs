namespace Kelvo.Sim;

/// <summary>Spends a charge to take a fixed amount off a large magical hit.</summary>
[PassiveItem("item_infused_raindrop")]
public sealed class RaindropPassive : ItemPassive
{
    /// <summary>The damage that was last blocked, so that two raindrops never block the same one.</summary>
    private static int usedOn = -1;

    [ClearAtWorldStart]
    public static void Reset() => usedOn = -1;

    public override float MagicalConstantBlock(DamageInfo d)
    {
        if (!Ready || usedOn == Unit.DamageSerial || d.Amount < V("min_damage") || !Parent.IsEnemy(d.Attacker))
            return 0;

        usedOn = Unit.DamageSerial;
        StartItemCooldown();
        Parent.PlaySound("KELVO_Item.InfusedRaindrop");

        // Later, because the last charge takes this modifier off the unit whose damage is being worked out.
        SimDelay.After(0, SpendCharge);
        return V("magic_damage_block");
    }

    private void SpendCharge()
    {
        if (Item is { Owner: { } owner } item && owner == Parent)
            owner.Items.Consume(item);
    }
}
