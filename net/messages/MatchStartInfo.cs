namespace Kelvo.Net;

public record struct MatchStartPlayer(string? Hero, Team Team, bool Human, string? Name);

/// <summary>What a player needs to load a match.</summary>
public sealed class MatchStartInfo
{
    public readonly List<MatchStartPlayer> Players = [];

    public int Player;
    public Team Team;
    public string? Hero;
    public MatchMode Mode;
    public byte Difficulty;

    /// <summary>The match is already running: the player returns to it.</summary>
    public bool InProgress;

    public bool IsReceiver(MatchStartPlayer player) => player.Human && player.Team == Team && player.Hero == Hero;

    /// <summary>Null for a bot.</summary>
    public string? NameOf(string? hero, Team team)
    {
        foreach (var player in Players)
        {
            if (player is { Human: true, Name.Length: > 0 } && player.Hero == hero && player.Team == team)
                return player.Name;
        }

        return null;
    }
}
