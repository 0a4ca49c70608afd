namespace Kelvo.Sim;

/// <summary>All damage dealt is greater, until a death breaks the regalia and takes the enhancement with it.</summary>
[ItemBehaviour("item_divine_regalia")]
public sealed class DivineRegaliaLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new DivineRegaliaPassive();

    public override void OnItemOwnerDied(DamageInfo killingBlow, bool reincarnating)
    {
        if (reincarnating || Inv.Neutral != Item)
            return;

        Inv.DestroyNeutral(Item);
        if (ItemDef.Get("item_divine_regalia_broken") is { } broken)
            Inv.SetNeutral(new Item(broken, Owner), passive: false);
        Inv.DestroyNeutral(Inv.NeutralPassive);
    }
}

/// <summary>The regalia's damage.</summary>
public sealed class DivineRegaliaPassive : ItemPassive
{
    public override float DamageOutgoingMultPct => V("outgoing_damage");
}
