namespace Kelvo.Sim;

/// <summary>Catches the player's blow that would bring its owner low, and grants a moment in which no damage is taken or dealt.</summary>
[ItemBehaviour("item_aeon_disk")]
public sealed class AeonDiskLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new AeonDiskPassive();

    public override void OnPurchased() => Item.StartCooldown(V("initial_cooldown"));
}

/// <summary>Watches for the blow.</summary>
public sealed class AeonDiskPassive : ItemPassive
{
    public override float Absorb(DamageInfo d, float amount)
    {
        float spare = Parent.Health - Parent.MaxHealth * V("health_threshold_pct") / 100;
        if (amount <= 0 || amount <= spare || !Ready || d.Attacker == Parent || !PlayerOwned(d.Attacker))
            return amount;

        StartItemCooldown();
        Fx.On("particles/items4_fx/combo_breaker_spell.qpcf", Parent, Attachments.HitLocation)
            .Bind(0, Parent, Attachments.HitLocation)
            .Release();
        Parent.PlaySound("KELVO_Item.ComboBreaker");
        Parent.Dispel(DispelFlags.Strong);
        Parent.AddModifier(new AeonDiskBuff(), Parent, Ability, V("buff_duration"));
        return Math.Max(0, spare);
    }
}

/// <summary>The moment of truce.</summary>
public sealed class AeonDiskBuff : ItemModifier
{
    public override string StatusEffect => "particles/status_fx/status_effect_combo_breaker.qpcf";
    public override int StatusEffectPriority => 14;
    public override float StatusResistancePct => V("status_resistance");
    public override float DamageOutgoingMultPct => -100;

    public override bool NoDamage(DamageType type) => true;
}
