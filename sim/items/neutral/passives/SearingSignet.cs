namespace Kelvo.Sim;

/// <summary>The carrier's stronger spells set their victims on fire.</summary>
[PassiveItem("item_searing_signet")]
public sealed class SearingSignetPassive : ItemPassive
{
    public override void OnCreated() => ListenDamaged(OnAnyDamaged);

    private void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (damage.Attacker != Parent || damage is not { Type: DamageType.Magical, IsAttack: false, Reflection: false, Ability: { } spell })
            return;
        if (spell.Def.Is(AbilityBehavior.DontProcOtherAbilities) || !IsEnemyFighter(victim))
            return;
        if (amount < V("damage_threshold") || Parent.DistanceTo(victim) > V("max_range"))
            return;

        if (Apply<SearingSignetBurn>(victim, V("burn_duration")) is not null)
            victim.PlaySound("item_searing_signet.activate");
    }
}

/// <summary>The signet's fire.</summary>
public sealed class SearingSignetBurn : ItemDebuff
{
    public override string EffectName => "particles/items4_fx/searing_signet_fire_debuff.qpcf";
    public override float ThinkInterval => IntervalOf("burn_tickrate");

    public override void OnThink()
    {
        float whole = V("burn_damage") * (Parent.IsHero ? 1 : 1 - V("creep_penalty") / 100);
        if (Damage(Parent, whole / MathF.Max(1, V("burn_duration") / ThinkInterval), DamageType.Magical) is > 0 and var dealt)
            AlertTeam(OverheadAlertType.BonusSpellDamage, Parent, dealt);
    }
}
