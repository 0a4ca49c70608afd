namespace Kelvo.Sim;

/// <summary>A bundle of madstone, shared out as soon as a hero has it.</summary>
[ItemBehaviour(NeutralItems.Bundle)]
public sealed class MadstoneBundleLogic : ItemLogic
{
    public override void OnSpellStart() => NeutralItems.Apply(Owner, Item);
}

/// <summary>A bag with as much gold as it has charges.</summary>
[ItemBehaviour(Name)]
public sealed class GoldBagLogic : ItemLogic
{
    public const string Name = "item_furion_gold_bag";

    public override void OnSpellStart()
    {
        if (Item.Charges < 1)
            return;

        Owner.AddGold(Item.Charges);
        Rewards.Notify(Owner, Item.Charges, Owner.Position);
    }
}
