namespace Kelvo.Sim;

/// <summary>Broadcasts to every modifier of every unit, dead ones too, newest first.</summary>
public static class ModifierEvents
{
    public static void AbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target)
    {
        foreach (var modifier in Listeners(ModifierTrait.OnAbilityExecuted))
            modifier.OnAbilityExecuted(caster, ability, target);
    }

    public static void UnitDied(Unit victim, DamageInfo killingBlow)
    {
        foreach (var modifier in Listeners(ModifierTrait.OnUnitDied))
        {
            try
            {
                modifier.OnUnitDied(victim, killingBlow);
            }
            catch (Exception failure)
            {
                // The death must go on, or the victim would stand up again.
                SimLoop.Fault(modifier.GetType().Name, failure);
            }
        }
    }

    private static ModifierWalk Listeners(ModifierTrait hook)
    {
        var listeners = RentedList<Modifier>.Rent();
        foreach (var unit in Unit.All)
        {
            foreach (var modifier in unit.With(hook))
                listeners.Add(modifier);
        }
        return new ModifierWalk(listeners, oldestFirst: false);
    }
}
