namespace Kelvo.Sim;

/// <summary>Switches its parent's passives off.</summary>
public class BreakDebuff : UndispellableModifier
{
    public override bool IsDebuff => true;
    public override bool PassivesDisabled => true;
    public override string EffectName => "particles/items3_fx/silver_edge.qpcf";
}
