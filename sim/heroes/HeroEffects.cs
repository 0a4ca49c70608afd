namespace Kelvo.Sim;

/// <summary>The effects that heroes and their couriers share.</summary>
internal static class HeroEffects
{
    public const string LevelUp = "particles/generic_hero_status/hero_levelup.qpcf";
    public const string Respawn = "particles/generic_hero_status/respawn.qpcf";
}
