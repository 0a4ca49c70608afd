namespace Kelvo.Sim;

/// <summary>What the spider's auras share.</summary>
public static class BroodmotherFx
{
    public static bool OwnSpider(Unit unit, Unit hero) =>
        unit is BroodmotherSpiderlingUnit { IsAlive: true } spider && spider.Owner == hero;

    /// <summary>Lets the modifier last for another while without refreshing it, or adds it.</summary>
    public static void Keep<T>(Unit unit, Unit caster, AbilitySlot? slot, float linger) where T : Modifier, new()
    {
        if (unit.Find<T>(caster) is { } kept)
            kept.SetDuration(linger);
        else
            unit.AddModifier(new T(), caster, slot, linger);
    }
}
