namespace Kelvo.Sim;

/// <summary>Dispels the owner and keeps further debuffs off.</summary>
[ItemBehaviour("item_minotaur_horn")]
public sealed class MinotaurHornLogic() : SelfBuffLogic<MinotaurHornImmune>("duration", "KELVO_Item.MinotaurHorn.Cast")
{
    public override void OnSpellStart()
    {
        base.OnSpellStart();
        Owner.Dispel(DispelFlags.Debuffs);
        Owner.Find<InvokerDeafeningBlastDisarm>()?.Destroy();
    }
}

public sealed class MinotaurHornImmune : UndispellableModifier
{
    public override string EffectName => "particles/items5_fx/minotaur_horn.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_minotaur_horn.qpcf";
    public override bool DebuffImmune => true;
    public override float MagicResistPct => V("magic_resist");
    public override float ModelScalePct => V("model_scale");
}
