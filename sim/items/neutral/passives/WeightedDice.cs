namespace Kelvo.Sim;

/// <summary>Attack damage and the bounty of creeps are the best of several rolls.</summary>
[PassiveItem("item_weighted_dice")]
public sealed class WeightedDicePassive : ItemPassive
{
    public override float BaseAttackBonusMax => V("bonus_max_damage");
    public override int BaseDamageRolls => Math.Max(0, Whole("roll_count"));
    public override int CreepBountyRolls => BaseDamageRolls;
}
