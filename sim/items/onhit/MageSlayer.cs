namespace Kelvo.Sim;

/// <summary>Attacks weaken the victim's spells and make it bleed.</summary>
[PassiveItem("item_mage_slayer")]
public sealed class MageSlayerPassive : ItemPassive
{
    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (CanBewitch(r.Target))
            Apply<MageSlayerDebuff>(r.Target, V("duration"));
    }
}

/// <summary>Weaker spells, and physical damage over time.</summary>
public sealed class MageSlayerDebuff : ItemDebuff
{
    public override string StatusEffect => "particles/items3_fx/status_effect_mage_slayer_debuff.qpcf";
    public override int StatusEffectPriority => 13;
    public override float SpellAmpPct => -V("spell_amp_debuff");
    public override float ThinkInterval => 0.5f;

    public override void OnThink()
    {
        float amount = V("dps") * ThinkInterval;
        AlertTeam(OverheadAlertType.BonusSpellDamage, Parent, amount);
        Damage(Parent, amount, DamageType.Physical);
    }
}
