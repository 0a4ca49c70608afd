namespace Kelvo.Sim;

/// <summary>Kills a creep at once for a fixed sum of gold.</summary>
[ItemBehaviour("item_hand_of_midas")]
public sealed class HandOfMidasLogic : ItemLogic
{
    /// <summary>The gold paid in place of the bounty when the blow is this item's; -1 for any other blow.</summary>
    public static int Gold(DamageInfo blow) => blow.Ability?.Logic is HandOfMidasLogic midas ? midas.Whole("bonus_gold") : -1;

    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(!target.Def.Name.StartsWith("npc_kelvo_necronomicon_warrior"));

    public override string CastFilterError(Unit target) => "kelvo_hud_error_cannot_transmute";

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true } target)
        {
            Fx.Between("particles/items2_fx/hand_of_midas.qpcf", target, Owner);
            target.TakeDamage(DamageInfo.Fatal(Owner, Slot));
            Owner.PlaySound("KELVO_Item.Hand_Of_Midas");
        }
    }
}
