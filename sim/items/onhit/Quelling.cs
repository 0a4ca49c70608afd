namespace Kelvo.Sim;

/// <summary>Cuts a tree down; the item's attacks deal more to creeps.</summary>
[ItemBehaviour("item_quelling_blade", false)]
[ItemBehaviour("item_bfury", true)]
public sealed class ChopTreeLogic(bool cleaves) : ItemLogic
{
    public override Modifier CreateIntrinsic() => new QuellingPassive(cleaves);

    public override void OnSpellStart() => Trees.Cut(TargetTree);
}

/// <summary>Extra damage against creeps and, for the great axe, a cleave in melee.</summary>
public sealed class QuellingPassive(bool cleaves) : ItemPassive
{
    public override Modifier DuplicateForIllusion => new QuellingPassive(cleaves);

    public override float BonusDamageVs(Unit target)
    {
        if (!IsEnemyFighter(target) || target.LooksLikeHero)
            return 0;
        if (cleaves)
            return V(Parent.IsMeleeNow ? "quelling_bonus" : "quelling_bonus_ranged");
        return V(Parent.IsMeleeNow ? "damage_bonus" : "damage_bonus_ranged");
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        var target = r.Target;
        if (!cleaves || !Parent.IsMeleeNow || !IsEnemyFighter(target))
            return;

        float percent = V(target.LooksLikeHero ? "cleave_damage_percent" : "cleave_damage_percent_creep");
        Cleave.Do(Parent, target, r.Damage, percent, V("cleave_starting_width"), V("cleave_ending_width"), V("cleave_distance"), Ability);
        var facing = Maths.LookRotation(ItemFx.Heading(Parent.Position, target.Position, Parent.Object.Forward));
        Fx.On("particles/items_fx/battlefury_cleave.qpcf", Parent, rotation: facing);
        target.PlaySound("KELVO_Item.BattleFury");
    }
}
