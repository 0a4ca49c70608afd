namespace Kelvo.Ui.Tests;

/// <summary>Every action of the sandbox, from a tap on its panel to its effect on a running match.</summary>
public sealed class SandboxPanelTests : IDisposable
{
    private readonly int errorsBefore = Log.ErrorCount;
    private readonly HashSet<DemoAction> done = [];
    private readonly MobileHud hud;

    public SandboxPanelTests()
    {
        Scenes.Clear();
        Screen.SetSize(1280, 720);
        hud = SandboxMatch.Start("npc_kelvo_hero_lina", KelvoQualityLevel.Low);
        GameClient.Feedback += OnFeedback;
        Tap("HeroDemoButton");
    }

    private static HeroUnit Own => MatchServer.Players[0].Hero!;

    private static Unit Newest => Entities.Get<Unit>(GameClient.DemoUnits[^1])!;

    public void Dispose()
    {
        GameClient.Feedback -= OnFeedback;
        Scenes.Clear();
        HeroDemo.Reset();
        MapData.Select(MapData.Default);
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Fact]
    public void Each_action_works_from_the_panel()
    {
        EditAnEnemy();
        SpawnThings();
        FlipSwitches();
        ChangeSides();
        RefreshAndChangeHero();

        Assert.Equal(Enum.GetValues<DemoAction>(), done.Order());
    }

    private void EditAnEnemy()
    {
        Tap("Enemy_Button");
        var enemy = Assert.IsType<HeroUnit>(Newest);
        Tap($"Unit{enemy.Id}");
        Tap("LevelUpSelectedHeroes_Button");
        Assert.Equal((Team.Dire, 2, 1), (enemy.Team, enemy.Level, Own.Level));

        Tap("MaxLevelUpSelectedHeroes_Button", "ScepterSelectedHeroes_Button", "ShardSelectedHeroes_Button", "SwapTeam_Button");
        Assert.True(enemy is { Level: 30, HasScepter: true, HasShard: true, Team: Team.Radiant, Abilities: [{ Level: 4 }, ..] });

        Tap("Invuln_Button");
        float health = enemy.Health;
        enemy.TakeDamage(new DamageInfo(null, null, 500, DamageType.Pure));
        Assert.Equal(health, enemy.Health);

        Tap("Reset_Button");
        Assert.True(Newest is HeroUnit { Level: 1, HasScepter: false });
        Tap($"Unit{Newest.Id}", "RemoveSpawns_Button");
        Assert.Empty(GameClient.DemoUnits);
        Assert.Single(GameClient.Players);
    }

    private void SpawnThings()
    {
        Tap("Ally_Button");
        Assert.Equal(Own.Team, Newest.Team);
        Tap("DummyTarget_Button");
        Assert.Equal(HeroUnit.TargetDummyName, Newest.Def.Name);

        Tap("SpawnUnits_ButtonCategory/More", "Mega_Title", DemoCatalog.LaneCreepUnits[1]);
        Assert.Equal(DemoCatalog.LaneCreepUnits[9], Newest.Def.Name);
        Tap("haste", "haste");
        Assert.Equal(2, RuneObject.All.Where(rune => rune.Type == RuneType.Haste).DistinctBy(rune => rune.Position).Count());
        int units = Unit.All.Count;
        Tap("SpawnCreepWave_Button");
        Assert.Equal(units + 8, Unit.All.Count);
    }

    private void FlipSwitches()
    {
        Tap("FreeSpells_Button");
        Assert.Contains(hud.Root.Find("Toasts")!.Children, toast => toast.Object.GetInChildren<Label>()?.Text == "Бесконечная мана: вкл.");
        Tap("SpawnCreeps_Button", "TowersEnabled_Button", "NightEnable_Button");
        Tap("Global_ButtonCategory/More", "AllVision_Button", "EnableXP_Button", "EnableRegen_Button");
        Assert.Equal(DemoFlags.FreeSpells | DemoFlags.Night | DemoFlags.AllVision, GameClient.Demo);
        Assert.All(BuildingUnit.AllBuildings.Where(building => building.Kind == BuildingKind.Tower), tower => Assert.True(tower.OutOfGame));

        Tap("PauseDemo_Button", "TimeScalePlus");
        Assert.Equal(0, Time.Scale);
        Tap("PauseDemo_Button");
        Assert.Equal(2, GameClient.DemoSpeed);
        Tap("SpeedReset", "FreeSpells_Button");
    }

    private void ChangeSides()
    {
        var tower = hud.Part("Minimap/Map/tower")!.Get<Image>()!;
        Assert.Equal((Team.Radiant, MobileUi.Radiant), (Own.Team, tower.Color));

        Tap("SwapTeam_Button");
        FrameLoop.Run(0.5f);
        Assert.Equal((Team.Dire, MobileUi.Dire), (Own.Team, tower.Color));
        Tap("SwapTeam_Button");
    }

    private void RefreshAndChangeHero()
    {
        Own.Health = 1;
        Own.Abilities[0].StartCooldown(60);
        Tap("RefreshHealth_Button", "RefreshSpells_Button");
        Assert.Equal((Own.MaxHealth, 0), (Own.Health, Own.Abilities[0].CooldownLeft));

        Tap("SpawnHero", "npc_kelvo_hero_pudge", "ChangeMyHero_Button");
        Assert.Equal("npc_kelvo_hero_pudge", hud.Hero.Npc);
        Assert.Equal("pudge_meat_hook", hud.AbilityButtons[0].Slot.Def!.Name);
        Assert.Same(ClientWorld.Me!.View, hud.Rig.Target);
    }

    private void OnFeedback(GameCommand command, CommandResult result)
    {
        if (command.Type == CommandType.Demo && result == CommandResult.Ok)
            done.Add((DemoAction)command.A);
    }

    private void Tap(params string[] paths)
    {
        foreach (string path in paths)
        {
            List<UiRect> shown = [];
            hud.Root.Object.GetAllInChildren(shown);
            Input.PostClick(shown.Select(parent => parent.Find(path)).OfType<UiRect>().First().ScreenArea.Center);
            for (int frame = 0; frame < 3; frame++)
            {
                Input.BeginFrame();
                FrameLoop.Run(SimTime.Dt);
            }
        }
    }
}
