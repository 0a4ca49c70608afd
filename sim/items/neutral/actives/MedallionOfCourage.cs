namespace Kelvo.Sim;

/// <summary>Gives armour to an ally, or takes it from an enemy.</summary>
[ItemBehaviour("item_medallion_of_courage")]
public sealed class MedallionOfCourageLogic : ItemLogic
{
    public override bool AllowSelfTarget => false;

    public override UnitFilterResult CastFilterTarget(Unit target) => target == Owner ? UnitFilterResult.FailCustom : SpareImmune(target);

    public override string? CastFilterError(Unit target) => target == Owner ? CastErrors.CantCastOnSelf : null;

    public override void OnSpellStart()
    {
        if (Target is not { IsAlive: true } target)
            return;

        bool enemy = Owner.IsEnemy(target);
        if (enemy && Absorbed(target))
            return;

        Apply(target, new MedallionArmor(enemy), V("duration"));
        Owner.PlaySound("KELVO_Item.MedallionOfCourage.Activate");
        target.PlaySound(enemy ? "KELVO_Item.MedallionOfCourage.Enemy" : "KELVO_Item.MedallionOfCourage.Ally");
    }
}

/// <summary>The medallion's change of armour.</summary>
public sealed class MedallionArmor(bool enemy) : ItemModifier
{
    public override bool IsDebuff => enemy;
    public override float Armor => V(enemy ? "enemy_armor" : "ally_armor");

    public override string EffectName =>
        enemy ? "particles/items7_fx/medallion_of_valor_enemy.qpcf" : "particles/items7_fx/medallion_of_valor_friend.qpcf";
}
