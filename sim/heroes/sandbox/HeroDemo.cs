namespace Kelvo.Sim;

/// <summary>The hero sandbox: its switches, which the rules obey, and its actions. Outside it the switches keep their defaults.</summary>
public static class HeroDemo
{
    public const int StartGold = 99999;
    public const string AddonMap = "hero_demo_main";

    private const float SlowestSpeed = 0.1f;
    private const float FastestSpeed = 10;

    /// <summary>No mana costs, no cooldowns and no charges spent.</summary>
    public static bool FreeSpells;

    public static bool AllVision;
    public static bool XpGain = true;
    public static bool Regen = true;
    public static float Speed = 1;

    private static bool laneCreeps = true;
    private static bool towersOn = true;
    private static bool paused;

    public static bool Active => MatchServer.Mode == MatchMode.Demo;

    public static DemoFlags Flags =>
        (FreeSpells ? DemoFlags.FreeSpells : 0)
        | (laneCreeps ? DemoFlags.LaneCreeps : 0)
        | (VisionMap.DayOverride == false ? DemoFlags.Night : 0)
        | (AllVision ? DemoFlags.AllVision : 0)
        | (XpGain ? DemoFlags.XpGain : 0)
        | (Regen ? DemoFlags.Regen : 0)
        | (paused ? DemoFlags.Paused : 0)
        | (towersOn ? DemoFlags.Towers : 0);

    public static void Begin(HeroUnit? player)
    {
        if (!Active)
            return;

        VisionMap.DayOverride = true;
        player?.RefundGold(StartGold);
        ShopZones.EasyBuy = true;
        GameData.ApplyAddonOverrides(
            Resources.Json(MapData.ResFor(AddonMap, "addon_abilities_override")),
            Resources.Json(MapData.ResFor(AddonMap, "addon_units_custom")));
        DemoWorld.SetTowers(towersOn);
    }

    [ClearAtWorldStart]
    public static void Reset()
    {
        if (paused || Speed != 1)
            Time.Scale = 1;
        FreeSpells = false;
        AllVision = false;
        XpGain = true;
        Regen = true;
        Speed = 1;
        laneCreeps = true;
        towersOn = true;
        paused = false;
        DemoUnits.Reset();
        ShopZones.EasyBuy = false;
        VisionMap.DayOverride = null;
        GameData.RevertAddonOverrides();
    }

    /// <summary>Whether the command must run at once, because it has to work while game time stands still.</summary>
    public static bool HandlesNow(GameCommand command) =>
        command.Type == CommandType.Demo && command.A is (int)DemoAction.Pause or (int)DemoAction.TimeScale;

    public static CommandResult Handle(MatchServer.Player player, GameCommand command)
    {
        bool known = command.A is >= 0 and <= (int)DemoAction.TimeScale;
        return Active && known && Exists(player.Hero) && Run(player.Hero, command) ? CommandResult.Ok : CommandResult.Failed;
    }

    /// <summary>In the sandbox everything is free.</summary>
    public static void OnBought(MatchServer.Player player, string? item)
    {
        if (Active && Exists(player.Hero) && ItemDef.Get(item) is not null)
            player.Hero.RefundGold(player.Hero.Items.LastBuyCost);
    }

    public static void WriteUnits(List<int> ids) => DemoUnits.Write(ids);

    public static Vector3? Fountain(Team team) =>
        BuildingUnit.AllBuildings.Find(building => building.Kind == BuildingKind.Fountain && building.Team == team)?.Position;

    /// <summary>The next speed up or down: tenths, then fifths, then whole numbers. Direction 0 is normal speed.</summary>
    public static float TimeScaleStep(float speed, int direction)
    {
        if (direction == 0)
            return 1;

        int stepsPerUnit = (direction > 0, speed) switch
        {
            (true, >= 0.9f) or (false, >= 2f) => 1,
            (true, >= 0.2f) or (false, >= 0.3f) => 5,
            _ => 10,
        };
        return Math.Clamp((MathF.Floor(speed * stepsPerUnit + 0.5f) + Math.Sign(direction)) / stepsPerUnit, SlowestSpeed, FastestSpeed);
    }

    private static bool Run(HeroUnit hero, GameCommand command)
    {
        var action = (DemoAction)command.A;
        switch (action)
        {
            case <= DemoAction.Remove:
                return DemoUnits.Selected(hero, command.B) is { } target && DemoEdits.Apply(action, target, own: target == hero);
            case DemoAction.SpawnAlly:
                return DemoUnits.SpawnHero(command.S, hero.Team, hero);
            case DemoAction.SpawnEnemy:
                return DemoUnits.SpawnHero(command.S, hero.Team.Other(), hero);
            case DemoAction.SpawnDummy:
                return DemoUnits.SpawnDummy(hero);
            case DemoAction.SpawnUnit:
                return DemoUnits.SpawnCreep(command.S, hero);
            case DemoAction.SpawnRune:
                return DemoWorld.SpawnRune(hero, command.B);
            case DemoAction.ChangeHero when DemoCatalog.SpawnableHero(command.S):
                DemoUnits.Replace(hero, command.S);
                return true;
            case DemoAction.ChangeHero:
                return false;
            default:
                ChangeWorld(action, hero, command.B);
                return true;
        }
    }

    private static void ChangeWorld(DemoAction action, HeroUnit hero, int direction)
    {
        switch (action)
        {
            case DemoAction.FreeSpells:
                FreeSpells = !FreeSpells;
                if (FreeSpells)
                    DemoEdits.Refresh(hero, spells: true, health: true);
                break;
            case DemoAction.RefreshSpells or DemoAction.RefreshHealth:
                foreach (var anyHero in Unit.All.OfType<HeroUnit>().ToList())
                    DemoEdits.Refresh(anyHero, spells: action == DemoAction.RefreshSpells, health: action == DemoAction.RefreshHealth);
                break;
            case DemoAction.LaneCreeps:
                laneCreeps = !laneCreeps;
                DemoWorld.SetLaneCreeps(laneCreeps);
                break;
            case DemoAction.SpawnCreepWave:
                LaneSpawner.Instance?.SpawnWaveNow();
                break;
            case DemoAction.Towers:
                towersOn = !towersOn;
                DemoWorld.SetTowers(towersOn);
                break;
            case DemoAction.Night:
                VisionMap.DayOverride = VisionMap.DayOverride == false;
                break;
            case DemoAction.AllVision:
                AllVision = !AllVision;
                break;
            case DemoAction.XpGain:
                XpGain = !XpGain;
                break;
            case DemoAction.Regen:
                Regen = !Regen;
                break;
            case DemoAction.Pause:
                paused = !paused;
                Time.Scale = paused ? 0 : Speed;
                break;
            case DemoAction.TimeScale:
                Speed = TimeScaleStep(Speed, direction);
                Time.Scale = paused ? 0 : Speed;
                break;
        }
    }
}
