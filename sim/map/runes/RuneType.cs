namespace Kelvo.Sim;

/// <summary>The kinds of runes; those before <see cref="Bounty"/> are the power runes.</summary>
public enum RuneType
{
    DoubleDamage,
    Haste,
    Illusion,
    Invisibility,
    Regeneration,
    Arcane,
    Shield,
    Bounty,
    Water,
    Wisdom,
}
