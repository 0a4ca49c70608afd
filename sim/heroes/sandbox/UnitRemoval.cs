namespace Kelvo.Sim;

/// <summary>Takes a unit out of the world without a death, together with all that it keeps there.</summary>
internal static class UnitRemoval
{
    public static void Remove(Unit unit)
    {
        if (!Exists(unit))
            return;

        unit.Orders.InterruptCast();
        unit.Orders.Stop();
        if (unit is HeroUnit hero)
            Strip(hero);

        // What ends may leave something more behind, so each kind goes after those that can make it.
        foreach (var other in Unit.All.ToList())
            RemoveModifiers(other, of: unit);
        foreach (var thinker in Scenes.FindAll<ModifierThinker>().Where(thinker => thinker.Caster == unit).ToList())
            thinker.Kill();
        foreach (var follower in Unit.All.Where(other => other != unit && Follows(other, unit)).ToList())
            Remove(follower);

        unit.Object.Destroy();
    }

    private static void Strip(HeroUnit hero)
    {
        foreach (var dominated in Squad.Collect(hero, []).OfType<CreepUnit>())
            Remove(dominated);
        foreach (var item in hero.Items.Equipped.Append(hero.Items.Tp).ToList())
            hero.Items.Remove(item);
        hero.Items.Notify();
        foreach (var slot in hero.Abilities.ToList())
            hero.RemoveAbility(slot);
    }

    /// <summary>What a creep has summoned keeps the timer that ends it.</summary>
    private static void RemoveModifiers(Unit carrier, Unit of)
    {
        foreach (var modifier in carrier.WalkModifiers())
        {
            if (carrier == of || (modifier.Caster == of && modifier is not NeutralKillTimer))
                carrier.RemoveModifier(modifier);
        }
    }

    private static bool Follows(Unit unit, Unit master) => unit switch
    {
        IllusionUnit illusion => illusion.Owner == master || illusion.Source == master,
        CourierUnit courier => courier.Owner == master,
        ISquadUnit summon => summon.SquadOwner == master,
        _ => unit is ISummonedUnit summoned && summoned.Owner == master,
    };
}
