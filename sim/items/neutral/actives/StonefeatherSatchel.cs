namespace Kelvo.Sim;

/// <summary>Holds rocks, for armour and a firm stand, or feathers, for speed; using it changes one for the other.</summary>
[ItemBehaviour("item_stonefeather_satchel")]
public sealed class StonefeatherSatchelLogic : ItemLogic
{
    public bool HoldsFeathers { get; private set; }

    public override string IconOverride => HoldsFeathers ? "stonefeather_satchel_feathers" : "stonefeather_satchel_rocks";

    public override Modifier CreateIntrinsic() => new SatchelPassive(this);

    public override void OnSpellStart()
    {
        HoldsFeathers = !HoldsFeathers;
        Inv.Notify();
        Fx.On(HoldsFeathers ? "particles/items8_fx/satchel_feathers.qpcf" : "particles/items8_fx/satchel_rocks.qpcf", Owner);
        Owner.PlaySound("item_stonefeather_satchel");
    }
}

/// <summary>What the satchel's load gives.</summary>
public sealed class SatchelPassive(StonefeatherSatchelLogic satchel) : ItemPassive
{
    public override float Armor => satchel.HoldsFeathers ? 0 : V("rocks_armor");
    public override float MoveSpeedFlat => satchel.HoldsFeathers ? V("feather_movespeed") : 0;

    public override float KnockbackAmpPct(Unit? source) => V("knockback_resistance") * (satchel.HoldsFeathers ? 1 : -1);
}
