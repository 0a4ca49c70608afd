namespace Kelvo.Ui.Tests;

/// <summary>Bosses, map objects and neutral items, played through the HUD in a match where nobody else moves.</summary>
public sealed class LivingMapTests : HudInputTest
{
    /// <summary>The sounds of channels that have begun and not been stopped.</summary>
    private readonly HashSet<int> channelSounds = [];

    private int channelsHeard;

    public LivingMapTests()
    {
        GameClient.Sink = new LocalCommandSink(MatchServer.Players[0].Id);
        Scenes.FindAll<LaneSpawner>().Single().Enabled = false;
        foreach (var brain in Scenes.FindAll<BotBrain>().ToList())
            brain.Enabled = false;
        Hero.AddXp(KelvoRules.XpTable[^1], forced: true);
        SimEvents.Emitted += NoteSound;
        SetClock(1);
    }

    public override void Dispose()
    {
        SimEvents.Emitted -= NoteSound;
        base.Dispose();
    }

    [Fact]
    public void The_main_boss_is_killed_its_drop_taken_and_a_death_undone_by_it()
    {
        var boss = RoshanUnit.Instance!;
        StandBy(boss.Position, 400);
        boss.Health = 100;
        Assert.Equal("", Caption("Roshan"));

        ClickAt(boss.Position + Vector3.UnitY);
        PlayUntil(() => GameClient.Roshan.Status == BossStatus.Dead);
        Play(0.2f);
        Assert.Equal("8:00", Caption("Roshan"));
        Click(CentreOf("BossTimers/Roshan"));
        Assert.Contains(Toasts, toast => toast.Contains("8:00"));

        ClickAt(Pickups.All.OfType<GroundItem>().Single().Position);
        PlayUntil(() => Hero.Items.Has(ItemNames.Aegis));
        var place = Hero.Position;
        Hero.TakeDamage(DamageInfo.Fatal());
        PlayUntil(() => Hero.IsAlive);
        Assert.True(KelvoUnits.Flat(place, Hero.Position) < 100);

        SetClock(RoshanSpawner.Instance!.RespawnMin);
        Assert.StartsWith("≤", Caption("Roshan"));
    }

    [Fact]
    public void A_watcher_is_lit() => Use<Watcher>(watcher => watcher.State == Watcher.Active);

    [Fact]
    public void An_outpost_is_captured_and_announced()
    {
        BuildingUnit.AllBuildings.First(building => building is { Tier: 2, Team: Team.Dire }).Kill(default);

        Use<Outpost>(outpost => outpost.Owner == Hero.Team);

        Assert.Contains("Ваша команда захватила нижнюю заставу", Toasts);
    }

    [Fact]
    public void A_gate_is_passed() => Use<TwinGate>(gate => KelvoUnits.Flat(Hero.Position, gate.Other!.Position) < 400);

    [Fact]
    public void A_lotus_is_gathered()
    {
        SetClock(LotusPool.GrowInterval);
        Use<LotusPool>(_ => Hero.Items.Has(LotusPool.Items[0]));
    }

    [Fact]
    public void A_shrine_is_taken()
    {
        SetClock(WisdomShrine.ChargeInterval);
        Use<WisdomShrine>(shrine => shrine.State == WisdomShrine.Empty);
    }

    [Fact]
    public void The_seconds_left_of_a_teleport_are_right_though_steps_come_unevenly()
    {
        Hero.Orders.BeginChannel(3, ItemNames.TpScroll, activity: null, onDone: null, onInterrupted: null);
        foreach (int steps in (int[])[1, 1, 4])
        {
            for (int step = 0; step < steps; step++)
                GameWorld.Instance!.Step();
            Frame(2 * SimTime.Dt);
        }

        Assert.Equal("2.8 сек.", TextOf(Hud.Part("Overhead/Bar/Channel")!));
    }

    [Fact]
    public void Cleared_camps_pay_for_a_trinket_which_is_crafted_chosen_and_used()
    {
        SetClock(NeutralItemsDef.Get(0)!.StartTime);
        var record = NeutralItems.Of(Hero);
        foreach (var camp in Scenes.FindAll<NeutralCamps>().Single().camps.TakeWhile(_ => !NeutralItems.CanCraft(record)))
        {
            StandBy(camp.Position, 300);
            int before = record.Current;
            foreach (var creep in camp.Units.ToList())
                creep.TakeDamage(DamageInfo.Fatal(Hero));
            if (Pickups.All.OfType<GroundItem>().FirstOrDefault() is { } bundle)
            {
                PlayUntil(() => ClientWorld.Get(bundle.Id) is { Visible: true } seen && seen.Position.Y > Hero.Position.Y + 3);
                PlayUntil(() => record.Current > before);
            }
        }

        Play(0.2f);
        Click(CentreOf("Madstone"));
        Press("Craft");
        record.Trinkets[0]![1] = "item_essence_ring";
        Play(0.2f);
        Press("T1");
        Assert.False(InPicker("Confirm").Get<Button>()!.Interactable);
        Press("E0");
        Press("Confirm");
        Assert.Equal(record.Enhancements[0]![0], Hud.Hero.Items.NeutralPassive?.Def?.Name);

        Click(At("Overlays/NeutralPicker/Sheet/Head/Close").ScreenArea.Center);
        Click(CentreOf("Items/Slot6"));
        PlayUntil(() => Hero.Find<EssenceRingBuff>() is not null);
    }

    [Fact]
    public void Without_a_further_tier_the_picker_shows_no_price()
    {
        Hud.OpenNeutralPicker();
        Hud.Hero.Neutral.Price = int.MaxValue;

        Hud.OpenNeutralPicker();

        Assert.Equal("1-я ступень", TextOf(InPicker("Craft")));
        Assert.EndsWith(" 0", TextOf(At("Overlays/NeutralPicker/Sheet/Head/MadstoneChip")));
    }

    [Fact]
    public void Crafting_the_same_tier_again_chooses_nothing_by_itself()
    {
        Hud.Hero.Neutral = new() { OptionsTier = 4, TrinketCount = 4, EnhancementCount = 4, ChosenTrinket = 1, ChosenEnhancement = 1 };
        Hud.OpenNeutralPicker();
        Hud.Hero.Neutral.PendingTier = 4;

        Hud.OpenNeutralPicker();

        Assert.False(InPicker("Confirm").Get<Button>()!.Interactable);
    }

    [Theory]
    [InlineData(40, "Стак 14 с   Отвод 7 с")]
    [InlineData(54, "Стак <color=#ff4a3d>Сейчас</color>   Отвод 23 с")]
    public void A_camp_hint_counts_down_to_its_windows(float second, string text)
    {
        StandBy(MapData.Camps[0].Position, 600);
        SetClock(600 + second);

        Click(CentreOf("CampHints"));
        Frame(0);

        var label = At("CampHintLabels").Children[0].Get<Label>()!;
        Assert.Equal((true, text), (label.Enabled, label.Text));
    }

    [Fact]
    public void The_close_view_shows_no_hint_of_a_camp_beyond_its_horizon()
    {
        StandBy(MapData.Camps[0].Position, 600);
        Click(CentreOf("CampHints"));
        Hud.Rig.SetZoomAmount(1, immediate: true);
        int most = 0;
        for (int turn = 0; turn < 8; turn++)
        {
            Play(0.3f);
            most = Math.Max(most, At("CampHintLabels").Children.Count(label => label.Get<Label>()!.Enabled));
            Hud.Rig.ShowcaseDrag(new Vector2(0.15f * Screen.Width, 0));
        }

        Assert.InRange(most, 1, 5);
    }

    private static void SetClock(float matchTime)
    {
        GameWorld.Instance!.StartTime = SimTime.Now - matchTime;
        Play(0.3f);
    }

    private static void Play(float seconds)
    {
        for (int steps = Maths.Ceil(seconds * SimTime.Rate); steps > 0; steps--)
        {
            GameWorld.Instance!.Step();
            Frame(SimTime.Dt);
        }
    }

    private static void PlayUntil(Func<bool> condition)
    {
        for (float limit = SimTime.Now + 15; !condition(); Play(SimTime.Dt))
            Assert.True(SimTime.Now < limit, "The condition never came true.");
    }

    /// <summary>
    /// Clicks at the object from a few steps away, and again while it is used. Demands a progress bar and one sound that ends.
    /// </summary>
    private void Use<T>(Func<T, bool> done)
        where T : MapObject
    {
        var thing = MapObject.All.OfType<T>().First(candidate => candidate.Owner != Hero.Team);
        StandBy(thing.Position, 480);

        ClickAt(thing.Position + Vector3.UnitY);
        PlayUntil(() => Hud.Hero.Channel == thing.Kind.ToString() && Hud.Hero.ChannelProgress > 0.3f);
        ClickAt(thing.Position + Vector3.UnitY);
        PlayUntil(() => done(thing));
        Play(0.3f);

        Assert.Null(Hud.Hero.Channel);
        Assert.Equal((1, 0), (channelsHeard, channelSounds.Count));
    }

    /// <summary>Puts the hero on the open ground that is a distance away from a place and has the shortest way to it.</summary>
    private void StandBy(Vector3 place, float distance)
    {
        var around = Enumerable.Range(0, 24).Select(step => place + Kit.Bearing(15 * step) * KelvoUnits.U(distance));
        Hero.Teleport(around.First(point => KelvoNav.LineClear(point, Vector3.Lerp(point, place, 0.55f))));
        Hud.Rig.SnapTo(Hero.Position);
        Play(0.5f);
    }

    private void ClickAt(Vector3 place) => Click(Hud.Rig.Cam.WorldToScreenPoint(place).AsVector2());

    private string Caption(string boss) => TextOf(Hud.Part($"BossTimers/{boss}/Caption")!);

    private UiRect InPicker(string name) => At("Overlays/NeutralPicker/Sheet/Body/" + name);

    private void Press(string name)
    {
        Click(InPicker(name).ScreenArea.Center);
        Play(0.2f);
    }

    private void NoteSound(SimEvent e)
    {
        if (e.Kind == SimEventKind.SoundStop)
        {
            channelSounds.Remove(e.Id);
        }
        else if (e.Kind == SimEventKind.Sound && e.Name!.EndsWith(".channel", StringComparison.OrdinalIgnoreCase))
        {
            channelSounds.Add(e.Id);
            channelsHeard++;
        }
    }
}
