/*
 * Holds the client's copy of one scoreboard row, which Apply overwrites from a PlayerInfo and
 * MatchLog later turns into a row of the stored result.
 */
namespace Kelvo.Client;

/// <summary>One row of the scoreboard.</summary>
public sealed class PlayerMirror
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

    /// <summary>Health as a fraction, or -1 while the hero is out of sight.</summary>
    public float HealthFrac;

    private Countdown respawn;

    /// <summary>
    /// Alive wins over the countdown, so a living hero reads 0 whatever time the last row carried.
    /// </summary>
    public float RespawnLeft => Alive ? 0 : respawn.Left;

    /// <summary>
    /// The player number decides only while Hero is 0, and a number of 0 never matches, so a blank
    /// row is not taken for the local one.
    /// </summary>
    public bool IsLocal => Hero != 0 ? Hero == GameClient.LocalHero : Player != 0 && Player == GameClient.LocalPlayer;

    public void Apply(PlayerInfo row)
    {
        Player = row.Player;
        Hero = row.Hero;
        Npc = row.Npc;
        Team = row.Team;
        Bot = row.Bot;
        Alive = row.Alive;
        Level = row.Level;
        NetWorth = row.NetWorth;
        HealthFrac = row.HealthFrac;
        Kills = row.Kills;
        Deaths = row.Deaths;
        Assists = row.Assists;
        LastHits = row.LastHits;
        Denies = row.Denies;
        respawn = new Countdown(row.RespawnLeft);
        // Fills the existing array: more items than BagSlots would throw, and fewer would leave
        // old entries at the end.
        row.Items.CopyTo(Items, 0);
    }
}
