namespace Kelvo.Sim;

/// <summary>A chance to take a fixed amount off an attack.</summary>
[PassiveItem("item_vanguard", ItemRoll.Block)]
public sealed class DamageBlockPassive(ItemRoll roll) : ItemPassive
{
    public override Modifier DuplicateForIllusion => new DamageBlockPassive(roll);

    public override float PhysicalConstantBlock(DamageInfo d) =>
        Roll("block_chance", roll) ? V(Parent.IsMeleeNow ? "block_damage_melee" : "block_damage_ranged") : 0;
}
