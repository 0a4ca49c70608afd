namespace Kelvo.Sim;

/// <summary>Replaces the effects and sounds of a hero, its illusions and its summons by those of the look the hero wears.</summary>
public static class PersonaSwap
{
    /// <summary>The hero whose look applies to the unit.</summary>
    public static HeroUnit? HeroOf(Unit? unit) => unit switch
    {
        HeroUnit hero => hero,
        IllusionUnit illusion => illusion.Owner,
        ISummonedUnit summoned => summoned.Owner,
        _ => null,
    };

    public static string? Particle(Unit? unit, string? particle) =>
        !string.IsNullOrEmpty(particle) && HeroOf(unit) is { Def: not null } hero
            ? CosmeticsDef.SwapParticle(hero.Def.Name, hero.Appearance, particle)
            : particle;

    public static string? Sound(Unit? unit, string? sound) =>
        !string.IsNullOrEmpty(sound) && HeroOf(unit) is { Def: not null } hero
            ? CosmeticsDef.SwapSound(hero.Def.Name, hero.Appearance, sound)
            : sound;
}
