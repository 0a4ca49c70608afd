namespace Kelvo.Sim;

/// <summary>Dispels its owner and multiplies its lifesteal for a moment.</summary>
[ItemBehaviour("item_satanic")]
public sealed class SatanicLogic() : SelfBuffLogic<SatanicUnholy>("unholy_duration", "KELVO_Item.Satanic.Activate")
{
    public override void OnSpellStart()
    {
        base.OnSpellStart();
        Owner.Dispel(DispelFlags.Debuffs);
    }
}

/// <summary>The extra lifesteal.</summary>
public sealed class SatanicUnholy : UndispellableModifier
{
    public override string EffectName => "particles/items2_fx/satanic_buff.qpcf";
    public override float LifestealPct => V("unholy_lifesteal_percent");
}
