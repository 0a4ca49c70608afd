namespace Kelvo.Sim;

/// <summary>The kinds of things on the map that heroes use.</summary>
public enum MapObjectKind : byte
{
    WisdomShrine,
    LotusPool,
    Watcher,
    Outpost,
    TwinGate,
}

public static class MapObjectKinds
{
    /// <summary>The ability that says how a hero uses such a thing; null for one that works by itself.</summary>
    public static AbilityDef? Use(this MapObjectKind kind) => kind switch
    {
        MapObjectKind.Watcher => GameData.Ability("ability_lamp_use"),
        MapObjectKind.Outpost => GameData.Ability("ability_capture"),
        MapObjectKind.TwinGate => GameData.Ability("twin_gate_portal_warp"),
        _ => null,
    };
}
