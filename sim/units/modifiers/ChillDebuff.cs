namespace Kelvo.Sim;

/// <summary>The look of a unit slowed by cold.</summary>
public abstract class ChillDebuff : ItemDebuff
{
    public override string EffectName => "particles/generic_gameplay/generic_slowed_cold.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_frost.qpcf";
    public override int StatusEffectPriority => 10;
}
