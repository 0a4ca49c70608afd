namespace Kelvo.Sim;

/// <summary>A debuff of the orb hero that covers its bearer in rime.</summary>
public abstract class RimeDebuff : KitDebuff
{
    public const string Rime = "particles/status_fx/status_effect_frost.qpcf";
    public const int RimePriority = 10;

    public override string StatusEffect => Rime;
    public override int StatusEffectPriority => RimePriority;
}
