namespace Kelvo.Server.Tests;

public class AdmissionTests : RoomTest
{
    [Fact]
    public void The_build_is_checked_first_and_the_code_even_with_a_token()
    {
        OpenByCode();
        var outdated = NewClient();
        outdated.Client.Build = "0.0.1";
        outdated.Connect(Server.Port, "NOPE", "Old");
        Until(() => outdated.Answered);
        ulong token = Join().Client.Welcome.Token;

        AssertRefused(outdated, NetRejectReason.Version, $"Обнови игру (сервер: {NetConfig.Build}, протокол {NetConfig.Protocol})");
        AssertRefused(Knock("NOPE", token: token), NetRejectReason.Code, "Неверный код комнаты");
        Assert.Equal(1, SecurityLog.Count(SecurityEvent.BadCode));
    }

    [Fact]
    public void A_ticket_admits_once_and_only_here()
    {
        OpenByTicket();
        byte[] ticket = Ticket(user: 7, Server.Port);
        const string Invalid = "Билет недействителен — нажми «Играть» ещё раз";

        Assert.Equal("User7", MemberOf(Knock(ticket: ticket)).Name);
        AssertRefused(Knock(ticket: ticket), NetRejectReason.Ticket, "Билет уже использован — нажми «Играть» ещё раз");
        AssertRefused(Knock(ticket: Ticket(user: 8, Server.Port ^ 1)), NetRejectReason.Ticket, Invalid);
        AssertRefused(Knock(Code), NetRejectReason.Ticket, Invalid);
        Assert.Equal((1, 2), (SecurityLog.Count(SecurityEvent.TicketReplay), SecurityLog.Count(SecurityEvent.BadTicket)));
    }

    [ManyAddressesFact]
    public void A_server_answers_from_the_address_that_it_was_given()
    {
        const string Second = "127.0.0.2";
        Open(new ServerOptions { Address = Second });
        var client = NewClient().Client;
        client.Connect(Second, Server.Port, Code, "A");
        Until(() => client.State == NetClientState.Connected);
    }

    [Fact]
    public void A_ban_of_their_address_keeps_newcomers_out_but_no_member()
    {
        const int Home = 50;
        OpenByCode();
        var member = Knock(address: Home);
        Server.Ban(MemberOf(member).Ip!);
        var newcomer = NewClient(Home);
        newcomer.Connect(Server.Port, Code, "New");
        member.Send(LobbyCmdKind.SetDifficulty, 1);
        Until(() => member.Lobby.Difficulty == 1);

        Assert.True(Knock(token: member.Client.Welcome.Token, address: Home).Connected);
        Assert.False(newcomer.Answered);
        Skip(601);
        Until(() => newcomer.Connected);
    }

    [Fact]
    public void An_account_stays_one_member_whether_it_returns_by_token_or_with_a_stale_one()
    {
        OpenByTicket();
        var firstGame = Join(user: 7, "WXYZ").Client;
        var first = firstGame.Welcome;

        var byToken = Join(token: first.Token).Client.Welcome;
        Until(() => firstGame.SentAway);
        Assert.Equal("Вход с другого устройства", firstGame.RejectText);
        Assert.Equal("User7", Server.Members.Single().Name);
        var byTicket = Join(user: 7, "WXYZ", token: first.Token + 1).Client.Welcome;

        Assert.Equal(first, byToken);
        Assert.Equal(first.MemberId, byTicket.MemberId);
        Assert.NotEqual(first.Token, byTicket.Token);
        Assert.True(Server.Members.Single().Connected);
    }

    [ManyAddressesFact]
    public void Ten_get_in_although_all_knock_at_once_and_six_from_one_address()
    {
        OpenByCode();
        var family = Enumerable.Range(0, 7).Select(_ => Knock(address: 100)).ToList();
        var crowd = Enumerable.Range(0, 8).Select(_ => NewClient()).ToList();
        crowd.ForEach(client => client.Connect(Server.Port, Code, "Crowd"));
        Until(() => crowd.TrueForAll(client => client.Answered));

        AssertRefused(family[6], NetRejectReason.Full, "Нет мест");
        Assert.Equal(4, crowd.Count(client => client.Client.RejectReason == NetRejectReason.Full));
        Assert.Equal(Enumerable.Range(0, 10), Server.Members.Select(member => (int)member.Room.Slot));
    }

    [Fact]
    public void Twenty_bad_packets_expel_an_account_for_good()
    {
        OpenByTicket();
        var vandal = Join(user: 7, "WXYZ");
        vandal.Client.Pipe.Send(NetChannel.Unreliable, [], 0, 0);
        Until(() => SecurityLog.Total == 1);
        for (int i = 0; i < 5; i++)
        {
            vandal.Send((NetMsg)200);
            vandal.Send(NetMsg.LobbyCmd);
            vandal.Send((LobbyCmdKind)9);
            vandal.Send(new RulesCommand((RulesCommandType)9));
        }
        Until(() => !vandal.Connected);

        Assert.Equal(LeaveReason.Text(LeaveReason.Violation), vandal.Client.RejectText);
        Assert.Equal(
            "безопасность: событий 21 (Malformed 6, BadCommand 9, UnknownMessage 5, Expelled 1), потеряно строк 0",
            SecurityLog.LogLine());
        Assert.Equal(NetRejectReason.Ticket, Knock(token: vandal.Client.Welcome.Token).Client.RejectReason);
        Assert.Equal(NetRejectReason.Bad, Knock(ticket: Ticket(user: 7, Server.Port)).Client.RejectReason);
    }

    [Fact]
    public void A_member_who_takes_nothing_is_dropped_but_may_return()
    {
        OpenByCode();
        var deaf = Join();
        deaf.Client.Simulate(lossPercent: 100);
        for (int i = 0; i < 1200; i++)
            MemberOf(deaf).Pipe.Send(NetChannel.Reliable, new byte[1000], 0, 1000);

        Until(() => Server.BacklogKicks == 1 && Server.CountConnected() == 0);

        Assert.Equal((1, 0), (SecurityLog.Count(SecurityEvent.ReliableBacklog), Server.Kicked));
        Join();
    }

    private static void AssertRefused(BareClient client, NetRejectReason reason, string text) =>
        Assert.Equal((NetClientState.Rejected, reason, text), (client.Client.State, client.Client.RejectReason, client.Client.RejectText));
}
