namespace Kelvo.Sim;

/// <summary>A share of the mana of each cast comes back over some seconds.</summary>
[PassiveItem("item_spellslinger")]
public sealed class SpellslingerPassive : ItemPassive
{
    public override void OnAbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target)
    {
        if (caster != Parent || ability is null)
            return;
        if (Maths.RoundEven(ability.Def.ManaCost(ability.ValueLevel, ability.Owner) * V("mana_pct") / 100) is > 0 and var refund)
            Apply<SpellslingerRestore>(Parent, V("duration"))?.Add(refund);
    }
}

/// <summary>The mana on its way back.</summary>
public sealed class SpellslingerRestore : ItemModifier
{
    private float perTick;

    public float Left { get; private set; }

    public override float ThinkInterval => IntervalOf("restore_tickrate");

    /// <summary>Spreads this amount and what was left over the whole duration.</summary>
    public void Add(float mana)
    {
        Left += mana;
        perTick = Left / MathF.Max(1, V("duration") / ThinkInterval);
    }

    public override void OnThink()
    {
        float mana = MathF.Min(perTick, Left);
        if (mana <= 0)
            return;

        Left -= mana;
        Parent.GiveMana(mana);
        AlertTeam(OverheadAlertType.ManaAdd, Parent, mana);
    }
}
