namespace Kelvo.Sim;

/// <summary>Blocks some damage of every attack of a hero, and of some of the others.</summary>
[PassiveItem("item_poor_mans_shield")]
public sealed class PoorMansShieldPassive : ItemPassive
{
    public override float Agi => V("bonus_agility");

    public override float PhysicalConstantBlock(DamageInfo d)
    {
        if (d.Attacker is null or BuildingUnit || !(d.Attacker.LooksLikeHero || Roll("block_chance", ItemRoll.PoorMansShield)))
            return 0;
        return V(Parent.IsMeleeNow ? "damage_block_melee" : "damage_block_ranged");
    }
}
