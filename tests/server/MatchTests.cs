using Phase = Kelvo.Server.ServerLobby.Phase;

namespace Kelvo.Server.Tests;

public class MatchTests : RoomTest
{
    /// <summary>Nothing listens there, so a report stays in its queue.</summary>
    private const string NoService = "http://127.0.0.1:1/";

    [Fact]
    public void The_events_of_the_very_first_publish_arrive_with_their_names()
    {
        OpenByCode();
        var player = Join();
        var sounds = new List<string?>();
        player.Watch = snapshot => sounds.AddRange(snapshot.Events.Where(e => e.Kind == SimEventKind.Sound).Select(e => e.Name));
        Room.PhaseChanged += phase =>
        {
            if (phase == Phase.Loading)
                SimFx.Sound(Trees.CutSound, Vector3.Zero, team: Team.Radiant);
        };

        Play(player);

        Until(() => sounds.Contains(Trees.CutSound));
    }

    [Fact]
    public void A_player_may_taunt_whatever_the_settings_of_the_servers_machine_say()
    {
        OpenByCode();
        var player = Join();
        Play(player);
        var hero = PlayerOf(player).Hero!;

        player.Send(GameCommand.Taunt(TauntDef.Default(hero.Def.Name)!.Id));

        Assert.False(CosmeticsDef.Enabled);
        Until(() => hero.Orders.IsTaunting);
    }

    [Fact]
    public void Orders_arrive_although_both_ends_lose_a_third_of_all_datagrams()
    {
        OpenByCode();
        var player = Join();
        Play(player);
        var hero = PlayerOf(player).Hero!;
        var from = hero.Position;

        // The first picture comes in many datagrams, so that at such a loss it can take a minute.
        Until(() => player.Client.Pipeline?.Stats.Decoded > 10);
        Server.Simulate(lossPercent: 33);
        player.Client.Simulate(lossPercent: 33);

        player.Send(GameCommand.MoveTo(Vector3.Zero));

        Until(() => Vector3.Distance(from, hero.Position) > 1 && player.Client.Pipeline!.Metrics.CmdsShown == 1);
    }

    [Fact]
    public void The_world_waits_two_minutes_for_a_slow_loader()
    {
        OpenByCode();
        var quick = Join();
        Pick(quick, Join());
        quick.Send(NetMsg.MapLoaded);
        Until(() => Room.LoadedCount == 1);

        Hurry(NetConfig.LoadTimeout - 1 - Room.LoadTime);
        Assert.Equal((Phase.Loading, 1), (Room.Current, MatchServer.Tick));
        Hurry(2);
        Until(() => MatchServer.Tick > 1);
    }

    [Fact]
    public void Who_returns_during_a_pause_gets_the_hero_the_trees_and_a_picture_and_can_give_orders()
    {
        OpenByCode();
        var player = Join();
        Play(player);
        var hero = PlayerOf(player).Hero!;
        Trees.Cut(Trees.All[5]);
        var planted = Trees.CreateTemp(Vector3.Zero, 100);
        player.Send(GameCommand.Pause());
        Until(() => player.Client.Pipeline!.Pause.Paused);
        Leave(player);

        player = Join(token: player.Client.Welcome.Token);
        Until(() => player.Start is not null);
        player.Send(NetMsg.MapLoaded);
        Until(() => player.World is not null && player.Client.Pipeline is { Pause.Paused: true, Stats.Decoded: > 0 });

        Assert.Equal((true, hero.Def.Name), (player.Start!.InProgress, player.Start.Hero));
        Assert.Equal([5], Enumerable.Range(0, player.World!.TreeCount).Where(player.World.IsDead));
        Assert.Equal(planted.Index, player.World.Temp.Single().Index);

        var from = hero.Position;
        PauseRules.Tick(PauseRules.ForceUnpause);
        PauseRules.Tick(PauseRules.Countdown);
        Until(() => !player.Client.Pipeline!.Pause.Paused);
        player.Send(GameCommand.MoveTo(Vector3.Zero));
        Until(() => Vector3.Distance(from, hero.Position) > 1);
    }

    [Fact]
    public void Orders_move_only_the_own_hero_and_naming_an_unseen_unit_is_evidence()
    {
        OpenByCode();
        var cheat = Join();
        var other = Join();
        Play(cheat, other);
        var victim = PlayerOf(other).Hero!;
        var hidden = CreepUnit.Spawn("npc_kelvo_creep_goodguys_melee", Team.Dire, ServerMap.Spawn(Team.Dire));
        victim.Items.Give(ItemDef.Get("item_branches"));
        var place = victim.Position;

        cheat.Send(GameCommand.Interact(MapObject.All[0].Id));
        cheat.Send(GameCommand.MoveTo(Vector3.Zero) with { A = victim.Id, B = victim.Id, Flags = GameCommand.FlagSquadAndHero });
        cheat.Send(GameCommand.GiveItem(0, victim.Id));
        cheat.Send(GameCommand.Demo(default, victim.Id));
        cheat.Send(GameCommand.UseItemOnTree(0, hidden.Id));
        cheat.Send(GameCommand.Attack(hidden.Id));
        Until(() => SecurityLog.Total > 0);
        int tick = MatchServer.Tick;
        Until(() => MatchServer.Tick > tick + 15);

        // The other hero may have jostled it on its way.
        Assert.InRange(Vector3.Distance(place, victim.Position), 0, 1);
        Assert.True(victim.Items.Has("item_branches"));
        SecurityLog.Flush();
        var evidence = Json.Parse(File.ReadLines(SecurityLog.FilePath!).Single());
        Assert.Equal(("UnknownEntity", MemberOf(cheat).Id), (evidence.Str("kind"), evidence.Int("member")));
        Assert.StartsWith($"номер {hidden.Id} (CreepUnit) клиенту не присылали; стороне виден сейчас: нет, до героя ", evidence.Str("why"));
    }

    [Fact]
    public void Half_a_minute_after_the_game_is_over_it_is_reported_as_it_was_decided_and_everybody_is_told()
    {
        OpenByTicket(NoService);
        var stayer = Join(user: 1);
        var leaver = Join(user: 2);
        var hasty = Join(user: 3);
        Play(stayer, leaver, hasty);
        PlayerOf(stayer).Hero!.Kills = 3;
        PlayerOf(stayer).Hero!.Items.Give(ItemDef.Get("item_branches"));
        Leave(leaver);

        BuildingUnit.AllBuildings.Find(building => building is { Kind: BuildingKind.Ancient, Team: Team.Dire })!.Collapse(null);
        PlayerOf(stayer).Hero!.Kills++;
        Leave(hasty);
        Until(() => RoomStatus.Read(In("status.json")) is { Phase: "Match", Users: [] });
        Hurry(NetConfig.MatchEndDelay - 10);
        Assert.Equal(Phase.Match, Room.Current);
        Hurry(10);
        Until(() => stayer.Winner == Team.Radiant);
        var late = Join(token: leaver.Client.Welcome.Token);
        Until(() => late.Winner == Team.Radiant);

        string folder = MatchReporter.Queue!.Dir;
        MatchReporter.Stop();
        var report = Json.Parse(File.ReadAllText(Directory.GetFiles(folder).Single()));
        var seats = report["players"]!.Items;
        Assert.Equal($"{SecurityLog.Instance}-1", report.Str("matchId"));
        Assert.Equal((2, 2, false), (report.Int("winner"), report.Int("botLevel"), report.Has("lobby")));
        Assert.NotEqual(0, report.Int("seed"));
        Assert.Equal(Enumerable.Range(0, 10), seats.Select(seat => seat.Int("slot")));
        Assert.Equal([2, 2, 2, 2, 2, 3, 3, 3, 3, 3], seats.Select(seat => seat.Int("team")));
        Assert.Equal((1, 3, false), (seats[0].Int("userId"), seats[0].Int("kills"), seats[0].Bool("abandoned")));
        Assert.Equal("""["item_branches",null,null,null,null,null]""", $"{seats[0]["items"]}");
        Assert.Equal(("User2", true), (seats[1].Str("name"), seats[1].Bool("abandoned")));
        Assert.Equal(("User3", false), (seats[2].Str("name"), seats[2].Bool("abandoned")));
        Assert.Equal((true, false), (seats[3].Bool("bot"), seats[3].Has("abandoned")));
    }

    [Fact]
    public void Who_has_said_goodbye_after_the_end_or_is_new_is_told_when_the_room_closes_and_all_others_get_back()
    {
        OpenByCode();
        var done = Join();
        var crashed = Join();
        var fled = Join();
        Play(done, crashed, fled);
        SayGoodbye(fled);
        BuildingUnit.AllBuildings.Find(building => building is { Kind: BuildingKind.Ancient, Team: Team.Dire })!.Collapse(null);
        SayGoodbye(done);
        Leave(crashed);

        AssertOver(done);
        AssertOver(null);
        Join(token: crashed.Client.Welcome.Token);
        var back = Join(token: fled.Client.Welcome.Token);
        Until(() => back.Start is not null);
        back.Send(NetMsg.MapLoaded);
        Until(() => back.World is not null);
        SayGoodbye(back);
        AssertOver(back);
    }

    [Fact]
    public void A_server_that_is_stopped_reports_a_match_that_is_decided()
    {
        OpenByTicket(NoService);
        Play(Join(user: 1));
        Room.EndDecided();
        Assert.Equal(Phase.Match, Room.Current);

        BuildingUnit.AllBuildings.Find(building => building is { Kind: BuildingKind.Ancient, Team: Team.Dire })!.Collapse(null);
        Room.EndDecided();
        Assert.Equal(Phase.Ended, Room.Current);
        string folder = MatchReporter.Queue!.Dir;
        MatchReporter.Stop();
        Assert.Single(Directory.GetFiles(folder));
    }

    [Fact]
    public void A_match_that_everybody_has_left_ends_after_five_minutes_unreported()
    {
        OpenByTicket(NoService);
        var player = Join(user: 1);
        Pick(player);
        Leave(player);

        Hurry(NetConfig.ReconnectWindow - 1);
        Assert.Equal(Phase.Match, Room.Current);
        Hurry(2);

        Assert.Equal((Phase.Ended, Team.None), (Room.Current, Room.Winner));
        Assert.Empty(Directory.GetFiles(MatchReporter.Queue!.Dir));
    }

    private void SayGoodbye(BareClient player)
    {
        var member = MemberOf(player);
        player.Send(NetMsg.Bye, w => w.U8(LeaveReason.Left));
        Until(() => !member.Connected);
    }

    private void AssertOver(BareClient? player)
    {
        var refused = Knock(token: player?.Client.Welcome.Token ?? 0).Client;
        Assert.Equal(NetRejectReason.Started, refused.RejectReason);
        Assert.StartsWith("Матч окончен — комната закроется через ", refused.RejectText);
    }
}
