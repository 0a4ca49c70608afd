using System.Text;

namespace Kelvo.Server;

// The facts of a finished match, gathered for the online service.
public sealed partial class ServerLobby
{
    private long matchStartedUnix;
    private int matchNo;

    /// <summary>As they were when the game was decided.</summary>
    private List<(NetMember? Member, MatchReporter.Seat Seat)> finalSeats = [];

    /// <summary>The simulation time of the game's end; the world runs on for a while after it.</summary>
    private float decidedAt;

    private static int? SlotOf(NetMember member) => member.Room is { Seat: not null, Slot: < Slots } data ? data.Slot : null;

    private void ReportMatch()
    {
        if (MatchReporter.Queue is not { } queue || Config is not { Mode: not MatchMode.Demo } config || Abandoned)
            return;

        try
        {
            var seats = finalSeats.ConvertAll(final => final.Seat with { InGame = final.Member is null || WasThere(final.Member) });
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

    /// <summary>Not for those who had gone when the game was decided, unless they have come back since.</summary>
    private static bool WasThere(NetMember member) => !member.Banned && (member.Connected || member.Room.SawGameOver);

    /// <summary>Humans sit in their slots; bots take the free ones of their side.</summary>
    private List<(NetMember? Member, MatchReporter.Seat Seat)> GatherSeats()
    {
        var bySlot = new SortedList<int, (NetMember? Member, MatchReporter.Seat Seat)>();
        foreach (var member in server.Members)
        {
            if (SlotOf(member) is { } slot && member.Room.Seat?.Player is { } player && Exists(player.Hero))
            {
                var result = MatchReporter.HeroResult.Of(player.Hero);
                float idle = player.IdleMax(SimTime.Now);
                bySlot.TryAdd(slot, (member, new(slot, result, Bot: false, UserId: member.UserId, Name: member.Name, MaxIdle: idle)));
            }
        }

        foreach (var player in MatchServer.Players)
        {
            if (!player.Bot || !Exists(player.Hero))
                continue;

            var side = player.Hero.Team;
            foreach (int slot in Enumerable.Range(0, Slots).Where(slot => TeamOf(slot) == side && !bySlot.ContainsKey(slot)).Take(1))
                bySlot.Add(slot, (null, new(slot, MatchReporter.HeroResult.Of(player.Hero), Bot: true)));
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
            Winner: Winner,
            Seed: SimRandom.Origin);
    }
}
