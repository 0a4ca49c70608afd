namespace Kelvo.Sim;

/// <summary>Spells hurt the players' units more.</summary>
[PassiveItem("item_partisans_brand")]
public sealed class PartisansBrandPassive : ItemPassive
{
    public override float SpellAmpVs(Unit target) =>
        PlayerOwned(target) || target is CreepUnit { PlayerOwner: not null } ? V("bonus_damage_pct") : 0;
}
