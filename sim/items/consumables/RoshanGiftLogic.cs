namespace Kelvo.Sim;

/// <summary>The boss's gift of the scepter's or the shard's effect.</summary>
[ItemBehaviour("item_ultimate_scepter_roshan", true)]
[ItemBehaviour("item_aghanims_shard_roshan", false)]
public sealed class RoshanGiftLogic(bool scepter) : ItemLogic
{
    public override bool CanCast => !(scepter ? Owner.HasScepter : Owner.HasShard);

    public override void OnSpellStart()
    {
        if (scepter)
        {
            Inv.AddItem(ItemDef.Get(ItemNames.ScepterBlessing));
            Fx.On("particles/items4_fx/scepter_aura.qpcf", Owner);
        }
        else
        {
            Owner.HasShard = true;
        }

        RemoveItem();
    }
}
