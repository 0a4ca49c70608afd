namespace Kelvo.Sim;

/// <summary>Armour reduces physical damage, magic resistance magical damage, and nothing pure damage.</summary>
public enum DamageType
{
    Physical,
    Magical,
    Pure,
}
