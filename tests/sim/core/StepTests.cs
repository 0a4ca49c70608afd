namespace Kelvo.Sim.Tests;

public sealed class StepTests : SimTest
{
    [Fact]
    public void The_same_seed_and_commands_give_the_same_five_minutes_also_in_a_later_match()
    {
        int first = PlayScriptedMatch(seed: 7);
        Assert.NotEqual(first, PlayScriptedMatch(seed: 8));
        Assert.Equal(first, PlayScriptedMatch(seed: 7));
    }

    [Theory]
    [InlineData(1, 1f / 60, 600, 300)]
    [InlineData(8, 0.25f, 1, 60)]
    [InlineData(0, 1, 5, 0)]
    public void Frames_become_steps_at_the_time_scale(float scale, float frame, int frames, int steps)
    {
        World.Manual = false;
        Time.Scale = scale;
        for (int i = 0; i < frames; i++)
            FrameLoop.Run(frame);
        FrameLoop.Run(0);
        Assert.Equal(steps, SimTime.Tick);
    }

    [Fact]
    public void The_horn_sounds_once_when_the_pre_game_ends()
    {
        var link = RecordingLink.For(null);
        World.BeginMatch(2);
        Run(4);
        var horn = Assert.Single(link.Snapshots, snapshot => snapshot.GameEvents.Exists(e => e.Kind == GameEventKind.GameStarted));
        Assert.Equal(60, horn.Tick);
    }

    [Fact]
    public void Of_two_who_act_at_once_each_is_the_first_half_of_the_time()
    {
        const int Steps = 400;
        List<string> acted = [];
        new SceneObject("one").Add(new Ticker(() => acted.Add("one"), SimPhase.Think));
        new SceneObject("other").Add(new Ticker(() => acted.Add("other"), SimPhase.Think));
        Step(Steps);
        Assert.InRange(acted.Where((_, i) => i % 2 == 0).Count(first => first == "one"), 0.4f * Steps, 0.6f * Steps);
    }

    [Fact]
    public void A_failing_object_command_and_link_harm_nobody_and_are_logged_twenty_times_for_each_place()
    {
        ExpectErrors();
        int stepErrors = SimLoop.Errors;
        int commandErrors = MatchServer.CommandErrors;
        int ticks = 0;
        new SceneObject("failing").Add(new Ticker(() => throw new InvalidOperationException()));
        new SceneObject("sound").Add(new Ticker(() => ticks++));
        var broken = RecordingLink.For(null);
        var sound = RecordingLink.For(null);
        broken.Broken = true;

        for (int i = 0; i < 50; i++)
        {
            broken.Send(GameCommand.Stop());
            sound.Send(GameCommand.Stop());
            GameEvents.Emit(new GameEvent { Kind = GameEventKind.Glyph, Value = i });
            Step();
        }

        Assert.Equal((50, 50), (ticks, sound.Answers.Count));
        Assert.Equal(Enumerable.Range(0, 50), sound.Snapshots.SelectMany(snapshot => snapshot.GameEvents).Select(e => e.Value));
        Assert.Equal(commandErrors + 50, MatchServer.CommandErrors);
        Assert.Equal(stepErrors + 150, SimLoop.Errors);
        Assert.Equal(3 * 20, Errors.Count(line => line.StartsWith("[Sim]")));
        Assert.Equal(20, Errors.Count(line => line.StartsWith("[MatchServer]")));
    }

    [Fact]
    public void Delayed_actions_run_in_the_order_of_scheduling_past_one_that_fails()
    {
        ExpectErrors();
        List<string> ran = [];
        SimDelay.After(0.02f, () => ran.Add("first"));
        SimDelay.After(0, () => throw new InvalidOperationException());
        SimDelay.After(0.01f, () => SimDelay.After(0, () => ran.Add("next step")));
        SimDelay.After(0, () => ran.Add("last"));
        Step();
        Assert.Equal(["first", "last"], ran);
        Step();
        Assert.Equal("next step", ran[^1]);
    }

    [Fact]
    public void Overlapping_units_share_the_push_whatever_their_place_in_a_crowd()
    {
        var crowd = Enumerable.Range(0, 21).Select(i => Creep(x: i * 500)).ToList();
        float hull = crowd[1].HullRadius;
        crowd[20].Position = At(500 + hull);
        GameWorld.Separate();
        Assert.Equal(500 - hull / 2, crowd[1].Position.X * KelvoUnits.FromOstra, 0.01f);
        Assert.Equal(2 * hull, KelvoUnits.Flat(crowd[1].Position, crowd[20].Position), 0.01f);
        Assert.Equal(At(1000), crowd[2].Position);
    }

    [Fact]
    public void A_push_on_a_slope_keeps_the_feet_on_the_ground_and_a_leap_above_it()
    {
        UseRealMap();
        var standing = Creep(x: 1850, z: -1100);
        var leaping = Creep(x: 1840, z: -1110);
        leaping.Position += Vector3.UnitY;
        float before = standing.Position.Y;
        GameWorld.Separate();
        Assert.NotEqual(before, standing.Position.Y, 0.01f);
        Assert.Equal(KelvoHeight.Sample(standing.Position), standing.Position.Y, 0.001f);
        Assert.Equal(KelvoHeight.Sample(leaping.Position) + 1, leaping.Position.Y, 0.001f);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(25)]
    [InlineData(50)]
    public void Pseudo_random_rolls_keep_their_rate_and_have_no_long_dry_spells(float chance)
    {
        var roller = new Prd();
        var hits = Enumerable.Range(0, 100_000).Where(_ => roller.Roll(chance)).ToList();
        Assert.Equal(chance, hits.Count / 1000f, 0.3f);
        Assert.True(hits.Zip(hits.Skip(1), (a, b) => b - a).Max() <= MathF.Ceiling(1 / Prd.CFor(chance / 100)));
    }

    private int PlayScriptedMatch(int seed)
    {
        UseRealMap(seed: seed);
        UseFog();
        string[] names = ["axe", "lina", "sniper", "juggernaut", "lion"];
        var links = Enumerable.Range(0, 10)
            .Select(i => new DiscardingLink(Hero(names[i % 5], i < 5 ? Team.Radiant : Team.Dire, x: i * 40 - 200, level: 3)))
            .ToList();
        var script = new Random(1);
        for (int second = 0; second < 300; second++)
        {
            var wander = GameCommand.MoveTo(At(script.Next(-900, 900), script.Next(-900, 900)));
            GameCommand[] commands = [wander, GameCommand.AttackAuto(AttackPriority.Heroes), GameCommand.Learn(0), GameCommand.Cast(0)];
            links.ForEach(link => MatchServer.Submit(link.Player, commands[script.Next(commands.Length)]));
            Run(1);
        }

        Assert.Contains(Unit.All, unit => unit is HeroUnit { Deaths: > 0 });
        return Unit.All.Aggregate(0, (sum, unit) => HashCode.Combine(sum, unit.Id, unit.Position, unit.Health, unit.Mana));
    }

    private sealed class Ticker(Action tick, SimPhase phase = SimPhase.World) : SimComponent
    {
        protected override SimPhase Phase => phase;

        public override void SimTick() => tick();
    }

    private sealed class DiscardingLink : IClientLink
    {
        public DiscardingLink(HeroUnit hero) => Player = MatchServer.AddPlayer(hero, bot: false, this).Id;

        public int Player { get; }

        public void Receive(Snapshot snapshot) => Snapshot.Return(snapshot);

        public void Feedback(GameCommand command, CommandResult result)
        {
        }
    }
}
