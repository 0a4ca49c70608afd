namespace Kelvo.Sim;

/// <summary>How well a bot plays. A passive bot only walks to its lane and takes last hits.</summary>
public enum BotDifficulty
{
    Passive,
    Easy,
    Medium,
    Hard,
    Unfair,
}

/// <summary>What a bot is busy with. Of equal desires the lower value wins.</summary>
public enum BotMode
{
    None = 0,
    Laning = 1,
    Attack = 2,
    Roam = 3,
    Retreat = 4,
    SecretShop = 5,
    SideShop = 6,
    Rune = 7,
    PushTop = 8,
    PushMid = 9,
    PushBot = 10,
    DefendTop = 11,
    DefendMid = 12,
    DefendBot = 13,
    Assemble = 14,
    TeamRoam = 16,
    Farm = 17,
    DefendAlly = 18,
    Evasive = 19,
    Roshan = 20,
    Item = 21,
    Ward = 22,
    Outpost = 26,
    Watcher = 28,
    WisdomShrine = 29,
    LotusPool = 30,
    Deward = 31,
    Count = 32,
}

/// <summary>The push and defend modes by lane: 1 top, 2 mid, 3 bottom.</summary>
public static class BotModes
{
    public static BotMode Push(int lane) => BotMode.PushTop + (lane - 1);

    public static BotMode Defend(int lane) => BotMode.DefendTop + (lane - 1);

    public static bool IsPush(this BotMode mode) => mode is >= BotMode.PushTop and <= BotMode.PushBot;

    public static bool IsDefend(this BotMode mode) => mode is >= BotMode.DefendTop and <= BotMode.DefendBot;

    public static bool IsSiege(this BotMode mode) => mode.IsPush() || mode.IsDefend();

    /// <summary>The lane of a push or defend mode, else 0.</summary>
    public static int Lane(this BotMode mode) => mode switch
    {
        _ when mode.IsPush() => mode - Push(0),
        _ when mode.IsDefend() => mode - Defend(0),
        _ => 0,
    };
}
