namespace Kelvo.Sim;

/// <summary>Adds to the primary attribute, and heals with each attack.</summary>
[PassiveItem("item_possessed_mask")]
public sealed class PossessedMaskPassive : ItemPassive
{
    public override float Str => Stat(HeroAttribute.Strength);
    public override float Agi => Stat(HeroAttribute.Agility);
    public override float Int => Stat(HeroAttribute.Intellect);

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (!IsIllusion && IsEnemyFighter(r.Target))
            Parent.Heal(V("lifesteal"), Parent, Ability);
    }

    private float Stat(HeroAttribute attribute) => V("primary_attribute") * NeutralFx.PrimaryBonus(Parent, attribute, 1, 1 / 3f);
}
