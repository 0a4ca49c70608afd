namespace Kelvo.Sim.Tests;

public sealed class CommandTests : SimTest
{
    [Fact]
    public void Orders_are_answered_only_when_they_fail_and_a_full_queue_drops_the_rest()
    {
        var hero = Hero("axe");
        var link = RecordingLink.For(hero);
        link.Send(GameCommand.MoveTo(At(100)));
        Step();
        Assert.Empty(link.Answers);

        Kill(hero);
        for (int i = 0; i <= MatchServer.QueueLimit; i++)
            link.Send(GameCommand.MoveTo(At(100)));
        Step();
        Assert.Equal(Enumerable.Repeat((CommandType.Move, CommandResult.Dead), MatchServer.QueueLimit), link.Answers);
    }

    [Fact]
    public void A_point_that_is_not_a_number_is_refused_whatever_the_command()
    {
        var hero = Hero("axe");
        var nowhere = new Vector3(float.NaN, 0, float.PositiveInfinity);
        var move = GameCommand.MoveTo(nowhere);
        GameCommand[] commands = [move, move.ForSquad(squadOnly: false), GameCommand.Teleport(nowhere), GameCommand.Ping(0, nowhere)];
        var link = RecordingLink.For(hero);
        Array.ForEach(commands, link.Send);
        Run(0.5f);

        Assert.Equal(At(0), hero.Position);
        Assert.Equal(3, link.Answers.Count(answer => answer.Item1 != CommandType.Ping));
        Assert.Empty(link.Snapshots.SelectMany(snapshot => snapshot.GameEvents));
    }

    [Fact]
    public void A_pause_holds_the_world_until_a_countdown_that_the_other_team_must_wait_for()
    {
        var pauser = RecordingLink.For(Hero("axe"));
        var other = RecordingLink.For(Hero("lina", Team.Dire, x: 3000));
        World.Manual = false;
        Assert.Equal(CommandResult.Ok, Ask(pauser, GameCommand.Pause()));
        Wait(3);
        Assert.Equal(CommandResult.NotYet, Ask(other, GameCommand.Resume()));
        Wait(2);
        Assert.Equal(CommandResult.Ok, Ask(other, GameCommand.Resume()));
        Wait(2.75f);
        Assert.Equal(0, SimTime.Tick);
        Wait(0.5f);
        Assert.NotEqual(0, SimTime.Tick);
        Assert.Equal(CommandResult.Cooldown, Ask(pauser, GameCommand.Pause()));
    }

    [Fact]
    public void A_pause_ends_by_itself_and_a_player_has_only_three()
    {
        var link = RecordingLink.For(Hero("axe"));
        for (int pause = 0; pause < PauseRules.Count; pause++)
        {
            Assert.Equal(CommandResult.Ok, Ask(link, GameCommand.Pause()));
            PauseRules.Tick(PauseRules.ForceUnpause);
            PauseRules.Tick(PauseRules.Countdown);
            Assert.False(PauseRules.Paused);
        }

        Assert.Equal(CommandResult.Failed, Ask(link, GameCommand.Pause()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_lets_the_stick_go_as_a_pause_begins_or_leaves_in_it_stands_after_it(bool leaves)
    {
        var hero = Hero("axe");
        var link = RecordingLink.For(hero);
        link.Send(GameCommand.MoveDir(Vector3.UnitX));
        Step();
        Assert.Equal(CommandResult.Ok, Ask(link, GameCommand.Pause()));
        link.Send(GameCommand.MoveDir(leaves ? Vector3.UnitZ : default));
        if (leaves)
            MatchServer.Unbind(MatchServer.PlayerOf(hero));
        PauseRules.Tick(PauseRules.ForceUnpause);
        PauseRules.Tick(PauseRules.Countdown);
        Step();
        Assert.False(hero.Orders.IsMoving);
    }

    [Fact]
    public void A_hero_and_his_squad_stop_when_his_player_leaves()
    {
        var hero = Hero("axe");
        var image = IllusionUnit.SpawnOf(hero, hero, At(200), Quaternion.Identity, 5, 100, 100)!;
        RecordingLink.For(hero).Send(GameCommand.MoveDir(Vector3.UnitX).ForSquad(squadOnly: false));
        Step();
        Assert.True(hero.Orders.IsMoving && image.Orders.IsMoving);

        MatchServer.Unbind(MatchServer.PlayerOf(hero));
        Step();
        Assert.False(hero.Orders.IsMoving || image.Orders.IsMoving);
    }

    [Fact]
    public void Pings_are_limited_and_stay_within_the_team()
    {
        var mine = RecordingLink.For(Hero("axe"));
        var theirs = RecordingLink.For(Hero("lina", Team.Dire, x: 3000));
        foreach (int kind in (int[])[PingServer.Kinds, 0, 1, 2, 3])
        {
            mine.Send(GameCommand.Ping(kind, At(5)));
            Run(0.1f);
        }

        Assert.Equal([0, 3], mine.Snapshots.SelectMany(snapshot => snapshot.GameEvents).Select(ping => ping.Value));
        Assert.Empty(theirs.Snapshots.SelectMany(snapshot => snapshot.GameEvents));
    }

    [Fact]
    public void A_hero_walks_to_a_dropped_item_unless_it_gets_another_order()
    {
        var hero = Hero("axe");
        var link = RecordingLink.For(hero);
        var item = GroundItem.Drop(ItemDef.Get("item_branches")!, At(600));
        link.Send(GameCommand.Pickup(item.Id));
        Run(0.5f);
        link.Send(GameCommand.Stop());
        Step();
        Assert.False(Pickups.HasOrder(hero));

        link.Send(GameCommand.Pickup(item.Id));
        link.Send(GameCommand.MoveTo(At(1000)));
        RunUntil(() => hero.WithinRadius(At(1000), 0));
        Assert.True(item.Available);

        link.Send(GameCommand.Pickup(item.Id));
        RunUntil(() => !item.Available);
        Assert.Contains(hero.Items.Bag, held => held?.Def == item.Def);
        Assert.Equal([item.Id], link.Last.Deleted);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_full_bag_is_told_at_once_or_on_arrival_when_it_has_filled_up_meanwhile(bool meanwhile)
    {
        var hero = Hero("axe");
        var link = RecordingLink.For(hero);
        var shield = GroundItem.Drop(ItemDef.Get(ItemNames.Aegis)!, At(600));
        if (meanwhile)
            link.Send(GameCommand.Pickup(shield.Id));
        Step();
        while (hero.Items.Give(ItemDef.Get("item_mekansm"))) { }
        if (!meanwhile)
            link.Send(GameCommand.Pickup(shield.Id));
        Run(3);
        Assert.Equal([(CommandType.Pickup, CommandResult.InventoryFull)], link.Answers);
        Assert.Equal(meanwhile, hero.Position != At(0));
        Assert.True(shield.Available);
    }

    private static CommandResult Ask(RecordingLink link, GameCommand command)
    {
        link.Send(command);
        return link.Answers[^1].Result;
    }

    private static void Wait(float seconds)
    {
        for (float waited = 0; waited < seconds; waited += 0.25f)
            FrameLoop.Run(0.25f);
    }
}
