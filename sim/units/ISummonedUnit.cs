namespace Kelvo.Sim;

/// <summary>A unit that a hero brought into the world.</summary>
public interface ISummonedUnit
{
    HeroUnit? Owner { get; }
}
