using System.Collections;

namespace Kelvo.Client.Tests;

/// <summary>The own hero on the real map, played over the simulated network.</summary>
public sealed class PredictionTests : IDisposable
{
    private const float Frame = 1f / 60;
    private const int Lte = 2;

    private readonly int errorsBefore = Log.ErrorCount;
    private HeroUnit hero = null!;
    private LoopbackNet net = null!;

    private static ClientEntity Me => ClientWorld.Me!;

    private static OwnMove OwnMove => GameClient.OwnMove!;

    /// <summary>
    /// A network that is slow, but always alike: whatever differs then is the prediction's fault. A packet comes between two frames,
    /// or the rounding of the clock would choose its frame.
    /// </summary>
    private static LoopbackProfile Steady => new() { Latency = 0.045f, Jitter = 0, Loss = 0 };

    public void Dispose()
    {
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
        NetTime.Source = null;
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Theory]
    [InlineData("open ground")]
    [InlineData("behind a tower")]
    [InlineData("in a tree")]
    [InlineData("in a tower")]
    [InlineData("in the fountain")]
    [InlineData("walled in")]
    public void The_hero_sets_off_at_once_and_comes_to_rest_where_the_server_has_it(string goal)
    {
        Play("axe");
        Vector3 Nearest(BuildingKind kind) => BuildingUnit.AllBuildings.Where(b => b.Kind == kind).MinBy(b => b.DistanceTo(hero))!.Position;
        var tower = Nearest(BuildingKind.Tower);
        var open = hero.Position - Vector3.Normalize(hero.Position.Flat()) * 9;
        var point = goal switch
        {
            "behind a tower" => tower + Vector3.Normalize(tower - hero.Position) * 5,
            "in a tree" => Trees.Nearest(hero.Position, 100)!.Position,
            "in a tower" => tower,
            "in the fountain" => Nearest(BuildingKind.Fountain),
            _ => open,
        };
        if (goal == "walled in")
            PlantRing(open);
        List<Vector3> way = [];
        KelvoNav.Path(hero.Position, KelvoNav.NearestWalkable(point, hero.Team, hero.Position), hero.Team, way);
        hero.Orders.SetYaw(KelvoTurn.YawOf(way.FirstOrDefault(point) - hero.Position));
        Wait(1);

        var start = Me.ViewPos;
        float pulled = OwnMove.Pulled;
        GameClient.Send(GameCommand.MoveTo(point));
        Wait(0.1f);
        Assert.True(Metres(start, Me.ViewPos) > 0.1f);
        Assert.Equal(start, Me.Position, (a, b) => Metres(a, b) < 0.01f);
        Assert.Equal(Activities.Run, Me.Anim!.CurrentActivity);

        WaitUntil(() => !OwnMove.Running);
        Wait(0.1f);
        var predictedRest = Me.ViewPos;
        WaitUntil(() => !OwnMove.Active);
        Wait(0.5f);
        Assert.InRange(Metres(predictedRest, hero.Position), 0, 0.03f);
        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
        Assert.InRange(OwnMove.Pulled - pulled, 0, 0.6f);
        Assert.Equal(Activities.Idle, Me.Anim.CurrentActivity);
    }

    [Fact]
    public void A_steered_hero_glides_without_a_jump()
    {
        Play("axe");
        float longest = 0;
        float pulled = OwnMove.Pulled;
        for (int frame = 0; frame < 300; frame++)
        {
            if (frame % 3 == 0)
                GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(frame * 2)));
            longest = MathF.Max(longest, StrideOfFrame());
        }

        GameClient.Send(GameCommand.MoveDir(Vector3.Zero));
        Wait(1.5f);
        Assert.InRange(longest, 0.9f, 1.7f);
        Assert.InRange(OwnMove.Pulled - pulled, 0, 4);
        Assert.False(OwnMove.Active);
        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
    }

    [Fact]
    public void A_click_shows_in_the_frame_after_its_own()
    {
        Play("axe", Steady);
        var start = Me.ViewPos;
        SendInNextFrame(GameCommand.MoveDir(-Vector3.Normalize(hero.Position.Flat())));
        FrameLoop.Run(SimTime.Dt);
        FrameLoop.Run(SimTime.Dt);
        Assert.True(Metres(start, Me.ViewPos) > 0.1f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Beside_a_trembling_stick_a_hero_is_shown_to_go_on_with_his_order_after_a_taunt_or_a_push(bool taunt)
    {
        Play("axe", Steady);
        var enemy = Victim(metres: 1.5f);
        Run();
        GameClient.Send(GameCommand.MoveTo(hero.Position + 15 * Vector3.UnitX));
        Wait(0.2f);
        hero.AddModifier<Modifier>(
            taunt ? new BerserkersCallTaunt() : new ForceStaffPush(-Vector3.UnitX, 550, 0.5f), enemy, null, taunt ? 1 : -1);
        Wait(1.5f);
        for (int frame = 0; frame < 60; frame++)
        {
            if (frame % 6 == 0)
                GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(frame % 12 - 3)));
            Wait(Frame);
        }

        Assert.InRange(MathF.Abs(Me.ViewPos.Z - hero.Position.Z), 0, 0.5f);
    }

    [Fact]
    public void A_stick_that_was_let_go_during_a_death_is_forgotten()
    {
        Play("axe", Steady);
        var way = -Vector3.Normalize(hero.Position.Flat());
        GameClient.Send(GameCommand.MoveDir(way));
        Wait(0.5f);
        hero.Kill(default);
        Wait(1);
        hero.Respawn(buyback: false);
        Wait(1);

        var start = Me.ViewPos;
        GameClient.Send(GameCommand.MoveDir(way));
        Wait(0.1f);
        Assert.True(Metres(start, Me.ViewPos) > 0.1f);
    }

    [Fact]
    public void A_long_frame_takes_a_running_hero_along_and_leaves_one_who_sets_off_only_then()
    {
        Play("axe", Steady);
        var way = -Vector3.Normalize(hero.Position.Flat());
        SendInNextFrame(GameCommand.MoveDir(way));
        var start = Me.ViewPos;
        StallFor(1);
        Assert.InRange(Metres(start, Me.ViewPos), 0, 0.2f);

        Wait(1);
        float ahead = Metres(hero.Position, Me.ViewPos);
        StallFor(1);
        Wait(0.5f);
        Assert.InRange(Metres(hero.Position, Me.ViewPos), ahead - 0.3f, ahead + 0.3f);
    }

    [Fact]
    public void A_long_frame_is_not_held_against_the_network()
    {
        Play("axe", Steady);
        new SceneObject(nameof(NetSession)).Add<NetSession>();
        Wait(10);
        for (int step = 0; step < SimTime.Rate; step++)
            GameWorld.Instance!.Step();

        // The server has had its second, and must not step again in the client's frame.
        Time.Scale = 0;
        FrameLoop.Run(1);
        Time.Scale = 1;
        Wait(6);
        Assert.Equal(NetConfig.BufferTicksMin, net.Client.Playout.Target);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0.03f)]
    public void A_running_hero_is_shown_where_the_server_has_him_after_an_order_in_a_pause(float secondsBeforeItsEnd)
    {
        Play("axe", Steady);
        void Tell() => net.Link.SendPause(PauseRules.Info(MatchServer.Players[0].Id));
        PauseRules.Changed += Tell;
        var way = -Vector3.Normalize(hero.Position.Flat());
        GameClient.Send(GameCommand.MoveDir(way));
        GameClient.Send(GameCommand.Pause());
        Wait(PauseRules.MinPaused + 0.2f);
        GameClient.Send(GameCommand.Resume());
        Wait(2 * net.Profile.Latency + PauseRules.Countdown - secondsBeforeItsEnd);
        GameClient.Send(GameCommand.MoveTo(hero.Position + 10 * way.RotatedY(90)));
        Wait(secondsBeforeItsEnd + 1);
        PauseRules.Changed -= Tell;

        Assert.False(PauseRules.Paused);
        Assert.InRange(Vector3.Dot(Me.ViewPos - hero.Position, way.RotatedY(90)), -0.1f, 0.1f);
    }

    [Theory]
    [InlineData(10, false)]
    [InlineData(60, true)]
    public void A_hero_on_his_way_is_shown_to_follow_only_a_real_turn_of_the_stick(float degrees, bool follows)
    {
        Play("axe", Steady);
        var way = -Vector3.Normalize(hero.Position.Flat());
        GameClient.Send(GameCommand.MoveDir(way));
        Wait(0.5f);
        GameClient.Send(GameCommand.MoveTo(hero.Position + 10 * way.RotatedY(90)));
        Wait(0.5f);

        var start = Me.ViewPos;
        GameClient.Send(GameCommand.MoveDir(way.RotatedY(degrees)));
        Wait(0.2f);
        Assert.Equal(follows, Vector3.Dot(Me.ViewPos - start, way) > 0.1f);
    }

    [Fact]
    public void A_hero_who_is_moved_far_while_the_stick_is_held_is_shown_to_run_on()
    {
        Play("axe", Steady);
        var way = -Vector3.Normalize(hero.Position.Flat());
        GameClient.Send(GameCommand.MoveDir(way));
        Wait(0.5f);
        hero.Teleport(hero.Position + 6 * way);
        Wait(1);
        Assert.InRange(Metres(hero.Position, Me.ViewPos), 0, 0.3f);
    }

    [Fact]
    public void A_hero_who_is_steered_just_as_he_lands_sets_off_from_there()
    {
        Play("axe", Steady);
        var way = -Vector3.Normalize(hero.Position.Flat());
        GameClient.Send(GameCommand.MoveDir(way));
        Wait(0.5f);
        hero.AddModifier(new StunModifier(), hero, null, 0.6f);
        for (int frame = 0; frame < 36; frame++)
        {
            hero.Position = KelvoHeight.Snap(hero.Position + way * 0.4f);
            Wait(Frame);
        }

        WaitUntil(() => Me.Activity == Activities.Run);
        GameClient.Send(GameCommand.MoveDir(way.RotatedY(5)));
        float ahead = 0;
        for (int frame = 0; frame < 30; frame++)
        {
            Wait(Frame);
            ahead = MathF.Max(ahead, Vector3.Dot(Me.ViewPos - hero.Position, way));
        }

        Assert.InRange(ahead, 0, 1);
    }

    [Fact]
    public void Each_swing_of_an_attack_order_is_shown_and_heard_once()
    {
        Play("axe");
        var victim = Victim(metres: 6);
        int serverSounds = 0;
        void Count(SimEvent e) => serverSounds += e.Entity == hero.Id && e.Name?.EndsWith(".PreAttack") == true ? 1 : 0;
        ClientWorld.EventReceived += Count;
        GameClient.Send(GameCommand.Attack(victim.Id));
        int shownSwings = CountStarts(Activities.Attack, until: () => serverSounds == 4);
        ClientWorld.EventReceived -= Count;

        Assert.Equal((4, 4, 4), (shownSwings, OwnMove.Actions.PredictedSwings, OwnMove.Actions.MatchedSwings));

        // Every sound that was played ahead has swallowed the server's.
        Assert.False(OwnMove.Actions.SwallowPreAttack());
    }

    [Theory]
    [InlineData("nevermore_shadowraze1", 0)]
    [InlineData("nevermore_shadowraze1", 2)]
    [InlineData("nevermore_requiem", -1)]
    public void A_cast_starts_at_once_plays_once_and_the_steered_hero_runs_on_after_it(string name, int ticksLater)
    {
        Play("nevermore", Steady);
        var spell = Learn(name);
        var way = -Vector3.Normalize(hero.Position.Flat());
        GameClient.Send(GameCommand.MoveDir(way));
        Wait(1);

        float pulled = OwnMove.Pulled;
        net.Profile.Latency += ticksLater * SimTime.Dt;
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell), way));
        Wait(Frame);
        GameClient.Send(GameCommand.MoveDir(way.RotatedY(5)));
        Wait(0.1f);
        string activity = Me.Anim!.CurrentActivity!;
        Assert.False(Activities.IsBase(activity));

        float end = Time.Now + 1.5f;
        Assert.Equal(0, CountStarts(activity, until: () => Time.Now > end));
        Assert.Equal((false, true, 1), (spell.IsReady, OwnMove.Running, OwnMove.Actions.MatchedCasts));

        // A late cast costs the way of its delay twice: when the hero stops, and when it runs on.
        Assert.InRange(OwnMove.Pulled - pulled, 0, 1.2f);
    }

    [Fact]
    public void A_bite_is_shown_to_begin_once_although_the_answer_takes_longer_than_its_cast_point()
    {
        Play("pudge", Steady with { Latency = 0.145f });
        var spell = Learn("pudge_dismember");
        var victim = Victim(metres: 2);
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell), default, victim.Id));
        float end = Time.Now + 1.5f;
        Assert.Equal(1, CountStarts(spell.Def.CastAnimation!, until: () => Time.Now > end));
        Assert.Equal(spell.Def.Raw["AbilityChannelAnimation"]!.Text, Me.Anim!.CurrentActivity);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(1)]
    public void A_channel_is_shown_until_the_server_ends_it_whatever_is_used_in_vain_meanwhile(float later)
    {
        Play("tinker", Steady with { Latency = 0.145f });
        var spell = Learn("tinker_rearm");
        var other = Learn("tinker_march_of_the_machines");
        hero.Items.Give(ItemDef.Get("item_cyclone"));
        Wait(0.5f);
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell)));
        Wait(later);
        GameClient.Send(GameCommand.UseItem(0));
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(other), Vector3.UnitZ));
        WaitUntil(() => GameClient.Hero.Channel is not null);
        string channel = spell.Def.Raw["AbilityChannelAnimation"]!.Text!;
        WaitUntil(() => GameClient.Hero.Channel is null || Me.Anim!.CurrentActivity != channel);
        Assert.Null(GameClient.Hero.Channel);
        Wait(0.1f);
        Assert.Equal(Activities.Idle, Me.Anim!.CurrentActivity);
    }

    [Fact]
    public void Who_stops_a_channel_is_shown_to_stand_from_then_on()
    {
        Play("tinker", LoopbackProfile.FromSetting(Lte)! with { Seed = 5 });
        var spell = Learn("tinker_rearm");
        Wait(0.5f);
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell)));
        Wait(1);
        GameClient.Send(GameCommand.Stop());
        for (int frame = 0; frame < 60; frame++)
        {
            Wait(Frame);
            Assert.Equal(Activities.Idle, Me.Anim!.CurrentActivity);
        }
    }

    [Theory]
    [InlineData("juggernaut_blade_fury", JuggernautBladeFury.SpinActivity)]
    [InlineData("juggernaut_omni_slash", JuggernautOmniSlash.SlashActivity)]
    public void A_hero_who_spins_or_slashes_is_shown_to_do_so_while_he_is_steered(string name, string activity)
    {
        Play("juggernaut", Steady);
        var spell = Learn(name);
        var enemy = ServerMap.SpawnHero("npc_kelvo_hero_axe", Team.Dire, KelvoHeight.Snap(new Vector3(0, 0, -2)));
        Run();
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell), Vector3.UnitZ, enemy.Id));
        Wait(1);
        for (int turn = 0; turn < 10; turn++)
        {
            GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(turn * 5)));
            Wait(0.1f);
            Assert.Equal(activity, Me.Anim!.CurrentActivity);
        }
    }

    [Fact]
    public void A_hurt_hero_limps_soon_after_it_has_set_off()
    {
        Play("axe");
        Wait(1);
        hero.Health = 1;
        GameClient.Send(GameCommand.MoveDir(-hero.Position));
        Wait(1);
        Assert.True(OwnMove.Active);
        Assert.Equal("RUN+injured", Me.Anim!.CurrentClip);
    }

    [Fact]
    public void A_hero_that_the_server_holds_is_taken_back_and_shown_stunned()
    {
        Play("axe");
        GameClient.Send(GameCommand.MoveDir(-hero.Position));
        Wait(1);
        hero.AddModifier(new StunModifier(), hero, null, 3);
        Wait(1.2f);

        Assert.Equal((false, Activities.Disabled), (OwnMove.Active, Me.Anim!.CurrentActivity));
        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
    }

    [Theory]
    [InlineData("lina", "lina_light_strike_array", 0)]
    [InlineData("lina", "lina_light_strike_array", 0.3f)]
    [InlineData("pudge", "pudge_meat_hook", 0.2f)]
    [InlineData("crystal_maiden", "crystal_maiden_freezing_field", 0.2f)]
    public void A_steered_hero_who_is_stunned_just_as_he_casts_is_shown_stunned(string name, string ability, float later)
    {
        Play(name, Steady);
        var spell = Learn(ability);
        Run();
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell), Vector3.UnitZ));
        Wait(later);
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(5)));
        hero.AddModifier(new StunModifier(), hero, null, 1.5f);
        Wait(1);

        Assert.Equal(Activities.Disabled, Me.Anim!.CurrentActivity);
        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
    }

    [Fact]
    public void A_steered_hero_is_shown_stunned_for_a_moment_and_not_taken_back()
    {
        Play("axe", Steady with { Latency = 0.145f });
        Run();
        float back = 0;
        int stunned = 0;
        for (int frame = 0; frame < 90; frame++)
        {
            if (frame % 6 == 0)
                GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(frame % 12 - 3)));
            if (frame == 20)
                hero.AddModifier(new StunModifier(), hero, null, 0.3f);
            float before = Me.ViewPos.Z;
            Wait(Frame);
            back += MathF.Max(0, before - Me.ViewPos.Z);
            stunned += Me.Anim!.CurrentActivity == Activities.Disabled ? 1 : 0;
        }

        Assert.InRange(back, 0, 0.2f);
        Assert.InRange(stunned * Frame, 0.2f, 0.4f);
    }

    [Fact]
    public void A_swing_ordered_in_a_brief_stun_is_seen()
    {
        Play("axe", Steady with { Latency = 0.145f });
        var enemy = Victim(metres: 8);
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitX));
        Wait(0.5f);
        hero.AddModifier(new StunModifier(), hero, null, 0.3f);
        Wait(0.25f);
        GameClient.Send(GameCommand.Attack(enemy.Id));
        float unhurt = enemy.Health;
        WaitUntil(() => enemy.Health < unhurt);
        Assert.Equal(Activities.Attack, Me.Anim!.CurrentActivity);
    }

    [Fact]
    public void Clicks_on_the_enemy_in_a_brief_stun_hide_no_swing()
    {
        Play("axe", Steady with { Latency = 0.145f });
        var enemy = Victim(metres: 2);
        GameClient.Send(GameCommand.Attack(enemy.Id));
        float unhurt = enemy.Health;
        WaitUntil(() => enemy.Health < unhurt);
        Wait(0.8f);
        hero.AddModifier(new StunModifier(), hero, null, 0.3f);
        for (int i = 0; i < 5; i++)
        {
            Wait(0.1f);
            GameClient.Send(GameCommand.Attack(enemy.Id));
        }

        unhurt = enemy.Health;
        WaitUntil(() => enemy.Health < unhurt);
        Assert.Equal(Activities.Attack, Me.Anim!.CurrentActivity);
    }

    [Fact]
    public void A_click_on_another_enemy_in_a_brief_stun_does_not_begin_the_swing_again()
    {
        Play("axe", Steady with { Latency = 0.145f });
        var enemy = Victim(metres: 2);
        var other = CreepUnit.Spawn("npc_kelvo_creep_badguys_melee", Team.Dire, KelvoHeight.Snap(new Vector3(0, 0, 2)));
        other.Orders.autoAcquire = false;
        Wait(0.7f);
        GameClient.Send(GameCommand.Attack(enemy.Id));
        WaitUntil(() => enemy.Health < enemy.MaxHealth);
        int swing = hero.ActivitySeq;
        WaitUntil(() => hero.ActivitySeq != swing && hero.Activity == Activities.Attack);
        hero.AddModifier(new StunModifier(), hero, null, 0.2f);
        Wait(0.1f);
        GameClient.Send(GameCommand.Attack(other.Id));
        var shown = ClientWorld.Get(enemy.Id)!;
        float unhurt = shown.Health;
        WaitUntil(() => shown.Health < unhurt);
        Assert.Equal(Activities.Attack, Me.Anim!.CurrentActivity);
        Assert.InRange(Me.Anim.CurrentTime, 0.3f, 1);
    }

    [Fact]
    public void A_hero_who_is_sent_for_a_rune_in_a_brief_stun_is_shown_to_run_on()
    {
        Play("axe", Steady with { Latency = 0.145f });
        Run();
        var rune = RuneSpawner.Create(KelvoHeight.Snap(hero.Position + 8 * Vector3.UnitZ), RuneType.DoubleDamage);
        hero.AddModifier(new StunModifier(), hero, null, 0.2f);
        WaitUntil(() => Me.Anim!.CurrentActivity == Activities.Disabled);
        GameClient.Send(GameCommand.Pickup(rune.Id));
        WaitUntil(() => Me.Anim!.CurrentActivity != Activities.Disabled);
        Wait(0.1f);
        Assert.Equal(Activities.Run, Me.Anim!.CurrentActivity);
    }

    [Fact]
    public void A_hero_who_is_stunned_as_he_sets_off_is_soon_shown_where_he_stands()
    {
        Play("axe", Steady with { Latency = 0.145f });
        hero.AddModifier(new StunModifier(), hero, null, 1);
        for (int frame = 0; frame < 36; frame++)
        {
            GameClient.Send(GameCommand.MoveDir((-hero.Position).RotatedY(frame * 5)));
            Wait(Frame);
        }

        Assert.Equal(Activities.Disabled, Me.Anim!.CurrentActivity);
        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_refused_cast_does_not_lead_the_hero_astray(bool steered)
    {
        Play("lina");
        var spell = Learn("lina_laguna_blade");
        var victim = Victim(metres: 20);
        hero.AddModifier(new Spell { Silences = true }, hero, null, -1);
        if (steered)
            GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ));
        Wait(0.5f);

        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell), Vector3.UnitX, victim.Id));
        Wait(1);
        Assert.Equal((steered, steered), (OwnMove.Active, OwnMove.Running));
        Assert.InRange(MathF.Abs(Me.ViewPos.X - hero.Position.X), 0, 0.03f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_hero_that_can_no_longer_attack_stops_swinging(bool disarmed)
    {
        Play("axe");
        var victim = Victim(metres: 2);
        GameClient.Send(GameCommand.Attack(victim.Id));
        Wait(1);
        (disarmed ? hero : (Unit)victim).AddModifier(new Spell { Disarms = disarmed, WardsOff = !disarmed }, hero, null, -1);
        Wait(2);

        float end = Time.Now + 3;
        Assert.Equal(0, CountStarts(Activities.Attack, until: () => Time.Now > end));
        Assert.False(OwnMove.Active);
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(1)]
    public void A_hero_whose_channel_is_silenced_is_shown_to_stand(float later)
    {
        Play("crystal_maiden", Steady);
        var spell = Learn("crystal_maiden_freezing_field");
        Wait(0.5f);
        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell)));
        Wait(later);
        hero.AddModifier(new Spell { Silences = true }, hero, null, -1);
        Wait(1);
        Assert.Equal(Activities.Idle, Me.Anim!.CurrentActivity);
    }

    [Theory]
    [InlineData("item_flask", true)]
    [InlineData("item_tome_of_knowledge", true)]
    [InlineData("item_manta", false)]
    public void A_hero_runs_on_without_a_hitch_when_its_item_lets_it(string name, bool runsOn)
    {
        Play("axe");
        hero.Mana = hero.MaxMana;
        hero.Health = 1;
        hero.Position = KelvoHeight.Snap(new Vector3(0, 0, -10));
        hero.Items.Give(ItemDef.Get(name));
        Wait(1);
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ));
        Wait(0.5f);

        GameClient.Send(GameCommand.UseItem(0));
        float slowest = SlowestStride();
        Assert.True(hero.Items.Bag[0] is null or { CooldownLeft: > 0 });
        Assert.Equal(runsOn, slowest > 0.9f);
    }

    [Theory]
    [InlineData("lina", "lina_laguna_blade")]
    [InlineData("pudge", "pudge_meat_hook")]
    [InlineData("terrorblade", "terrorblade_metamorphosis")]
    [InlineData("juggernaut", "juggernaut_blade_fury")]
    [InlineData("techies", "techies_reactive_tazer")]
    public void A_spell_on_the_run_with_nobody_near_hinders_the_hero_only_while_the_server_has_it_so(string name, string spell)
    {
        Play(name, Steady);
        int slot = hero.Abilities.IndexOf(Learn(spell));
        Run();

        GameClient.Send(GameCommand.Cast(slot));
        AssertGaitOfServer(steering: true);
    }

    [Theory]
    [InlineData("item_cyclone", false)]
    [InlineData("item_hand_of_midas", true)]
    public void An_item_that_the_server_refuses_leaves_the_hero_running(string item, bool onSomebody)
    {
        Play("axe", Steady);
        hero.Mana = hero.MaxMana;
        hero.Items.Give(ItemDef.Get(item));
        var enemy = ServerMap.SpawnHero("npc_kelvo_hero_lina", Team.Dire, KelvoHeight.Snap(new Vector3(onSomebody ? 3 : 50, 0, 0)));
        enemy.Orders.autoAcquire = false;
        Run();

        string? reason = null;
        void Note(GameCommand command, CommandResult result) => reason = $"{result} {command.S}";
        GameClient.Feedback += Note;
        GameClient.Send(GameCommand.UseItem(0, default, onSomebody ? enemy.Id : 0));
        Wait(0.5f);
        GameClient.Feedback -= Note;
        Assert.Equal(onSomebody ? "CastError kelvo_hud_error_cannot_transmute" : "NoTarget ", reason);
        Assert.True(OwnMove.Running);
        Assert.InRange(StrideOfFrame(), 0.9f, 1.1f);
    }

    [Fact]
    public void A_place_chosen_for_a_teleport_without_the_mana_leaves_the_hero_running()
    {
        Play("axe", Steady);
        Run();
        hero.Mana = 0;
        Wait(0.3f);
        GameClient.Send(GameCommand.Teleport(Vector3.Zero));
        Assert.InRange(SlowestStride(), 0.9f, 1.1f);
    }

    [Theory]
    [InlineData(null, CommandResult.Ok)]
    [InlineData(MapObjectKind.TwinGate, CommandResult.Ok)]
    [InlineData(MapObjectKind.Watcher, CommandResult.NotYet)]
    public void A_running_hero_turns_to_a_thing_without_stopping_and_ends_where_the_server_has_him(
        MapObjectKind? kind, CommandResult expected)
    {
        Play("axe", Steady);
        var thing = MapObject.All.Where(candidate => candidate.Kind == kind).MinBy(candidate => Metres(candidate.Position, default));
        var place = thing?.Position ?? Vector3.Zero;
        var errand = thing is null ? GameCommand.Pickup(RuneSpawner.Create(place, RuneType.Haste).Id) : GameCommand.Interact(thing.Id);
        var start = KelvoNav.NearestWalkable(place + Kit.Direction(-place, Vector3.UnitX) * 10, hero.Team, default);
        hero.Position = KelvoHeight.Snap(start);
        Wait(1);
        GameClient.Send(GameCommand.MoveTo(start + (place - start).RotatedY(45)));
        Wait(0.5f);

        var answer = CommandResult.Ok;
        void Note(GameCommand command, CommandResult result) => answer = result;
        GameClient.Feedback += Note;
        float pulled = OwnMove.Pulled;
        GameClient.Send(errand);
        AssertGaitOfServer(steering: false);
        Wait(1);
        GameClient.Feedback -= Note;
        Assert.Equal((expected, false), (answer, OwnMove.Active));
        Assert.InRange(OwnMove.Pulled - pulled, 0, 0.3f);
        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
    }

    [Fact]
    public void Who_has_taken_a_rune_is_shown_to_run_on_where_the_stick_points_by_then()
    {
        Play("axe", Steady);
        Run();
        var rune = RuneSpawner.Create(KelvoHeight.Snap(hero.Position + 8 * Vector3.UnitZ), RuneType.DoubleDamage);
        Wait(0.2f);
        GameClient.Send(GameCommand.Pickup(rune.Id));
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(20)));
        Wait(1.5f);

        Assert.False(rune.Available);
        Assert.InRange(Metres(hero.Position, Me.ViewPos), 0, 0.3f);
    }

    [Fact]
    public void A_hero_runs_on_without_a_hitch_to_where_his_prey_has_vanished()
    {
        Play("axe", Steady);
        var prey = Victim(metres: 12);
        GameClient.Send(GameCommand.Attack(prey.Id));
        Wait(0.3f);
        prey.Position = KelvoHeight.Snap(-hero.Position + Vector3.UnitX * 100);
        Assert.InRange(SlowestStride(), 0.9f, 1.1f);
        Assert.Equal((true, true), (ClientWorld.Get(prey.Id)!.Dormant, OwnMove.Running));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(2f)]
    [InlineData(8f)]
    public void The_attack_button_turns_a_running_hero_for_a_moment_on_whom_the_server_picks(float? preyAt)
    {
        Play("axe", Steady);
        if (preyAt is { } metres)
        {
            var prey = CreepUnit.Spawn("npc_kelvo_creep_badguys_melee", Team.Dire, KelvoHeight.Snap(new Vector3(metres, 0, 0)));
            prey.AddModifier(new Spell { Roots = true, Disarms = true }, hero, null, -1);
        }

        Run();
        GameClient.Send(GameCommand.AttackAuto(AttackPriority.Heroes));
        AssertGaitOfServer(steering: false);
        Assert.Equal(UnitOrders.Order.Direction, hero.Orders.Current);

        GameClient.Send(GameCommand.AttackAuto(AttackPriority.Heroes));
        Wait(0.2f);
        Assert.Equal(preyAt is null, hero.Orders.Current == UnitOrders.Order.Direction);
    }

    [Fact]
    public void A_cast_at_somebody_is_remembered_when_the_stick_moves_in_the_same_moment()
    {
        Play("lina", Steady);
        var spell = Learn("lina_laguna_blade");
        var victim = Victim(metres: 3);
        Run();

        GameClient.Send(GameCommand.Cast(hero.Abilities.IndexOf(spell), default, victim.Id));
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(3)));
        AssertGaitOfServer(steering: true);
        Assert.Equal((false, 1), (spell.IsReady, OwnMove.Actions.MatchedCasts));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_hero_makes_its_way_through_a_standing_crowd_as_the_server_has_it(bool phased)
    {
        Play("axe");
        hero.AddModifier(new Spell { Phases = phased }, hero, null, -1);
        for (int i = 0; i < 12; i++)
            Victim(metres: 4 + i * 0.7f, aside: i * 5 % 7 * 0.3f - 0.9f);

        float pulled = OwnMove.Pulled;
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitX));
        WaitUntil(() => hero.Position.X > 14);
        Assert.InRange(OwnMove.Pulled - pulled, 0, phased ? 0.3f : 6);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_rooted_or_taunted_hero_does_not_run_off(bool rooted)
    {
        Play("axe");
        var enemy = Victim(metres: 1.5f);
        hero.AddModifier<Modifier>(rooted ? new Spell { Roots = true } : new BerserkersCallTaunt(), enemy, null, -1);
        Wait(0.5f);

        for (int turn = 0; turn < 5; turn++)
        {
            GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(turn * 30)));
            Wait(0.15f);
            Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
        }
    }

    [Fact]
    public void A_hero_that_passes_over_trees_glides_over_them()
    {
        Play("axe");
        hero.Position = KelvoHeight.Snap(Vector3.Zero);
        hero.AddModifier(new Spell { Flies = true }, hero, null, -1);
        Wait(0.5f);

        float pulled = OwnMove.Pulled;
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ));
        WaitUntil(() => hero.Position.Z > 18);
        Assert.False(KelvoNav.LineClear(Vector3.Zero, hero.Position, hero.Team));
        Assert.InRange(OwnMove.Pulled - pulled, 0, 0.3f);
    }

    [Fact]
    public void An_order_that_is_never_answered_is_given_up()
    {
        Play("axe");
        net.ServerPipe.OnReceive = null;
        GameClient.Send(GameCommand.MoveDir(-hero.Position));
        Wait(2.3f);

        Assert.InRange(Metres(Me.ViewPos, hero.Position), 0, 0.03f);
    }

    [Fact]
    public void Orbs_and_the_invoked_spell_are_shown_before_the_server_knows_and_stay()
    {
        Play("invoker");
        hero.Learn(hero.Ability("invoker_quas")!);
        Wait(1);
        AbilityMirror Mirror(string name) => GameClient.Hero.Abilities.Find(ability => ability.Def?.Name == name)!;
        for (int press = 0; press < 3; press++)
            GameClient.Send(GameCommand.Cast(Mirror("invoker_quas").Index));
        GameClient.Send(GameCommand.Cast(Mirror("invoker_invoke").Index));

        Assert.Equal(0, InvokerInvoke.OrbCount(Me.Orbs));
        for (int frame = 0; frame < 120; frame++)
        {
            Assert.Equal((3, true), (InvokerInvoke.OrbCount(OwnOrbs.Shown(Me.Orbs)), Mirror("invoker_cold_snap").Visible));
            Wait(Frame);
        }
    }

    [Theory]
    [InlineData(50, 2)]
    [InlineData(50, 3)]
    [InlineData(144, 4)]
    [InlineData(144, 6)]
    public void With_snapshots_late_swapped_and_lost_a_marching_creep_keeps_its_pace_in_every_frame(int frameRate, int seed)
    {
        Play("axe", LoopbackProfile.FromSetting(Lte)! with { Seed = seed });
        var creep = CreepUnit.Spawn("npc_kelvo_creep_goodguys_melee", hero.Team, KelvoHeight.Snap(Vector3.Zero));
        creep.Orders.autoAcquire = false;
        Wait(5);
        creep.Orders.MoveDirection(hero.Position);
        Wait(1);
        var shown = ClientWorld.Get(creep.Id)!;
        for (int frame = 0; frame < 2 * frameRate; frame++)
        {
            var before = shown.ViewPos;
            FrameLoop.Run(1f / frameRate);
            Assert.InRange(KelvoUnits.Flat(before, shown.ViewPos) * frameRate / creep.MoveSpeed, 0.9f, 1.1f);
        }
    }

    private static float Metres(Vector3 a, Vector3 b) => (a - b).Flat().Length();

    private static void Wait(float seconds)
    {
        for (int frames = Maths.RoundEven(seconds / Frame); frames > 0; frames--)
            FrameLoop.Run(Frame);
    }

    /// <summary>As the HUD does, within a frame.</summary>
    private static void SendInNextFrame(GameCommand command)
    {
        IEnumerator Send()
        {
            yield return null;
            GameClient.Send(command);
        }

        Routines.Start(ClientWorld.Instance!, Send());
    }

    /// <summary>One long frame, for which the server does not wait.</summary>
    private static void StallFor(float seconds)
    {
        for (int steps = Maths.RoundEven((seconds - Time.MaxDelta) * SimTime.Rate); steps > 0; steps--)
            GameWorld.Instance!.Step();
        FrameLoop.Run(seconds);
    }

    private static void WaitUntil(Func<bool> condition)
    {
        for (float end = Time.Now + 20; !condition(); Wait(Frame))
            Assert.True(Time.Now < end, "The condition never came true.");
    }

    /// <summary>How often the activity's clip begins on the own hero.</summary>
    private static int CountStarts(string activity, Func<bool> until)
    {
        int starts = 0;
        var anim = Me.Anim!;
        var before = (anim.CurrentActivity, anim.CurrentTime);
        WaitUntil(() =>
        {
            if (anim.CurrentActivity == activity && (before.CurrentActivity != activity || anim.CurrentTime < before.CurrentTime))
                starts++;
            before = (anim.CurrentActivity, anim.CurrentTime);
            return until();
        });
        return starts;
    }

    private static void PlantRing(Vector3 centre)
    {
        for (int degrees = 0; degrees < 360; degrees += 15)
            Trees.CreateTemp(centre + Vector3.UnitZ.RotatedY(degrees) * 4, 100);
    }

    private AbilitySlot Learn(string name)
    {
        hero.AddXp(KelvoRules.XpTable[5], forced: true);
        var spell = hero.Ability(name)!;
        hero.Learn(spell);
        hero.Mana = hero.MaxMana;
        return spell;
    }

    /// <summary>Across open ground, by the stick.</summary>
    private void Run()
    {
        hero.Position = KelvoHeight.Snap(new Vector3(0, 0, -8));
        Wait(1);
        GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ));
        Wait(0.5f);
    }

    /// <summary>For two seconds the shown hero neither stands, nor crawls, nor outruns itself for longer than the server's does.</summary>
    private void AssertGaitOfServer(bool steering)
    {
        // How frames and steps fall together makes a frame's difference.
        const float Tolerance = 0.125f;
        var shown = new Gait();
        var real = new Gait();
        int tick = SimTime.Tick;
        var before = hero.Position;
        for (int frame = 0; frame < 120; frame++)
        {
            if (steering && frame % 6 == 0)
                GameClient.Send(GameCommand.MoveDir(Vector3.UnitZ.RotatedY(frame * 0.4f)));
            shown.Add(StrideOfFrame(), Frame);
            if (SimTime.Tick == tick)
                continue;

            float seconds = (SimTime.Tick - tick) * SimTime.Dt;
            real.Add(KelvoUnits.Flat(before, hero.Position) / seconds / hero.MoveSpeed, seconds);
            tick = SimTime.Tick;
            before = hero.Position;
        }

        Assert.InRange(shown.Standing, 0, real.Standing + Tolerance);
        Assert.InRange(shown.Crawling, 0, real.Crawling + Tolerance);
        Assert.InRange(shown.Outrunning, 0, real.Outrunning + Tolerance);
    }

    /// <summary>In shares of the hero's speed.</summary>
    private float StrideOfFrame()
    {
        var before = Me.ViewPos;
        Wait(Frame);
        return KelvoUnits.Flat(before, Me.ViewPos) / Frame / hero.MoveSpeed;
    }

    /// <summary>Within a second.</summary>
    private float SlowestStride() => Enumerable.Range(0, 60).Min(_ => StrideOfFrame());

    private CreepUnit Victim(float metres, float aside = 0)
    {
        hero.Position = KelvoHeight.Snap(Vector3.Zero);
        var victim = CreepUnit.Spawn("npc_kelvo_creep_badguys_melee", Team.Dire, KelvoHeight.Snap(new Vector3(metres, 0, aside)));
        victim.Orders.autoAcquire = false;
        Wait(1);
        return victim;
    }

    private void Play(string name, LoopbackProfile? profile = null)
    {
        Scenes.Clear();
        GameData.Load();
        GameWorld.FixedSeed = 1;
        NetTime.Source = () => Time.Unscaled;
        var view = MatchView.Create();
        MatchHost.EnsureWorld();
        net = LoopbackNet.Create(profile ?? LoopbackProfile.FromSetting(Lte)!);
        var seat = new HumanSeat { Hero = HeroDef.NamePrefix + name, Team = Team.Radiant, Link = net.Link };
        var config = new MatchConfig { Lineup = [new BotLineup.Slot(seat.Hero, seat.Team, BotRole.MidLane, true)], PreGame = 90 };
        config.Humans.Add(seat);
        MatchHost.Start(config);
        hero = MatchServer.Players[0].Hero!;
        hero.Orders.autoAcquire = false;
        RemoteGame.Attach(net.Client);
        net.Prime();
        view.Attach(MatchServer.Players[0].Id, net.Client);
        Wait(1);
    }

    /// <summary>For how many seconds a hero has moved in which way.</summary>
    private sealed class Gait
    {
        public float Standing { get; private set; }

        public float Crawling { get; private set; }

        public float Outrunning { get; private set; }

        public void Add(float shareOfSpeed, float seconds)
        {
            if (shareOfSpeed < 0.1f)
                Standing += seconds;
            else if (shareOfSpeed < 0.8f)
                Crawling += seconds;
            else if (shareOfSpeed > 1.2f)
                Outrunning += seconds;
        }
    }

    private sealed class Spell : Modifier
    {
        public bool Silences { get; init; }

        public bool Disarms { get; init; }

        public bool WardsOff { get; init; }

        public bool Flies { get; init; }

        public bool Phases { get; init; }

        public bool Roots { get; init; }

        public override bool Silenced => Silences;

        public override bool Disarmed => Disarms;

        public override bool AttackImmune => WardsOff;

        public override bool FlyingPathing => Flies;

        public override bool NoUnitCollision => Phases;

        public override bool Rooted => Roots;
    }
}
