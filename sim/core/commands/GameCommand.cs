namespace Kelvo.Sim;

/// <summary>One request of a player. The factories show which fields each type of command fills.</summary>
public record struct GameCommand
{
    /// <summary>The cast or item use aims at the world point in <see cref="V"/>.</summary>
    public const int FlagPoint = 1;

    /// <summary>The button's second function.</summary>
    public const int FlagAlt = 2;

    /// <summary>The item is used on the tree whose index is in <see cref="B"/>.</summary>
    public const int FlagTree = 4;

    /// <summary>The dropped item goes to the stash.</summary>
    public const int FlagStash = 8;

    public const int FlagSquad = 16;
    public const int FlagSquadAndHero = 32;
    public const int FlagsSquadAny = FlagSquad | FlagSquadAndHero;

    public CommandType Type;
    public int A;
    public int B;
    public Vector3 V;

    /// <summary>A name; in the answer to a refused item use, the text key of the item's own reason.</summary>
    public string? S;

    public Vector3 V2;
    public int Flags;

    /// <summary>Whether a hero's squad can take this order.</summary>
    public readonly bool IsSquadOrder => Type <= CommandType.AttackAuto;

    public readonly GameCommand ForSquad(bool squadOnly) => this with { Flags = Flags | (squadOnly ? FlagSquad : FlagSquadAndHero) };

    public static GameCommand MoveTo(Vector3 point) => new() { Type = CommandType.Move, V = point };

    public static GameCommand MoveDir(Vector3 dir) => new() { Type = CommandType.MoveDir, V = dir };

    public static GameCommand Stop() => new() { Type = CommandType.Stop };

    public static GameCommand Attack(int target) => new() { Type = CommandType.Attack, A = target };

    public static GameCommand AttackAuto(AttackPriority priority) => new() { Type = CommandType.AttackAuto, A = (int)priority };

    public static GameCommand LastHit() => new() { Type = CommandType.LastHit };

    public static GameCommand Deny() => new() { Type = CommandType.Deny };

    public static GameCommand Cast(int slot, Vector3 aim = default, int target = 0, bool alt = false) =>
        new() { Type = CommandType.Cast, A = slot, B = target, V = aim, Flags = AltFlag(alt) };

    public static GameCommand CastAt(int slot, Vector3 worldPoint, int target = 0, Vector3 vectorDir = default, bool alt = false) =>
        new() { Type = CommandType.Cast, A = slot, B = target, V = worldPoint, V2 = vectorDir, Flags = FlagPoint | AltFlag(alt) };

    public static GameCommand UseItem(int slot, Vector3 aim = default, int target = 0, bool alt = false) =>
        new() { Type = CommandType.UseItem, A = slot, B = target, V = aim, Flags = AltFlag(alt) };

    public static GameCommand UseItemAt(int slot, Vector3 worldPoint, int target = 0) =>
        new() { Type = CommandType.UseItem, A = slot, B = target, V = worldPoint, Flags = FlagPoint };

    public static GameCommand UseItemOnTree(int slot, int tree) =>
        new() { Type = CommandType.UseItem, A = slot, B = tree, Flags = FlagTree };

    public static GameCommand Teleport(Vector3? point = null) =>
        new() { Type = CommandType.Teleport, A = point.HasValue ? 1 : 0, V = point ?? default };

    public static GameCommand Buy(string item) => new() { Type = CommandType.Buy, S = item };

    public static GameCommand Sell(int slot) => new() { Type = CommandType.Sell, A = slot };

    public static GameCommand Courier(CourierAbility ability, bool alt = false) =>
        new() { Type = CommandType.Courier, A = (int)ability, Flags = AltFlag(alt) };

    public static GameCommand DropItem(int slot, bool stash = false) =>
        new() { Type = CommandType.DropItem, A = slot, Flags = stash ? FlagStash : 0 };

    public static GameCommand GiveItem(int slot, int hero) => new() { Type = CommandType.GiveItem, A = slot, B = hero };

    public static GameCommand Learn(int ability) => new() { Type = CommandType.Learn, A = ability };

    public static GameCommand LearnTalent(int talent) => new() { Type = CommandType.LearnTalent, A = talent };

    public static GameCommand Glyph() => new() { Type = CommandType.Glyph };

    public static GameCommand Buyback() => new() { Type = CommandType.Buyback };

    public static GameCommand Pickup(int entity) => new() { Type = CommandType.Pickup, A = entity };

    public static GameCommand Interact(int entity) => new() { Type = CommandType.Interact, A = entity };

    public static GameCommand ChooseUpgrade(bool scepter, int id) =>
        new() { Type = CommandType.ChooseUpgrade, A = id, B = scepter ? 1 : 0 };

    public static GameCommand Taunt(int id) => new() { Type = CommandType.Taunt, A = id };

    public static GameCommand ChatWheel(int id) => new() { Type = CommandType.ChatWheel, A = id };

    public static GameCommand Demo(DemoAction action, int target = 0, string? npc = null) =>
        new() { Type = CommandType.Demo, A = (int)action, B = target, S = npc };

    public static GameCommand CraftNeutral() => new() { Type = CommandType.CraftNeutral };

    /// <summary>Here <see cref="Flags"/> is a plain index, not a set of bits.</summary>
    public static GameCommand ChooseNeutral(int tier, int trinket, int enhancement) =>
        new() { Type = CommandType.ChooseNeutral, A = tier, B = trinket, Flags = enhancement };

    public static GameCommand Pause() => new() { Type = CommandType.Pause };

    public static GameCommand Resume() => new() { Type = CommandType.Resume };

    public static GameCommand SquadFollow() => new() { Type = CommandType.SquadFollow };

    public static GameCommand Ping(int kind, Vector3 point) => new() { Type = CommandType.Ping, A = kind, V = point };

    private static int AltFlag(bool alt) => alt ? FlagAlt : 0;
}
