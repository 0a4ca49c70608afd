namespace Kelvo.Sim;

/// <summary>Gives a unit the abilities that its definition names.</summary>
public static class CreepPassives
{
    public static bool CreepType(Unit? unit) => unit is not (null or HeroUnit or IllusionUnit or BuildingUnit or WardUnit);

    /// <summary>Whether a creep that names the ability gets anything for it.</summary>
    public static bool Knows(string ability) => TraitOf(ability) is not null || ability == CreepSiege.Name || NeutralAbility.Has(ability);

    public static void Apply(Unit unit)
    {
        foreach (string name in unit.Def?.Abilities ?? [])
        {
            if (GameData.Ability(name) is { } def)
                Grant(unit, def);
        }
    }

    private static Func<AbilityDef, Modifier>? TraitOf(string ability) => ability switch
    {
        "creep_piercing" => static def => new CreepPiercing(def),
        "creep_irresolute" => static def => new CreepIrresolute(def),
        FlagbearerAuraEffect.AbilityName => static def => new FlagbearerAura(def),
        "neutral_upgrade" => static def => new NeutralUpgrade(def),
        _ => null,
    };

    private static void Grant(Unit unit, AbilityDef def)
    {
        if (TraitOf(def.Name) is { } trait)
        {
            unit.AddModifier(trait(def), unit, null, -1);
        }
        else if (unit is CreepUnit creep && NeutralAbility.Create(creep, def) is { } ability)
        {
            creep.Abilities.Add(ability);
            if (ability.CastByNeutralAI)
                creep.NeutralSpells.Add(ability);

            ability.Attach();
        }
    }
}

/// <summary>A hidden trait of a creep whose numbers come from an ability definition, without an ability slot behind it.</summary>
public abstract class CreepTrait(AbilityDef def) : Modifier
{
    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;

    protected AbilityDef Def => def;

    protected float Value(string key) => def.Value(key, 1);
}

/// <summary>Ranged creeps hit creeps harder, and heroes and siege creeps more softly.</summary>
public sealed class CreepPiercing(AbilityDef def) : CreepTrait(def)
{
    public override float AttackDamagePct(Unit target) => target switch
    {
        null => 0,
        _ when target.Find<CreepSiege>() is not null => Value("heavy_damage_penalty"),
        HeroUnit or IllusionUnit => Value("hero_damage_penalty"),
        BuildingUnit or WardUnit => 0,
        _ => Value("creep_damage_bonus"),
    };
}

/// <summary>Melee creeps hit heroes more softly.</summary>
public sealed class CreepIrresolute(AbilityDef def) : CreepTrait(def)
{
    public override float AttackDamagePct(Unit target) => target.LooksLikeHero ? Value("hero_damage_penalty") : 0;
}
