namespace Kelvo.Sim;

/// <summary>Magical spell damage goes on burning.</summary>
[Ability("lina_slow_burn")]
public sealed class LinaSlowBurn : KitAbility
{
    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    protected override void KeepPassives() => Keep<SlowBurnCrit>();

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (d.Type != DamageType.Magical || d.Ability == Slot || !LinaFierySoul.IsSpellHit(Owner, target, d))
            return;
        float seconds = V("burn_duration");
        float fullDamage = amount / MathF.Max(0.01f, 1 - target.MagicResist) / MathF.Max(0.01f, V("impact_damage_pct") / 100);
        Apply(target, new SlowBurnDebuff { PerTick = fullDamage * V("burn_damage_pct") / 100 / MathF.Max(1, seconds) }, seconds + 0.01f);
    }
}

/// <summary>One burn; those of separate hits run side by side.</summary>
public sealed class SlowBurnDebuff : KitDebuff
{
    public float PerTick;

    public override string EffectName => "particles/units/heroes/hero_jakiro/jakiro_liquid_fire_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_burn.qpcf";
    public override int StatusEffectPriority => 30;
    public override bool AllowMultiple => true;
    public override float ThinkInterval => 1;

    public override bool DispellableBy(bool strong) => false;

    // The hit that lit the burn was amplified already.
    public override void OnThink() => Damage(Parent, PerTick / MathF.Max(0.01f, 1 + (Caster?.SpellAmp ?? 0) / 100), DamageType.Magical);
}

/// <summary>Critical strikes against burning enemies.</summary>
public sealed class SlowBurnCrit : KitPassive
{
    public override float CritPct(Unit target) => target.Find<SlowBurnDebuff>(Parent) is null ? 0 : V("target_crit_multiplier");
}
