namespace Kelvo.Sim;

/// <summary>Sends its owner berserk.</summary>
[ItemBehaviour("item_mask_of_madness")]
public sealed class MaskOfMadnessLogic() : SelfBuffLogic<MadnessBerserk>("berserk_duration", "KELVO_Item.MaskOfMadness.Activate");

/// <summary>Faster attacks and feet at the price of armour and spells.</summary>
public sealed class MadnessBerserk : ItemModifier
{
    private bool melee;

    public override string EffectName => "particles/items2_fx/mask_of_madness.qpcf";
    public override bool Silenced => true;
    public override float Armor => -V("berserk_armor_reduction");
    public override float AttackSpeed => V("berserk_bonus_attack_speed");
    public override float MoveSpeedPct => V(melee ? "berserk_bonus_movement_speed_melee" : "berserk_bonus_movement_speed");
    public override float SlowResistancePct => V(melee ? "berserk_slow_resist_melee" : "berserk_slow_resist");

    public override void OnCreated() => melee = Parent.IsMeleeNow;

    public override void OnRefresh() => OnCreated();
}
