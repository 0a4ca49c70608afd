namespace Kelvo.Sim;

/// <summary>Makes an illusion of the owner for a share of its health.</summary>
[ItemBehaviour("item_riftshadow_prism")]
public sealed class RiftshadowPrismLogic : ItemLogic
{
    public override float HealthCost => Owner.Health * V("health_cost") / 100;

    public override void OnSpellStart()
    {
        var place = Owner.Position + Kit.Bearing(SimRandom.Value * 360) * KelvoUnits.U(2 * (Owner.HullRadius + Owner.CollisionPadding));
        var illusion = IllusionUnit.Spawn(
            Owner, place, Owner.Object.Rotation, V("duration"), V("outgoing_damage") + 100, V("incoming_damage") + 100);
        illusion.FindClearSpace();
        illusion.RestoreFull();
        Fx.On("particles/items6_fx/riftshadow_prism_end.qpcf", illusion);
        Owner.PlaySound("riftshadow_prism");
    }
}
