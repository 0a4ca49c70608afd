namespace Kelvo.Sim;

/// <summary>One row of the scoreboard.</summary>
public sealed class PlayerInfo
{
    public readonly string?[] Items = new string?[HeroState.BagSlots];

    public int Player;
    public int Hero;
    public string? Npc;
    public Team Team;
    public bool Bot;
    public bool Alive;
    public int Level;
    public int Kills;
    public int Deaths;
    public int Assists;
    public int LastHits;
    public int Denies;
    public int NetWorth;
    public float RespawnLeft;

    /// <summary>Health as a fraction, or -1 when the viewer cannot see the hero.</summary>
    public float HealthFrac;
}
