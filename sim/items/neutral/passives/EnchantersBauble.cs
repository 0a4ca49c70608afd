namespace Kelvo.Sim;

/// <summary>Strengthens the enhancement, and more for each craft through which it is kept.</summary>
[ItemBehaviour("item_enchanters_bauble")]
public sealed class EnchantersBaubleLogic : ItemLogic
{
    public int Stacks { get; private set; }

    /// <summary>The fraction that it adds to every value of the enhancement.</summary>
    public float Bonus => (V("enchantment_bonus_base") + V("enchantment_bonus_growth") * Stacks) / 100;

    public override bool HasActive => false;

    public override Modifier CreateIntrinsic() => new EnchantersBaublePassive(this);

    public override void OnKeptThroughCraft()
    {
        Stacks++;
        Inv.Notify();
    }
}

/// <summary>The bauble's share of the one enhancement that works through the item statistics.</summary>
public sealed class EnchantersBaublePassive(EnchantersBaubleLogic bauble) : ItemPassive
{
    public override float MoveSpeedFlat =>
        bauble.Inv.NeutralPassive is { Def.Name: FleetfootedEnchantment.Name } feet ? feet.Value("movespeed") * bauble.Bonus : 0;
}
