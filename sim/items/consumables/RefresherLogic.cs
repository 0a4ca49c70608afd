namespace Kelvo.Sim;

/// <summary>Ends the cooldowns of all abilities and, if its definition says so, of the other items in the bag.</summary>
[ItemBehaviour("item_refresher")]
[ItemBehaviour("item_refresher_shard")]
public sealed class RefresherLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        foreach (var slot in Owner.Abilities)
            slot.EndCooldown();

        foreach (var item in Inv.Bag)
        {
            if (item is { Logic: not RefresherLogic } && V("refresh_items") > 0)
                item.EndCooldown();
        }

        Sound("KELVO_Item.Refresher.Activate", Owner.Position);
        Fx.On("particles/items2_fx/refresher.qpcf", Owner, Attachments.HitLocation);
        if (Def.Consumable)
            SpendCharge();
    }
}
