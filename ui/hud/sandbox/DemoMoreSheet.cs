using static Kelvo.Ui.DemoSheet;

namespace Kelvo.Ui;

/// <summary>The pages of the sandbox panel's second sheet.</summary>
internal enum DemoPage { None, Spawning, Settings }

/// <summary>The sheet beside the sandbox panel: runes, creeps and neutrals to spawn, or further switches and the speed.</summary>
internal sealed class DemoMoreSheet
{
    private const float MoreW = 620f;
    private const int UnitColumns = 2;

    private static readonly Vector2 RuneTile = new(72f);
    private static readonly Vector2 UnitTile = new(284f, 64f);

    /// <summary>In the order of <see cref="RuneType"/>.</summary>
    private static readonly string[] RuneKeys =
        ["doubledamage", "haste", "illusion", "invisibility", "regeneration", "arcane_rune", "shield_rune"];

    private static readonly string[] CreepTiers = ["Base", "Super", "Mega"];
    private static readonly string[] CampTitles = ["SmallCamps_Title", "MediumCamps_Title", "LargeCamps_Title", "AncientCamps_Title"];

    private readonly DemoSheet sheet;
    private DemoPage page;
    private int creepTier;
    private Label? speed;

    public DemoMoreSheet(UiRect panel, float x)
    {
        sheet = new DemoSheet(panel, "More", x, MoreW, title: "", close: () => Toggle(page));
        sheet.Rect.SetActive(false);
    }

    /// <summary>Shows a page, or hides the sheet when that page is the one it shows.</summary>
    public void Toggle(DemoPage wanted)
    {
        page = page == wanted ? DemoPage.None : wanted;
        sheet.Rect.SetActive(page != DemoPage.None);
        sheet.Empty();
        speed = null;
        if (page == DemoPage.Spawning)
            BuildSpawning();
        else if (page == DemoPage.Settings)
            BuildSettings();
    }

    public void Show()
    {
        sheet.ShowSwitches(GameClient.Demo);
        speed?.Print($"{GameClient.DemoSpeed:0.##}");
    }

    private static void AddUnitTile(UiRect grid, string icon, Func<string> npc)
    {
        if (!UnitTemplates.Has(npc()))
            return;

        var sprite = Resources.Load<Sprite>("DemoIcons/" + icon);
        NamedTile(grid, icon, sprite, KelvoText.HeroName(icon), () => Send(DemoAction.SpawnUnit, npc: npc()));
    }

    private void BuildSettings()
    {
        sheet.Header("AdditionalSettings_Title", "Дополнительно");
        sheet.Switch(sheet.Row(), "AllVision_Button", "Полный обзор", DemoAction.AllVision, DemoFlags.AllVision);
        sheet.Switch(sheet.Row(), "EnableXP_Button", "Получение опыта", DemoAction.XpGain, DemoFlags.XpGain);
        sheet.Switch(sheet.Row(), "EnableRegen_Button", "Восст. здоровья и маны", DemoAction.Regen, DemoFlags.Regen);
        sheet.Rule();
        sheet.Header("TimeScale_Title", "Масштаб времени");
        var row = sheet.Row();
        Btn(row, "TimeScaleMinus", "−", static () => Send(DemoAction.TimeScale, -1));
        speed = LabelOf(Btn(row, "SpeedReset", "", static () => Send(DemoAction.TimeScale, 0)));
        Btn(row, "TimeScalePlus", "+", static () => Send(DemoAction.TimeScale, 1));
    }

    private void BuildSpawning()
    {
        BuildRunes();
        sheet.Rule();
        BuildLaneCreeps();
        sheet.Rule();
        BuildNeutrals();
    }

    private void BuildRunes()
    {
        sheet.Header("Runes_ButtonCategory", "РУНЫ");
        var grid = sheet.Grid("Runes", RuneTile, RuneKeys.Length);
        foreach (var (type, key) in RuneKeys.Index())
        {
            var icon = Resources.Load<Sprite>("DemoIcons/rune_" + key);
            Tile(grid, key, icon, Runes.Name((RuneType)type), () => Send(DemoAction.SpawnRune, type));
        }
    }

    private void BuildLaneCreeps()
    {
        sheet.Header("Creeps_Title", "Крипы");
        var row = sheet.Row();
        List<Button> tiers = [];
        foreach (var (tier, name) in CreepTiers.Index())
            tiers.Add(Btn(row, name + "_Title", name, () => ChooseTier(tier)));
        ChooseTier(creepTier);

        var creeps = DemoCatalog.LaneCreepUnits;
        var grid = sheet.Grid("Creeps", UnitTile, UnitColumns);
        foreach (int kind in Enumerable.Range(0, DemoCatalog.CreepsPerTier))
            AddUnitTile(grid, creeps[kind], () => creeps[DemoCatalog.CreepsPerTier * creepTier + kind]);
        Btn(sheet.Row(), "SpawnCreepWave_Button", "+ Волна крипов", static () => Send(DemoAction.SpawnCreepWave));

        void ChooseTier(int chosen)
        {
            creepTier = chosen;
            for (int tier = 0; tier < tiers.Count; tier++)
                SetOn(tiers[tier], tier == chosen);
        }
    }

    private void BuildNeutrals()
    {
        sheet.Header("Neutrals_ButtonCategory", "Нейтралы");
        foreach (var (title, units) in CampTitles.Zip(DemoCatalog.NeutralUnits).Where(camp => camp.Second.Any(UnitTemplates.Has)))
        {
            sheet.Caption(title);
            var grid = sheet.Grid(title + "Units", UnitTile, UnitColumns);
            foreach (string npc in units)
                AddUnitTile(grid, npc, () => npc);
        }
    }
}
