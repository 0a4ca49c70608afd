namespace Kelvo.Sim;

/// <summary>Lends its owner mana; the price in health is the definition's health cost.</summary>
[ItemBehaviour("item_soul_ring")]
public sealed class SoulRingLogic() : SelfBuffLogic<SoulRingBuff>("duration", "KELVO_Item.SoulRing.Activate");

/// <summary>Borrowed mana, beyond the maximum if need be; what is not spent in time is taken back.</summary>
public sealed class SoulRingBuff : UndispellableModifier
{
    private float unspent;
    private float extraPool;

    public override bool AllowMultiple => true;
    public override bool ExtraPool => true;
    public override float BonusMana => extraPool;

    public override void OnCreated()
    {
        unspent = V("mana_gain");
        extraPool = Math.Max(0, unspent + MathF.Floor(Parent.Mana) - Parent.MaxMana);
        AlertTeam(OverheadAlertType.ManaAdd, Parent, unspent);
        Parent.GiveMana(unspent);
    }

    public override void OnOwnerSpentMana(float amount)
    {
        unspent = Math.Max(0, unspent - amount);
        extraPool = Math.Max(0, extraPool - amount);
    }

    public override void OnDestroy() => Parent.BurnMana(Math.Max(unspent, Parent.Mana - Parent.MaxMana));
}
