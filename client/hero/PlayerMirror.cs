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

    public float RespawnLeft => Alive ? 0 : respawn.Left;

    public bool IsLocal => Hero != 0 && Hero == GameClient.LocalHero;

    public void Apply(PlayerInfo row)
    {
        (Player, Hero, Npc, Team, Bot) = (row.Player, row.Hero, row.Npc, row.Team, row.Bot);
        (Alive, Level, NetWorth, HealthFrac) = (row.Alive, row.Level, row.NetWorth, row.HealthFrac);
        (Kills, Deaths, Assists, LastHits, Denies) = (row.Kills, row.Deaths, row.Assists, row.LastHits, row.Denies);
        respawn = new Countdown(row.RespawnLeft);
        row.Items.CopyTo(Items, 0);
    }
}
