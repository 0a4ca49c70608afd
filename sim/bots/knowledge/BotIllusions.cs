namespace Kelvo.Sim;

/// <summary>What its enemies can know about something that looks like a hero.</summary>
public enum Likeness
{
    Real,
    Ambiguous,
    Illusion,
}

/// <summary>Tells heroes from illusions by what a watchful enemy would notice: damage taken and spells cast in plain sight.</summary>
public static class BotIllusions
{
    /// <summary>The heroes and illusions that have given themselves away and have been in sight ever since.</summary>
    private static readonly Dictionary<Unit, Likeness> inSight = [];

    private static int tick = -1;

    public static Likeness Of(Unit? unit) => unit is null ? Likeness.Ambiguous : inSight.GetValueOrDefault(unit, Likeness.Ambiguous);

    /// <summary>Known to be the real hero, or without any double that it could be mistaken for.</summary>
    public static bool TakenForReal(Unit unit) => Of(unit) switch
    {
        Likeness.Ambiguous => unit is HeroUnit && !HasDouble(unit),
        var known => known == Likeness.Real,
    };

    public static bool Tracked(Unit unit) => unit is HeroUnit or IllusionUnit;

    public static bool SeenByEnemies(Unit unit) => KelvoVision.Visible(unit, unit.Team == Team.Radiant ? Team.Dire : Team.Radiant);

    /// <summary>A hero that has just made illusions is lost among them.</summary>
    public static void OnIllusionsOf(Unit? source)
    {
        if (source is not null)
            inSight.Remove(source);
    }

    /// <summary>Whoever leaves the enemies' sight is ambiguous when it comes back. Works once a step.</summary>
    public static void Update()
    {
        if (tick == SimTime.Tick)
            return;

        tick = SimTime.Tick;
        foreach (var (unit, _) in inSight)
        {
            if (!unit.IsAlive || !SeenByEnemies(unit))
                inSight.Remove(unit);
        }
    }

    [ClearAtWorldStart]
    private static void Reset()
    {
        inSight.Clear();
        tick = -1;
    }

    [SubscribeOnce]
    private static void Hook()
    {
        Unit.AnyDamaged += OnDamaged;
        HeroController.AnySpellUsed += OnSpell;
    }

    private static bool HasDouble(Unit hero)
    {
        foreach (var other in UnitCensus.HeroLikes)
        {
            if (other != hero && other.Def == hero.Def && Of(other) != Likeness.Illusion)
                return true;
        }

        return false;
    }

    /// <summary>Settles an ambiguous unit that its enemies see; false when it is not one.</summary>
    private static bool Expose(Unit unit, Likeness truth) =>
        Tracked(unit) && unit.IsAlive && SeenByEnemies(unit) && inSight.TryAdd(unit, truth);

    private static void OnDamaged(Unit victim, DamageInfo damage, float amount) =>
        Expose(victim, victim is IllusionUnit ? Likeness.Illusion : Likeness.Real);

    private static void OnSpell(Unit caster, AbilitySlot slot, Unit? target)
    {
        if (!Expose(caster, Likeness.Real))
            return;

        foreach (var twin in Unit.All)
        {
            if (twin is IllusionUnit && twin.Def == caster.Def)
                Expose(twin, Likeness.Illusion);
        }
    }
}
