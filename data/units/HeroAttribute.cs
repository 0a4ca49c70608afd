namespace Kelvo.Data;

/// <summary>A hero's attribute; a universal hero's primary attribute is <see cref="All"/>.</summary>
public enum HeroAttribute
{
    Strength,
    Agility,
    Intellect,
    All,
}
