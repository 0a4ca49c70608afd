namespace Kelvo.Sim.Tests;

public sealed class PublishingTests : SimTest
{
    [Fact]
    public void An_enemy_in_the_fog_leaves_no_trace_in_the_other_side_s_snapshots()
    {
        var mine = RecordingLink.For(Hero("axe"));
        var enemy = Hero("lina", Team.Dire, x: 5000);
        var theirs = RecordingLink.For(enemy);
        var prey = Creep(Team.Neutral, x: 5300);
        UseFog();
        enemy.Orders.Attack(prey);
        GroundItem.Drop(ItemDef.Get("item_branches")!, enemy.Position);
        SimFx.ControlPointEnt(SimFx.Create("aura", enemy.Position, follow: enemy), 1, enemy);
        RunUntil(() => !prey.IsAlive, limit: 60);
        prey.Object.Destroy();
        Run(1);

        Assert.Contains(theirs.Events, e => e.Kind == SimEventKind.ProjectileLaunch);
        Assert.All(mine.Events, e => Assert.Equal(mine.Last.HeroId, e.Kind == SimEventKind.Speech ? e.Index : e.Entity));
        Assert.All(mine.Snapshots, snapshot =>
        {
            Assert.All(snapshot.Entities, row => Assert.Equal(Team.Radiant, row.Team));
            Assert.All(snapshot.Viewers, viewer => Assert.True(viewer.Pos.X < At(2000).X));
            Assert.Equal(-1, snapshot.Players.Single(row => row.Team == Team.Dire).HealthFrac);
            Assert.Empty(snapshot.Deleted);
            Assert.Empty(snapshot.GameEvents);
        });

        enemy.Position = At(500);
        Step();
        Assert.Contains(mine.Last.Entities, row => row.Id == enemy.Id);
    }

    [Fact]
    public void What_still_concerns_an_enemy_who_has_left_the_view_does_not_tell_where_it_went()
    {
        var victim = Hero("axe");
        var mine = RecordingLink.For(victim);
        var enemy = Hero("lina", Team.Dire, x: 300);
        var theirs = RecordingLink.For(enemy);
        UseFog();
        int tether = SimFx.Create("tether", At(100));
        Projectiles.Launch(At(100), enemy, speedUnits: 3000, "bolt", onHit: null);
        Step();
        enemy.Position = At(5000);
        Run(1);

        int before = mine.Snapshots.Count;
        SimFx.ControlPointEnt(tether, 1, enemy);
        Assert.True(Talker.Speak(enemy, SpeechConcept.Taunt, to: SpeechTo.All));
        Run(2);
        var heard = mine.Snapshots.Skip(before).SelectMany(snapshot => snapshot.Events).ToList();
        Assert.Equal([SimEventKind.FxControlPoint, SimEventKind.Speech, SimEventKind.ProjectileEnd], heard.Select(e => e.Kind));
        Assert.All(heard, e => Assert.Equal((0, 0, default), (e.Entity, e.Target, e.Pos)));
        Assert.Contains(theirs.Events, e => e.Kind == SimEventKind.FxControlPoint && e.Entity == enemy.Id);

        Projectiles.Launch(enemy.Position, victim, speedUnits: 900, "bolt", onHit: null, enemy);
        Step();
        var launch = Assert.Single(mine.Last.Events);
        Assert.Equal((0, victim.Id, true), (launch.Entity, launch.Target, KelvoVision.VisibleAt(launch.Pos, Team.Radiant)));
        Assert.NotEqual(victim.Position, launch.Pos);
    }

    [Fact]
    public void What_lasts_or_travels_is_shown_to_who_comes_to_see_it_and_tells_nothing_of_its_sender()
    {
        var hero = Hero("tinker");
        var mine = RecordingLink.For(hero);
        var enemy = Hero("invoker", Team.Dire, x: 9000);
        UseFog();
        hero.Fx.At("burst", At(3000));
        hero.Fx.At("robot", At(5000)).Travelling(-Vector3.UnitX, speed: 2000);
        enemy.Fx.On("hook", enemy).Point(1, At(8500) + Vector3.UnitY).Bind(2, enemy).Lasting(-Vector3.UnitX * KelvoUnits.U(4000));
        ModifierThinker.Create(At(3500), enemy, null, new Patch(), duration: 5);
        Run(1);
        Assert.DoesNotContain(mine.Events, e => e.Kind == SimEventKind.FxCreate);

        hero.Position = At(2000);
        Run(1);
        var shown = mine.Events.Where(e => e.Kind == SimEventKind.FxCreate).ToList();
        Assert.Equal(["hook", "patch", "robot"], shown.Select(e => e.Name).Order());
        Assert.All(shown, e => Assert.InRange(e.Pos.X, At(2500).X, At(3800).X));
        var hook = shown.Single(e => e.Name == "hook");
        var points = mine.Events.Where(e => e.Kind == SimEventKind.FxControlPoint && e.Id == hook.Id).ToList();
        Assert.Equal(At(500).X, hook.Pos.X - points[0].Pos.X, precision: 2);
        Assert.Equal(points[0].Pos.Y, hook.Pos.Y);
        Assert.Equal((0, default), (points[1].Entity, points[1].Pos));
    }

    [Fact]
    public void Who_comes_to_see_an_enemy_learns_once_of_the_effects_that_last_on_it()
    {
        var mine = RecordingLink.For(Hero("lina"));
        var enemy = Hero("nevermore", Team.Dire, x: 5000);
        UseFog();
        Runes.Activate(enemy, RuneType.Haste);
        enemy.AddModifier(new FlameCloakBuff(), enemy, null, 10);
        enemy.AddModifier(new NecromasterySouls { Stacks = 5 }, enemy, Learn(enemy, "nevermore_necromastery"), -1);
        SimFx.Create("burst", enemy.Position, follow: enemy);
        Run(1);
        Assert.DoesNotContain(mine.Events, e => e.Kind == SimEventKind.FxCreate);

        enemy.Position = At(500);
        Run(1);
        var told = mine.Events.Where(e => e.Kind == SimEventKind.FxCreate).ToList();
        Assert.Equal(["lina_flame_cloak", "rune_haste_owner"], told.Select(e => Path.GetFileNameWithoutExtension(e.Name)).Order());
        Assert.All(told, e => Assert.Equal(enemy.Position, e.Pos));
        Assert.Equal([0, 1], mine.Events.Where(e => e.Kind == SimEventKind.FxControlPoint && e.Entity == enemy.Id).Select(e => e.Index));
    }

    [Fact]
    public void An_effect_that_began_unseen_tells_no_hero_from_his_illusions()
    {
        var mine = RecordingLink.For(Hero("lina"));
        var enemy = Hero("axe", Team.Dire, x: 5000);
        UseFog();
        Runes.Activate(enemy, RuneType.Haste);
        Step();
        var illusion = IllusionUnit.Spawn(enemy, At(600), Quaternion.Identity, duration: 20, outgoingPct: 100, incomingPct: 100);
        enemy.Position = At(500);
        Run(1);
        Assert.DoesNotContain(mine.Events, e => e.Kind == SimEventKind.FxCreate && e.Entity == enemy.Id);

        illusion.ForceKill();
        Run(1);
        Assert.Contains(mine.Events, e => e.Kind == SimEventKind.FxCreate && e.Entity == enemy.Id && e.Name!.Contains("haste"));
    }

    [Fact]
    public void In_a_whole_fight_no_event_names_or_places_a_hero_in_the_fog()
    {
        NewWorld(seed: 1, map: MapData.Default);
        var heroes = HeroPool.Ported();
        var roles = Enum.GetValues<BotRole>();
        BotLineup.Slot SlotOf(int i) => new(heroes[i], i < 5 ? Team.Radiant : Team.Dire, roles[i % 5], Human: false);
        MatchHost.Start(new MatchConfig { Lineup = [.. Enumerable.Range(0, 10).Select(SlotOf)], PreGame = 0 });
        List<FogWatch> watches = [new(), new()];
        MatchServer.Players[0].Link = watches[0];
        MatchServer.Players[^1].Link = watches[1];
        Run(5 * 60);

        Assert.All(watches, watch => Assert.True(watch.Checked > 1000));
        Assert.Empty(watches.SelectMany(watch => watch.Leaks));
    }

    [Fact]
    public void Rows_shared_within_a_step_equal_those_written_afresh()
    {
        UseRealMap();
        List<RecordingLink> links =
            [.. new[] { Team.Radiant, Team.Dire, Team.Radiant, Team.Dire }.Select(team => RecordingLink.For(Hero("axe", team)))];
        links.ForEach(link => link.IsNetwork = true);
        UseFog();
        Run(8);
        foreach (var link in links)
        {
            var shared = link.Last.Entities;
            MatchServer.PublishTo(MatchServer.Find(link.Player));
            Assert.Equal(shared, link.Last.Entities);
        }

        Assert.NotEqual(links[0].Last.Entities, links[1].Last.Entities);
    }

    [Fact]
    public void A_deletion_that_a_link_missed_arrives_once_with_its_next_snapshot()
    {
        ExpectErrors();
        var link = RecordingLink.For(Hero("axe"));
        var creep = Creep(x: 300);
        Step();
        link.Broken = true;
        GameWorld.Despawn(creep.Object);
        Step(3);
        link.Broken = false;
        Step(3);
        Assert.Equal([creep.Id], link.Snapshots.SelectMany(snapshot => snapshot.Deleted));
    }

    [Fact]
    public void An_effect_silent_for_ten_minutes_is_forgotten_but_still_ended()
    {
        var link = RecordingLink.For(null);
        int effect = SimFx.Create("aura", default);
        int loop = SimFx.Sound("hum", default);
        for (int i = 0; i < MatchServer.SentForget + 60; i++)
        {
            MatchServer.Publish();
            Snapshot.Return(link.Last);
        }

        Assert.Equal(0, SentRecord.Count);
        SimFx.Move(effect, default);
        SimFx.Release(effect);
        SimFx.StopSound(loop);
        Step();
        Assert.Equal([SimEventKind.FxRelease, SimEventKind.SoundStop], link.Last.Events.Select(e => e.Kind));
    }

    [Fact]
    public void A_player_without_a_hero_gets_nobody_s_private_state()
    {
        var rich = RecordingLink.For(Hero("axe"));
        Step();
        var used = rich.Last;
        Assert.True(used.Self.Gold > 0);
        Snapshot.Return(used);

        var spectator = RecordingLink.For(null);
        MatchServer.PublishTo(MatchServer.Find(spectator.Player));
        Assert.Same(used, spectator.Last);
        Assert.Equal((0, null, 0), (used.Self.Gold, used.Self.Npc, used.Self.Abilities.Count));
    }

    private sealed class Patch : ThinkerLogic
    {
        public override void OnCreated() => Effect = Fx.At("patch", Position);
    }

    /// <summary>Compares what a player is sent with the enemy heroes that are hidden at that moment.</summary>
    private sealed class FogWatch : IClientLink
    {
        public List<SimEvent> Leaks { get; } = [];

        public int Checked { get; private set; }

        public bool IsNetwork => true;

        public void Receive(Snapshot snapshot)
        {
            foreach (var hero in Unit.All.OfType<HeroUnit>())
            {
                if (!hero.IsAlive || KelvoVision.Visible(hero, snapshot.Team) || KelvoVision.VisibleAt(hero.Position, snapshot.Team))
                    continue;

                Checked += snapshot.Events.Count;
                Leaks.AddRange(snapshot.Events.Where(e => e.Entity == hero.Id || Places(e, hero, snapshot.Team)));
            }

            Snapshot.Return(snapshot);
        }

        public void Feedback(GameCommand command, CommandResult result)
        {
        }

        /// <summary>He may have stepped out of a place in sight since.</summary>
        private static bool Places(in SimEvent e, HeroUnit hero, Team side) =>
            IsPlace(e) && Vector3.Distance(e.Pos, hero.Position) < 0.3f && !KelvoVision.VisibleAt(e.Pos, side);

        private static bool IsPlace(in SimEvent e) =>
            e.Pos != default && !(e.Kind == SimEventKind.FxControlPoint && (int)e.Value is SimFx.CpValue or SimFx.CpForward);
    }
}
