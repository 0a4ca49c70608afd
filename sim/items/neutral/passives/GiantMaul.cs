namespace Kelvo.Sim;

/// <summary>Once per cooldown an attack is a critical strike that slows everything its target does.</summary>
[PassiveItem("item_giant_maul")]
public sealed class GiantMaulPassive : ItemPassive
{
    public override float CritPct(Unit target) => Ready && Parent.IsEnemy(target) ? V("crit_multiplier") : 0;

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (r.CritWinner != this || !r.Target.IsAlive || !Ready)
            return;

        Apply<GiantMaulDebuff>(r.Target, V("debuff_duration"));
        StartItemCooldown();
        r.Target.PlaySound("item_giants_maul.target");
    }
}

/// <summary>The maul's slow.</summary>
public sealed class GiantMaulDebuff : ItemDebuff
{
    public override string EffectName => "particles/items5_fx/giant_maul_debuff.qpcf";
    public override string StatusEffect => "particles/items5_fx/giant_maul_debuff_status_effect.qpcf";
    public override float AttackSpeedPct => -V("attack_slow");
    public override float CastTimePct => -V("cast_slow");
    public override float MoveSpeedPct => -V("movespeed_slow");
}
