namespace Kelvo.Sim;

/// <summary>Raises health and its maximum for a while.</summary>
[ItemBehaviour("item_essence_ring")]
public sealed class EssenceRingLogic() : SelfBuffLogic<EssenceRingBuff>("health_gain_duration", "KELVO_Item.EssenceRing.Cast")
{
    public override Modifier CreateIntrinsic() => new EssenceRingPassive();

    public override void OnSpellStart()
    {
        base.OnSpellStart();
        Owner.SetHealthNonLethal(Owner.Health + V("health_gain"));
    }
}

public sealed class EssenceRingPassive : ItemPassive
{
    public override float Int => V("bonus_int");
    public override float ManaRegen => V("mp_regen");
}

public sealed class EssenceRingBuff : ItemModifier
{
    public override string EffectName => "particles/items5_fx/essence_ring.qpcf";
    public override float BonusHealth => V("health_gain");
    public override bool ExtraPool => true;
}
