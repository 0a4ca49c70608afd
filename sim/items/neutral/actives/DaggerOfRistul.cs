namespace Kelvo.Sim;

/// <summary>Trades health for attack damage.</summary>
[ItemBehaviour("item_dagger_of_ristul")]
public sealed class DaggerOfRistulLogic() : SelfBuffLogic<RistulBuff>("duration", "KELVO_Item.SoulRing.Activate")
{
    public override Modifier CreateIntrinsic() => new RistulPassive();
}

public sealed class RistulPassive : ItemPassive
{
    public override float AttackSpeed => V("aspd");
}

public sealed class RistulBuff : ItemModifier
{
    public override bool IsPurgable => false;
    public override string EffectName => "particles/items5_fx/dagger_of_ristul.qpcf";
    public override float BonusDamage => V("bonus_damage");
}
