namespace Kelvo.Sim;

/// <summary>The ability that every hero has: each level adds the same amount to all three attributes.</summary>
[Ability(Name)]
public sealed class AttributeBonus : AbilityLogic
{
    public const string Name = HeroDef.AttributeBonus;

    /// <summary>Hero levels between two levels of the bonus.</summary>
    public const int LevelsBetween = 2;

    public override void OnUpgrade() => Grant();

    public override void OnOwnerRespawned() => Grant();

    private void Grant()
    {
        if (Owner.Find<SpecialBonusAttributes>() is null)
            Owner.AddModifier(new SpecialBonusAttributes(), Owner, Slot, -1);
    }
}

/// <summary>The attributes given by <see cref="AttributeBonus"/>.</summary>
public sealed class SpecialBonusAttributes : Modifier
{
    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
    public override float Str => V("value");
    public override float Agi => V("value");
    public override float Int => V("value");
}
