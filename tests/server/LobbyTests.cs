using Phase = Kelvo.Server.ServerLobby.Phase;

namespace Kelvo.Server.Tests;

public class LobbyTests : RoomTest
{
    [Fact]
    public void Only_the_host_rules_and_a_refused_wish_is_answered_to_its_sender()
    {
        OpenByCode();
        var host = Join();
        var guest = Join();
        Until(() => host.LobbiesSeen == 2 && guest.LobbiesSeen == 1);

        Ask(guest, LobbyCmdKind.SetSlot, 0);
        Ask(guest, LobbyCmdKind.SetDifficulty, 1);
        Ask(guest, LobbyCmdKind.Kick, MemberOf(host).Id);
        Ask(guest, LobbyCmdKind.Start);
        Assert.Equal((2, 2, Phase.Lobby), (host.LobbiesSeen, Room.Difficulty, Room.Current));

        Ask(host, LobbyCmdKind.SetDifficulty, 4);
        Ask(host, LobbyCmdKind.Kick, MemberOf(host).Id);
        Ask(host, LobbyCmdKind.SetSlot, 7);
        Assert.Equal([7, 1], host.Lobby.Members.Select(member => member.Slot));
        Assert.Equal(2, host.Lobby.Difficulty);

        host.Send(LobbyCmdKind.Kick, MemberOf(guest).Id);
        Until(() => !guest.Connected && host.Lobby.Members.Count == 1);
        Assert.Equal("Хозяин исключил из лобби", guest.Client.RejectText);
    }

    [Fact]
    public void A_private_lobby_evens_its_sides_waits_for_the_ready_and_plays_a_duel_without_bots()
    {
        OpenByTicket();
        var host = Join(user: 1, "WXYZ");
        var guest = Join(user: 2, "WXYZ");
        var third = Join(user: 3, "WXYZ");
        Assert.Equal([0, 5, 1], Server.Members.Select(member => member.Room.Slot));
        Assert.Equal(NetRejectReason.Private, Knock(ticket: Ticket(user: 4, Server.Port)).Client.RejectReason);
        Ask(guest, LobbyCmdKind.SetReady, 1);
        Leave(third);
        Until(() => host.Lobby.Members.Count == 2 && guest.Lobby.Members.Count == 2);

        Ask(host, LobbyCmdKind.Start);
        Assert.Equal(Phase.Lobby, Room.Current);
        Ask(guest, LobbyCmdKind.SetReady, 1);
        Pick(host, guest);

        Assert.Equal(MatchMode.Mid1v1, guest.Start!.Mode);
        Assert.Equal(
            [new(HeroOf(0), Team.Radiant, true, "User1"), new MatchStartPlayer(HeroOf(1), Team.Dire, true, "User2")],
            guest.Start.Players);
    }

    [Fact]
    public void A_private_lobby_that_everybody_has_left_is_open_again()
    {
        OpenByTicket();
        Leave(Join(user: 1, "WXYZ"));

        Join(user: 2);

        Assert.True(Room.Waiting);
    }

    [Fact]
    public void The_status_file_is_written_again_after_it_could_not_be()
    {
        Directory.CreateDirectory(In("status.json.tmp"));
        OpenByCode();
        Until(() => Lines.Any(line => line.Text.StartsWith("[Server] Не записать состояние")));

        Directory.Delete(In("status.json.tmp"));

        Until(() => RoomStatus.Read(In("status.json")) is { Phase: "Lobby" });
    }

    [Fact]
    public void The_status_file_tells_the_present_traffic_however_long_the_server_has_waited()
    {
        OpenByCode();
        Until(() => File.Exists(In("status.json")));
        Skip(36_000);
        var player = MemberOf(Join());

        Until(() =>
        {
            player.Pipe.Send(NetChannel.Unreliable, new byte[1000], 0, 1000);
            Skip(0.1);
            return Json.Parse(File.ReadAllText(In("status.json"))).Float("upKBs") > 1;
        });
    }

    [Fact]
    public void An_open_room_waits_a_minute_for_people_and_then_fills_with_bots()
    {
        OpenByTicket();
        var first = Join(user: 1);
        Until(() => first.Rules is not null);
        var second = Join(user: 2);
        Until(() => first.Rules!.Players.Count == 2);
        Leave(second);
        Join(user: 3);
        Assert.Equal(NetRejectReason.Private, Knock(ticket: Ticket(user: 4, Server.Port, "WXYZ")).Client.RejectReason);
        Until(() => RoomStatus.Read(In("status.json")) is { Phase: "Lobby", Room: "", Users: [1, 3] });

        Hurry(NetConfig.WaitForPlayers + 1);

        Until(() => RoomStatus.Read(In("status.json")) is { Phase: "Rules" } && first.Rules!.Players.Count == 10);
        Assert.Equal(8, first.Rules!.Players.Count(row => row.Bot));
        Assert.Equal(NetRejectReason.Started, Knock(ticket: Ticket(user: 5, Server.Port)).Client.RejectReason);
    }

    [Fact]
    public void A_bot_keeps_the_pick_seat_of_one_who_drops_and_the_pick_ends_with_the_last()
    {
        OpenByCode();
        var host = Join();
        var guest = Join();
        host.Send(LobbyCmdKind.Start);
        Until(() => guest.Rules is not null);

        Leave(guest);
        Assert.Equal(9, GameRules.Players.Count(player => player.Bot));
        guest = Join(token: guest.Client.Welcome.Token);
        Until(() => guest.Rules?.Players.Count(row => row.Bot) == 8);

        Leave(guest);
        Leave(host);
        Until(() => Room.Current == Phase.Lobby);
        Assert.Empty(Server.Members);
    }

    private void Ask(BareClient client, LobbyCmdKind kind, int argument = 0)
    {
        int seen = client.LobbiesSeen;
        client.Send(kind, argument);
        Until(() => client.LobbiesSeen > seen);
    }
}
