namespace Kelvo.Sim;

/// <summary>Once per cooldown blocks some of a larger magical blow.</summary>
[PassiveItem("item_dandelion_amulet")]
public sealed class DandelionAmuletPassive : ItemPassive
{
    public override float MoveSpeedFlat => V("move_speed");
    public override float BonusMana => V("mana");

    public override float MagicalConstantBlock(DamageInfo d)
    {
        if (!Ready || d.Amount < V("min_damage"))
            return 0;

        StartItemCooldown();
        Parent.PlaySound("KELVO_Item.InfusedRaindrop");
        return V("magic_block");
    }
}
