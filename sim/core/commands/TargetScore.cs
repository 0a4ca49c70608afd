namespace Kelvo.Sim;

/// <summary>
/// Ranks the candidates for a cast or an attack that names nobody: the lowest score is chosen. The server decides by it, and the client
/// shows and foresees that decision.
/// </summary>
public static class TargetScore
{
    /// <summary>How far beyond its range a cast still looks for a target, in game units.</summary>
    public const float CastTolerance = 100;

    // Far above any distance on the map, so they rank candidates before distance does.
    private const float HeroWeight = 100_000;
    private const float SideWeight = 50_000;

    /// <summary>Heroes and their illusions come first, then the side that the cast is meant for, then who is nearest to the aim.</summary>
    public static float ForCast(float distance, bool looksLikeHero, bool meantForSide = true) =>
        distance + (looksLikeHero ? 0 : HeroWeight) + (meantForSide ? 0 : SideWeight);

    public static float ForAttack(AttackPriority priority, float distance, float health, bool isHero) => priority switch
    {
        AttackPriority.Weakest => health,
        AttackPriority.Heroes when isHero => distance - HeroWeight,
        _ => distance,
    };
}
