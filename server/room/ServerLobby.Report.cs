using System.Text;

namespace Kelvo.Server;

// The facts of a finished match, gathered for the online service.
public sealed partial class ServerLobby
{
    private long matchStartedUnix;
    private int matchNo;

    /// <summary>The simulation time of the game's end; the world runs on for a while after it.</summary>
    private float decidedAt;

    private static int? SlotOf(NetMember member) => DataOf(member) is { Seat: not null, Slot: < Slots } data ? data.Slot : null;

    private void ReportMatch()
    {
        if (MatchReporter.Queue is not { } queue || Config is not { Mode: not MatchMode.Demo } config || Abandoned)
            return;

        try
        {
            var seats = GatherSeats();
            var match = GatherMatch(config, withBots: seats.Exists(seat => seat.Bot));
            string report = MatchReporter.Build(match, seats, MatchReporter.Security(server.Members, SlotOf));
            queue.Enqueue(match.Id, Encoding.UTF8.GetBytes(report));
            Log.Info($"[Server] Итог матча {match.Id}: {seats.Count} мест, {match.Duration} с — в очередь отправки бэкенду");
        }
        catch (Exception failure)
        {
            Log.Error($"[Server] Итог матча не собран: {failure}");
        }
    }

    /// <summary>Humans sit in their slots; bots take the free ones of their side.</summary>
    private List<MatchReporter.Seat> GatherSeats()
    {
        var bySlot = new SortedList<int, MatchReporter.Seat>();
        foreach (var member in server.Members)
        {
            if (SlotOf(member) is { } slot && DataOf(member).Seat?.Player is { } player && Exists(player.Hero))
            {
                bool inGame = !member.Banned && (member.Connected || DataOf(member).SawGameOver);
                bySlot.TryAdd(slot, new(slot, player.Hero, Bot: false, inGame, member.UserId, member.Name, player.IdleMax(decidedAt)));
            }
        }

        foreach (var player in MatchServer.Players)
        {
            if (!player.Bot || !Exists(player.Hero))
                continue;

            var side = player.Hero.Team;
            foreach (int slot in Enumerable.Range(0, Slots).Where(slot => TeamOf(slot) == side && !bySlot.ContainsKey(slot)).Take(1))
                bySlot.Add(slot, new MatchReporter.Seat(slot, player.Hero, Bot: true));
        }
        return [.. bySlot.Values];
    }

    private MatchReporter.Match GatherMatch(MatchConfig config, bool withBots)
    {
        int duration = (int)Math.Max(0, decidedAt - GameWorld.Instance!.StartTime);
        long endedAt = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        string id = $"{SecurityLog.Instance}-{++matchNo}";
        return new MatchReporter.Match(
            Id: MatchReportQueue.ValidId(id) ? id : $"{server.Port}-{matchStartedUnix}-{matchNo}",
            Port: server.Port,
            Version: server.Build,
            Mode: config.Mode,
            Lobby: LobbyCode,
            BotLevel: withBots ? config.BotDifficulty : null,
            StartedAt: matchStartedUnix,
            EndedAt: endedAt,
            Duration: duration,
            Winner: Winner);
    }
}
