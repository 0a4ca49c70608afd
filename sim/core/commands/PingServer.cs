using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>Turns a player's map pings into game events for the team, a few per second at most.</summary>
public static class PingServer
{
    public const int Kinds = 4;
    public const float Rate = 4;
    public const float Burst = 1;

    private static readonly Dictionary<int, TokenBucket> buckets = [];

    public static CommandResult Handle(MatchServer.Player? player, GameCommand command)
    {
        if (player is null || !Exists(player.Hero) || command.A is < 0 or >= Kinds || !HeroController.Finite(command.V))
            return CommandResult.Failed;
        if (!CollectionsMarshal.GetValueRefOrAddDefault(buckets, player.Id, out _).Take(Rate, Burst, SimTime.Now))
            return CommandResult.ChatCooldown;

        var ping = GameEventFeed.About(GameEventKind.Ping, player.Hero);
        GameEvents.Emit(ping with { Value = command.A, Pos = command.V.Flat(), Audience = ping.Team });
        return CommandResult.Ok;
    }

    [ClearAtWorldStart]
    public static void Reset() => buckets.Clear();
}
