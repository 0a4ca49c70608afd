namespace Kelvo.Sim;

/// <summary>Only a glint on every hit; the item's worth is in its statistics.</summary>
[PassiveItem("item_falcon_blade")]
public sealed class FalconBladePassive : ItemPassive
{
    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (r.Target is not (BuildingUnit or WardUnit))
            Fx.On("particles/items_fx/occult_bracelet_hit.qpcf", Parent);
    }
}
