namespace Kelvo.Sim;

/// <summary>A debuff that covers its bearer in frost.</summary>
public abstract class FrostDebuff : KitDebuff
{
    public const string Frost = "particles/status_fx/status_effect_frost.qpcf";
    public const int FrostPriority = 10;

    public override string StatusEffect => Frost;
    public override int StatusEffectPriority => FrostPriority;
}
