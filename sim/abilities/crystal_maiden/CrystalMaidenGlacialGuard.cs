namespace Kelvo.Sim;

/// <summary>Mana spent on abilities turns into a barrier against physical damage.</summary>
[Ability("crystal_maiden_glacial_guard")]
public sealed class CrystalMaidenGlacialGuard : KitAbility
{
    protected override void Subscribe()
    {
        Owner.AbilityCast += OnCast;
        AtRemoval(() => Owner.AbilityCast -= OnCast);
    }

    private void OnCast(AbilitySlot slot, float mana)
    {
        if (mana > 0 && !Slot.IsBroken)
            Apply(Owner, new GlacialGuardBarrier { Left = V("mana_multiplier") * mana / 100 }, V("barrier_duration"));
    }
}

/// <summary>The barrier of one cast.</summary>
public sealed class GlacialGuardBarrier : BarrierModifier
{
    public override string StatusEffect => "particles/status_fx/status_effect_frost_armor.qpcf";
    public override int StatusEffectPriority => 3;
    public override bool AllowMultiple => true;

    protected override DamageType? Stops => DamageType.Physical;
}
