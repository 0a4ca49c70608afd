namespace Kelvo.Client.Tests;

public sealed class ClientWorldTests : ClientWorldFixture
{
    [Theory]
    [InlineData(2, 1)]
    [InlineData(4, 4)]
    public void Half_a_step_later_a_view_is_half_way_unless_the_unit_jumped(float to, float shown)
    {
        Send(Row(2) with { Yaw = 350 });
        Send(Row(2, to) with { Yaw = 10 });
        Wait(1f / 60);
        var unit = ClientWorld.Get(2)!;
        Assert.Equal(shown, unit.View!.Position.X, 0.05f);
        Assert.Equal(to == shown ? 10 : 0, Maths.DeltaAngle(0, unit.View.Yaw), 0.5f);
    }

    [Fact]
    public void A_unit_walks_as_evenly_when_the_program_has_been_open_for_a_day()
    {
        Pass(days: 1);
        try
        {
            Send(Row(2));
            Send(Row(2, 1));
            for (int frame = 1; frame <= 8; frame++)
            {
                FrameLoop.Run(SimTime.Dt / 8);
                Assert.Equal(frame / 8f, ClientWorld.Get(2)!.ViewPos.X, 0.01f);
            }
        }
        finally
        {
            // The other tests go by the same clock.
            Scenes.Clear();
            Pass(days: -1);
        }

        static void Pass(int days)
        {
            Time.Scale = 24 * 60 * 60 / Time.MaxDelta;
            FrameLoop.Run(days * Time.MaxDelta);
            Time.Scale = 1;
        }
    }

    [Fact]
    public void A_unit_lost_in_the_fog_is_hidden_and_comes_back_without_sliding()
    {
        Send(Row(2));
        var unit = ClientWorld.Get(2)!;
        Send();
        Assert.False(unit.View!.ActiveSelf);
        Send(Row(2, 2));
        Assert.Equal((true, 2), (unit.View.ActiveSelf, unit.ViewPos.X));
    }

    [Fact]
    public void The_corpse_of_a_removed_summon_lies_then_sinks_then_goes()
    {
        Send(Row(2));
        Send(Row(2) with { Alive = false });
        var view = ClientWorld.Get(2)!.View!;
        Wait(1.5f);
        var removal = Next();
        removal.Deleted.Add(2);
        Send(removal);

        Assert.Null(ClientWorld.Get(2));
        Assert.Equal((true, 0), (view.ActiveInHierarchy, view.Position.Y));
        Wait(1.75f);
        Assert.Equal(-ClientEntity.SinkDepth / 2, view.Position.Y, 0.05f);
        Wait(0.8f);
        Assert.False(view.ActiveInHierarchy);
    }

    [Fact]
    public void Hex_hiding_and_fading_in_any_overlap_give_the_body_back()
    {
        Send(MyHero());
        var hero = ClientWorld.Me!;
        var body = Drawn(hero);
        EntityFlags[] states = [EntityFlags.Invisible, EntityFlags.Hexed, EntityFlags.NoDraw];
        foreach (var (first, second) in states.SelectMany(first => states.Select(second => (first, second))))
        {
            foreach (var flags in (EntityFlags[])[first, first | second, second, EntityFlags.None])
            {
                Send(MyHero() with { Flags = flags });
                Wait(0.3f);
                Assert.Equal(flags.HasFlag(EntityFlags.NoDraw), Drawn(hero).Count == 0);
                Assert.Equal(flags.HasFlag(EntityFlags.Hexed), hero.Anim != hero.BodyAnim);
            }

            Assert.Equal(body, Drawn(hero));
        }
    }

    [Theory]
    [InlineData(Activities.Run, true)]
    [InlineData(Activities.Idle, false)]
    public void The_steps_of_a_hero_in_another_form_are_those_of_the_form(string activity, bool heard)
    {
        var demon = Row(2, kind: EntityKind.Hero) with { Npc = "npc_kelvo_hero_terrorblade", Activity = Activities.Run };
        Send(demon);
        Wait(0.5f);

        demon.Model = "models/heroes/terrorblade/demon.qmdl";
        Send(demon);
        Wait(0.5f);
        Send(demon with { Activity = activity, ActivitySeq = 1 });
        Wait(1);

        bool stepped = false;
        for (int frame = 0; frame < 60; frame++)
        {
            Wait(1f / 60);
            stepped |= Scenes.FindAll<AudioSource>().Exists(source => source.IsPlaying && source.Clip!.Name.StartsWith("Sounds/foot_"));
        }

        Assert.Equal(heard, stepped);
    }

    [Fact]
    public void Feet_go_by_the_ground_covered_and_not_by_the_speed_that_the_unit_could_have()
    {
        float x = 0;
        Send(Row(2));
        var player = ClientWorld.Get(2)!.View!.Get<AnimationPlayer>()!;
        var run = player["RUN"]!;
        var footwork = player[Footwork.ClipName]!;

        Move(Activities.Run, 7);
        float freePace = run.Speed;
        Move(Activities.Run, 3.5f);
        Assert.Equal(freePace / 2, run.Speed, 0.01f);
        Assert.False(footwork.Enabled);

        Move(Activities.Attack, 1.5f);
        Assert.True(footwork is { Enabled: true, Weight: > 0.2f, Speed: > 0 });
        Move(Activities.Attack, -1.5f);
        Assert.True(footwork is { Enabled: true, Speed: < 0 });
        Move(Activities.Attack, 0);
        Assert.False(footwork.Enabled);

        void Move(string activity, float speed)
        {
            for (int step = 0; step < 10; step++)
            {
                x += speed * SimTime.Dt;
                Send(Row(2, x) with { Yaw = 90, Activity = activity, ActivitySeq = activity == Activities.Run ? 1 : 2 });
                Wait(SimTime.Dt);
            }
        }
    }

    [Theory]
    [InlineData(null, "IDLE", "RUN")]
    [InlineData("aggressive", "IDLE+aggressive", "RUN")]
    [InlineData("injured", "IDLE+injured", "RUN+injured")]
    public void A_hero_shows_that_enemies_are_near_and_that_it_is_hurt(string? state, string standing, string running)
    {
        string[] modifiers = state is null ? [] : [state];
        var hero = Row(2, kind: EntityKind.Hero) with { ActivityMods = modifiers };
        Send(hero);
        Assert.Equal(standing, ClientWorld.Get(2)!.Anim!.CurrentClip);
        Send(hero with { Activity = Activities.Run, ActivitySeq = 1 });
        Assert.Equal(running, ClientWorld.Get(2)!.Anim!.CurrentClip);
    }

    [Fact]
    public void A_stunned_hero_flails_only_when_it_is_in_the_air()
    {
        var stunned = Row(2, kind: EntityKind.Hero) with { Activity = Activities.Disabled };
        for (int start = 1; start <= 20; start++)
        {
            Send(stunned with { ActivitySeq = start });
            Assert.Equal("DISABLED", ClientWorld.Get(2)!.Anim!.CurrentClip);
        }

        Send(stunned with { ActivitySeq = 21, ActivityMods = ["cyclone_enemy"] });
        Assert.Equal("DISABLED+cyclone_enemy", ClientWorld.Get(2)!.Anim!.CurrentClip);
    }

    [Fact]
    public void A_blow_that_starts_over_and_a_run_that_is_interrupted_do_not_jerk_the_body()
    {
        Send(MyHero());
        var anim = ClientWorld.Me!.Anim!;
        var player = anim.Object.Get<AnimationPlayer>()!;
        anim.Play(Activities.Run);
        Wait(0.3f);
        anim.Play(Activities.Idle);
        Wait(SimTime.Dt);
        anim.Play(Activities.Run);
        Assert.Equal(0.3f + SimTime.Dt, anim.CurrentTime, 0.01f);

        anim.Play(Activities.Attack);
        Wait(0.3f);
        var raised = Array.ConvertAll(player.Bones, bone => bone.LocalRotation);
        anim.Play(Activities.Attack);
        player.Sample();
        Assert.Equal(0, anim.CurrentTime);
        Assert.All(player.Bones.Zip(raised), bone => Assert.InRange(Quaternion.Dot(bone.First.LocalRotation, bone.Second), 0.999f, 1.001f));
    }

    [Fact]
    public void A_hook_that_returns_to_a_hexed_hero_shows_only_with_the_body()
    {
        var thrower = MyHero() with { Npc = "npc_kelvo_hero_pudge" };
        Send(thrower);
        var hero = ClientWorld.Me!;
        var body = Drawn(hero);
        var hook = new SceneObject("hook").Add<KelvoMeatHookModel>();
        hook.Init(hero.View, hideOnly: true);
        Assert.Equal(body.Count - 1, Drawn(hero).Count);

        Send(thrower with { Flags = EntityFlags.Hexed });
        hook.Object.SetActive(false);
        Assert.Empty(Drawn(hero).Intersect(body));

        Send(thrower);
        Assert.Equal(body, Drawn(hero));
    }

    [Fact]
    public void Views_of_one_tint_share_a_material_and_tints_never_stack()
    {
        Send(Row(2), Row(3));
        var first = ClientWorld.Get(2)!;
        var second = ClientWorld.Get(3)!;
        var red = new Color(1, 0, 0);
        first.View!.Add(new KelvoEntityTint { Tint = red });
        var tint = second.View!.Add(new KelvoEntityTint { Tint = Color.Black });
        Assert.NotSame(Drawn(first)[0].Material, Drawn(second)[0].Material);

        tint.Tint = red;
        tint.Apply();

        Assert.Same(Drawn(first)[0].Material, Drawn(second)[0].Material);
        Assert.Equal((Vector4)red, Drawn(first)[0].Material!.GetVector("_ObjectTint"));
    }

    [Fact]
    public void A_cast_plays_to_its_end_before_idling_but_running_cuts_it()
    {
        const string Cast = "ACT_KELVO_CAST_ABILITY_1";
        Send(MyHero() with { Activity = Cast, ActivitySeq = 1 });
        Send(MyHero() with { ActivitySeq = 2 });
        var anim = ClientWorld.Me!.Anim!;
        Assert.Equal(Cast, anim.CurrentActivity);
        Wait(anim.CurrentRemaining + 0.05f);
        Assert.Equal(Activities.Idle, anim.CurrentActivity);

        Send(MyHero() with { Activity = Cast, ActivitySeq = 3 });
        Send(MyHero() with { Activity = Activities.Run, ActivitySeq = 4 });
        Assert.Equal(Activities.Run, anim.CurrentActivity);
    }

    [Fact]
    public void Every_walker_has_a_run_clip_that_can_keep_pace_with_the_ground()
    {
        var walkers = HeroPool.Ported().Select(npc => (Def: (UnitDef)GameData.Hero(npc)!, Kind: EntityKind.Hero))
            .Concat(GameData.Units!.Members.Select(unit => (Def: GameData.Unit(unit.Key)!, Kind: EntityKind.Unit)))
            .Where(unit => unit.Def is { CanMove: true, MoveSpeed: > 0 } && UnitTemplates.Has(unit.Def.Name));
        Send([.. walkers.Select((unit, i) =>
            Row(i + 2, kind: unit.Kind) with { Npc = unit.Def.Name, MoveSpeed = unit.Def.MoveSpeed, Activity = Activities.Run })]);

        var paces = ClientWorld.All.Where(unit => unit.Anim!.CurrentStrideWorld > 0)
            .Select(unit => (unit.Npc, Pace: KelvoUnits.U(unit.MoveSpeed) / unit.Anim!.CurrentStrideWorld)).ToList();
        Assert.NotEmpty(paces);
        Assert.All(paces, unit => Assert.InRange(unit.Pace, ClientEntity.MinRunPace, ClientEntity.MaxRunPace));
    }

    [Fact]
    public void The_own_hero_turns_at_once_and_falls_back_when_the_server_never_follows()
    {
        Send(MyHero());
        OwnTurn.OnCommand(GameCommand.MoveDir(Vector3.UnitX));
        Wait(0.5f);
        Assert.Equal(90, ClientWorld.Me!.View!.Yaw, 0.1f);
        Wait(1);
        Assert.Equal(0, Maths.DeltaAngle(0, ClientWorld.Me.View.Yaw), 0.1f);
    }

    [Fact]
    public void Whom_a_taunt_holds_does_not_turn_to_where_he_is_sent()
    {
        Send(MyHero() with { Mobility = Mobility.Held });
        OwnTurn.OnCommand(GameCommand.MoveDir(Vector3.UnitX));
        Wait(0.5f);
        Assert.Equal(0, Maths.DeltaAngle(0, ClientWorld.Me!.View!.Yaw), 0.1f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void The_fog_lifts_round_a_viewer_softly_and_closes_behind_it_also_during_a_pause(float timeScale)
    {
        Time.Scale = timeScale;
        var fog = World.Object.Add<ClientFog>();
        var seen = Next();
        seen.Viewers.Add(new FowViewer(MyId, default, 500, FowViewerType.Flying));
        Send(seen);
        Wait(0.1f);
        Assert.Equal((true, false), (fog.VisibleAt(new Vector3(10, 0, 0)), fog.VisibleAt(new Vector3(15, 0, 0))));
        Assert.InRange(fog.FogTexture.Pixels[VisionMap.Index(default)], 80, 130);

        var empty = Next();
        empty.FowVersion = 1;
        Send(empty);
        Wait(0.3f);
        Assert.Equal(-1, fog.FogTexture.Pixels.IndexOfAnyExcept((byte)0));
    }

    [Fact]
    public void A_new_unit_rises_from_the_ground_but_not_one_that_the_fog_lifts_from()
    {
        World.Object.Add<ClientFog>();
        var seen = Next();
        seen.Viewers.Add(new FowViewer(MyId, default, 500, FowViewerType.Flying));
        Send(seen);
        Wait(0.1f);

        Send(Row(2, x: 10), Row(3, x: 15), Row(4, x: 15, team: Team.Radiant));

        Assert.Equal([Activities.Spawn, Activities.Idle, Activities.Spawn], ClientWorld.All.Select(unit => unit.Anim!.CurrentActivity));
    }

    private static List<(Renderer Renderer, Material? Material)> Drawn(ClientEntity entity)
    {
        List<Renderer> renderers = [];
        entity.View!.GetAllInChildren(renderers);
        return [.. renderers.Where(renderer => renderer.Enabled).Select(renderer => (renderer, renderer.Material))];
    }
}
