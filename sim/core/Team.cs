namespace Kelvo.Sim;

/// <summary>The side something belongs to. As a filter or an audience, None means everybody.</summary>
public enum Team
{
    None = 0,
    Radiant = 2,
    Dire = 3,
    Neutral = 4,
}
