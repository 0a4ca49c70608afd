namespace Kelvo.Sim;

/// <summary>The switches of the hero sandbox, which the rules obey. Its actions do not exist yet and are all refused.</summary>
public static class HeroDemo
{
    /// <summary>No mana costs, no cooldowns and no charges spent.</summary>
    public static bool FreeSpells;

    public static bool AllVision;
    public static bool XpGain = true;
    public static bool Regen = true;
    public static float Speed = 1;

    public static bool Active => MatchServer.Mode == MatchMode.Demo;

    public static DemoFlags Flags =>
        (FreeSpells ? DemoFlags.FreeSpells : 0) | (AllVision ? DemoFlags.AllVision : 0)
        | (XpGain ? DemoFlags.XpGain : 0) | (Regen ? DemoFlags.Regen : 0);

    [ClearAtWorldStart]
    public static void Reset()
    {
        FreeSpells = false;
        AllVision = false;
        XpGain = true;
        Regen = true;
        Speed = 1;
        ShopZones.EasyBuy = false;
        VisionMap.DayOverride = null;
    }

    /// <summary>Whether the command must run at once, because it has to work while game time stands still.</summary>
    public static bool HandlesNow(GameCommand command) =>
        command.Type == CommandType.Demo && (DemoAction)command.A is DemoAction.Pause or DemoAction.TimeScale;

    public static CommandResult Handle(MatchServer.Player player, GameCommand command) => CommandResult.Failed;

    public static void Begin(HeroUnit? player) { }

    public static void OnBought(MatchServer.Player player, string? item) { }

    public static void WriteUnits(List<int> ids) { }
}
