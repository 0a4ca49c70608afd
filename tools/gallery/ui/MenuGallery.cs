namespace Kelvo.Tools;

/// <summary>
/// The menu, opened on one of its pages. Options: "--hero KEY"; "--matches N" made-up matches in the history (12 unless given);
/// "--look N" switches cosmetics on and wears that set; "--tap NAME+NAME" clicks elements of the page, and
/// "--hold NAME" holds one, so that it explains itself.
/// </summary>
internal static class MenuGallery
{
    private const float SettleSeconds = 3.2f;
    private const float FrameTime = 0.1f;

    [GalleryEntry("menu", "the page :home, :modes, :quit, :heroes, :hero, :settings, :profile, :postgame, :pick, :strategy, :showcase")]
    private static void Show(GalleryStage stage) => Show(stage, menu => Open(menu, stage));

    [GalleryEntry("notice", "the menu after a :crash, a :benchmark or with a damaged :file")]
    private static void Notice(GalleryStage stage)
    {
        switch (stage.Argument)
        {
            case "benchmark":
                BenchReport.PendingSummary = "60 кадров в секунду, в худшем случае 54";
                BenchReport.PendingText = BenchReport.PendingSummary;
                break;
            case "file":
                JsonFile.SetAside.Add("settings.json" + JsonFile.SetAsideExtension);
                break;
            default:
                MakeUpCrash();
                break;
        }

        Show(stage, open: _ => { });
    }

    internal static void Show(GalleryStage stage, Action<MenuUi> open)
    {
        stage.Camera.Object.DestroyNow();
        stage.Sun.Object.DestroyNow();
        KelvoQuality.Apply(KelvoQualityLevel.High);
        GameData.Load();
        var heroes = UnitTemplates.Heroes().FindAll(hero => GameData.LoadoutPortrait(hero) is not null);
        string hero = HeroDef.NamePrefix + (stage.Options.Text("hero") ?? "lion");
        Settings.SetString(PlayChoices.HeroKey, hero);
        CosmeticsDef.Enabled = stage.Options.Has("look");
        Settings.SetInt(CosmeticsDef.WornKeyPrefix + hero, stage.Options.Number("look", 0));
        MadeUpHistory.Fill(heroes, hero, stage.Options.Number("matches", 12));

        MobileUi.EnsureEventSystem();
        var menu = MenuUi.Create(heroes, play: null);
        open(menu);
        Wait(stage, SettleSeconds);
        foreach (string name in stage.Options.Text("tap")?.Split('+') ?? [])
        {
            Input.PostClick(CentreOf(menu, name));
            Wait(stage, 1);
        }

        if (stage.Options.Text("hold") is { } held)
        {
            Input.PostPointer(InputKind.PointerDown, CentreOf(menu, held));
            Wait(stage, 1);
        }
    }

    private static Vector2 CentreOf(MenuUi menu, string name) =>
        menu.Root.Object.FindDeep(name)?.Get<UiRect>()?.ScreenArea.Center ?? throw new GalleryException($"The page has no \"{name}\".");

    private static void Open(MenuUi menu, GalleryStage stage)
    {
        switch (stage.Argument)
        {
            case "":
                break;
            case "modes":
                menu.Home.OpenModes();
                break;
            case "quit":
                menu.OpenQuit();
                break;
            case "strategy":
                PickUntil(menu, stage, GameState.StrategyTime);
                break;
            case "showcase":
                PickUntil(menu, stage, GameState.TeamShowcase);
                break;
            case var name when Enum.TryParse(name, ignoreCase: true, out MenuUi.Page page):
                menu.Go(page);
                break;
            default:
                throw new GalleryException($"The menu has no \"{stage.Argument}\".");
        }
    }

    /// <summary>Starts the diagnostics in a folder of their own, in which an earlier run has left its heartbeat.</summary>
    private static void MakeUpCrash()
    {
        var folder = Directory.CreateTempSubdirectory("marvessa-gallery");
        AppInfo.DataFolder = folder.FullName;
        File.WriteAllText(Path.Combine(folder.CreateSubdirectory("crash").FullName, "alive"), "state=fg");
        KelvoCrashReport.Boot();
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            KelvoCrashReport.OnQuit();
            folder.Delete(recursive: true);
        };
    }

    private static void PickUntil(MenuUi menu, GalleryStage stage, GameState state)
    {
        var rules = new LocalRulesClient(menu.Heroes, Team.Radiant, difficulty: 1);
        menu.OpenPick(rules);
        rules.Send(new RulesCommand(RulesCommandType.PickHero, menu.Choices.Hero));
        while (rules.View?.State != state)
            Wait(stage, FrameTime);
        foreach (var item in Resources.Json("GameData/shops")!["pregame_consumables"]!.Items.Take(3))
            rules.Send(new RulesCommand(RulesCommandType.PreBuy, item.Text));
    }

    private static void Wait(GalleryStage stage, float seconds)
    {
        for (float waited = 0; waited < seconds; waited += FrameTime)
            stage.Host.Step(FrameTime, draw: false);
    }
}
