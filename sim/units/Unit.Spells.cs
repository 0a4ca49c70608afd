namespace Kelvo.Sim;

// What a spell meets when it reaches the unit, and the unit's proc rolls.
public partial class Unit
{
    /// <summary>How strongly a roll leans towards the outcome that is overdue.</summary>
    public const float PrdStrength = 0.35f;

    private Dictionary<int, float>? runningChances;

    public bool TryBlockSpell(Unit? caster)
    {
        foreach (var m in Hooks(ModifierTrait.TryBlockSpell, oldestFirst: true))
        {
            if (m.TryBlockSpell(caster))
                return true;
        }
        return false;
    }

    /// <summary>True when the spell was absorbed and must not take effect. A reflection alone does not stop it.</summary>
    public bool TriggerSpellAbsorb(
        Unit? caster, AbilitySlot? ability, bool tryReflect = true, bool ignoreBlock = false, bool silent = false)
    {
        if (!ignoreBlock)
        {
            if (tryReflect && ability is not { IsReflectedCopy: true })
                OfferReflection(caster, ability);
            if (TryBlockSpell(caster))
                return true;
        }
        if (!silent && caster is not null)
        {
            foreach (var m in caster.Hooks(ModifierTrait.OnSpellAppliedSuccessfully))
                m.OnSpellAppliedSuccessfully(this, ability);
        }
        return false;
    }

    /// <summary>A roll whose chance, kept per id, rises with misses and falls with hits. Id 0 rolls without memory.</summary>
    public bool RollPseudoRandom(float chancePct, int id)
    {
        if (chancePct is <= 0 or > 99)
            return chancePct > 0;
        if (id == 0)
            return SimRandom.Range(1, 101) <= chancePct;

        runningChances ??= [];
        float chance = runningChances.GetValueOrDefault(id, chancePct);
        bool hit = chance > SimRandom.Value * 100;
        runningChances[id] = chance + (hit ? chancePct - 100 : chancePct) * PrdStrength;
        return hit;
    }

    private void OfferReflection(Unit? caster, AbilitySlot? ability)
    {
        foreach (var m in Hooks(ModifierTrait.ReflectSpell, oldestFirst: true))
        {
            if (m.ReflectSpell(caster, ability))
                return;
        }
    }
}
