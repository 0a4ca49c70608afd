namespace Kelvo.Sim;

/// <summary>A debuff that puts its bearer to flight.</summary>
public abstract class FearDebuff : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_lone_druid/lone_druid_savage_roar_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_lone_druid_savage_roar.qpcf";
    public override int StatusEffectPriority => 35;
    public override bool Feared => true;
}
