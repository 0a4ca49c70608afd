namespace Kelvo.Sim;

/// <summary>The plain soul item; it keeps its charge when its effect does not take hold.</summary>
[ItemBehaviour("item_urn_of_shadows")]
public sealed class UrnLogic : SoulItemLogic
{
    protected override bool GainsSouls => !Inv.Has(SpiritVesselLogic.Name);

    public override void OnSpellStart()
    {
        if (Target is not { IsAlive: true } target)
            return;

        if (Bestow(target, Owner.IsEnemy(target) ? new UrnDamage() : new UrnHeal()))
            SpendCharge();

        Fx.Between("particles/items2_fx/urn_of_shadows.qpcf", Owner, target).Release();
        Owner.PlaySound("KELVO_Item.UrnOfShadows.Activate");
    }
}

/// <summary>The soul item that drains a share of an enemy's health and weakens its healing.</summary>
[ItemBehaviour(Name)]
public sealed class SpiritVesselLogic : SoulItemLogic
{
    public const string Name = "item_spirit_vessel";

    protected override bool ChargeOnOwnDeathAlways => true;

    public override void OnSpellStart()
    {
        Owner.PlaySound("KELVO_Item.SpiritVessel.Cast");
        if (Target is not { IsAlive: true } target)
            return;

        bool enemy = Owner.IsEnemy(target);
        Bestow(target, enemy ? new VesselDamage() : new VesselHeal());
        target.PlaySound(enemy ? "KELVO_Item.SpiritVessel.Target.Enemy" : "KELVO_Item.SpiritVessel.Target.Ally");
        SpendCharge();
        Fx.Between("particles/items4_fx/spirit_vessel_cast.qpcf", Owner, target).Release();
    }
}
